/*
 * Checks events as one player sees them: the state of a schedule entry, boosts for heroes, the
 * tutorial event, and the invented leaderboard players. Most tests load Heroes and then Events,
 * change the fixture's player, and ask a record for its answer; the records read the player anew
 * on each call, so the same window can give another state after a change. Times are ticks relative
 * to the player's clock. The numbers used as keys of the player's items, castles and events are
 * the ids written in the Events text.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;
using static Tarnwick.Records.EventData.EventState;

namespace Tarnwick.Tests.Client.Data;

/// Timed events: their state for one player, their boosts, and the made-up leaderboard.
public sealed class EventTests : RecordsFixture
{
    /// <summary>
    /// Must be loaded after Heroes, which defines dorabel and gold. The tests repeat some ids from
    /// here as plain numbers: 51 for coin, 52 for try, 4 for the tower, and 1 to 3 for the events.
    /// </summary>
    const string Events = """
        {
            "event item points": { "id": 50, "nameLoca": "POINTS" }, "event item coin": { "id": 51 }, "event item try": { "id": 52 },
            "castle tower": { "id": 4, "scoreResourceItem": "points", "shopResourceItem": "coin" },
            "region mine": { }, "refresh energy": { "item": "try", "costs": [["1 gold"], ["2 gold"], ["3 gold"]] },
            "hero event hero": {
                "id": 1, "eventKey": "FROST", "castle": "tower",
                "shared": { "eventScore": [
                    { "by": "CLASS", "class": "Defender, Support", "multiplier": 10, "item": "points" }, { "by": "UNIT", "unit": "dorabel", "multiplier": 15, "item": "points" },
                    { "by": "RACE", "race": "Monster", "multiplier": 7, "item": "points" },
                ] },
            },
            "regional event regional": { "id": 2, "eventKey": "FAIR", "scoreItem": "points", "energy": { "config": "energy" } },
            "mining event mining": { "id": 3, "mines": "GOLD", "region": "mine", "tryResource": "try" },
            "hero event tutorial": { "id": 5, "eventKey": "FROST", "castle": "tower", "schedulerId": 0, "shared": { "isTutorial": true } },
        }
        """;

    long Hours(long count) => player.ServerTicks + count * TimeSpan.TicksPerHour;

    /// <summary>
    /// The id 77 is repeated in the player's event entries below, which ties them to this window.
    /// An opening of 0 leaves the field at 0, meaning no separate opening time, so this helper
    /// cannot express an opening right now.
    /// </summary>
    ScheduleEvent Window(int fromHours, int toHours, long opening = 0) =>
        new()
        {
            id = 77,
            startTimeTicks = Hours(fromHours),
            endTimeTicks = Hours(toHours),
            data = new EventScheduleEventData { subEventStartTimeTicks = opening == 0 ? 0 : Hours(opening) },
        };

    [Fact]
    public void Each_kind_of_event_has_its_own_states()
    {
        Load(Heroes, Events);
        // The entries of the schedule use the game's clock.
        player.now = TimeSyncManager.GetCurrentServerTime();
        var (hero, regional, mining) = (Get<EventData>("hero"), Get<EventData>("regional"), Get<EventData>("mining"));
        // Asks all three kinds about one window, in the order hero, regional, mining. It reads the
        // player at the moment of the call.
        EventData.EventState[] States(ScheduleEvent window) =>
            [hero.GetCurrentEventState(window), regional.GetCurrentEventState(window), mining.GetCurrentEventState(window)];

        // Before the start only mining announces itself; the other two stay hidden.
        Assert.Equal([HIDDEN, HIDDEN, NOT_STARTED], States(Window(1, 2)));
        Assert.Equal([ENDED, ENDED, ENDED], States(Window(-2, -1)));
        // The window is open but its inner opening is an hour away. Hero and regional events wait
        // for it, while mining ignores it.
        Assert.Equal([NOT_STARTED, NOT_STARTED, RUNNING], States(Window(-1, 3, 1)));
        // With no inner opening and nothing unlocked for the player, hero and regional events
        // count as ended. The next lines supply what they lack: the tower for the hero event and
        // an entry in gameplay for the regional one.
        Assert.Equal([ENDED, ENDED, RUNNING], States(Window(-1, 3)));
        player.castles[4] = true;
        player.gameplay.Add(2);
        player.events[3] = new(77, true, 0);
        player.items[(ItemType.EVENT, 52)] = 1;
        Assert.Equal([RUNNING, RUNNING, RUNNING], States(Window(-1, 3)));
        player.castles[4] = false;
        player.gameplay.Clear();
        // The window is still open, but access is taken away again from players who have entries
        // for it, so the events are ending rather than ended. Mining keeps its earlier entry and
        // only loses its last try.
        player.events[1] = player.events[2] = new(77, true, 1);
        player.items[(ItemType.EVENT, 52)] = 0;
        Assert.Equal([ENDING, ENDING, ENDING], States(Window(-1, 3)));
    }

    [Fact]
    public void Boosts_of_one_item_add_up_on_the_team_screen_and_in_the_score()
    {
        Load(Heroes, Events);
        var (hero, dorabel) = (Get<EventData>("hero"), Get<UnitData>("dorabel"));
        var lines = new Dictionary<string, BoostData>();
        hero.GetStartingBoost(dorabel, lines);
        // Dorabel matches the class rule (10) and the unit rule (15) but not the race rule (7).
        // Both matches are for points, so they share one line with 10 + 15 = 25.
        Assert.Equal(("EFFECT_BONUS_POINTS", 25f), (lines.Single().Key, lines.Single().Value.value));
        Assert.Equal(25, hero.eventSharedData.eventScore.GetEventBoostPerItem(dorabel)[Get<ItemData>("points")]);
        Assert.Equal(
            ("EVENT_HERO_FROST_NAME", "EVENT_HERO_TITLE", "MINING_EVENT_GOLD_TITLE"),
            (hero.EventName, hero.TitleKey, Get<EventData>("mining").EventName)
        );
        // The two kinds differ here: a hero event has no list of ads at all, a regional one has an
        // empty list. Callers must handle null.
        Assert.Equal((null, 0), (hero.GetAdsIds(), Get<EventData>("regional").GetAdsIds()!.Count));
        // The text defines no difficulty, yet the event offers exactly one, without a boost.
        Assert.Equal(0, ((HeroEventData.Difficulty)((IDifficultyEvent)hero).Difficulties.Single()).scoreBoost);
        // Only three costs are written, so a count of 5 is past the end and the last one, 3 gold,
        // still applies.
        Assert.Equal(3, ((SpecialEventData)Get<EventData>("regional")).Energy.GetRefreshCosts(5)[0].quantity);
    }

    /// <summary>
    /// While the tutorial is not done the event shows even with no coins. Afterwards it takes more
    /// than 150 of them: 150 hides it and 151 keeps it.
    /// </summary>
    [Theory]
    [InlineData(false, 0, true)]
    [InlineData(true, 150, false)]
    [InlineData(true, 151, true)]
    public void A_tutorial_event_stays_until_its_coins_are_spent(bool done, int coins, bool seen)
    {
        Load(Heroes, Events);
        player.tutorialDone = done;
        player.items[(ItemType.EVENT, 51)] = coins;
        var entry = Get<EventData>("tutorial").GetTuto();
        Assert.Equal(seen, entry != null);
        // The tutorial has no schedule, so GetTuto makes up an entry of its own. That entry must
        // count as RUNNING when given back to the event.
        if (entry != null)
            Assert.Equal(
                (-3, 5, RUNNING),
                (entry.id, ((EventScheduleEventData)entry.data!).eventId, Get<EventData>("tutorial").GetCurrentEventState(entry))
            );
        Assert.Null(Get<EventData>("hero").GetTuto());
    }

    /// <summary>
    /// The rank is one more than the number of made-up players with a strictly higher score. With
    /// 500 only the 900 is higher, so the player is second, ahead of the equal 500.
    /// </summary>
    [Theory]
    [InlineData(1000, 1)]
    [InlineData(500, 2)]
    [InlineData(499, 3)]
    [InlineData(0, 4)]
    public void A_tie_on_the_made_up_leaderboard_goes_to_the_player(long score, int rank) =>
        Assert.Equal(
            rank,
            new FakeLeaderboardData { players = [new() { score = 900 }, new() { score = 500 }, new() { score = 100 }] }.GetFakeRank(score)
        );

    [Fact]
    public void A_made_up_player_is_the_same_after_every_start()
    {
        // Loads the content anew to stand for a start of the game, then writes what makes up the
        // player as one text, so that two starts can be compared as a whole.
        string Profile()
        {
            Load(
                Heroes,
                """{ "battle a": { "id": 31 }, "battle b": { "id": 32 }, "region r": { "battles": [31, 32] }, "game mode normal": { "regions": ["r"] } }"""
            );
            var fake = new FakeLeaderboardData.PlayerData { friendlyName = "Old Ab" };
            return $"{fake.GetAccountUid()} {fake.GetProgress()[0]} {string.Join(',', fake.GetUnitList().Select(u => (u.unitData!.name, u.star, u.level, u.battleCount)))}";
        }
        // The progress is a battle's id, and 31 and 32 both begin with 3, so the test does not fix
        // which one is chosen.
        Assert.StartsWith("old_ab 3", Profile());
        Assert.Equal(Profile(), Profile());
    }

    /// <summary>
    /// The bonus shrinks from 0.2 in turn 1 to 0.1 in turn 6 and nothing in turn 11, which fits a
    /// loss of 0.02 a turn. Turn 30 shows that it does not become negative.
    /// </summary>
    [Theory]
    [InlineData(1, 0.2f)]
    [InlineData(6, 0.1f)]
    [InlineData(11, 0)]
    [InlineData(30, 0)]
    public void Quick_victories_bring_more_points(int turns, float more) => Assert.Equal(more, EventPoints.EfficiencyOf(turns), 5);

    /// <summary>
    /// The boost is for floor 2 and the player's floor counts from 0, so floor 1 matches and floor
    /// 2 does not. The regional event has the boost on floor 0 as well, because it does not look at
    /// floors.
    /// </summary>
    [Theory]
    [InlineData("regional", 5000, 0, 5000)]
    [InlineData("regional", 0, 0, 0)]
    [InlineData("hero", 5000, 1, 5000)] // on the second floor
    [InlineData("hero", 5000, 2, 0)]
    public void A_boost_lasts_for_its_time_and_on_its_floors(string name, int left, int floor, long expected)
    {
        Load(Heroes, Events);
        var record = Get<RulesEventData>(name);
        Assert.Equal(0, record.GetBoostDuration());
        (player.boost, player.floor) = (new(player.now + left, [2]), floor);
        Assert.Equal(expected, record.GetBoostDuration());
        // An end of -1 is not a time: it is handed back as it is instead of being taken for a
        // boost long past.
        player.boost = new(-1, [floor + 1]);
        Assert.Equal(-1, record.GetBoostDuration());
    }
}
