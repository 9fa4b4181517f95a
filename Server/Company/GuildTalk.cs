using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Server.Company;

/// Something on which readers comment: somebody has joined ("join"), was promoted ("promote"), has left ("leave"), has founded the guild
/// ("found"), has come back after a long time ("back"), said hello ("hello"), asked something ("asked") or said anything else ("answer").
public sealed record Happening(string Occasion, DateTime Time, string Name);

/// One line in a guild's chat.
public sealed record ChatLine(Reader Speaker, DateTime Time, Words Text, string Name)
{
    public string Id => $"{Speaker.Id}-{Time.Ticks}";

    public string In(string language) => Text.In(language).Replace("{0}", Name);
}

/// What readers say in the chat. The lines of a day are always the same, whoever asks for them and when.
public static class GuildTalk
{
    const int linesADay = 4;

    /// No line is repeated within so many days.
    const int rest = 4;

    /// The lines after one moment and up to another, in order.
    /// <param name="members">the guild's readers</param>
    /// <param name="happenings">what players did that is worth a comment</param>
    public static List<ChatLine> Between(
        long guild,
        IReadOnlyList<Reader> members,
        IEnumerable<Happening> happenings,
        Timetable timetable,
        DateTime from,
        DateTime to
    )
    {
        var lines = new List<ChatLine>();
        if (members.Count == 0)
            return lines;
        for (var day = from.Date; day <= to; day = day.AddDays(1))
            lines.AddRange(OfDay(guild, members, timetable, day));
        foreach (var happening in happenings)
            lines.AddRange(Answers(guild, members, happening));
        return [.. lines.Where(l => l.Time > from && l.Time <= to).OrderBy(l => l.Time)];
    }

    static IEnumerable<ChatLine> OfDay(long guild, IReadOnlyList<Reader> members, Timetable timetable, DateTime day)
    {
        var said = new HashSet<Words>();
        var number = day.Ticks / TimeSpan.TicksPerDay;
        // The day's visits, shuffled.
        var visits = members
            .SelectMany(m =>
                m.Visits(day, day.AddDays(1).AddTicks(-1)).Select(v => (Speaker: m, Time: v.Start.AddMinutes(1 + 4 * m.Taste(number))))
            )
            .Where(v => v.Time >= day && v.Time < day.AddDays(1))
            .OrderBy(v => Fate.Of(guild, number, v.Speaker.Id, v.Time.Hour))
            .ToList();
        foreach (var (time, occasion) in News(timetable, day))
            if (visits.FindIndex(v => v.Time > time) is >= 0 and var first)
            {
                yield return new(
                    visits[first].Speaker,
                    visits[first].Time,
                    CompanyBook.Current.Lines(occasion, visits[first].Speaker.Voice)[0],
                    ""
                );
                visits.RemoveAt(first);
            }
        foreach (var (speaker, time) in visits.Take(Math.Min(linesADay, 1 + members.Count / 5)))
        {
            var mood = Fate.Of(guild, number, speaker.Id, 2);
            var occasion =
                mood < 0.25 ? "win"
                : mood < 0.4 ? "loss"
                : mood < 0.6 ? "ask"
                : time.Hour < 11 ? "morning"
                : time.Hour >= 17 ? "evening"
                : "hello";
            if (Say(speaker, time, occasion) is not { } line)
                continue;
            yield return line;
            if (
                occasion == "ask"
                && members.Count > 1
                && Say(Other(members, speaker, number), time.AddMinutes(1 + 5 * mood), "asked") is { } reply
            )
                yield return reply;
        }

        // Each line can be said on one day out of a few.
        ChatLine? Say(Reader speaker, DateTime time, string occasion) =>
            CompanyBook
                .Current.Lines(occasion, speaker.Voice)
                .FirstOrDefault(t => (int)(rest * Fate.Of(guild, t.Number, number / rest)) == number % rest && said.Add(t))
                is { } text
                ? new(speaker, time, text, "")
                : null;
    }

    static Reader Other(IReadOnlyList<Reader> members, Reader than, long question) =>
        members.Where(m => m != than).MinBy(m => m.Taste(question))!;

    /// The opening of the castle, and fairs.
    static IEnumerable<(DateTime Time, string Occasion)> News(Timetable timetable, DateTime day)
    {
        foreach (
            var entry in timetable.Between(
                day,
                day.AddDays(1),
                new HashSet<ScheduleKind> { ScheduleKind.Castle, ScheduleKind.EventGameplay }
            )
        )
        {
            var castle = entry.Record is CastleData { castleType: CastleType.NORMAL };
            if (entry.Start.Date == day && (castle || entry.Kind == ScheduleKind.EventGameplay))
                yield return (entry.Start, castle ? "castle-opens" : "fair-begins");
            if (entry.End.Date == day && entry.Kind == ScheduleKind.EventGameplay)
                yield return (entry.End, "fair-ends");
        }
    }

    /// One or two readers answer, later in a small guild.
    static IEnumerable<ChatLine> Answers(long guild, IReadOnlyList<Reader> members, Happening happening)
    {
        var ticks = happening.Time.Ticks;
        var others = members.Where(m => m.Name != happening.Name);
        var speakers = others.OrderBy(m => m.Taste(ticks)).DistinctBy(m => m.Voice).Take(Fate.Of(guild, ticks) < 0.4 ? 2 : 1);
        var time = happening.Time;
        foreach (var speaker in speakers)
        {
            time = time.AddSeconds(8 + 240.0 / (3 + members.Count) + 40 * Fate.Of(speaker.Id, ticks));
            var choice = CompanyBook.Current.Lines(happening.Occasion, speaker.Voice);
            if (choice.Count > 0)
                yield return new(speaker, time, Fate.Pick(choice, speaker.Id, ticks, 1), happening.Name);
        }
    }
}
