/*
 * Checks the screens of timed events against the book "events". The extra content defines a fair,
 * a hero event with a tower and two mines, which refer to each other by name and are looked up
 * here by id. The test enters the fair first, because the later steps change the state kept for it
 * in enteredEvents: its energy, its leaderboard and its difficulty. Each change is made just
 * before the Read that needs it, and Compare closes the test.
 */
using Tarnwick.Client;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Screens;

/// A fair with two paths, a tower and a mine.
public sealed class EventTests : ScreenGame
{
    /// <summary>
    /// The first text holds records, the second their timetable. A battle at the stall costs 2
    /// lamps and brings 3 points, so the full 10 lamps are enough for 5 battles and 15 points, and
    /// a punch is worth 5 lamps more. Three events run every day; the essence mine runs on Mondays
    /// only, so on other days there is also an event that is not running.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "event item points": { "isScore": true }, "event item lamp": {}, "event item pick": {}, "event item punch": { "conversion": { "type": "ENERGY", "item": "lamp", "amount": 5 } }, "event item moons": { "isScore": true },
                "refresh energy": { "item": "lamp", "limit": 10, "refresh": 60, "costs": [["50 hard"], ["100 hard"], ["200 hard"]] },
                "battle stall": { "id": 20, "mode": "SPECIAL", "enemy1": { "unit": "gnaw" }, "costs": ["2 lamp"], "loots": ["3 points"] },
                "refill ad more-light": { "ad": { "placementId": "light", "androidAdId": "light", "trackingName": "light" }, "cd": 60 },
                "region meadow": { "mode": "SPECIAL", "battles": ["battle stall"] }, "region hill": { "mode": "SPECIAL" },
                "regional event fair": {
                    "id": 2, "schedulerId": 20, "eventKey": "FAIR", "scoreItem": "points",
                    "energy": { "config": "energy", "refillTime": 5, "potion": "punch" }, "refillAd": "more-light", "difficulties": [{ "region": "meadow" }, { "region": "hill" }], "shared": { "leaderboard": "players" },
                },
                "leaderboard players": {
                    "id": 3, "eventInternalId": "regional event fair", "leaderboardType": "PERSONAL",
                    "brackets": [[
                        { "id": 1, "objectives": ["RANKING_CUMULATIVE 1"], "loots": ["30 hard"], "enabled": true, "text": "LEADERBOARD_RANKS" },
                        { "id": 2, "objectives": ["RANKING_CUMULATIVE 3"], "loots": ["20 hard"], "enabled": true, "text": "LEADERBOARD_RANKS" },
                        { "id": 3, "objectives": ["RANKING_CUMULATIVE 10"], "loots": ["10 hard"], "enabled": true, "text": "LEADERBOARD_RANKS" },
                    ]],
                },
                "battle castle-fight": { "id": 30, "mode": "CASTLE" }, "castle moon-tower": { "id": 2, "castleType": "EVENT", "scoreResourceItem": "moons", "floors": ["attic"] },
                "castle floor attic": { "mapString": "s bb b E", "battles": [{ "loots": ["5 moons"] }, {}, {}] },
                "hero event moon": { "id": 3, "schedulerId": 30, "eventKey": "MOON", "castle": "moon-tower", "difficulties": ["0 0 0", "5 25 25"] },
                "battle dig-1": { "id": 31, "mode": "FARMING", "enemy1": { "unit": "gnaw" }, "costs": ["1 pick"], "loots": ["5 gold", "7 gold"] },
                "battle dig-2": { "id": 32, "mode": "FARMING", "enemy1": { "unit": "gnaw" }, "costs": ["1 pick"], "unlockConditions": ["dig-1"] },
                "region mine": { "mode": "FARMING", "battles": ["battle dig-1", "battle dig-2"] },
                "mining event gold": { "id": 4, "schedulerId": 40, "mines": "GOLD", "region": "mine", "tryResource": "pick" },
                "mining event essence": { "id": 5, "schedulerId": 41, "mines": "ESSENCE", "region": "mine", "tryResource": "pick" },
            }
            """,
            "\"regional event fair\": \"every day\", \"hero event moon\": \"every day\", \"mining event gold\": \"every day\", \"mining event essence\": \"every Monday for 1 day\""
        );

    /// <summary>
    /// The ids are those of the content above: 2 is the fair, 3 the hero event, 4 the gold mine and
    /// 5 the essence mine. They must stay in step with it.
    /// </summary>
    static EventData Event(int id) => GameDataManager.Current!.registryEventData.Find(id)!;

    [Fact]
    public void The_screens_of_events_read_as_in_their_book()
    {
        Begin();
        // The state of the fair follows from the timetable, so the menu is read only once the fair
        // counts as running.
        Until(() => EventManager.instance.FindEventState(Event(2)) == EventData.EventState.RUNNING);
        Read(() => At(ScreenType.EVENTS_MENU));
        // Takes the way of a player through the button. From here on enteredEvents must have an
        // entry for event 2, because it is indexed below.
        EventManager.instance.OnEventButton(Event(2));
        Settle();
        Leave();
        var fair = (SpecialEventData)Event(2);
        Read(() => new DifficultyNavigation(fair, true, false));
        // Seven of ten lamps: the next one comes in five minutes.
        var (info, lamp) = (UserInfo.Get(), fair.Energy.Item!);
        info.InventoryManager.UpdateItem(lamp.itemType, lamp.internalId, 7, false, default, default);
        // The refill starts at the present server time, so the whole wait is still ahead. Its
        // length is the refillTime of the fair, and the limit of ten comes from "refresh energy".
        info.EventHistoryManager.enteredEvents[2].energyItemMap[lamp.internalId] = new() { startTime = PlayerFacts.Current.ServerTime };
        Read(() => new EnergyEventLayerData(fair), without: ["WATCH_AD"]);
        AtServer(() => Give(3, "punch"));
        // The same layer once more, now that the player owns three punches to refill the energy
        // with.
        Read(() => new EnergyEventLayerData(fair));
        // The last place of a prize.
        var board = "";
        // The server makes the key of the board. It is fetched into a local because the client's
        // history needs the same key for both the event and the rank.
        AtServer(() => board = server.Services.Boards.PlayersKey(fair)!);
        info.EventHistoryManager.enteredEvents[2].leaderboardKey = board;
        // Prizes go up to the places 1, 3 and 10. Place 3 still gets the 20 hard of the second
        // bracket, while place 4 would get the 10 hard of the third.
        info.EventHistoryManager.SetLeaderboardRank(board, 3, 9);
        Read(() => new OpeningEventData(ScreenType.RULES_REWARDS, fair));
        // The choice is stored for this one run of the fair, which schedulerEventId names, and has
        // to be there before the event menu opens.
        UserHelper.SetEventDifficulty(2, info.EventHistoryManager.enteredEvents[2].schedulerEventId, 0);
        Read(() => new EventMenuNavigationData(ScreenType.SPECIAL_EVENT_MENU), without: ["<speed>"]);
        EventManager.instance.GoMiningEvent(Event(4));
        Settle();
        // The manager builds the data of the mine's menu itself. The test takes it from the open
        // menu, leaves, and lets Read open the same data again.
        var mine = Navigation.CurrentMenu!.Data!;
        Leave();
        Read(() => mine);
        Read(() => new RulesEventEndingLayerData(SceneType.MENU, ScreenType.HERO_EVENT_ENDING, fair));
        Compare("events");
    }
}
