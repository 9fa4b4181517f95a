using System.Globalization;
using Tarnwick.Main.Data;

namespace Tarnwick.Content.Builder.World;

/// Tells how hard the story is, battle by battle, for a player who came there by playing.
public static class Balance
{
    /// <param name="Won">A share of 1.</param>
    /// <param name="Fallen">Heroes at the end, on average.</param>
    public sealed record Result(BattleData Battle, IReadOnlyList<PlayableUnitConfig> Team, TimeSpan Time, double Won, double Turns, int LongestTurns, double Fallen);

    public static List<Result> OfTheStory(WorldBuilder world, int plays)
    {
        var before = GameDataManager.Current;
        GameDataManager.Current = world.Catalogue;
        world.Catalogue.Init();
        var journey = new Journey(world.Catalogue, world.Curves["journey"]!);
        var arena = new Arena(world.Catalogue);
        var results = new List<Result>();
        foreach (var battle in world.Catalogue.GetRegionList(BattleModeEnum.NORMAL)!.regionList.SelectMany(r => r.GetBattleDatas()))
        {
            var team = journey.Team;
            var outcomes = new Arena.Outcome[plays];
            Parallel.For(0, plays, seed => outcomes[seed] = arena.Play(team, battle, seed + 1));
            results.Add(new(battle, [.. team.Select(Copy)], journey.Time, (double)outcomes.Count(o => o.Won) / plays,
                outcomes.Average(o => o.Turns), outcomes.Max(o => o.Turns), outcomes.Average(o => o.Fallen)));
            journey.GoOn(battle);
        }
        GameDataManager.Current = before;
        return results;
    }

    /// The journey goes on and changes its heroes.
    static PlayableUnitConfig Copy(PlayableUnitConfig hero)
    {
        var copy = new PlayableUnitConfig();
        copy.Init(hero.unitData, hero.star, hero.level, 0, [], 0);
        return copy;
    }

    public static void Tell(WorldBuilder world, TextWriter output)
    {
        output.WriteLine($"{"battle",-18}{"won",5}{"turns",7}{"longest",9}{"fallen",8}   {"day",4}  team");
        foreach (var r in OfTheStory(world, 200))
            output.WriteLine(string.Create(CultureInfo.InvariantCulture,
                $"{r.Battle.name,-18}{r.Won * 100,4:0}%{r.Turns,7:0.0}{r.LongestTurns,9}{r.Fallen,8:0.0}   {r.Time.TotalDays,4:0.0}  {
                    string.Join(", ", r.Team.Select(h => $"{h.unitData!.name} {h.level}"))}"));
    }
}
