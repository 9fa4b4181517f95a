using System.Globalization;
using System.Text;

namespace Tarnwick.Diary;

/// <param name="Own">The power of the team.</param>
/// <param name="Shown">The power of the enemies.</param>
/// <param name="Chance">How often such a team wins, in percent.</param>
sealed record FirstTry(int Own, int Shown, int Chance);

/// The diary of a simulated player: for each day what was new, earned, spent and lost, and how many popups came before the first touch.
sealed class Notes
{
    sealed class Page
    {
        public readonly List<(string Kind, string What)> News = [];
        public readonly List<string> Popups = [];
        public readonly Dictionary<string, int> Lost = [];
        public string Evening = "";
    }

    static readonly string[] purse = ["gold", "milk", "gems", "energy", "clover", "dust", "pieces", "moon-coin"];

    readonly SortedDictionary<int, Page> pages = [];
    readonly Dictionary<(int Day, string Item, string Where, bool Earned), long> book = [];
    readonly Dictionary<string, int> reached = [];

    /// Before the first victory. The story goes on only after it, so these were in a row.
    readonly Dictionary<string, int> defeats = [];
    readonly Dictionary<string, FirstTry> firstTries = [];
    readonly Dictionary<string, long> held = [];
    readonly SortedDictionary<int, int> floors = [];

    public DateTime Start { get; set; }

    /// The battles of the story in their order.
    public IReadOnlyList<string> Way { get; set; } = [];

    /// The battles and other goals that <see cref="Goals"/> lists.
    public IReadOnlyList<string> Milestones { get; set; } = [];
    public int Day { get; set; }

    Page Today => pages.TryGetValue(Day, out var page) ? page : pages[Day] = new();

    public void New(string kind, string what)
    {
        if (!Today.News.Contains((kind, what)))
            Today.News.Add((kind, what));
    }

    /// Only the first time counts.
    public void Reach(string goal) => reached.TryAdd(goal, Day);

    /// A floor can be finished once a week.
    public void Climb(int floor) => floors[floor] = floors.GetValueOrDefault(floor) + 1;

    public void Hold(string item, long amount) => held[item] = Math.Max(held.GetValueOrDefault(item), amount);

    public void Popup(string what) => Today.Popups.Add(what);

    public void Lose(string battle)
    {
        Today.Lost[battle] = Today.Lost.GetValueOrDefault(battle) + 1;
        if (!reached.ContainsKey(battle))
            defeats[battle] = defeats.GetValueOrDefault(battle) + 1;
    }

    public void Meet(string battle, FirstTry how) => firstTries[battle] = how;

    public FirstTry? FirstTryOf(string battle) => firstTries.GetValueOrDefault(battle);

    /// Before the first victory.
    public int DefeatsIn(string battle) => defeats.GetValueOrDefault(battle);

    public void Evening(string how) => Today.Evening = how;

    public void Book(string item, long amount, string where)
    {
        var line = (Day, item, where, amount > 0);
        book[line] = book.GetValueOrDefault(line) + amount;
    }

    public string Tell(Habit habit)
    {
        var text = new StringBuilder();
        text.AppendLine($"==== {habit.Name}: {habit.Plays}");
        foreach (var (day, page) in pages)
        {
            text.AppendLine(
                Text(
                    $"day {day, 2} {Start.AddDays(day):ddd}  {(page.News.Count > 0 ? string.Join(" · ", page.News.GroupBy(n => n.Kind, n => n.What).Select(g => $"{g.Key} {string.Join(", ", g)}")) : "nothing new")}"
                )
            );
            var sums = purse
                .Select(item => (Item: item, In: Sum(day, item, true), Out: Sum(day, item, false)))
                .Where(s => s.In != 0 || s.Out != 0);
            text.AppendLine("            " + string.Join("  ", sums.Select(s => Text($"{s.Item} +{s.In} {s.Out}"))));
            if (page.Lost.Count > 0)
                text.AppendLine("            lost: " + string.Join(", ", page.Lost.Select(l => $"{l.Key} ×{l.Value}")));
            if (page.Popups.Count > 0)
                text.AppendLine($"            {page.Popups.Count} popups first: {string.Join(", ", page.Popups)}");
            text.AppendLine("            " + page.Evening);
        }
        text.AppendLine(
            $"{habit.Name}: {pages.Count} days, {pages.Values.Count(p => p.News.Count == 0)} of them with nothing new, at most {pages.Values.Max(p => p.Popups.Count)} popups before the first touch"
        );
        TellStory(text);
        TellWeeks(text);
        return text.ToString();
    }

    /// On which day each battle of the story was won, and which ones took longest.
    void TellStory(StringBuilder text)
    {
        text.AppendLine($"story by day: {string.Join(" ", Way.Where(reached.ContainsKey).Select(b => $"{b} {reached[b]}"))}");
        text.AppendLine($"longest wait: {string.Join(", ", Waits().Take(3).Select(w => $"{w.Days} days before {w.Battle}"))}");
    }

    /// The day on which a battle was won or a goal reached.
    public int? DayOf(string battle) => reached.TryGetValue(battle, out var day) ? day : null;

    /// Days between two victories of the story, the longest first. The battle that is not won yet counts until the last day.
    public IEnumerable<(string Battle, int Days)> Waits()
    {
        var won = Way.Where(reached.ContainsKey).ToList();
        return won.Zip(Way.Skip(1), (before, next) => (next, reached.GetValueOrDefault(next, pages.Keys.Max()) - reached[before]))
            .OrderByDescending(w => w.Item2);
    }

    /// A value for each goal: a day or a number.
    public IEnumerable<(string Goal, int? Value)> Measures()
    {
        foreach (var goal in Milestones)
            yield return ($"day of {goal}", DayOf(goal));
        yield return ("days of the longest wait", Waits().First().Days);
        yield return ("lost battles of the story", Way.Sum(DefeatsIn));
        yield return ("most defeats in one of them", Way.Max(DefeatsIn));
        yield return ("days with nothing new", pages.Values.Count(p => p.News.Count == 0));
        yield return ("popups before the first touch", pages.Values.Max(p => p.Popups.Count));
        for (var floor = 1; floor <= 5; floor++)
            yield return ($"times on top of floor {floor}", floors.GetValueOrDefault(floor));
        foreach (var (item, most) in held)
            yield return ($"most {item} in the purse", (int)most);
    }

    long Sum(int day, string item, bool earned) =>
        book.Where(l => l.Key.Day == day && l.Key.Item == item && l.Key.Earned == earned).Sum(l => l.Value);

    /// Income and expenses of each week by activity.
    void TellWeeks(StringBuilder text)
    {
        var weeks = pages.Keys.Max() / 7 + 1;
        text.AppendLine($"{"in each week", -34}{string.Concat(Enumerable.Range(1, weeks).Select(w => $"{w, 9}"))}");
        foreach (
            var line in book.Where(l => purse.Contains(l.Key.Item))
                .GroupBy(l => (l.Key.Item, l.Key.Earned, l.Key.Where))
                .OrderBy(g => Array.IndexOf(purse, g.Key.Item))
                .ThenByDescending(g => g.Key.Earned)
                .ThenByDescending(g => Math.Abs(g.Sum(l => l.Value)))
        )
            text.AppendLine(
                Text(
                    $"{line.Key.Item, -10}{(line.Key.Earned ? "+" : "-")} {line.Key.Where, -22}{string.Concat(Enumerable.Range(0, weeks).Select(w => $"{line.Where(l => l.Key.Day / 7 == w).Sum(l => l.Value), 9}"))}"
                )
            );
    }

    static string Text(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
