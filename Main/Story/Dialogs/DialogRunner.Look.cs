/*
 * Builds the look of a dialog: shade, portraits, accessory, page and words, with a tap area over
 * it all. Create makes the runner and hangs its parts into one tree, whose order puts the page
 * over the portraits. ShowWhoTells has to set the alignment before Balance, which narrows the text
 * box and places it by that alignment. Rise slides the page and the portraits in.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// The page at the lower edge, with the portraits behind it.
public sealed partial class DialogRunner
{
    /// The distance from the sides of the page to the words.
    const float edge = 66;

    readonly Piece background = new("talk-shade");
    readonly SceneObject shade;
    readonly SceneObject dialogObject = new("Dialog", RectTransform.Fill());
    readonly SceneObject page = new("PageHolder", RectTransform.Fill());
    public readonly DialogCharacterUI leftCharacterUI = new(DialogSide.LEFT);
    public readonly DialogCharacterUI rightCharacterUI = new(DialogSide.RIGHT);
    readonly DialogAccessoryUI dialogAccessoryUI = new();
    public readonly AssetText dialogText = new()
    {
        text = new("", 42)
        {
            color = Skin.Ink,
            typeface = Font.Text,
            wrap = true,
            smallestSize = 30,
            lineHeight = 0.97f,
        },
    };
    public readonly SceneObject callToActionSprite = Skin.Art("turn-arrow", Skin.At(1306, 158, 56, 50), new Nodding());

    /// <summary>
    /// Assigned here because a field initializer cannot use background, another field of the
    /// instance.
    /// </summary>
    DialogRunner() => shade = new("Shade", RectTransform.Fill(-300, -300, -200, -200), background);

    /// Dialogs without portraits have centred text and no shade behind them.
    void ShowWhoTells(bool hasFaces)
    {
        shade.Active = hasFaces;
        dialogText.text.horizontal = hasFaces ? HorizontalAlignment.Left : HorizontalAlignment.Center;
    }

    /// Makes the lines about equally long, so that no single word is left for the last one.
    void Balance(string words)
    {
        const float step = 20;
        var (label, area) = (dialogText.text, dialogText.RectTransform);
        label.text = words;
        // On the page of 1400 this is 1268, 66 less at each side.
        var full = area.owner.Parent!.rect!.Size.X - 2 * edge;
        var width = full;
        // Narrows the box as long as the text gets no higher than at full width, and stops near a
        // third of it, so that even a single short word ends the loop.
        for (var height = label.Measure(width).Y; width > full / 3 && label.Measure(width - step).Y <= height; )
            width -= step;
        // The box is stretched to its parent, so sizeDelta is the difference: a width of 1068
        // gives -332, and 1400 - 332 = 1068.
        area.sizeDelta = area.sizeDelta with { X = width - full - 2 * edge };
        // The narrowed box would sit in the middle; left-aligned text is moved back by half of
        // what was cut, 100 for a width of 1068, to begin at the same edge.
        area.anchoredPosition = area.anchoredPosition with { X = label.horizontal == HorizontalAlignment.Left ? (width - full) / 2 : 0 };
    }

    void Rise()
    {
        Come(page, 0, -80);
        Come(leftCharacterUI.owner, -60, 0);
        Come(rightCharacterUI.owner, 60, 0);

        // share runs from 1 to 0, so each part ends at (0, 0), its place of rest; OutBack carries
        // it slightly beyond first.
        void Come(SceneObject what, float x, float y) =>
            _ = new Tween(this, 1, 0, 0.26f, share => what.rect!.anchoredPosition = new(x * share, y * share))
            {
                ease = static at => Ease.OutBack(at),
            };
    }

    public static SceneObject Create()
    {
        var runner = new DialogRunner();
        return new("DialogRunner", RectTransform.Fill(), runner)
        {
            runner.shade,
            runner.dialogObject.With(
                new SceneObject("Faces", RectTransform.Fill()) { runner.leftCharacterUI.owner, runner.rightCharacterUI.owner },
                runner.dialogAccessoryUI.owner,
                runner.page.With(
                    new SceneObject("Page", RectTransform.At(Anchor.LowerCenter, 0, 24, 1400, 236))
                    {
                        Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -40)),
                        Skin.Art("panel-page", RectTransform.Fill()),
                        runner.leftCharacterUI.characterNameBox,
                        runner.rightCharacterUI.characterNameBox,
                        new SceneObject("Words", RectTransform.Fill(edge, edge, 34, 34), runner.dialogText.text, runner.dialogText),
                        runner.callToActionSprite,
                    }
                )
            ),
            // Above everything: a tap anywhere counts.
            Skin.Area("Tap", RectTransform.Fill(-300, -300, -200, -200), runner.OnTap),
        };
    }

    /// The arrow that invites to tap.
    sealed class Nodding : Component
    {
        /// <summary>
        /// Swings between 0.92 and 1.08 on unscaled time, so a slowed game clock does not slow the
        /// arrow.
        /// </summary>
        protected override void OnFrame() => owner.localScale = new(1 + 0.08f * MathF.Sin((float)(Clock.UnscaledNow % 60) * 6));
    }
}
