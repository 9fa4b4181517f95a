/*
 * Shows a number on a small picture; subclasses work out the number and pass it to UpdateText,
 * which also decides whether anything is visible.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The small counter on a button. It is hidden at 0.
public class Badge : Component
{
    public Label? notificationText;

    /// Larger numbers are shown as this number with a plus.
    public int maxValue = 9;
    public Image? image;

    /// <summary>
    /// An image set beforehand is kept; otherwise the one on the same object is looked up on first
    /// use.
    /// </summary>
    public Image? BadgeImage => image ??= Get<Image>();

    public void UpdateText(int value)
    {
        if (BadgeImage is { } back)
            back.Enabled = value > 0;
        if (notificationText == null)
            return;
        // Only the number's own object is switched off, so the badge's object stays active and can
        // go on listening for notifications.
        notificationText.owner.Active = value > 0;
        // With the limit of 9, 9 shows as "9" and 10 as "9+".
        if (value > 0)
            notificationText.text = value > maxValue ? maxValue + "+" : $"{value}";
    }

    public static SceneObject Create(RectTransform rect, Badge badge)
    {
        var words = new Label("", 26)
        {
            color = Color.White,
            horizontal = HorizontalAlignment.Center,
            wrap = false,
        };
        badge.notificationText = words;
        rect.sizeDelta = new(48, 44);
        var made = new SceneObject("Badge", rect, new Piece("badge") { raycastTarget = false }, badge)
        {
            new SceneObject("Number", RectTransform.Fill(0, 0, 0, 3), words),
        };
        badge.UpdateText(0);
        return made;
    }
}
