/*
 * Measures the world's difficulty and economy with simulated visitors. OfTheStory picks a typical
 * daily player and replays each battle with the team that first won it. Tell uses these results
 * for the castle and the events, then lets many visitors of each habit live through the days and
 * prints medians, holdings and average income. The simulation reads the catalogue from
 * GameDataManager.Current, so Enter has to run first.
 */
using System.Globalization;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// Simulates players for a hundred days, and prints when they win each battle, how hard it was, and what they earn, spend and own.
public static class Balance
{
    /// <summary>
    /// Odd, so that the median is one real life: index 10 of 21 in order.
    /// </summary>
    const int Lives = 21;
    /// <summary>
    /// In ascending order, because the same visitor lives on from one to the next.
    /// </summary>
    static readonly int[] looks = [1, 7, 14, 28, 56, 99];
    /// <summary>
    /// Days count from 0. From is included and To is not, so "week 2" covers days 7 to 13. "week 1"
    /// includes "day 1".
    /// </summary>
    static readonly (string Name, int From, int To)[] times =
    [
        ("day 1", 0, 1),
        ("week 1", 0, 7),
        ("week 2", 7, 14),
        ("week 4", 21, 28),
        ("week 8", 49, 56),
        ("week 14", 91, 98),
    ];
    static readonly HashSet<string> told = ["gold", "milk", "gems", "energy", "clover", "dust", "shards", "moon-coin"];

    /// <param name="Team">The heroes who won it first, as they were at that time.</param>
    /// <param name="Household">All heroes of the player at that time.</param>
    /// <param name="Level">The player's level at that time.</param>
    /// <param name="Won">How often this team wins it, as a share of 1.</param>
    /// <param name="Fallen">Dead heroes at the end, on average.</param>
    public sealed record Result(
        BattleData Battle,
        IReadOnlyList<PlayableUnitConfig> Team,
        IReadOnlyList<PlayableUnitConfig> Household,
        int Level,
        double Day,
        double Won,
        double Turns,
        int LongestTurns,
        double Fallen
    );

    /// The results of the middle one of several daily players, sorted by the battles won in forty days and by the time for them. Battles
    /// that this player has not won are missing.
    public static List<Result> OfTheStory(WorldBuilder world, int plays)
    {
        // Init runs once here, before the parallel work, and the former catalogue is put back at
        // the end.
        var before = Enter(world);
        var arena = new Arena(world.Catalogue);
        var visitors = new Visitor[5];
        Parallel.For(0, visitors.Length, n =>
        {
            GameDataManager.Current = world.Catalogue;
            visitors[n] = new(world, arena, Habit.All[0], n + 1);
            visitors[n].Live(40);
        });
        // Most battles come first, and among equals the one whose last first win came earliest.
        // Index 2 of 5 is the middle. Each visitor needs at least one win, as Max throws on an
        // empty list.
        var visitor = visitors.OrderByDescending(v => v.FirstWin.Count).ThenBy(v => v.FirstWin.Values.Max()).ElementAt(visitors.Length / 2);
        var results = new List<Result>();
        foreach (var battle in Battles(world, BattleModeEnum.NORMAL).Where(visitor.FirstWin.ContainsKey))
        {
            // Seeds run from 1 to plays, and each run writes only its own element, so no lock is
            // needed. With plays at 0 the averages below would throw.
            var outcomes = new Arena.Outcome[plays];
            Parallel.For(0, plays, seed => outcomes[seed] = arena.Play(visitor.FirstTeam[battle], battle, seed + 1));
            results.Add(
                new(
                    battle,
                    visitor.FirstTeam[battle],
                    visitor.FirstHousehold[battle],
                    visitor.FirstLevel[battle],
                    visitor.FirstWin[battle],
                    (double)outcomes.Count(o => o.Won) / plays,
                    outcomes.Average(o => o.Turns),
                    outcomes.Max(o => o.Turns),
                    outcomes.Average(o => o.Fallen)
                )
            );
        }
        GameDataManager.Current = before;
        return results;
    }

