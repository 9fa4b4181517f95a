/*
 * Checks the calendar at two levels. Recurrence.Parse turns words into a plan, and its Between
 * lists the openings that touch a span of time. Timetable does the same for loaded records, where
 * one opening of an event yields several entries, each with a kind, a number and its own start and
 * end. Table builds such a timetable from fragments of JSON, and Utc keeps the dates independent
 * of the machine's time zone.
 */
using System.Text;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Client.Data;

/// The calendar: from its text to the numbers by which accounts remember its entries.
public sealed class TimetableTests
{
    /// <summary>
    /// AssumeUniversal alone would convert the result to local time. AdjustToUniversal keeps it in
    /// UTC, and without it the expected ticks would shift with the time zone of the machine.
    /// </summary>
    static DateTime Utc(string text) =>
        DateTime.Parse(
            text,
            System.Globalization.CultureInfo.InvariantCulture,
            System.Globalization.DateTimeStyles.AssumeUniversal | System.Globalization.DateTimeStyles.AdjustToUniversal
        );

    /// <summary>
    /// A plan without "for" lasts until it begins again, so "every Monday" runs for seven days. The
    /// plan of 4 weeks also reaches back before its first date: 12 January 2026 less 28 days is 15
    /// December 2025. The last case is asked in January 2028 and must find the opening of the year
    /// before, as 20 December plus 16 days is 5 January.
    /// </summary>
    [Theory]
    [InlineData("every day", "2026-12-23 10:00", "2026-12-23", "2026-12-24")]
    [InlineData("every Monday", "2026-12-23", "2026-12-21", "2026-12-28")]
    [InlineData("every Friday for 3 days", "2026-12-26", "2026-12-25", "2026-12-28")]
    [InlineData("every Friday at 18:00 for 12 hours", "2026-12-26 05:59", "2026-12-25 18:00", "2026-12-26 06:00")]
    [InlineData("every other Friday for 3 days", "2026-01-25", "2026-01-23", "2026-01-26")]
    [InlineData("every 2nd Friday for 3 days", "2026-01-25", "2026-01-23", "2026-01-26")]
    [InlineData("every 4 weeks from 12 January 2026 for 1 week", "2025-12-15", "2025-12-15", "2025-12-22")]
    [InlineData("every 20 December for 16 days", "2028-01-04", "2027-12-20", "2028-01-05")]
    public void A_plan_opens_and_closes_at_its_times(string words, string now, string start, string end)
    {
        // Start and end of the span are the same instant, so Between returns what is open right
        // then. Single also fails if a plan gives two openings at once.
        var time = Recurrence.Parse(words).Between(Utc(now), Utc(now)).Single();
        Assert.Equal((Utc(start), Utc(end)), time);
    }

    /// <summary>
    /// 30 January 2026 is a Friday, but the one between the openings of 23 January and 6 February.
    /// 19 December is the day before the yearly opening.
    /// </summary>
    [Theory]
    [InlineData("every other Friday for 3 days", "2026-01-30")]
    [InlineData("every 20 December for 16 days", "2026-12-19")]
    public void Nothing_is_open_outside_of_its_times(string words, string now) =>
        Assert.Empty(Recurrence.Parse(words).Between(Utc(now), Utc(now)));

    /// <summary>
    /// Parsing itself must refuse these, before any date is asked for. The message is compared by
    /// its beginning only, so more help may follow it.
    /// </summary>
    [Theory]
    [InlineData("on Friday", "\"on Friday\" is no time that I know")]
    [InlineData("every Fryday", "\"Fryday\" is no day of the week")]
    [InlineData("every 31 February for 1 day", "\"31 February 2026\" is no date")]
    [InlineData("every 0 days", "\"every 0\" is no interval")]
    [InlineData("every day for 2 days", "\"every day for 2 days\" begins anew before it ends")]
    [InlineData("every Friday for 0 days", "\"0 days\" is no length of time such as \"3 days\"")]
    public void An_invalid_plan_explains_its_error(string words, string message) =>
        Assert.StartsWith(message, Assert.Throws<FormatException>(() => Recurrence.Parse(words)).Message);

