namespace Tarnwick.Tests.Server;

/// A machine whose clock always shows the same time, which may be wrong.
sealed class StoppedClock(DateTimeOffset now) : TimeProvider
{
    public override DateTimeOffset GetUtcNow() => now;
}
