using Tarnwick.Records.Core;

namespace Tarnwick.Main.Player;

/// When an event can be played: now, or the next time.
public sealed class EventGameplayStatus : ScheduledWindow
{
    protected override bool TakesUpcoming => true;
}