    /// <summary>
    /// The fragments are pasted in front of further text, so a records fragment that is not empty
    /// must end with a comma. Errors of the loader are checked here, because a broken fragment
    /// would otherwise show up later as missing entries.
    /// </summary>
    static Timetable Table(string records, string opens)
    {
        var loader = new ContentLoader();
        loader.Add("world", Encoding.UTF8.GetBytes($$"""{ {{records}} "timetable t": { "opens": { {{opens}} } } }"""));
        var world = loader.Load();
        Assert.Empty(loader.Errors);
        return new(world);
    }

    /// <summary>
    /// The event has two numbers: its record is 20, to which the leaderboard refers, and its
    /// schedulerId is 3, which the entries carry as eventId.
    /// </summary>
    const string fair = """
        "event item coin": { "id": 9 },
        "missions errands": { "id": 5 },
        "leaderboard guilds": { "id": 7, "eventInternalId": 20, "leaderboardType": "GUILD" },
        "regional event fair": { "id": 20, "schedulerId": 3, "shared": { "missions": "errands", "guildLeaderboard": "guilds" } },
        """;
    const string fairOpens = """ "regional event fair": { "when": "every Monday for 3 days", "told": "1 day", "stays": "2 days" }, """;

    /// It is announced on the day before, can be played from Monday on, and its coins can be spent until Friday.
    [Fact]
    public void An_event_opens_its_missions_and_leaderboard()
    {
        // ToDictionary throws if two entries have the same kind, so this also proves that the
        // event yields one entry for each of the four kinds.
        var entries = Table(fair, fairOpens).Between(Utc("2026-12-22"), Utc("2026-12-22")).ToDictionary(e => e.Kind);
        Assert.Equal(4, entries.Count);
        var entry = entries[ScheduleKind.PlayerEvent];
        // The entry covers the whole presence of the event: Monday the 21st less 1 day of notice
        // is the 20th, and 21 plus 3 days of play plus 2 days of staying is the 26th.
        Assert.Equal((Utc("2026-12-20"), Utc("2026-12-26")), (entry.Start, entry.End));
        // The start inside the data is that of the play on Monday, not that of the announcement a
        // day earlier. Data of another type becomes default and fails the comparison.
        Assert.Equal(
            (3, Utc("2026-12-21").Ticks),
            entry.Data is EventScheduleEventData data ? (data.eventId, data.subEventStartTimeTicks) : default
        );
        Assert.Equal(
            (Utc("2026-12-21"), Utc("2026-12-24")),
            (entries[ScheduleKind.EventGameplay].Start, entries[ScheduleKind.EventGameplay].End)
        );
        // Missions begin with the play but last as long as the event stays, two days longer than
        // the gameplay entry.
        Assert.Equal((Utc("2026-12-21"), Utc("2026-12-26")), (entries[ScheduleKind.Mission].Start, entries[ScheduleKind.Mission].End));
        Assert.Equal(new LeaderboardScheduleEventData { eventId = 3, id = 7 }, entries[ScheduleKind.Leaderboard].Data);
    }

    /// Accounts remember an entry by its number, so the number must not depend on the time or on other content.
    [Fact]
    public void The_number_of_an_entry_never_changes()
    {
        var (from, to) = (Utc("2026-12-01"), Utc("2027-12-01"));
        var table = Table(fair, fairOpens);
        var year = table.Between(from, to).ToList();
        Assert.Equal(year.Count, year.DistinctBy(e => e.Id).Count());

        // The added missions stand before the event in both fragments and open daily, so a number
        // that came from a position or a count would move. The order of the remaining entries must
        // stay the same too.
        var later = Table("\"missions new\": { \"id\": 1 }, " + fair, "\"missions new\": \"every day\", " + fairOpens);
        Assert.Equal(year.Select(e => e.Id), later.Between(from, to).Where(e => e.Record.name != "new").Select(e => e.Id));

        // The year holds about 52 Mondays with four entries each, so index 40 exists and lies well
        // inside the list.
        var one = year[40];
        // Asks 30 days after the entry has ended: a number that an account has kept must still
        // lead back to its entry.
        Assert.Equal(one.Id, table.Find(one.Id, one.End.AddDays(30))?.Id);
        // The moment of the start already counts as open.
        Assert.Equal(one.Id, table.Open(one.Start, one.Kind, one.RecordId)?.Id);
    }
}
