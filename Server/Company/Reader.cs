namespace Tarnwick.Server.Company;

/// Somebody else who reads the book: made up, but with habits. When they play, how far they are and what they say follows from who they are.
public sealed class Reader
{
    /// From here to there the numbers of readers lie, below those of real players.
    public const long FirstId = 50_000_000,
        LastId = 59_999_999;

    public long Id { get; }
    public string Name { get; }
    public string Voice { get; }

    /// The share of days on which they look in.
    public double Zeal { get; }

    /// Sorts them apart from each other in everything that is a matter of taste.
    readonly double headStart,
        patience;
    readonly DateTime founded;
    readonly int[] hours;

    internal Reader(int voice, int place, string name, DateTime founded)
    {
        Id = FirstId + voice * 10_000 + place;
        Name = name;
        Voice = CompanyBook.Voices[voice];
        this.founded = founded;
        Zeal = 0.15 + 0.85 * Fate.Of(Id, 1);
        // Many came lately, some have been here for a year.
        headStart = -60 * Math.Log(1 - Fate.Of(Id, 2));
        patience = 6 * Math.Exp(3.2 * Fate.Of(Id, 6));
        // An hour in the evening for most, for some another one before the day begins or at noon, and a few never sleep.
        hours =
            Fate.Of(Id, 3) < 0.1 ? [Hour(0, 24, 4)]
            : Fate.Of(Id, 3) < 0.5 ? [Hour(6, 7, 4), Hour(17, 6, 5)]
            : [Hour(16, 7, 4)];
    }

    int Hour(int first, int span, int question) => first + (int)(Fate.Of(Id, question) * span);

    /// Whom they like better, which picture they choose, who comes first: always the same for the same two.
    public double Taste(long forWhat) => Fate.Of(Id, 10, forWhat);

    /// Each time they play between two dates, in order.
    public IEnumerable<(DateTime Start, DateTime End)> Visits(DateTime from, DateTime to)
    {
        for (var day = from.Date.AddDays(-1); day <= to; day = day.AddDays(1))
        {
            var number = day.Ticks / TimeSpan.TicksPerDay;
            if (Fate.Of(Id, 20, number) >= Zeal)
                continue;
            foreach (var hour in hours)
            {
                var start = day.AddHours(hour + Fate.Of(Id, 21, number, hour));
                var end = start.AddMinutes(5 + 40 * Fate.Of(Id, 22, number, hour));
                if (end >= from && start <= to)
                    yield return (start, end);
            }
        }
    }

    /// Now, while they play; otherwise when they left.
    public DateTime LastSeen(DateTime now)
    {
        for (var days = 3; days < 100; days *= 3)
            if (Visits(now.AddDays(-days), now).LastOrDefault() is { End: var end } && end != default)
                return end < now ? end : now;
        return now.AddDays(-100);
    }

    /// How many evenings they have really spent on getting further. Not everybody wants to see the end.
    public double Evenings(DateTime now)
    {
        var days = headStart + Math.Max(0, (now - founded).TotalDays);
        return patience * (1 - Math.Exp(-Zeal * days / patience));
    }

    /// What has come of it.
    public Growth Growth(DateTime now)
    {
        var (table, evenings) = (CompanyBook.Current.Growth, Evenings(now));
        var next = table.FindIndex(g => g.evenings > evenings);
        if (next <= 0)
            return table[next < 0 ? ^1 : 0];
        var (a, b) = (table[next - 1], table[next]);
        var way = (evenings - a.evenings) / (b.evenings - a.evenings);
        return new()
        {
            evenings = evenings,
            level = Between(a.level, b.level),
            heroes = Between(a.heroes, b.heroes),
            heroLevel = Between(a.heroLevel, b.heroLevel),
            star = Between(a.star, b.star),
            battles = Between(a.battles, b.battles),
        };

        double Between(double from, double to) => from + way * (to - from);
    }

    public int Level(DateTime now) => (int)Growth(now).level;

    public override string ToString() => Name;
}
