using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// The number of rewards that the player has received from a calendar.
public sealed class DailyLoginStatus : ScheduledProgress
{
    public int totalCollected;
    public long lastDayCollected;

    /// When the hero of the calendar becomes available elsewhere, in UTC ticks; 0 for never.
    public long additionalTimer;

    public override void ResetProgression()
    {
        totalCollected = 0;
        lastDayCollected = 0;
    }
}
