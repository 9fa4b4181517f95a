namespace Tarnwick.Battles;

/// Plays random battles and checks that they are valid and repeatable.
public static class RandomRun
{
    /// Returns the text of the battle with this seed. Throws if a unit's hit points leave their range.
    public static string Play(int seed, bool reusesReports = true)
    {
        var text = new StringWriter();
        var match = new Match(RandomTeams.Make(seed), new(text), reusesReports: reusesReports);
        foreach (var player in match.battle.players)
        {
            player.OnTurnStartEvent += _ => Check(match, text);
            player.OnTurnEndEvent += _ => Check(match, text);
        }
        match.Play();
        Check(match, text);
        return text.ToString();
    }

    static void Check(Match match, object? text = null)
    {
        foreach (var slot in match.left.GetUnitSlots().Concat(match.right.GetUnitSlots()))
        {
            if (slot.unit is not { } unit)
                continue;
            var most = unit.GetTotalStats().hp;
            var isInBounds = unit.currentHp >= 0 && unit.currentHp <= Math.Max(1, most);
            if (!isInBounds)
                throw new InvalidOperationException($"{text}{Teller.Name(slot)} has {unit.currentHp} of {most} hit points");
        }
    }

    /// Plays each battle twice, with reused and with new report objects, and returns the seeds that fail.
    public static List<string> Play(int from, int count)
    {
        var failures = new System.Collections.Concurrent.ConcurrentBag<string>();
        Parallel.For(from, from + count, seed =>
        {
            try
            {
                if (Play(seed) != Play(seed, reusesReports: false))
                    failures.Add($"Seed {seed}: the second battle was different");
            }
            catch (Exception error)
            {
                failures.Add($"Seed {seed}: {error}");
            }
        });
        return [.. failures.Order()];
    }
}
