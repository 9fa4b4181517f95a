using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Core;

/// Calls an operation when some time has passed by the server's clock. It looks every second, because the delays of the engine stand still
/// while the machine sleeps.
public sealed class ServerAlarm(Component owner)
{
    long time;
    Action? operation;

    /// Replaces what was set before.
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
