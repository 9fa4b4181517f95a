using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// Calls an operation after some time by the server's clock. It checks the clock every second, because the engine's delays do not continue
/// while the computer sleeps.
public sealed class ServerAlarm(Component owner)
{
    long time;
    Action? operation;

    /// Replaces an earlier call.
    public void SetIn(long milliseconds, Action operation)
    {
        time = TimeSyncManager.GetCurrentServerTime() + milliseconds;
        this.operation = operation;
        owner.Repeat(Look, 0, 1);
    }

    public void Cancel() => owner.Cancel(Look);

    void Look()
    {
        if (TimeSyncManager.GetCurrentServerTime() < time)
            return;
        Cancel();
        operation!();
    }
}
