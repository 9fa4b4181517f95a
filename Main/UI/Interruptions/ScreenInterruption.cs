using Tarnwick.Client;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// The kinds of things that can be shown over a menu without being asked for.
public enum ScreenInterruptionType
{
    TUTORIAL,
    LEVEL_UP_POPUP,
    SHOP_POPUP,
    MINIGAME_POPUP,
    POST_BATTLE_EVENT,
    DAILY_LOGIN_POPUP,
    PENDING_IAP,
    DIALOG,
    EVENT_DIFFICULTY,
}

/// An interruption has become ready.
public sealed class ScreenInterruptionNotification(ScreenInterruptionType interruptionType) : Notification(Type.SCREEN_INTERRUPTION)
{
    public readonly ScreenInterruptionType interruptionType = interruptionType;
}

public interface IScreenInterruption
{
    bool IsWaiting { get; set; }
    bool IsRunning { get; set; }
    void Run();
    void Stop();
    void Reset();
}

/// A source of interruptions: sets <see cref="IsWaiting"/> when it has something to show, and shows it in <see cref="Run"/>.
public abstract class ScreenInterruption<T> : Manager<T>, IScreenInterruption
    where T : ScreenInterruption<T>
{
    public virtual bool IsWaiting { get; set; }
    public virtual bool IsRunning { get; set; }

    /// Must stop waiting or start running before it returns.
    public abstract void Run();

    /// Ends what is shown, if that is possible.
    public virtual void Stop() { }

    public virtual void Reset() => IsRunning = IsWaiting = false;
}
