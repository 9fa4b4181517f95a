/*
 * Plays the timetable through and reports days on which something promised is missing, fairs that
 * overlap, and records whose opening is not properly arranged. `SomethingIsAlwaysOn` and
 * `FairsDoNotMeet` let `Timetable` list the entries between the fixed dates `from` and `to`, and
 * sort them by start, on which their comparisons of neighbours rely. `EverythingOpensOnce` instead
 * compares the lines of all tables with the records that wait for one. A new promise needs only a
 * row in `promises`.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

static class TimetableRules
{
    /// What must be open at any time.
    static readonly (string What, Func<TimetableEntry, bool> Fits)[] promises =
    [
        ("castle", e => e is { Kind: ScheduleKind.Castle, Record: CastleData { castleType: CastleType.NORMAL } }),
        ("hero event or fair", e =>
            e.Kind == ScheduleKind.EventGameplay || e is { IsEndless: false, Record: CastleData { castleType: CastleType.EVENT } }
        ),
        ("mine", e => e is { Kind: ScheduleKind.PlayerEvent, Record: MiningEventData }),
        ("mission list that ends", e => e is { Kind: ScheduleKind.Mission, IsEndless: false }),
        ("calendar of presents", e => e.Kind == ScheduleKind.DailyLogin),
        ("offer for a few days", e => e.Kind == ScheduleKind.ShopRefresh),
    ];

    /// Three years contain all combinations of weekdays and dates that matter.
    static readonly DateTime from = new(2026, 1, 5, 0, 0, 0, DateTimeKind.Utc);
    /// <summary>
    /// The window is 1092 days long, exactly 156 weeks, and includes the leap day of 2028. Cover
    /// that reaches this date counts as complete.
    /// </summary>
    static readonly DateTime to = new(2029, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    public static IEnumerable<(DataAsset, string)> SomethingIsAlwaysOn(WorldBuilder world)
    {
        var tables = world.All<TimetableData>().ToList();
        // Without a table there is no record to blame but the catalogue, and `tables[0]` below
        // would throw.
        if (tables.Count == 0)
        {
            yield return (world.Catalogue, "there is no timetable, so nothing would ever open");
            yield break;
        }
        // Sorted for `FirstGap` and the loop below, and kept as a list because each promise goes
        // through it again.
        var year = new Timetable(world.Catalogue).Between(from, to).OrderBy(e => e.Start).ToList();
        foreach (var (what, fits) in promises)
            if (FirstGap(year.Where(fits), from, to) is { } gap)
                yield return (tables[0], $"there is no {what} on {gap:d MMMM yyyy}");
        var last = from;
        // The end of the window is added as a last start, so that a quiet stretch before it is
        // noticed too. Starts on 5 and 8 March are three days apart and are reported; exactly two
        // days pass.
        foreach (var start in year.Select(e => e.Start).Append(to))
        {
            if (start - last > TimeSpan.FromDays(2))
                yield return (tables[0], $"nothing new begins for two days from {last:d MMMM yyyy} on");
            // An entry may have begun before the window, and must not pull `last` back behind
            // `from`.
            last = start > last ? start : last;
        }
    }

    /// The home screen has room for one fair.
    public static IEnumerable<(DataAsset, string)> FairsDoNotMeet(WorldBuilder world)
    {
        var last = default(TimetableEntry);
        foreach (
            var fair in new Timetable(world.Catalogue)
                .Between(from, to)
                .Where(e => e is { Kind: ScheduleKind.PlayerEvent, Record: SpecialEventData })
                .OrderBy(e => e.Start)
        )
        {
            // A fair may begin at the very moment the previous one ends, and may overlap with
            // another run of the same record. `last` is null only for the first fair.
            if (last != null && fair.Start < last.End && fair.Record != last.Record)
            {
                yield return (fair.Record, $"it begins on {fair.Start:d MMMM yyyy}, while {last.Record.name} is still open");
                yield break;
            }
            last = fair;
        }
    }

    /// <summary>
    /// Moves its own `from` forward to the end of unbroken cover; entries must be sorted by start.
    /// From 5 January, entries for 1 to 10 and 9 to 20 January move it to the 10th, then the 20th,
    /// and a next start on the 22nd returns the 20th. Entries that end earlier change nothing, an
    /// endless one covers the rest, and without entries the gap is `from` itself.
    /// </summary>
    static DateTime? FirstGap(IEnumerable<TimetableEntry> entries, DateTime from, DateTime to)
    {
        foreach (var entry in entries)
            if (entry.Start > from)
                return from;
            else if (entry.IsEndless || entry.End > from)
                from = entry.IsEndless ? to : entry.End;
        return from < to ? from : null;
    }

    public static IEnumerable<(DataAsset, string)> EverythingOpensOnce(WorldBuilder world)
    {
        var tables = world.All<TimetableData>().ToList();
        // Taken from all tables together, so that a record opened by two different tables is found
        // as well.
        var opened = tables.SelectMany(t => t.opens.Keys).ToList();
        foreach (var twice in opened.GroupBy(r => r).Where(g => g.Count() > 1))
            yield return (twice.Key, "two lines of the timetable open it");
        foreach (var table in tables)
        foreach (var (record, opening) in table.opens)
            if (!Waits(record))
                yield return (table, $"{record.name} does not wait for a timetable");
            else if (record is BlessingData && opening.modes.Count == 0)
                yield return (table, $"the blessing {record.name} works in no battle: name its modes");
        // Blessings also wait for a timetable, so a line may open them, but none has to.
        foreach (var record in world.Records.Where(r => r is not BlessingData && Waits(r) && !opened.Contains(r)))
            yield return (record, "no line of the timetable opens it");
        foreach (var entry in new Timetable(world.Catalogue).Between(DateTime.UnixEpoch, DateTime.UnixEpoch.AddYears(1)))
            if (!TimetableEntry.CanName(entry.RecordId))
                yield return (entry.Record, "what opens needs a number from 0 to 9999");

        // Records that belong to an event open with it.
        bool Waits(DataAsset record) =>
            record switch
            {
                MissionListData missions => !world.All<EventData>().Any(e => !e.eventSharedData.isTutorial && e.MissionList == missions),
                CastleData castle => !world.All<HeroEventData>().Any(e => !e.eventSharedData.isTutorial && e.castleData == castle),
                EventData e => !e.eventSharedData.isTutorial,
                ShopSectionData section => section.isScheduled,
                ShopData offer => offer.IsScheduled,
                PromoPopupData popup => popup.SchedulerId != null,
                DailyLoginData or BlessingData => true,
                _ => false,
            };
    }
}
