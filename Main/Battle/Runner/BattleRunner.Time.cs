/*
 * Sets the clock to the product of globalTimeScale and battleTimeScale, so that pausing changes
 * one factor and leaves the chosen speed alone: speed 2 gives 1 * 2 = 2 in play, 0 * 2 = 0 in the
 * pause and 2 again after it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The speed of the battle: the player's choice, multiplied by the factors of pause and ultimates.
public partial class BattleRunner
{
    /// <summary>
    /// Change it through SetTimeScale; writing the field alone leaves the clock as it was.
    /// </summary>
    public float globalTimeScale = 1;
    public float battleTimeScale = 1;
    float beforePauseTimeScale = 1;
    BasePopup? pausePopup;

    public void SetBattleTimeScale(float speed)
    {
        battleTimeScale = speed;
        Clock.Scale = globalTimeScale * battleTimeScale;
    }

    public void SetTimeScale(float scale)
    {
        globalTimeScale = scale;
        Clock.Scale = globalTimeScale * battleTimeScale;
    }

    public void OpenPauseMenu()
    {
        if (battleEndRegistered || pausePopup.IsAlive() || LaunchConfig == null)
            return;
        KeepScreenAwake(false);
        pausePopup = Navigation.OpenPopup(new BattlePauseData(this), null, popup => popup.AddOnCloseCallback(OnPauseMenuClosed));
        // Without a popup there would be no close callback to start the clock again, so time is
        // left running.
        if (pausePopup == null)
            return;
        beforePauseTimeScale = globalTimeScale;
        SetTimeScale(0);
    }

    public void OnPauseMenuClosed()
    {
        KeepScreenAwake(true);
        pausePopup = null;
        SetTimeScale(beforePauseTimeScale);
    }

    public void ClosePauseMenu()
    {
        if (pausePopup.IsAlive())
            pausePopup.OnReturnButton();
    }

    /// Depends on a setting.
    static void KeepScreenAwake(bool awake)
    {
        if (UserHelper.GetBattleSaveScreen())
            Screen.StaysAwake = awake;
    }
}
