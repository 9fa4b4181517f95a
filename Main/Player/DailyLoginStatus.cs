using Tarnwick.Records.Core;

namespace Tarnwick.Main.Player;

/// How many presents of a calendar the player has got.
public sealed class DailyLoginStatus : ScheduledProgress
{
    public int totalCollected;
    public long lastDayCollected;

    /// When the hero of the calendar can also be met elsewhere, in UTC date ticks; 0 for no such time.
    public long additionalTimer;

    public override void ResetProgression()
    {
        totalCollected = 0;
        lastDayCollected = 0;
    }
}
