/*
 * Checks that the power formulas in UnitStatsHelpers foretell how battles really end. For a land
 * it takes the region's battles, levels each usual team up to a given share of the enemies' power,
 * and lets the computer fight the pairings with fixed seeds; the percentage of wins must then lie
 * in a set band. Hero builds one unit, TeamOf a team of the wanted power, and the local function
 * Share does the fighting and counting.
 */
using Tarnwick.Content.Builder.World;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Content;

/// The two powers that the game shows before a battle tell how it will end.
public sealed class PowerTests
{
    const int plays = 24;

    static readonly WorldBuilder world = new(Path.Combine(ArtTests.Sources, "..", "World"));

    /// What players usually have there.
    static readonly Dictionary<string, string[]> teams = new()
    {
        ["kettledown"] = ["tilda tansy meg tuft", "tilda ambrose tansy tuft", "tilda thimble tansy meg"],
        ["frostfen"] = ["tilda thimble tansy meg", "grumbald ambrose tansy quill", "grumbald thimble tansy meg"],
        ["thornwood"] =
        [
            "grumbald tansy mirelle quill",
            "jamb tansy mirelle meg",
            "grumbald jamb mirelle dimity",
            "grumbald ansel mirelle quill",
        ],
        ["inkspill"] =
        [
            "grumbald jamb tansy dimity",
            "grumbald jamb mirelle dimity",
            "grumbald ansel mirelle isaura",
            "grumbald wren mirelle quill",
        ],
    };

    static PlayableUnitConfig Hero(string name, int level)
    {
        var hero = new PlayableUnitConfig();
        var stars = 1 + (level - 1) / GameConstants.maxLevelPerStarLevel;
        // The hero gets one star more than its level calls for, as long as that is no more than 5:
        // 2 becomes 3, and 5 stays 5.
        hero.Init(world.Catalogue.names.Find<PlayableUnitData>(name)!, Math.Max(stars, Math.Min(5, stars + 1)), level, 0, [], 0);
        return hero;
    }

    /// The weakest team with this power whose levels differ by one at most. Null if it has more at the first level.
    static List<PlayableUnitConfig>? TeamOf(string names, double power)
    {
        var team = names.Split(' ').Select(name => Hero(name, 1)).OrderBy(h => h.unitData!.positionPriority).ToList();
        if (UnitStatsHelpers.ComputePlayerTeamPower(team) > power)
            return null;
        // One hero at a time gains a level, in order of position, so after five steps a team of
        // four has the levels 3, 2, 2, 2. The loop ends at the first power that is not below the
        // wanted one.
        for (var next = 0; UnitStatsHelpers.ComputePlayerTeamPower(team) < power; next = (next + 1) % team.Count)
            team[next] = Hero(team[next].unitData!.name, team[next].level + 1);
        return team;
    }

    [Theory]
    [InlineData("kettledown")]
    [InlineData("frostfen")]
    [InlineData("thornwood")]
    [InlineData("inkspill")]
    public void Who_is_as_strong_as_the_enemies_wins_most_first_tries(string land)
    {
        GameDataManager.Current = world.Catalogue;
        world.Catalogue.Init();
        var battles = world.Catalogue.names.Find<RegionData>(land)!.GetBattleDatas();
        var (weaker, equal, stronger) = (Share(0.8), Share(1), Share(1.25));
        Assert.True(weaker < 30 && equal is > 60 and < 85 && stronger > 95, $"{weaker:0} {equal:0} {stronger:0} of 100");

        // Teams that are too strong at level 1 drop out; each other pairing adds 24 zeros or ones
        // to the average.
        double Share(double strength) =>
            100
            * (
                from battle in battles
                from names in teams[land]
                let team = TeamOf(names, strength * UnitStatsHelpers.ComputeEnemyTeamPower(battle.GetEnemyList()))
                where team != null
                from seed in Enumerable.Range(1, plays)
                select AutomaticPlayTests.IsWon<BattleRunnerInstant>(world.Catalogue, battle, team, seed) ? 1 : 0
            ).Average();
    }
}
