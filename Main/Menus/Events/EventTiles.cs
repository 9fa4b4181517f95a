/*
 * Builds the column of event buttons and opens the screens behind them. The constructor only lays
 * out the tiles; Init has to supply the event, and until then a press does nothing. Each way out
 * checks CanLeave first, so a press during a locked moment is dropped, not kept for later.
 * CanLeave and OpenShop are static because the pass widget and the boost popup use them too.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// The buttons at the right of towers and fairs: rules, leaderboards, path and shop.
public sealed class EventTiles : Component
{
    /// <summary>
    /// The tab that OpenLeaderboards asks for; the −1 of OpenRules names none.
    /// </summary>
    const int leaderboardTab = 3;

    readonly SceneObject path;
    readonly ShopBadge shopBadge = new();
    readonly EventPlacesBadge placesBadge = new();

    RulesEventData? eventData;

    public void Init(RulesEventData? record)
    {
        eventData = placesBadge.eventData = record;
        // Runs for a null event too, so that the badge does not keep the value of an earlier one.
        placesBadge.ComputeValue();
        if (record == null)
            return;
        shopBadge.ChangeMenuID(record.MenuShopId);
        foreach (var advert in record.GetAdsPlacementIds() ?? [])
            AdsManager.instance.Load(advert);
    }

    /// False while the hero is moving in a castle, or a map is showing a victory: neither goes on once it is covered.
    public static bool CanLeave => Navigation.CurrentMenu is not ({ CanInteract: false } or { AreActionsLocked: true });

    public void OpenRules() => Open(-1);

    public void OpenLeaderboards() => Open(leaderboardTab);

    void Open(int tab)
    {
        if (eventData != null && CanLeave)
            Navigation.OpenMenu(new OpeningEventData(ScreenType.RULES_REWARDS, eventData, tab));
    }

    public void OpenDifficulty()
    {
        // The pattern also turns away a null event and one without paths. The flags say that the
        // choice is opened from inside the event, not by starting it.
        if (eventData is IDifficultyEvent paths && CanLeave)
            Navigation.OpenMenu(new DifficultyNavigation(paths, true, false));
    }

    /// There is nothing left to play on another path.
    public void ClosePaths()
    {
        // The badge would still call the player to a button that Close is about to disable.
        path.GetBelow<EventDifficultyBadge>()?.owner.Active = false;
        Close(path);
    }

    /// Darkens a button that no longer reacts.
    public static void Close(SceneObject tile)
    {
        // A tile closed before is left alone, or each further call would lay another shade over
        // it.
        if (!tile.Need<Button>().interactable)
            return;
        tile.Need<Button>().interactable = false;
        tile.Add(Skin.Art("skill-shade", RectTransform.Fill(6, 6, 6, 9)));
    }

    void OpenShop()
    {
        if (eventData != null)
            OpenShop(eventData);
    }

    public static void OpenShop(RulesEventData record)
    {
        // Without a shop for this id nothing opens.
        if (CanLeave && ShopManager.instance.GetMenuShop(record.MenuShopId) is { } shop)
            Navigation.OpenMenu(new EventMenuShopLayerData(shop, record.ForceSection, record, record.EventName));
    }

    public EventTiles(float top)
    {
        const float high = 116;
        const float apart = 12;
        // Kept in a field because ClosePaths needs this tile later.
        path = EventDifficultyButton.Create(OpenDifficulty, Place());
        // Room for four tiles and the three gaps between them: 4 × 116 + 3 × 12 = 500. Another
        // tile means raising both factors. The component itself is added to this column at the
        // end.
        new SceneObject("Tiles", Skin.AtRight(24, top, 136, 4 * high + 3 * apart), new Column { spacing = apart })
        {
            Skin.Tile("menus/Rules", "EVENT_SUMMARY_TAB", OpenRules, Place()),
            Skin.Tile("menus/Leaderboard", "EVENT_TILE_PLACES", OpenLeaderboards, Place())
                .With(Badge.Create(RectTransform.At(Anchor.UpperRight, 14, 12, 0, 0), placesBadge)),
            path,
            Skin.Tile("menus/Shop", "EVENT_TILE_STALL", OpenShop, Place())
                .Called(ScreenPart.StallButton)
                .With(Badge.Create(RectTransform.At(Anchor.UpperRight, 14, 12, 0, 0), shopBadge)),
        }.Add(this);

        // Makes a new rect at each call, so that no two tiles share one.
        static RectTransform Place() => Skin.Middle(136, high);
    }
}
