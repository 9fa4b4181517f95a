using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// Something that the server's calendar switches on and off: what it is about stands in <see cref="data"/>.
[ReadBy(typeof(ScheduleEventConverter))]
public sealed class ScheduleEvent
{
    public int id;
    public int recurringId;
    public int instanceId;

    [NotOnWire]
    public ScheduleKind kind;

    [OnWire("data")]
    public string? stringData;

    /// Missing only for a kind that this version does not know.
    [NotOnWire]
    public BaseScheduleEventData? data;

    /// Date ticks in UTC. 0 is no bound; −1 stands for a date that never came, and such an event never runs.
    [NotOnWire]
    public long startTimeTicks = -1,
        endTimeTicks = -1;

    [OnWire("kind")]
    string KindName => kind.ToString();

    [OnWire("startTime")]
    string StartTime => TimeSyncManager.ToServerTimeString(startTimeTicks) ?? "";

    [OnWire("endTime")]
    string EndTime => TimeSyncManager.ToServerTimeString(endTimeTicks) ?? "";

    static long Now => TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks();

    public bool IsActiveAndRunning() => (startTimeTicks == 0 || Now >= startTimeTicks) && (endTimeTicks == 0 || Now < endTimeTicks);

    public bool IsFinished() => endTimeTicks != 0 && Now >= endTimeTicks;

    public long getMillisecondsBeforeEnd() => MillisecondsBefore(endTimeTicks);

    static long MillisecondsBefore(long ticks) => ticks == 0 ? long.MaxValue : (ticks - Now) / TimeSpan.TicksPerMillisecond;

    public string? getRemainingTime() =>
        endTimeTicks != 0 && IsActiveAndRunning() ? TimeSyncManager.GetTimeString(getMillisecondsBeforeEnd(), true) : null;

    public T? GetDataAsIfKindMatch<T>(ScheduleKind wanted)
        where T : BaseScheduleEventData => kind == wanted ? data as T : null;

    public override bool Equals(object? obj) =>
        obj is ScheduleEvent other
        && other.id == id
        && other.recurringId == recurringId
        && other.instanceId == instanceId
        && other.startTimeTicks == startTimeTicks
        && other.endTimeTicks == endTimeTicks
        && other.kind == kind
        && (data == null ? other.data == null : data.Equals(other.data));

    public override int GetHashCode() => id;
}

/// What an event is about. Two events with equal data are the same event sent again.
public abstract class BaseScheduleEventData
{
    public abstract override bool Equals(object? obj);

    public override int GetHashCode() => GetType().GetHashCode();
}

public sealed class EmptyScheduleEventData : BaseScheduleEventData
{
    public override bool Equals(object? obj) => obj is EmptyScheduleEventData;

    public override int GetHashCode() => 0;
}

public sealed class MissionScheduleEventData : BaseScheduleEventData
{
    public int missionListId;

    public override bool Equals(object? obj) => obj is MissionScheduleEventData other && other.missionListId == missionListId;

    public override int GetHashCode() => missionListId;
}

public sealed class DailyLoginScheduleEventData : BaseScheduleEventData
{
    public int dailyListId;
    public string additionalTimer = "";

    public override bool Equals(object? obj) =>
        obj is DailyLoginScheduleEventData other && other.dailyListId == dailyListId && other.additionalTimer == additionalTimer;

    public override int GetHashCode() => dailyListId;
}

public sealed class CastleScheduleEventData : BaseScheduleEventData
{
    public int? castleId;

    [NotOnWire]
    public int CastleId => castleId ?? -1;

    public override bool Equals(object? obj) => obj is CastleScheduleEventData other && other.CastleId == CastleId;

    public override int GetHashCode() => CastleId;
}

public sealed class SectionSecheduleEventData : BaseScheduleEventData
{
    public int listId;

    public override bool Equals(object? obj) => obj is SectionSecheduleEventData other && other.listId == listId;

    public override int GetHashCode() => listId;
}

public sealed class EventScheduleEventData : BaseScheduleEventData
{
    public int eventId;

    /// When the event's first phase of play begins; the event's own start when the calendar names none.
    [NotOnWire]
    public long subEventStartTimeTicks;

    [OnWire("sub_event_start")]
    string? Opening => subEventStartTimeTicks > 0 ? new DateTime(subEventStartTimeTicks, DateTimeKind.Utc).ToString("O") : null;

    public override bool Equals(object? obj) => obj is EventScheduleEventData other && other.eventId == eventId;

    public override int GetHashCode() => eventId;
}

public sealed class EventGameplayScheduleEventData : BaseScheduleEventData
{
    [OnWire("game_data_id")]
    public int eventId;

    public override bool Equals(object? obj) => obj is EventGameplayScheduleEventData other && other.eventId == eventId;

    public override int GetHashCode() => eventId;
}

public sealed class ShopPopupEventData : BaseScheduleEventData
{
    public int? schedulerId;

    [NotOnWire]
    public int SchedulerId => schedulerId ?? -1;

    public override bool Equals(object? obj) => obj is ShopPopupEventData other && other.schedulerId == schedulerId;

    public override int GetHashCode() => SchedulerId;
}

public sealed class LeaderboardScheduleEventData : BaseScheduleEventData
{
    public int? eventId;
    public int? id;

    [NotOnWire]
    public int EventId => eventId ?? -1;

    [NotOnWire]
    public int Id => id ?? -1;

    public override bool Equals(object? obj) => obj is LeaderboardScheduleEventData other && other.eventId == eventId && other.id == id;

    public override int GetHashCode() => HashCode.Combine(eventId, id);
}

public sealed class BlessingScheduleEventData : BaseScheduleEventData
{
    public int? eventId;
    public int? blessingId;
    public int[]? battleMode;

    [NotOnWire]
    public int EventId => eventId ?? -1;

    [NotOnWire]
    public int BlessingId => blessingId ?? -1;

    [NotOnWire]
    public int[] BattleMode => battleMode ?? [];

    /// An event's own blessing asks for no mode.
    public bool IsFor(BattleModeEnum mode, int eventId) => EventId >= 0 ? EventId == eventId : BattleMode.Contains((int)mode);

    public override bool Equals(object? obj) =>
        obj is BlessingScheduleEventData other
        && other.eventId == eventId
        && other.blessingId == blessingId
        && BattleMode.AsSpan().SequenceEqual(other.BattleMode);

    public override int GetHashCode() => HashCode.Combine(eventId, blessingId);
}
