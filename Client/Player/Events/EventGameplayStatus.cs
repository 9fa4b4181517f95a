using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// The time in which an event can be played: the current or the next one.
public sealed class EventGameplayStatus : ScheduledWindow
{
    protected override bool TakesUpcoming => true;
}
