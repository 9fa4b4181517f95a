using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Castle;

public sealed class CastleChooseBlessingLayerData(int castleId, List<int> blessingsId, Action onClose)
    : NavigationLayerData(SceneType.MENU, ScreenType.CASTLE_CHOOSE_BLESSING_POPUP)
{
    public readonly int castleId = castleId;
    public readonly List<int> blessingsId = blessingsId;
    public readonly Action OnClose = onClose;
}

/// Lets the keyboard reach a blessing: the ring selects it, and Enter leads on to its button. The pointer finds the card itself.
sealed class BlessingChoice(BlessingCard card) : Control
{
    protected override void OnChosen(bool chosen)
    {
        if (chosen)
            card.Select();
    }

    public override void OnSubmit() => Focus.Lend(card.chooseButton.Need<Button>());
}

/// The choice of one blessing out of three after a won battle. It can be postponed, but the run does not go on without it.
public sealed class CastleBlessingChoosePopup : BasePopup
{
    /// In the order in which they are offered.
    public readonly List<BlessingCard> skillCards = [CreateCard(-444), CreateCard(0), CreateCard(444)];

    /// Behind the selected card.
    readonly SceneObject light = new SceneObject("Light", Skin.Middle(1300, 1300))
    {
        new SceneObject(
            "Rays",
            RectTransform.Fill(),
            new Piece("rays") { raycastTarget = false, color = Color.White.WithAlpha(0.7f) },
            new SlowTurn()
        ),
        Skin.Art("warm-glow", Skin.Middle(840, 840)),
    }.Hidden();
    int nbSkipped;

    /// The card that is selected when the popup opens; -1 for none.
    public int selectedDefaultCard = -1;

    CastleChooseBlessingLayerData Record => (CastleChooseBlessingLayerData)data!;

    /// Blessings that the content does not know are left out.
    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var known = GameDataManager.Current!.registryBlessingData;
        foreach (var (i, card) in skillCards.Index())
        {
            var blessing = i < Record.blessingsId.Count ? known.Find(Record.blessingsId[i]) : null;
            card.owner.Active = blessing != null;
            if (blessing == null)
            {
                nbSkipped++;
                continue;
            }
            card.Init(blessing, DeActivateAllButtons, OnSelectedCard, Record.castleId, true);
            Rise(card, i);
        }
        BlessingCard.Even(skillCards.FindAll(c => c.owner.Active));
        if (skillCards.ElementAtOrDefault(selectedDefaultCard) is { owner.Active: true } chosen)
            chosen.Select();
    }

    /// If the content knows none of the blessings, the first one is chosen for the player, so that the run can go on.
    public override void SecondInit()
    {
        if (nbSkipped == skillCards.Count && Record.blessingsId is [var first, ..])
            CastleNetworkHelper.ChooseBlessing(Record.castleId, first, OnSelectedCard);
    }

    void DeActivateAllButtons(BlessingCard clicked)
    {
        foreach (var card in skillCards)
            if (card != clicked && card.owner.Active)
                card.UnselectCard();
        light.Active = true;
        light.localPosition = light.localPosition with { X = clicked.owner.localPosition.X };
    }

    void OnSelectedCard()
    {
        Record.OnClose();
        Close();
    }

    void Rise(BlessingCard card, int place)
    {
        var rect = card.owner.rect!;
        var goal = rect.anchoredPosition;
        var group = card.owner.Get<CanvasGroup>()!;
        group.alpha = 0;
        _ = new Sequence(this)
        {
            0.09f * place,
            new Tween(this, 0, 1, 0.3f, share =>
            {
                rect.anchoredPosition = goal - new System.Numerics.Vector2(0, 60 * (1 - share));
                group.alpha = Math.Clamp(share * 2, 0, 1);
            }) { ease = Ease.OutBack },
        };
    }

    static BlessingCard CreateCard(float x)
    {
        var card = BlessingCard.Create();
        card.owner.Add(new CanvasGroup());
        // The keys begin at the card in the middle.
        card.owner.Add(new BlessingChoice(card) { isSoft = false, isAside = x != 0 });
        card.owner.rect!.anchoredPosition = new(x, -280);
        return card;
    }

    [Template("popup/CASTLE_CHOOSE_BLESSING_POPUP")]
    static SceneObject Create()
    {
        var popup = new CastleBlessingChoosePopup();
        return new("Blessings", RectTransform.Fill(), popup)
        {
            new SceneObject("Night", RectTransform.Fill(-400, -400, -400, -400), new Image { color = Skin.Night.WithAlpha(0.3f) }),
            popup.light,
            popup.skillCards[0].owner,
            popup.skillCards[1].owner,
            popup.skillCards[2].owner,
            Skin.Art("ribbon", RectTransform.At(Anchor.UpperCenter, 0, -16, 720, 100))
                .With(
                    Skin.Text(Skin.Words("", 48, wrap: false, smallest: 30), RectTransform.Fill(75, 75, 8, 18), "CASTLE_CHOOSE_BLESSING")
                ),
        };
    }
}
