using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// A time that begins and ends by the server's clock.
public abstract class TimeWindow
{
    /// Date ticks in UTC; 0 without a beginning.
    [NotOnWire]
    public long startTimeTicks;

    /// Date ticks in UTC; 0 without an end.
    [NotOnWire]
    public long endTimeTicks;

    static long Now => PlayerFacts.Current.ServerTicks;

    public virtual bool IsActiveAndRunning() => (startTimeTicks == 0 || Now >= startTimeTicks) && !IsFinished();

    public bool IsFinished() => endTimeTicks != 0 && Now >= endTimeTicks;

    /// <see cref="long.MaxValue"/> without an end, and less than 0 when it has passed.
    [NotOnWire]
    public virtual long MillisecondsBeforeEnd => endTimeTicks == 0 ? long.MaxValue : (endTimeTicks - Now) / TimeSpan.TicksPerMillisecond;

    /// As text; null without an end, or outside the window.
    [NotOnWire]
    public string? RemainingTime =>
        endTimeTicks != 0 && IsActiveAndRunning() ? TimeSyncManager.GetTimeString(MillisecondsBeforeEnd, true) : null;
}
