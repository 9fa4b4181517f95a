using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Network;
using Tarnwick.Records;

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

/// Tells of a new player level, once for all levels that came together.
public sealed class LevelUpPopupManager : ScreenInterruption<LevelUpPopupManager>
{
    int oldLevel;
    int newLevel;

    public void Show(int oldLevel, int newLevel, ReceivableSourceEnum source)
    {
        if (!IsWaiting)
            this.oldLevel = oldLevel;
        this.newLevel = newLevel;
        TrackingManager.TrackLevelUp(newLevel);
        IsWaiting = true;
        NotificationManager.Post(new ScreenInterruptionNotification(ScreenInterruptionType.LEVEL_UP_POPUP), true);
    }

    public override void Run()
    {
        (IsRunning, IsWaiting) = (true, false);
        var popup = PopupManager.OpenPopup(new LevelUpPopupData(oldLevel, newLevel));
        if (popup == null)
            IsRunning = false;
        else
            popup.AddOnCloseCallback(() => IsRunning = false);
    }
}
