namespace Tarnwick.Tests.Server;

/// A machine whose clock shows what a test wants, and whose timer hardly moves.
sealed class StoppedClock(DateTimeOffset now) : TimeProvider
{
    public DateTimeOffset Now { get; set; } = now;

    public override DateTimeOffset GetUtcNow() => Now;
}
