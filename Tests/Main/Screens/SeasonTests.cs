/*
 * Walks a small world's login calendar, home screen, errands and season pass with the Read method
 * of ScreenGame, and compares the collected lines with the book "season". The world in More
 * supplies the missions, the calendar and the ticket offer behind those screens. The reads share
 * one account and one list of lines, so what a button changes in one read can show in the next,
 * and their order is the order of the book.
 */
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Screens;

/// The home screen with errands, and a season with a ticket.
public sealed class SeasonTests : ScreenGame
{
    /// <summary>
    /// With the 15 points that the test gives, the goals of 10 are met and those of 20 are not.
    /// Season missions 2 and 4 also ask for the ticket, which the stall sells for 100 gold. The
    /// errands yield 20 + 20 + 20 + 40 = 100 stars, exactly the last step of the chest, and OWN
    /// alone reaches the first step at 40.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "event item point": { "nameLoca": "POINTS" }, "feature ticket": {}, "mission chest star": { "id": 90 },
                "calendar week": { "id": 1, "popupPrefabAsset": "popups/daily-login", "days": [{ "loots": ["100 gold"] }, { "loots": ["200 gold"] }, { "loots": ["3 hard"] }] },
                "offer ticket-offer": { "id": 10, "prefabs": [{}], "maxPull": 1, "cost": { "kind": "items", "costs": ["100 gold"] }, "loots": ["1 ticket"] },
                "shop section stall": { "id": 1, "offers": ["ticket-offer"] }, "shop tab all": { "sections": ["stall"] }, "shop market": { "tabs": ["all"] },
                "missions season": { "id": 5, "type": "SEASON_PASS", "shopUnlockShortcut": "ticket-offer", "missions": [
                    { "id": 1, "enabled": true, "loots": ["1 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 10, "parameters": ["event item point"] }] },
                    { "id": 2, "enabled": true, "loots": ["10 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 10, "parameters": ["event item point"] }, { "type": "HAS_ITEM", "goal": 1, "parameters": ["feature ticket"] }] },
                    { "id": 3, "enabled": true, "loots": ["2 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 20, "parameters": ["event item point"] }] },
                    { "id": 4, "enabled": true, "loots": ["20 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 20, "parameters": ["event item point"] }, { "type": "HAS_ITEM", "goal": 1, "parameters": ["feature ticket"] }] },
                ] },
                "missions daily": {
                    "id": 9,
                    "missions": [
                        { "id": 1, "enabled": true, "loca": "WIN", "objectives": [{ "type": "CLEAR_BATTLE_IN_MODE", "goal": 1, "parameters": ["BattleModeEnum.NORMAL"] }], "loots": ["20 star"], "go": "MIRROR" },
                        { "id": 2, "enabled": true, "loca": "GROW", "objectives": [{ "type": "LEVEL_UP_UNIT", "goal": 5 }], "loots": ["20 star"], "go": "UNIT_LIST" },
                        { "id": 3, "enabled": true, "loca": "BUY", "objectives": [{ "type": "BUY_ITEM_FROM_SECTION", "goal": 2, "parameters": ["shop section stall"] }], "loots": ["20 star"], "go": "SHOP" },
                        { "id": 4, "enabled": true, "loca": "OWN", "objectives": [{ "type": "COLLECT_HEROES", "goal": 1 }], "loots": ["40 star"] },
                    ],
                    "chest": { "item": "star", "steps": [{ "at": 40, "loots": ["7 gold"] }, { "at": 100, "loots": ["9 gold"] }] },
                },
            }
            """,
            "\"missions season\": \"every 4 weeks\", \"missions daily\": \"every day\", \"calendar week\": \"always\"",
            "\"shopMenuList\": [\"market\"]"
        );

    [Fact]
    public void The_home_screen_errands_and_season_read_as_in_their_book()
    {
        Begin();
        // This popup opens without being asked for. Read does not clear the screen before it opens
        // its place, so the popup has to be collected and gone first.
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => Popup<DailyLoginPopup>() == null);
        Settle();
        Read(() => new DailyLoginPopupData(1, false));
        AtServer(() => Give(15, "point"));
        // The 5 is the id of "missions season" in More.
        var season = GameDataManager.Current!.GetMissionListDataList()[5];
        // Open does nothing for HOME, so this reads the home screen to which the Leave of the
        // previous read returned.
        Read(() => At(ScreenType.HOME));
        // Buttons whose text contains "<Ready>" stay unpressed here. The next read counts its
        // presses afresh and includes them.
        Read(() => new MenuMissionLayerData(), without: ["<Ready>"]);
        Read(() => new MenuMissionLayerData());
        Read(() => new PassNavigation(ScreenType.SEASON_PASS, season));
        Compare("season");
    }
}
