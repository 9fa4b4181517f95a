/*
 * Tests the home screen of an advanced player: its words, the figure that shows how much the
 * towers have gathered, and the castle that opens by the timetable. Publish builds a world in
 * which some battles are won and others are not, which decides what is unlocked. The tests move
 * the clock with Later, where each step adds to the ones before. Two of them then build the scene
 * again, while the castle test leaves it open and expects it to follow the time by itself.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Instant;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Screens;

/// The home of a player who has won some battles: a tower gathers gold, and energy for which there is no room, the other modes are open,
/// and the events and the temple are locked.
public sealed class HomeTests : ScreenGame
{
    /// <summary>
    /// The replacements work on the text of SmallWorld.Places and do nothing if their wording is
    /// not found there. The battles "events" and "temple" are missing from wonBattles, which keeps
    /// those two places locked. The castle is open on Thursdays for one day.
    /// </summary>
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "40be40be40be",
            SmallWorld.Heroes,
            SmallWorld
                .Places.Replace(
                    "\"idleModeJson\": { \"list\": [] }",
                    "\"idleModeJson\": { \"list\": [{ \"id\": 1, \"loots\": [{ \"itemType\": 1, \"itemId\": 1, \"quantity\": 120, \"timeUnit\": \"PER_HOUR\" }, { \"itemType\": 1, \"itemId\": 6, \"quantity\": 10, \"timeUnit\": \"PER_HOUR\" }] }] }, \"castleId\": \"castle tower\""
                )
                .Replace("\"5 spoon\"]", "\"5 spoon\", \"20 energy\"], \"wonBattles\": [\"modes\", \"crusher\", \"watch\", \"glass\"]")
                .Replace("\"every Monday\"", "\"every Thursday for 1 day\"")
                .Replace("\"regions\": [\"kettledown\"]", "\"regions\": [\"kettledown\", \"gates\"]"),
            """
            {
                "battle modes": { "id": 5, "enemy1": { "unit": "gnaw" } }, "battle crusher": { "id": 8, "enemy1": { "unit": "gnaw" } }, "battle events": { "id": 9, "nodeTextLoca": "3-9", "enemy1": { "unit": "gnaw" } },
                "battle watch": { "id": 11, "nodeType": "CASTLE", "enemy1": { "unit": "gnaw" } }, "battle temple": { "id": 12, "nodeTextLoca": "3-12", "enemy1": { "unit": "gnaw" } },
                "region gates": { "id": 3, "battles": ["battle modes", "battle crusher", "battle events", "battle watch", "battle temple"], "bossBattleSequenceIds": ["battle watch"] },
                "mirror mode thrice": { "mode": "MIRROR", "numPlaysPerDay": 3, "numInstantFightPossible": [1, 2] },
                "battle glass": { "id": 101, "mode": "MIRROR", "nameLoca": "GLASS", "enemy1": { "unit": "gnaw" }, "battleModeConfig": "thrice", "costs": ["10 gold"], "loots": ["7 gold", "1 secret"] }, "event item secret": { "hide": true }, "currency energy": { "id": 6, "currencyType": "ENERGY", "txtSprite": "energy" },
                "region glass": { "id": 8, "mode": "MIRROR", "battles": ["battle glass"] }, "region list mirrors": { "regions": ["glass"] },
                "game mode mirror": { "mode": "MIRROR", "regions": "mirrors", "instantReplayConfig": { "instantReplayCostsLists": [["30 gold"], ["50 gold"]] } },
            }
            """
        );

    [Fact]
    public void The_home_of_an_advanced_player_reads_as_in_its_book()
    {
        Begin();
        // At 120 gold and 10 energy an hour, three hours of work make 360 gold and 30 energy.
        Later(TimeSpan.FromHours(3));
        // The figures at home appear when it is built again.
        SceneFieldManager.instance.OpenMenuScene();
        Settle();
        Read(() => At(ScreenType.HOME));
        Read(() => At(ScreenType.IDLE_POPUP));
        Read(() => At(ScreenType.CONCIERGERIE));
        // Battle 101 is "glass" from the content above, which may be fought three times a day.
        var battle = GameDataManager.Current!.GetBattleDataList()[101];
        Read(() => new InstantFightData(battle, UserInfo.Get().BattleHistoryManager.PlaysLeft(battle), null, true, null, null));
        Compare("home");
    }

    [Fact]
    public void The_figure_at_home_looks_fuller_the_longer_the_towers_work()
    {
        Begin();
        // Finds the one control that shows a mood and nothing else. Single throws if there is none
        // or more than one, so each call also checks that exactly one figure is there.
        string Mood() => Shown.GetAllBelow<Control>().Select(b => b.owner.Read()).Single(b => Page.Moods.Any(m => b == $"[<{m}>]"));
        List<string> seen = [];
        // Listens from before the first step, so the list holds the sounds of the whole loop. The
        // check below allows a single shake over all five steps.
        var heard = Ears.Open("chest-shake");
        // The steps add up to 0, 1, 6, 10 and 13 hours of work, one for each mood from empty to
        // full.
        foreach (var hours in new[] { 0, 1, 5, 4, 3 })
        {
            Later(TimeSpan.FromHours(hours));
            SceneFieldManager.instance.OpenMenuScene();
            Settle();
            seen.Add(Mood());
        }
        Assert.Equal(["chest-shake"], heard);
        // The last mood seen is also the text of the figure, so this presses the figure itself.
        Press(seen[^1]);
        Press("[Collect]");
        Until(() => !Navigation.IsPopupActive);
        // The scene is not built again this time; the figure has to change by itself after the
        // collecting.
        Frames(100);
        seen.Add(Mood());
        // The energy stays there, because there is no room for it.
        Assert.Equal(["[<empty>]", "[<little>]", "[<half>]", "[<much>]", "[<full>]", "[<half>]"], seen);
    }

    [Fact]
    public void The_castle_opens_and_closes_while_the_player_is_at_home()
    {
        Begin();
        List<string?> seen = [];
        // Wednesday, Thursday and Friday.
        foreach (var hours in new[] { 0, 14, 24 })
        {
            // The steps add up to 0, 14 and 38 hours. Fourteen hours cross midnight only if the
            // game starts after ten on Wednesday morning; 24 more lead to the same hour on Friday.
            Later(TimeSpan.FromHours(hours));
            Frames(100);
            // Press returns what came of it: the message on a closed day, or the name of the menu
            // that opened.
            seen.Add(Press("[<modes/CASTLE>, GAMEMODE_CASTLE]"));
            Leave();
        }
        Assert.Equal(["“ERROR_NOT_AVAILABLE_CASTLE”", "CASTLE", "“ERROR_NOT_AVAILABLE_CASTLE”"], seen);
    }
}
