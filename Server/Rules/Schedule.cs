/*
 * Answers the calendar search with one page of timetable entries. The span, page and kinds come
 * from the query; Date reads the bounds, and Write puts an entry into the form of the answer.
 */
using System.Globalization;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// The calendar of the content's timetable, for the game.
static class Schedule
{
    const int pageSize = 200;
    static readonly TimeSpan longest = TimeSpan.FromDays(366);

    [Rules]
    static void AddTo(Routes routes) => routes.On(Calls.SearchSchedule, Access.Open, (call, _) =>
        {
            // Without dates the span runs from a day ago to a day ahead. A start alone keeps
            // tomorrow as its end, so one of two years ago is refused as too long.
            var (from, to) = (Date(call, "start") ?? call.Now.AddDays(-1), Date(call, "end") ?? call.Now.AddDays(1));
            if (to < from || to - from > longest || from.Year is < 2000 or > 9000)
                throw new Refusal("BAD_REQUEST");
            // Pages count from 0; a missing, unreadable or negative number gives the first.
            var page = int.TryParse(call.Query.GetValueOrDefault("page"), out var number) ? Math.Max(0, number) : 0;
            // OfType drops words that are no kind. Without the parameter the set is null, but a
            // list of unknown words gives an empty set.
            var kinds = call.Query.GetValueOrDefault("kinds")?.Split(',').Select(ScheduleEventConverter.ParseKind).OfType<ScheduleKind>();
            // One entry more than a page is taken to see whether another page follows: 201 found
            // means 200 sent and `last` false. Blessings are filtered before Skip, so that pages
            // are cut from what is really sent.
            var found = call
                .Services.World.Timetable.Between(from, to, kinds?.ToHashSet())
                // The game applies a blessing as soon as it knows of it.
                .Where(e => e.Kind != ScheduleKind.Blessing || e.IsOpen(call.Now))
                .Skip(page * pageSize)
                .Take(pageSize + 1)
                .ToList();
            return new()
            {
                events = new() { content = [.. found.Take(pageSize).Select(Write)], last = found.Count <= pageSize },
            };
        });

    static ScheduleEvent Write(TimetableEntry entry) =>
        new()
        {
            id = entry.Id,
            recurringId = entry.RecurringId,
            instanceId = entry.InstanceId,
            kind = entry.Kind,
            startTimeTicks = entry.Start.Ticks,
            endTimeTicks = entry.End.Ticks,
            stringData = Json.Write(entry.Data),
        };

    /// <summary>
    /// Null when the parameter is missing, but a refusal when it is unreadable. Times without a
    /// zone count as UTC, and others are converted: 02:00+02:00 becomes 00:00.
    /// </summary>
    static DateTime? Date(Call call, string name) =>
        call.Query.GetValueOrDefault(name) is not { } text ? null
        : DateTime.TryParse(
            text,
            CultureInfo.InvariantCulture,
            DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal,
            out var date
        )
            ? date
        : throw new Refusal("BAD_REQUEST");
}
