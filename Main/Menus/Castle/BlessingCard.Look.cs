using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Castle;

/// Its colour is its rarity. The chosen one is larger and has the button; the others stand in its shade.
public sealed partial class BlessingCard
{
    public const float Width = 360;
    public const float Height = 580;

    const float chosenSize = 1.14f;
    static readonly Color shade = Color.Hex("#C9C6DC");

    Tween? growing;

    /// Who only tells has no shade: nobody else is chosen.
    public Color colorToApplyOnCardOnUnselect = shade;

    public void SelectCard() => Show(true, chosenSize);

    public void UnselectCard() => Show(false, 1);

    void Show(bool chosen, float size)
    {
        chooseButton.SetActive(chosen);
        rarity.color = chosen || !canSelect ? Color.White : colorToApplyOnCardOnUnselect;
        growing?.Kill();
        if (!owner.ActiveInHierarchy || !canSelect)
            return;
        growing = new(this, owner.localScale.X, size, 0.18f, s => owner.localScale = new(s)) { ease = Ease.OutSine };
        if (chosen)
            SoundAssets.Play("card");
    }

    public static BlessingCard Create()
    {
        Label title = Skin.Words("", 36),
            text = Skin.Sentence("", 27, Skin.Ink),
            whom = Skin.Words("", 28),
            time = Skin.Words("", 28),
            go;
        title.smallestSize = 22;
        whom.smallestSize = 18;
        title.wrap = false;
        whom.wrap = false;
        time.wrap = false;
        text.horizontal = HorizontalAlignment.Left;
        text.vertical = VerticalAlignment.Top;
        text.smallestSize = 19;
        text.lineHeight = 0.9f;
        BlessingCard card = null!;
        var paper = new Piece("blessing-rare");
        var glyph = LoadedImage.Create(Skin.Middle(148, 148, 0, -108), out var image);
        var portrait = new Icon { preserveAspect = true };
        var face = HeroFace.Create(Skin.Middle(92, 95, -96, 0), out var hero);
        var target = new BlessingTarget { icon = portrait, face = hero };
        SceneObject timer =
                new("Time", Skin.Middle(230, 50, 0, -10), new Piece("panel-glass") { raycastTarget = false })
                {
                    Skin.Art("sign-clock", Skin.At(14, 8, 34, 34)),
                    new SceneObject("Left", RectTransform.Fill(50, 12), time),
                },
            header = new("Header", RectTransform.Fill()) { timer },
            choose = Skin.Button("CASTLE_CHOOSE", Tone.Green, () => card.OnChooseBlessing(), Skin.Middle(298, 95, 0, 332), 47),
            wayTo = Skin.Button("", Tone.Blue, () => { }, Skin.Middle(250, 84, 0, 274), out go, 32);
        var footer = new SceneObject("Footer", RectTransform.Fill())
        {
            new SceneObject("Icon", Skin.Middle(54, 54, 0, 240), portrait, target, new ClickToolTipOpener()) { face },
            new SceneObject("Whom", Skin.Middle(190, 44, 0, 239), whom),
            wayTo,
        };
        wayTo.SetActive(false);
        choose.SetActive(false);
        card = new()
        {
            skillImage = image,
            target = target,
            skillTitle = title,
            targetText = whom,
            timer = new() { timerText = time, container = timer },
            rarity = paper,
            chooseButton = choose,
            header = header,
            footer = footer,
            goButton = wayTo.Get<Button>()!,
            goText = go,
            detailText = new() { text = text },
        };
        // It grows upwards, so that there is room for the button.
        var place = Skin.Middle(Width, Height);
        place.pivot = new(0.5f, 0.08f);
        _ = new SceneObject("Blessing", place, card, card.timer)
        {
            Skin.Art("shadow", RectTransform.Fill(-20, -20, 10, -20)),
            new SceneObject("Card", RectTransform.Fill(), paper),
            glyph,
            new SceneObject("Name", Skin.At(30, 308, 300, 46), title),
            new SceneObject("Text", Skin.At(40, 372, 284, 126), text, card.detailText),
            header,
            footer,
            choose,
        };
        return card;
    }
}
