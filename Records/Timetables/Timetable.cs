using System.Collections.Concurrent;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// The calendar: computes from the content's rules what is open at any time.
public sealed class Timetable
{
    /// One thing that one rule opens, and how much earlier and later than the rule's times.
    sealed record Line(
        ScheduleKind Kind,
        int RecordId,
        DataAsset Record,
        Recurrence When,
        TimeSpan Before,
        TimeSpan After,
        Func<DateTime, BaseScheduleEventData> Data
    );

    /// By the record that a rule names. An event's rule also opens what belongs to it.
    readonly ILookup<DataAsset, Line> rules;
    readonly List<Line> lines;

    /// What was opened or closed manually. This replaces the rules for the record.
    readonly ConcurrentDictionary<(ScheduleKind, int), (DateTime Start, DateTime End, DateTime Turn)> byHand = [];

    public Timetable(GameDataManager world)
    {
        rules = world
            .names.All<TimetableData>()
            .SelectMany(t => t.opens)
            .SelectMany(o => LinesOf(o.Key, o.Value).Select(line => (o.Key, line)))
            .ToLookup(o => o.Key, o => o.line);
        lines = [.. rules.SelectMany(r => r)];
    }

    /// All entries that overlap the time between two dates, including those that have just ended or not yet begun.
    public IEnumerable<TimetableEntry> Between(DateTime from, DateTime to, IReadOnlySet<ScheduleKind>? kinds = null) =>
        lines.Where(l => kinds == null || kinds.Contains(l.Kind)).SelectMany(l => Openings(l, from, to));

    /// The entry of this kind, and optionally of this record, that is open now. Events are named by their id, not by their `schedulerId`;
    /// scheduled offers and popups by their `schedulerId`.
    public TimetableEntry? Open(DateTime now, ScheduleKind kind, int? recordId = null) =>
        lines
            .Where(l => l.Kind == kind && (recordId ?? l.RecordId) == l.RecordId)
            .SelectMany(l => Openings(l, now, now))
            .FirstOrDefault(e => e.IsOpen(now));

    /// The entry with this id, if it lies within half a year of a date.
    public TimetableEntry? Find(int id, DateTime around)
    {
        var (kind, record) = TimetableEntry.Split(id);
        return lines
            .Where(l => l.Kind == kind && l.RecordId == record)
            .SelectMany(l => Openings(l, around.AddDays(-183), around.AddDays(183)))
            .FirstOrDefault(e => e.Id == id);
    }

    /// Opens something once. An end that is not after the start closes it.
    public void OpenByHand(ScheduleKind kind, int recordId, DateTime start, DateTime end) => byHand[(kind, recordId)] = (start, end, start);

    /// Opens an event once, with everything that belongs to it: it is announced, played, and stays open for a while.
    public void OpenByHand(EventData e, DateTime told, DateTime start, DateTime end, DateTime gone)
    {
        foreach (var line in rules[e])
            byHand[(line.Kind, line.RecordId)] = (
                line.Before > TimeSpan.Zero ? told : start,
                line.After > TimeSpan.Zero ? gone : end,
                start
            );
    }

    IEnumerable<TimetableEntry> Openings(Line line, DateTime from, DateTime to)
    {
        if (byHand.TryGetValue((line.Kind, line.RecordId), out var window))
            return window.Start < window.End && window.Start <= to && window.End >= from
                ? [Entry(window.Start, window.End, window.Turn)]
                : [];
        return line.When.IsAlways
            ? [Entry(default, default, default)]
            : line.When.Between(from - line.After, to + line.Before).Select(t => Entry(t.Start - line.Before, t.End + line.After, t.Start));

        TimetableEntry Entry(DateTime start, DateTime end, DateTime turn) =>
            new(line.Kind, line.RecordId, start, end, line.Record, line.Data(turn));
    }

    static IEnumerable<Line> LinesOf(DataAsset record, TimetableData.Opening opening)
    {
        return record switch
        {
            MissionListData missions => [Missions(missions)],
            DailyLoginData calendar =>
            [
                Plain(ScheduleKind.DailyLogin, calendar.internalId, new DailyLoginScheduleEventData { dailyListId = calendar.internalId }),
            ],
            CastleData castle => [Castle(castle)],
            EventData e => EventLines(e),
            ShopSectionData section => [Shop(section.internalId)],
            ShopData offer => [Shop(offer.SchedulerId)],
            PromoPopupData popup when popup.SchedulerId is { } id =>
            [
                Plain(ScheduleKind.ShopPopup, id, new ShopPopupEventData { schedulerId = id }),
            ],
            BlessingData blessing =>
            [
                Plain(
                    ScheduleKind.Blessing,
                    blessing.internalId,
                    new BlessingScheduleEventData { blessingId = blessing.internalId, battleMode = [.. opening.modes.Select(m => (int)m)] }
                ),
            ],
            _ => [],
        };

        Line Plain(ScheduleKind kind, int id, BaseScheduleEventData data, DataAsset? what = null) =>
            new(kind, id, what ?? record, opening.recurrence, default, default, _ => data);

        Line Castle(CastleData castle) =>
            Plain(ScheduleKind.Castle, castle.internalId, new CastleScheduleEventData { castleId = castle.internalId }, castle);

        Line Missions(MissionListData missions) =>
            Plain(
                ScheduleKind.Mission,
                missions.internalId,
                new MissionScheduleEventData { missionListId = missions.internalId },
                missions
            );

        Line Shop(int id) => Plain(ScheduleKind.ShopRefresh, id, new SectionSecheduleEventData { listId = id });

        Line Board(EventData e, LeaderboardData board) =>
            Plain(
                ScheduleKind.Leaderboard,
                board.internalId,
                new LeaderboardScheduleEventData { eventId = e.schedulerId, id = board.internalId },
                board
            );

        // What opens together with an event. Its missions and its shop stay open for the same time.
        IEnumerable<Line> EventLines(EventData e)
        {
            yield return new(
                ScheduleKind.PlayerEvent,
                e.internalId,
                e,
                opening.recurrence,
                opening.before,
                opening.after,
                start => new EventScheduleEventData { eventId = e.schedulerId, subEventStartTimeTicks = start.Ticks }
            );
            if (e is HeroEventData { castleData: var castle })
                yield return Castle(castle);
            if (e is SpecialEventData)
                yield return Plain(ScheduleKind.EventGameplay, e.internalId, new EventGameplayScheduleEventData { eventId = e.internalId });
            if (e.MissionList is { } missions)
                yield return Missions(missions) with
                {
                    After = opening.after,
                };
            foreach (
                var board in new[] { e.eventSharedData.leaderBoardData, e.eventSharedData.guildLeaderBoardData }.OfType<LeaderboardData>()
            )
                yield return Board(e, board);
        }
    }
}
