/*
 * Splits the time left into hours, minutes and seconds once, then counts these down with each Tick
 * without asking the clock again. HasFinished does compare with the clock, so the two can disagree
 * if ticks come late. Subclasses only choose the clock, in milliseconds.
 */
namespace Tarnwick.Records.Core;

/// A countdown that a screen advances once a second.
public abstract class CustomTimeScheduler
{
    long scheduledTime;
    int hours;
    int mins;
    int seconds;

    /// <summary>
    /// Reads CurrentTime before a subclass's constructor body has run, so an override must not
    /// depend on what that body sets.
    /// </summary>
    protected CustomTimeScheduler(long scheduledTime) => UpdateScheduleTime(scheduledTime);

    public abstract long CurrentTime { get; }

    public void UpdateScheduleTime(long time)
    {
        scheduledTime = time;
        var remaining = scheduledTime - CurrentTime;
        // For a new countdown the parts stay zero, so its first Tick returns null.
        if (remaining <= 0)
            return;
        hours = (int)(remaining / TimeUnit.HOUR_IN_MS);
        mins = (int)(remaining % TimeUnit.HOUR_IN_MS / TimeUnit.MIN_IN_MS);
        seconds = (int)(remaining % TimeUnit.MIN_IN_MS / TimeUnit.SEC_IN_MS);
    }

    public bool HasFinished() => scheduledTime < CurrentTime;

    /// The new text, or null when the time is up.
    public string? Tick()
    {
        // Borrows from the next larger part: 01:00:00 becomes 00:59:59. From 00:00:00 the hours
        // fall to −1, which ends the countdown.
        if (--seconds < 0)
        {
            seconds += 60;
            if (--mins < 0)
            {
                mins = 59;
                hours--;
            }
        }
        return hours < 0 ? null : ToString();
    }

    public override string ToString() => ToString(hours, mins, seconds, (int)((scheduledTime - CurrentTime) % 1000), false);

    public static string ToString(int hours, int mins, int seconds, int milliseconds, bool upRounded)
    {
        if (upRounded)
            RoundUp(ref hours, ref mins, ref seconds, ref milliseconds);
        return $"{Math.Max(0, hours):00}:{Math.Max(0, mins):00}:{Math.Max(0, seconds):00}";
    }

    /// Rounds up to whole seconds.
    public static void RoundUp(ref int hours, ref int mins, ref int seconds, ref int milliseconds)
    {
        // Seconds rise only if milliseconds are left over: 00:59:59 and 1 ms carries through to
        // 01:00:00.
        if (milliseconds <= 0 || ++seconds < 60)
            return;
        seconds = 0;
        if (++mins < 60)
            return;
        mins = 0;
        hours++;
    }
}

public sealed class ServerTimeScheduler(long scheduledTime) : CustomTimeScheduler(scheduledTime)
{
    public override long CurrentTime => TimeSyncManager.GetCurrentServerTime();
}

public sealed class LocalTimeScheduler(long scheduledTime) : CustomTimeScheduler(scheduledTime)
{
    public override long CurrentTime => TimeSyncManager.CurrentLocalTime;
}
