namespace Tarnwick.Server.Company;

/// A made-up player. When readers play, how far they are and what they say follows from their id.
public sealed class Reader
{
    /// Ids of readers lie below those of real players.
    public const long FirstId = 50_000_000;
    public const long LastId = 59_999_999;

    public long Id { get; }
    public string Name { get; }
    public string Voice { get; }

    /// The share of days on which the reader plays.
    public double Zeal { get; }

    /// Days that the reader had played before this server was started.
    readonly double headStart;

    /// About the most evenings of progress that the reader ever makes.
    readonly double patience;
    readonly DateTime founded;
    readonly int[] hours;

    internal Reader(int voice, int place, string name, DateTime founded)
    {
        Id = FirstId + voice * 10_000 + place;
        Name = name;
        Voice = CompanyBook.Voices[voice];
        this.founded = founded;
        Zeal = 0.15 + 0.85 * Fate.Of(Id, 1);
        // Most began lately, some a year ago.
        headStart = -60 * Math.Log(1 - Fate.Of(Id, 2));
        patience = 6 * Math.Exp(3.2 * Fate.Of(Id, 6));
        // Half of them play in the evening, most others also in the morning, and a few at any hour.
        hours =
            Fate.Of(Id, 3) < 0.1 ? [Hour(0, 24, 4)]
            : Fate.Of(Id, 3) < 0.5 ? [Hour(6, 7, 4), Hour(17, 6, 5)]
            : [Hour(16, 7, 4)];
    }

    int Hour(int first, int span, int question) => first + (int)(Fate.Of(Id, question) * span);

    /// A preference from 0 to 1, for ordering guilds, heroes, pictures and so on.
    public double Taste(long forWhat) => Fate.Of(Id, 10, forWhat);

    /// When the reader plays between two dates, in order.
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

    /// The present time during a visit, otherwise the end of the last one.
    public DateTime LastSeen(DateTime now)
    {
        for (var days = 3; days < 100; days *= 3)
            if (Visits(now.AddDays(-days), now).LastOrDefault() is { End: var end } && end != default)
                return end < now ? end : now;
        return now.AddDays(-100);
    }

    /// How many evenings of progress the reader has made. It slows down, earlier for some.
    public double Evenings(DateTime now)
    {
        var days = headStart + Math.Max(0, (now - founded).TotalDays);
        return patience * (1 - Math.Exp(-Zeal * days / patience));
    }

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
