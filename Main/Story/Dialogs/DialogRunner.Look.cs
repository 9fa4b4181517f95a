using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// A page at the lower edge, and who speaks behind it, down to the belt.
public sealed partial class DialogRunner
{
    /// From the page's sides to the words.
    const float edge = 66;

    public required SceneObject page;
    public required SceneObject shade;

    /// The narrator's words stand in the middle, and nothing is darkened for them.
    void ShowWhoTells(bool hasFaces)
    {
        shade.SetActive(hasFaces);
        dialogText.Text.horizontal = hasFaces ? HorizontalAlignment.Left : HorizontalAlignment.Center;
    }

    /// Lines that are about equally long, so that no word stands alone below the others.
    void Balance(string words)
    {
        const float step = 20;
        var (label, area) = (dialogText.Text, dialogText.RectTransform);
        label.text = words;
        var full = area.owner.Parent!.rect!.Size.X - 2 * edge;
        var width = full;
        for (var height = label.Measure(width).Y; width > full / 3 && label.Measure(width - step).Y <= height; )
            width -= step;
        area.sizeDelta = area.sizeDelta with { X = width - full - 2 * edge };
        area.anchoredPosition = area.anchoredPosition with { X = label.horizontal == HorizontalAlignment.Left ? (width - full) / 2 : 0 };
    }

    void Rise()
    {
        background.color = background.color.WithAlpha(1);
        Come(page, 0, -80);
        Come(leftCharacterUI.owner, -60, 0);
        Come(rightCharacterUI.owner, 60, 0);

        void Come(SceneObject what, float x, float y) =>
            _ = new Tween(this, 1, 0, 0.26f, share => what.rect!.anchoredPosition = new(x * share, y * share))
            {
                ease = static at => Ease.OutBack(at),
            };
    }

    public static SceneObject Create()
    {
        var dusk = new Piece("talk-shade");
        var arrow = Skin.Art("turn-arrow", Skin.At(1306, 158, 56, 50), new Nodding());
        var words = new Label("", 42)
        {
            color = Skin.Ink,
            typeface = Font.Text,
            wrap = true,
            smallestSize = 30,
            lineHeight = 0.97f,
        };
        var text = new AssetText { text = words };
        SceneObject left = Speaker(DialogSide.LEFT, out var leftName),
            right = Speaker(DialogSide.RIGHT, out var rightName),
            faces = new("Faces", RectTransform.Fill()) { left, right },
            accessory = Accessory(),
            sheet =
                new("Page", AtFoot(0, 24, 1400, 236))
                {
                    Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -40)),
                    Skin.Art("panel-page", RectTransform.Fill()),
                    leftName,
                    rightName,
                    new SceneObject("Words", RectTransform.Fill(edge, edge, 34, 34), words, text),
                    arrow,
                };
        var page = new SceneObject("PageHolder", RectTransform.Fill()) { sheet };
        var box = new SceneObject("Dialog", RectTransform.Fill()) { faces, accessory, page };
        var runner = new DialogRunner
        {
            dialogObject = box,
            background = dusk,
            leftCharacterUI = left.Need<DialogCharacterUI>(),
            rightCharacterUI = right.Need<DialogCharacterUI>(),
            dialogAccessoryUI = accessory.Need<DialogAccessoryUI>(),
            dialogText = text,
            callToActionSprite = arrow,
            nextDialogueSound = SoundAssets.Sound("page"),
            page = page,
            shade = new("Shade", RectTransform.Fill(-300, -300, -200, -200), dusk),
        };
        return new("DialogRunner", RectTransform.Fill(), runner)
        {
            runner.shade,
            box,
            // Above everything, so that a tap anywhere turns the page.
            Skin.Area("Tap", RectTransform.Fill(-300, -300, -200, -200), runner.OnTap),
        };
    }

    static RectTransform AtFoot(float x, float y, float width, float height) => RectTransform.At(Anchor.LowerCenter, x, y, width, height);

    static SceneObject Speaker(DialogSide side, out SceneObject ribbon)
    {
        var isLeft = side == DialogSide.LEFT;
        var picture = new Icon { raycastTarget = false, preserveAspect = true };
        var name = Skin.Words("", 46);
        (name.wrap, name.smallestSize) = (false, 30);
        ribbon = new(
            "Name",
            RectTransform.At(isLeft ? Anchor.UpperLeft : Anchor.UpperRight, isLeft ? 46 : -46, 48, 330, 78),
            new Piece("ribbon") { raycastTarget = false }
        )
        {
            new SceneObject("Label", RectTransform.Fill(60, 60, 2, 16), name),
        };
        var speaker = new DialogCharacterUI
        {
            characterNameBox = ribbon,
            characterName = name,
            characterImage = picture,
        };
        return new(side.ToString(), RectTransform.Fill(), speaker)
        {
            new SceneObject("Portrait", AtFoot(isLeft ? -470 : 470, 260, 560, 560), picture),
        };
    }

    static SceneObject Accessory()
    {
        var picture = LoadedImage.Create(Skin.Middle(368, 440), out var image);
        var words = Skin.Print("", 72, Skin.Plum);
        words.smallestSize = 22;
        words.wrap = true;
        words.lineHeight = 0.95f;
        picture.Add(new SceneObject("Words", RectTransform.Fill(48, 64, 112, 160), words));
        return new("Accessory", Skin.Middle(720, 720, 0, -110), new DialogAccessoryUI { image = image, words = words })
        {
            Skin.Art("rays", RectTransform.Fill(), new Turning()),
            Skin.Art("warm-glow", Skin.Middle(600, 600)),
            picture,
        };
    }

    /// The arrow that waits for a tap.
    sealed class Nodding : Component
    {
        protected override void OnFrame() => owner.localScale = new(1 + 0.08f * MathF.Sin((float)(Clock.UnscaledNow % 60) * 6));
    }

    sealed class Turning : Component
    {
        protected override void OnFrame() => owner.localRotation = (float)(Clock.UnscaledNow * 8 % 360);
    }
}
