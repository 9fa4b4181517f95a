using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// An entry of the server's calendar; <see cref="data"/> tells what it is about.
[ReadBy(typeof(ScheduleEventConverter))]
public sealed class ScheduleEvent : TimeWindow
{
    public int id;
    public int recurringId;
    public int instanceId;

    [NotOnWire]
    public ScheduleKind kind;

    [OnWire("data")]
    public string? stringData;

    /// Null only for a kind that this version does not know.
    [NotOnWire]
    public BaseScheduleEventData? data;

    [OnWire("kind")]
    string KindName => kind.ToString();

    [OnWire("startTime")]
    string StartTime => TimeSyncManager.ToServerTimeString(startTimeTicks) ?? "";

    [OnWire("endTime")]
    string EndTime => TimeSyncManager.ToServerTimeString(endTimeTicks) ?? "";

    /// An entry without dates never runs.
    public ScheduleEvent() => startTimeTicks = endTimeTicks = -1;

    public bool IsAbout(ScheduleKind wanted, int subject) => kind == wanted && data?.Subject == subject;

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
