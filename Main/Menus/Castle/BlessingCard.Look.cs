/*
 * Builds the look of a blessing card and animates its selection. Create makes the parts and
 * returns the card, whose owner the caller places in a scene; Init in the other half of the class
 * then fills in the blessing and sets whether the card can be selected. SelectCard and
 * UnselectCard both go through Show, which handles the button, the colour, the size and the sound.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Castle;

/// The colour shows the rarity. The selected card is larger and has a button; the others are darker.
public sealed partial class BlessingCard
{
    /// <summary>
    /// Also used by BlessingListPopup to work out the width of its window.
    /// </summary>
    public const float Width = 360;
    public const float Height = 580;

    /// <summary>
    /// A selected card measures about 410 by 661 instead of 360 by 580.
    /// </summary>
    const float chosenSize = 1.14f;
    static readonly Color shade = Color.Hex("#C9C6DC");

    readonly Piece rarity = new("blessing-rare");
    readonly LoadedImage skillImage = LoadedImage.Create(Skin.Middle(148, 148, 0, -108));
    readonly Label skillTitle = Skin.Words("", 36, wrap: false, smallest: 22);
    readonly SceneObject header = new("Header", RectTransform.Fill());
    readonly UiTimer timer = new()
    {
        timerText = Skin.Words("", 28, wrap: false),
        container = new("Time", Skin.Middle(230, 50, 0, -10), new Piece("panel-glass") { raycastTarget = false }),
    };
    readonly SceneObject footer = new("Footer", RectTransform.Fill());
    readonly BlessingTarget target = new() { icon = new Icon { preserveAspect = true } };
    readonly Label targetText = Skin.Words("", 28, wrap: false, smallest: 18);
    /// <summary>
    /// Visible only while the card is selected; Show switches it.
    /// </summary>
    public readonly SceneObject chooseButton;

    /// For cards that lead somewhere instead of being chosen.
    readonly SceneObject goButton;
    public readonly Label goText;

    /// <summary>
    /// The running change of size, kept so that a new one can stop it.
    /// </summary>
    Tween? growing;

    public void SelectCard() => Show(true, chosenSize);

    public void UnselectCard() => Show(false, 1);

    void Show(bool chosen, float size)
    {
        // Set before the early return below, so that button and colour are right even on a card
        // that is not visible.
        chooseButton.Active = chosen;
        // Cards that cannot be selected keep their full colour; only unselected cards in a choice
        // are darkened.
        rarity.color = chosen || !canSelect ? Color.White : shade;
        growing?.Kill();
        if (!owner.ActiveInHierarchy || !canSelect)
            return;
        // Starts from the present size, so a change of mind halfway causes no jump.
        growing = new(this, owner.localScale.X, size, 0.18f, s => owner.localScale = new(s)) { ease = Ease.OutSine };
        if (chosen)
            SoundAssets.Play("card");
    }

    /// <summary>
    /// Private, because the parts made here are put into a hierarchy only by Create.
    /// </summary>
    BlessingCard()
        : base(Skin.Sentence("", 27, Skin.Ink, 19, HorizontalAlignment.Left))
    {
        detailText.text.lineHeight = 0.9f;
        chooseButton = Skin.Button("CASTLE_CHOOSE", Tone.Green, OnChooseBlessing, Skin.Middle(298, 95, 0, 332), 47).Hidden();
        // Does nothing when pressed until EnableGoButton adds its action.
        goButton = Skin.Button("", Tone.Blue, () => { }, Skin.Middle(262, 88, 0, 243), out goText, 32).Hidden();
    }

    public static BlessingCard Create()
    {
        var card = new BlessingCard();
        // The selected card grows upwards, to leave room for the button.
        var place = Skin.Middle(Width, Height);
        // Of the 81 units that a selected card gains in height, about 75 go up and 6 down.
        place.pivot = new(0.5f, 0.08f);
        // The timer component sits on the card itself, but its display is in the header, which
        // Init hides for a bare card.
        return new SceneObject("Blessing", place, card.timer)
        {
            Skin.Art("shadow", RectTransform.Fill(-20, -20, 10, -20)),
            new SceneObject("Card", RectTransform.Fill(), card.rarity),
            card.skillImage.owner,
            new SceneObject("Name", Skin.At(30, 308, 300, 46), card.skillTitle),
            new SceneObject("Text", Skin.At(40, 366, 284, 126), card.detailText.text, card.detailText),
            card.header.With(
                card.timer.container!.With(
                    Skin.Art("sign-clock", Skin.At(14, 8, 34, 34)),
                    new SceneObject("Left", RectTransform.Fill(50, 12), card.timer.timerText)
                )
            ),
            card.footer.With(
                new SceneObject("Icon", Skin.Middle(54, 54, 0, 240), card.target.icon, card.target, new ClickToolTipOpener())
                {
                    card.target.face.owner,
                },
                new SceneObject("Whom", Skin.Middle(190, 44, 0, 239), card.targetText),
                card.goButton
            ),
            card.chooseButton,
        }.Add(card);
    }
}
