/*
 * Shows a stat or trait as one row with an icon, a name, a value and a description. Create builds
 * the row with empty texts, and Init fills it and can be called again with other data. Set decides
 * for each text whether it is visible, so one layout also serves entries that lack some of them.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

/// A stat or trait of a hero with icon, name, value and description.
public sealed class UIUnitStat : Component
{
    readonly LoadedImage iconImage = LoadedImage.Create(RectTransform.At(Anchor.MiddleLeft, 16, 2, 64, 64));
    readonly Label nameText = Skin.Print("", 32, wrap: false, smallest: 22, align: HorizontalAlignment.Left);
    readonly Label descriptionText = Skin.Sentence("", 23, align: HorizontalAlignment.Left, smallest: 18);
    readonly ModifiedStat valueText = ModifiedStat.Of(
        Skin.Print("", 36, Skin.Gain, wrap: false, align: HorizontalAlignment.Right),
        Color.Hex("#2B7FC4")
    );

    public void Init(string? name, string? value, AssetReference? icon, string? description, ModifiedStat.Type state)
    {
        Set(nameText, name);
        Set(valueText.text!, value);
        valueText.SetState(state);
        Set(descriptionText, description);
        SetIcon(icon);
    }

    /// <summary>
    /// Null and empty words both hide the label's object, and later words show it again. The text
    /// itself is cleared too, so no old words remain in a reused row.
    /// </summary>
    static void Set(Label text, string? words)
    {
        text.owner.Active = !string.IsNullOrEmpty(words);
        text.text = words ?? "";
    }

    /// <summary>
    /// A null icon leaves the current picture in place, whereas a null text hides its label.
    /// </summary>
    public void SetIcon(AssetReference? icon)
    {
        if (icon != null)
            iconImage.LoadIcon(icon);
    }

    public static UIUnitStat Create(RectTransform rect)
    {
        var stat = new UIUnitStat();
        stat.descriptionText.vertical = VerticalAlignment.Top;
        return new SceneObject("Stat", rect, new Piece("panel-inset") { raycastTarget = false })
        {
            // The icon ends 80 from the left edge and the texts start at 94. Name and value share
            // the band from 8 to 50 below the top, one aligned left and the other right, and the
            // description goes underneath.
            stat.iconImage.owner,
            new SceneObject(
                "Name",
                new RectTransform
                {
                    anchorMin = new(0, 1),
                    anchorMax = new(1, 1),
                    offsetMin = new(94, -50),
                    offsetMax = new(-20, -8),
                },
                stat.nameText
            ),
            new SceneObject(
                "Value",
                new RectTransform
                {
                    anchorMin = new(0, 1),
                    anchorMax = new(1, 1),
                    offsetMin = new(94, -50),
                    offsetMax = new(-24, -8),
                },
                stat.valueText.text,
                stat.valueText
            ),
            new SceneObject("Meaning", RectTransform.Fill(94, 8, 52, 6), stat.descriptionText),
        }.Add(stat);
    }
}