    /// <summary>
    /// Makes the world's catalogue current, prepares it and returns the one that was current
    /// before, or null.
    /// </summary>
    static GameDataManager? Enter(WorldBuilder world)
    {
        var before = GameDataManager.Current;
        GameDataManager.Current = world.Catalogue;
        world.Catalogue.Init();
        return before;
    }

    /// <summary>
    /// Keeps the order of modes, regions and battles. The castle table relies on a region's last
    /// battle coming last.
    /// </summary>
    static IEnumerable<BattleData> Battles(WorldBuilder world, params BattleModeEnum[] modes) =>
        modes.SelectMany(m => world.Catalogue.GetRegionList(m)!.regionList).SelectMany(r => r.GetBattleDatas());

    public static void Tell(WorldBuilder world, TextWriter output)
    {
        var story = OfTheStory(world, 200).ToDictionary(r => r.Battle);
        // Needed again, because OfTheStory has put the former catalogue back.
        Enter(world);
        TellCastle(world, story, output);
        foreach (var path in EventBalance.Of(world, story, 200))
            output.WriteLine(Text($"{path.Event.name, -16}{path.Place, -26}{path.Won * 100, 4:0}%   {path.Team}"));
        var lives = new Visitor[Habit.All.Count, Lives];
        var holdings = new string[Habit.All.Count, looks.Length];
        Parallel.For(0, lives.Length, n =>
        {
            GameDataManager.Current = world.Catalogue;
            // Spreads one index over both dimensions: with 4 habits, 9 is habit 1 and seed 2. Each
            // pair occurs once, so no two threads write the same element.
            var (habit, seed) = (n % Habit.All.Count, n / Habit.All.Count);
            var visitor = lives[habit, seed] = new(world, new(world.Catalogue), Habit.All[habit], seed + 1);
            for (var i = 0; i < looks.Length; i++)
            {
                visitor.Live(looks[i]);
                // Holdings are a sample from the first life of each habit, not a median.
                if (seed == 0)
                    holdings[habit, i] = visitor.Tell();
            }
        });

        Line("first won on day", h => Habit.All[h].Name);
        // A life without a win counts as infinity and sorts last. If 11 or more of the 21 lives
        // never win a battle, the median itself is infinite. Only battles in the story get the
        // text about odds and team.
        foreach (var battle in Battles(world, BattleModeEnum.NORMAL, BattleModeEnum.MAGIC_BEAN, BattleModeEnum.MIRROR))
            Line(
                battle.name,
                h => Middle(h, v => v.FirstWin.GetValueOrDefault(battle, double.PositiveInfinity)),
                story.TryGetValue(battle, out var r)
                    ? Text(
                        $"   {r.Won * 100:0}% in {r.Turns:0} turns, {r.Fallen:0.0} fall: {string.Join(", ", r.Team.Select(t => $"{t.unitData!.name} {t.level}"))}"
                    )
                    : ""
            );
        Line("four wear gear", h => Middle(h, v => v.GearDay));
        Line("longest wait", h => Middle(h, v => v.LongestWait.Days));
        // The most frequent value among the lives, not the median.
        Line("... mostly before", h =>
            Enumerable.Range(0, Lives).Select(s => lives[h, s].LongestWait.Before).CountBy(b => b).MaxBy(b => b.Value).Key
        );
        Line("wishes in week 1", h => Middle(h, v => v.Wishes.Count(w => w.Day < 7)));
        // With 3 of 8 wishes bringing news this is 37.5. The lower bound of 1 turns a week without
        // wishes into 0 instead of a division by zero.
        Line("... with news, %", h =>
            Middle(h, v => 100.0 * v.Wishes.Count(w => w.Day < 7 && w.New) / Math.Max(1, v.Wishes.Count(w => w.Day < 7)))
        );
        for (var h = 0; h < Habit.All.Count; h++)
        for (var i = 0; i < looks.Length; i++)
            output.WriteLine($"{Habit.All[h].Name}, day {looks[i]}: {holdings[h, i]}");

        // Income and spending at the same place stay apart, because the sign is part of the group,
        // and income is listed first. Each number is the sum of a period over all lives, divided
        // by their count: 4200 gold in week 2 is shown as 200. It is a mean, unlike the medians
        // above.
        for (var h = 0; h < Habit.All.Count; h++)
        {
            output.WriteLine($"{Habit.All[h].Name, -34}{string.Concat(times.Select(t => $"{t.Name, 9}"))}");
            foreach (
                var line in Enumerable
                    .Range(0, Lives)
                    .SelectMany(s => lives[h, s].Book)
                    .Where(l => told.Contains(l.Key.Item))
                    .GroupBy(l => (l.Key.Item, Earned: l.Value > 0, l.Key.Where))
                    .OrderBy(g => g.Key.Item)
                    .ThenByDescending(g => g.Key.Earned)
            )
                output.WriteLine(
                    $"{line.Key.Item, -10}{(line.Key.Earned ? "+" : "-")} {line.Key.Where, -22}{string.Concat(times.Select(t => Text($"{line.Where(l => l.Key.Day >= t.From && l.Key.Day < t.To).Sum(l => l.Value) / Lives, 9:0}")))}"
                );
        }

        void Line(string name, Func<int, string> of, string more = "") =>
            output.WriteLine($"{name, -18}{string.Concat(Enumerable.Range(0, Habit.All.Count).Select(h => $"{of(h), 14}"))}{more}");
        // Sorts the lives of one habit by a value and takes the middle one, so a few extreme lives
        // do not shift the result.
        string Middle(int habit, Func<Visitor, double> what) =>
            Text($"{Enumerable.Range(0, Lives).Select(s => what(lives[habit, s])).Order().ElementAt(Lives / 2):0.#}");
    }

