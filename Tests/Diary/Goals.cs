using System.Globalization;
using System.Text;

namespace Tarnwick.Diary;

/// Compares many simulated players of each kind: on which day they reached each goal, as lowest / middle / highest value. Look here before
/// changing a price.
static class Goals
{
    public static string Tell(IReadOnlyList<(Habit Habit, Notes Notes)> lives)
    {
        var kinds = lives.GroupBy(l => l.Habit, l => l.Notes).ToList();
        var text = new StringBuilder();
        text.AppendLine($"{"the least / middle / most of", -34}{string.Concat(kinds.Select(k => $"{$"{k.Count()} {k.Key.Name}", 26}"))}");
        foreach (var goal in lives.SelectMany(l => l.Notes.Measures()).Select(m => m.Goal).Distinct())
            text.AppendLine(
                $"{goal, -34}{string.Concat(kinds.Select(k => $"{Spread(k.Select(n => n.Measures().First(m => m.Goal == goal).Value)), 26}"))}"
            );
        foreach (var kind in kinds)
            text.AppendLine(
                $"{kind.Key.Name}, middle day of each battle and how long it was waited for on average: {string.Join(", ", kind.First().Way.Select(b => $"{b} {Middle(kind.Select(n => n.DayOf(b)))} ({Wait(kind, b)})"))}"
            );
        foreach (var kind in kinds)
            text.AppendLine(
                $"{kind.Key.Name} waited longest before {string.Join(", ", kind.Select(n => n.Waits().First().Battle).CountBy(b => b).OrderByDescending(b => b.Value).Select(b => $"{b.Key} ×{b.Value}"))}"
            );
        return text.ToString();
    }

    static string Wait(IEnumerable<Notes> lives, string battle) =>
        lives
            .SelectMany(n => n.Waits().Where(w => w.Battle == battle))
            .Select(w => w.Days)
            .DefaultIfEmpty()
            .Average()
            .ToString("0.0", CultureInfo.InvariantCulture);

    /// A goal that was never reached is shown as a dash.
    static string Spread(IEnumerable<int?> values)
    {
        var sorted = Sorted(values);
        return string.Join(" / ", new[] { sorted[0], sorted[sorted.Count / 2], sorted[^1] }.Select(Text));
    }

    static string Middle(IEnumerable<int?> values) => Text(Sorted(values)[values.Count() / 2]);

    static List<int?> Sorted(IEnumerable<int?> values) => [.. values.OrderBy(v => v ?? int.MaxValue)];

    static string Text(int? value) => value?.ToString(CultureInfo.InvariantCulture) ?? "–";
}
