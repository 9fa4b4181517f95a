/*
 * Writes a year as text: first the endless entries in one line, then a block for each day, with a
 * line for each kind of entry. All days and times are in UTC.
 */
using System.Globalization;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// Prints what is open on each day of a year.
static class YearReport
{
    public static void Tell(GameDataManager world, int year, TextWriter output)
    {
        var timetable = new Timetable(world);
        var day = new DateTime(year, 1, 1, 0, 0, 0, DateTimeKind.Utc);
        // This asks for a single moment, the first midnight of the year, and not for the whole
        // year.
        var always = timetable.Between(day, day).Where(e => e.IsEndless).Select(e => e.Record.name);
        output.WriteLine($"All year: {string.Join(", ", always)}");
        for (; day.Year == year; day = day.AddDays(1))
        {
            output.WriteLine();
            output.WriteLine(day.ToString("dddd d MMMM yyyy", CultureInfo.InvariantCulture));
            // The span stops one tick before midnight, so that entries of the next day stay out.
            // Those that ended exactly as this day began are dropped.
            foreach (
                var kind in timetable
                    .Between(day, day.AddDays(1).AddTicks(-1))
                    .Where(e => e.End > day)
                    .GroupBy(e => e.Kind)
                    .OrderBy(g => g.Key)
            )
                output.WriteLine($"    {kind.Key, -14}{string.Join(", ", kind.Select(e => Words(e, day)))}");
        }
    }

    /// Entries that begin on this day are marked.
    static string Words(TimetableEntry entry, DateTime day) =>
        entry.Start >= day ? $"* {entry.Record.name} until {entry.End:d MMM HH:mm}" : entry.Record.name;
}
