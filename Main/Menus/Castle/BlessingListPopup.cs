/*
 * Lists the blessings that apply to the current castle run, as cards that can be read but not
 * chosen. Create builds the window with an empty row and a picture for the case of no blessings.
 * Init collects the ids, makes a card for each known blessing, fits the window to their number and
 * finally sorts them.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Castle;

/// All blessings of the run: the chosen ones and the scheduled ones.
public sealed class BlessingListPopup : BasePopup
{
    /// <summary>
    /// The width is 388 for each card plus 144, kept within these limits: one card gives 532 and
    /// thus 600, two give 920, three 1308, and four would need 1696 but get 1380, so the row
    /// scrolls.
    /// </summary>
    const float narrowest = 600;
    const float widest = 1380;
    /// <summary>
    /// Added once for the whole row, for the frame and the padding at its ends.
    /// </summary>
    const float besideCards = 144;
    const float spacing = 28;

    /// From column to column.
    const float bay = 446;

    /// <summary>
    /// Its content starts empty; Init adds the cards.
    /// </summary>
    readonly ScrollView scrollRect = Skin.Scroll(
        RectTransform.Fill(30, 30, 62, 34),
        true,
        new Row
        {
            spacing = spacing,
            padding = new(36, 36, 14, 36),
            childAlignment = Anchor.MiddleCenter,
        }
    );

    /// Three cards between the columns of the hall, face down.
    readonly SceneObject emptyBlessingText = new("No blessings", RectTransform.Fill())
    {
        Hidden(-bay),
        Hidden(0),
        Hidden(bay),
        Skin.Art("panel-dusk", Skin.Middle(900, 96, 0, 244))
            .With(Skin.Text(Skin.Words("", 36, wrap: false, smallest: 24), RectTransform.Fill(30, 30, 4, 12), "CASTLE_NO_BLESSINGS")),
    };
    /// <summary>
    /// Starts at the full width and keeps it if there are no cards.
    /// </summary>
    readonly SceneObject window = Skin.Window("Window", Skin.Middle(widest, 740, 0, 30));

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var content = GameDataManager.Current!;
        var history = UserInfo.Get().CastleHistoryManager;
        var castleId = history.currentCastleId;
        // The run's own blessings come first; without a record of the castle there are none. An
        // event castle then adds the starting blessings of the current event, and any other castle
        // the blessings scheduled for castles now.
        List<int> ids =
        [
            .. history.GetAccountCastle(castleId)?.blessingList ?? [],
            // A run through an event's castle does not contain the event's own blessings.
            .. content.registryCastleData.Find(castleId) is { castleType: CastleType.EVENT } tower
                ? tower.GetStartingBlessings(UserInfo.Get().EventHistoryManager.currentEventId).ConvertAll(b => b.internalId)
                : [.. ScheduledBlessingsManager.GetActiveScheduledBlessings(BattleModeEnum.CASTLE, -1)],
        ];
        // Collected in the order of the ids and sorted only at the end, because Init sets the
        // schedule, the blessing and the name by which they are compared. Equal rarities are
        // ordered by target type, then by name.
        var cards = new List<BlessingCard>();
        // An id without a blessing in the registry yields null, which OfType leaves out.
        foreach (var blessing in ids.Select(content.registryBlessingData.Find).OfType<BlessingData>())
        {
            var card = BlessingCard.Create();
            scrollRect.content.owner.Add(card.owner);
            // Passing false for selectable makes Init look up the schedule, so scheduled blessings
            // show their remaining time. It also keeps the card from growing or showing its button
            // when tapped.
            card.Init(blessing, null, null, castleId, false);
            cards.Add(card);
        }
        emptyBlessingText.Active = cards.Count == 0;
        // With no cards there is nothing to scroll.
        scrollRect.horizontal = cards.Count > 0;
        BlessingCard.Even(cards);
        // The width of the window depends on the number of cards.
        if (cards.Count > 0)
            window.rect!.sizeDelta = window.rect.sizeDelta with
            {
                X = Math.Clamp(cards.Count * (BlessingCard.Width + spacing) + besideCards, narrowest, widest),
            };
        // Scheduled blessings first, then by rarity.
        foreach (
            var (place, card) in cards
                .OrderByDescending(c => c.IsScheduled)
                .ThenByDescending(c => c.blessing.rarity)
                .ThenByDescending(c => c.blessing.targetType)
                .ThenBy(c => c.GetBlessingName(), StringComparer.CurrentCulture)
                .Index()
        )
            card.owner.SiblingIndex = place;
    }

    /// <summary>
    /// Makes one face-down card at the given horizontal place. It is static because a field
    /// initializer calls it, which cannot use instance methods.
    /// </summary>
    static SceneObject Hidden(float x) =>
        new("Hidden", Skin.Middle(250, 367, x, -24))
        {
            Skin.Art("warm-glow", Skin.Middle(560, 620)),
            Skin.Art("blessing-back", RectTransform.Fill()),
        };

    /// <summary>
    /// The popup is opened by this template name, which Game.Start makes known through
    /// Template.AddAll.
    /// </summary>
    [Template("popup/CASTLE_BLESSING_LIST_POPUP")]
    static SceneObject Create()
    {
        // Comes first, since its fields already hold the window, the row and the empty picture
        // that are put together below.
        var popup = new BlessingListPopup();
        // Centres a few cards.
        popup.scrollRect.content.owner.Add(new FillsWindow());
        // The hall picture is four bays wide, 1784 by 1003.5, and shifted right by half a bay. Its
        // bays therefore meet at -223 and 223, and the face-down cards at -446, 0 and 446 each
        // stand in the middle of one.
        return new("Blessings", RectTransform.Fill(), popup, new ComesWhole())
        {
            popup.window.With(
                Skin.Framed(
                    RectTransform.Fill(26, 26, 26, 30),
                    Skin.Art("castle-hall-1", Skin.Middle(4 * bay, 4 * bay * 9 / 16, bay / 2)),
                    Skin.Art("vignette", RectTransform.Fill())
                ),
                popup.scrollRect.owner,
                popup.emptyBlessingText,
                Skin.Ribbon(Skin.Words(TextProvider.GetText("CASTLE_BLESSINGS"), 58), 500),
                Skin.Cross(Skin.Corner)
            ),
        };
    }
}
