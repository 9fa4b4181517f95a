/*
 * Gathers level gains and shows them in one popup. Show records the levels and announces the wait;
 * Run ends the wait, opens the popup and counts as running until it closes.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home;

/// Shows one popup for all new levels of the player.
public sealed class LevelUpPopupManager : ScreenInterruption<LevelUpPopupManager>
{
    int oldLevel;
    int newLevel;

    public void Show(int oldLevel, int newLevel)
    {
        // Gains from 4 to 5 and from 5 to 6 before Run are shown as 4 to 6.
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
        var popup = Navigation.OpenPopup(new LevelUpPopupData(oldLevel, newLevel));
        if (popup == null)
            IsRunning = false;
        else
            popup.AddOnCloseCallback(() => IsRunning = false);
    }
}
