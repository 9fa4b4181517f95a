using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// Who may put something over a menu once it is calm.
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

/// Something has become ready while a menu may already be open.
public sealed class ScreenInterruptionNotification(ScreenInterruptionType interruptionType) : Notification(Type.SCREEN_INTERRUPTION)
{
    public readonly ScreenInterruptionType interruptionType = interruptionType;
}

public interface IScreenInterruption
{
    bool IsWaiting { get; set; }
    bool IsRunning { get; set; }
    void Run();
    void Reset();
}

/// A source of interruptions. It says that it has something to show, and shows it when it is asked to.
public abstract class ScreenInterruption<T> : Singleton<T>, IScreenInterruption
    where T : ScreenInterruption<T>
{
    public virtual bool IsWaiting { get; set; }
    public new virtual bool IsRunning { get; set; }

    /// Must stop waiting or start running before it returns.
    public abstract void Run();

    public virtual void Reset() => IsRunning = IsWaiting = false;
}
