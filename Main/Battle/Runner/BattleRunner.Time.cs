using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The pace of the battle: the speed that the player has chosen, times what pause and ultimates make of it.
public partial class BattleRunner
{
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
        pausePopup = PopupManager.OpenPopup(new BattlePauseData(this), null, popup => popup.AddOnCloseCallback(OnPauseMenuClosed));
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

    /// Unless the player does not want it.
    static void KeepScreenAwake(bool awake)
    {
        if (UserHelper.GetBattleSaveScreen())
            Screen.StaysAwake = awake;
    }
}
