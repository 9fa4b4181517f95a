/*
 * Turns the notes of simulated lives into a text report. Tell groups the lives by habit and writes
 * one row for each goal with a column for each kind of player; then TellStory adds a Markdown
 * table for each kind, with one row for each battle. Spread and Middle reduce the values of many
 * lives to a few numbers.
 */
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
        // Each life must list each goal, with null if it was not reached, because First throws
        // when a goal is absent.
        foreach (var goal in lives.SelectMany(l => l.Notes.Measures()).Select(m => m.Goal).Distinct())
            text.AppendLine(
                $"{goal, -34}{string.Concat(kinds.Select(k => $"{Spread(k.Select(n => n.Measures().First(m => m.Goal == goal).Value)), 26}"))}"
            );
        foreach (var kind in kinds)
            TellStory(text, kind.Key.Name, [.. kind]);
        return text.ToString();
    }

    /// As a table for a page.
    static void TellStory(StringBuilder text, string name, List<Notes> lives)
    {
        text.AppendLine();
        text.AppendLine($"| {name} | own power / theirs | chance | lost: middle, most | day |");
        text.AppendLine("|---|---|---|---|---|");
        foreach (var battle in lives[0].Way)
        {
            // Lives that never got to this battle have no first try and do not count for power and
            // chance.
            var tries = lives.Select(l => l.FirstTryOf(battle)).OfType<FirstTry>().ToList();
            if (tries.Count == 0)
                continue;
            var lost = lives.Select(l => l.DefeatsIn(battle)).Order().ToList();
            text.AppendLine(
                $"| {battle} | {Middle(tries.Select(t => t.Own))} / {tries[0].Shown} | {Middle(tries.Select(t => t.Chance))} % | {lost[lost.Count / 2]}, {lost[^1]} | {Spread(lives.Select(l => l.DayOf(battle)))} |"
            );
        }
    }

    /// <summary>
    /// With an even count this is the upper of the two middle values: 1, 2, 3, 4 gives 3. An empty
    /// list throws.
    /// </summary>
    static int Middle(IEnumerable<int> values) => values.Order().ElementAt(values.Count() / 2);

    /// A goal that was never reached is shown as a dash.
    static string Spread(IEnumerable<int?> values)
    {
        // Null sorts last, as if later than any day: 5, null, 3 becomes "3 / 5 / –".
        var sorted = values.OrderBy(v => v ?? int.MaxValue).ToList();
        return string.Join(" / ", new[] { sorted[0], sorted[sorted.Count / 2], sorted[^1] }.Select(Text));
    }

    static string Text(int? value) => value?.ToString(CultureInfo.InvariantCulture) ?? "–";
}
