using Tarnwick.Records.Core;

namespace Tarnwick.Main.Player;

/// The time in which an event can be played: the current or the next one.
public sealed class EventGameplayStatus : ScheduledWindow
{
    protected override bool TakesUpcoming => true;
}