    /// How far a team gets in the castle when it has just finished a region: the share of climbs that complete each floor, in percent.
    static void TellCastle(WorldBuilder world, Dictionary<BattleData, Result> story, TextWriter output)
    {
        const int climbs = 200;
        var castle = world.Catalogue.registryCastleData.Find(world.Catalogue.castleId)!;
        // The heading of a floor is the part of its name after the last hyphen.
        output.WriteLine(
            $"{castle.name, -34}{string.Concat(castle.floorDatas.Select(f => $"{f.name.Split('-')[^1], 10}"))}   cups left   strength"
        );
        // Regions whose last battle the typical player has not won are left out. The others get a
        // row for each mix of way and cups, with the team and household of that win.
        foreach (var land in world.Catalogue.GetRegionList(BattleModeEnum.NORMAL)!.regionList)
            if (story.GetValueOrDefault(land.GetBattleDatas()[^1]) is { } won)
                foreach (var (isHard, cups) in new[] { (false, 3), (true, 3), (false, 14), (true, 14) })
                {
                    var ends = new (int Floors, int Cups)[climbs];
                    Parallel.For(0, climbs, seed =>
                    {
                        GameDataManager.Current = world.Catalogue;
                        // Climb has to come before CupsLeft in the pair below, which is evaluated
                        // from left to right. Otherwise the cups would be those of the start.
                        var climber = new Climber(world.Catalogue, castle, won, cups, isHard, seed + 1);
                        ends[seed] = (climber.Climb(), climber.CupsLeft);
                    });
                    // A climb counts for each floor up to its last, so the shares never rise to
                    // the right. If 150 of 200 climbs complete floor 1 and 50 also floor 2, the
                    // row shows 75 and 25.
                    output.WriteLine(
                        Text(
                            $"{land.name + (isHard ? ", hard way, " : ", soft way, ") + cups + " cups", -34}{string.Concat(Enumerable.Range(1, castle.floorDatas.Count).Select(f => $"{100.0 * ends.Count(e => e.Floors >= f) / climbs, 10:0}"))}{ends.Average(e => e.Cups), 12:0.0}{CastleEnemies.StrengthOf(won.Household, castle), 11}"
                        )
                    );
                }
    }

    /// <summary>
    /// Takes the unformatted text, so that decimal points do not depend on the system's language.
    /// </summary>
    static string Text(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
