using System.Globalization;
using Tarnwick.Main.Data;

namespace Tarnwick.Content.Builder.World;

/// Tells how hard the story is, battle by battle, for a player who came there by playing.
static class Balance
{
    const int Plays = 200;

    public static void Tell(GameDataManager world, Node curves, TextWriter output)
    {
        GameDataManager.Current = world;
        world.Init();
        var journey = new Journey(world, curves["journey"]!);
        var arena = new Arena(world);
        output.WriteLine($"{"battle",-18}{"won",5}{"turns",7}{"longest",9}{"fallen",8}   {"day",4}  team");
        foreach (var battle in world.GetRegionList(BattleModeEnum.NORMAL)!.GetRegionList().SelectMany(r => r.GetBattleDatas()))
        {
            var team = journey.Team;
            var outcomes = new Arena.Outcome[Plays];
            Parallel.For(0, Plays, seed => outcomes[seed] = arena.Play(team, battle, seed + 1));
            output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{battle.name,-18}{outcomes.Count(o => o.Won) * 100 / Plays,4}%{outcomes.Average(o => o.Turns),7:0.0}{
                outcomes.Max(o => o.Turns),9}{outcomes.Average(o => o.Fallen),8:0.0}   {journey.Time.TotalDays,4:0.0}  {
                string.Join(", ", team.Select(h => $"{h.unitData!.name} {h.level}"))}"));
            journey.GoOn(battle);
        }
    }
}
