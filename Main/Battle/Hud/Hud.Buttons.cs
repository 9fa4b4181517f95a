/*
 * Handles presses on the speed, auto battle, pause and swap buttons, and the locks that can be put
 * on them. A press on speed moves currentSpeed, and ApplySpeed carries it to the battle, the
 * sounds, the saved settings and the button. A press on auto battle goes to Controller, whose
 * state is then read back for the look of the button and for autoUltimateController. Three
 * independent flags lock the auto button, and their setters go through Lock so that its look
 * follows. ChooseFirstSpeed runs once at creation, while a restart only applies the current speed
 * again.
 */
using Tarnwick.Client;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The buttons for speed, auto battle, pause and swap.
public sealed partial class Hud
{
    const float defaultSpeed = 1;

    readonly float[] possibleGameSpeed = [1, 2, 3];

    /// The pitch of sounds at each speed. The notes of spells fit the music only as they were recorded.
    readonly float[] possiblePitchValue = [1, 1, 1];
    /// <summary>
    /// Remembered even while auto battle is off, so that the next switch to auto battle respects
    /// it.
    /// </summary>
    public bool autoUltimateControllerVisible = true;

    /// <summary>
    /// An index into possibleGameSpeed and possiblePitchValue, not the speed itself. Both arrays
    /// therefore need the same length.
    /// </summary>
    int currentSpeed;

    // Each of these three disables the auto button.
    bool preventUserAction;
    bool preventAutoButtonPress;
    bool preventAutoButtonPressForBattle;
    bool pauseLooksPossible = true;

    void ChooseFirstSpeed()
    {
        // FindIndex gives −1 if no speed is close to the default. Max turns that into the first
        // entry.
        currentSpeed = Math.Max(0, Array.FindIndex(possibleGameSpeed, s => MathF.Abs(s - defaultSpeed) < 0.1f));
        // The saved value is an index too. One past the end of the array, such as 3 with three
        // speeds, is ignored and the default stays.
        if (UserHelper.GetBattleSpeedSave() is var saved && saved < possibleGameSpeed.Length)
            currentSpeed = saved;
        ApplySpeed();
    }

    /// <summary>
    /// Also saves the index, so each call makes the current speed the one the next battle starts
    /// with.
    /// </summary>
    public void ApplySpeed()
    {
        var speed = possibleGameSpeed[currentSpeed];
        Battle.SetBattleTimeScale(speed);
        SoundManager.instance.SetBattleFxPitch(possiblePitchValue[currentSpeed]);
        UserHelper.SetBattleSpeedSave(currentSpeed);
        speedButton.SetDisplayMode(
            speed > 2 ? HudSystemButtonMode.Fast_3
            : speed > 1 ? HudSystemButtonMode.Fast_2
            : HudSystemButtonMode.Fast_1
        );
    }

    public void OnSpeedButton()
    {
        // Wraps around after the last entry: from index 2, (2 + 1) % 3 = 0 leads back to speed 1.
        currentSpeed = (currentSpeed + 1) % possibleGameSpeed.Length;
        ApplySpeed();
    }

    public void OnAutoBattleButton()
    {
        // A locked button still accepts presses, but only to explain why the mode cannot be
        // changed now.
        if (IsAutoButtonLocked)
        {
            PopupManager.NotifyUserLoca(
                Controller.IsAutoBattleRunning() ? "PREVENT_DEACTIVATE_AUTO_MODE_ALERT" : "PREVENT_AUTO_MODE_ALERT"
            );
            return;
        }
        Controller.ToggleAutoBattle();
        // Read after the toggle, so the look and the saved value follow what the controller really
        // does.
        var on = Controller.IsAutoBattleRunning();
        // The mode is stored per kind of battle, and only if the player's settings ask to keep it.
        if (UserHelper.GetAutoModeKeepForBattleSave())
            UserHelper.SetAutoModeKeepForBattleSave(Battle.GetCurrentModeEnum(), on);
        autoButton.SetDisplayMode(on ? HudSystemButtonMode.Auto_On : HudSystemButtonMode.Auto_Off);
        if (on && autoUltimateControllerVisible)
            autoUltimateController.Show();
        else
            autoUltimateController.Hide();
    }

    public void OnPauseButton()
    {
        if (IsPausePossible)
            Battle.OpenPauseMenu();
        else
            PopupManager.NotifyUserLoca("PREVENT_PAUSE_DURING_FTUE");
    }

    /// <summary>
    /// Evaluated anew on each use, because scripts start and end during the battle. The back key
    /// also ends up here through OnPauseButton.
    /// </summary>
    bool IsPausePossible => !Battle.IsScriptRunning && !UserInfo.Get().Guidance.AreFirstStepsLeading;

    /// The button is grey while the battle cannot be paused.
    protected override void OnFrame()
    {
        // The button is dressed again only when the answer changes, not in each frame.
        if (IsPausePossible == pauseLooksPossible)
            return;
        pauseLooksPossible = !pauseLooksPossible;
        Skin.Dress(pauseButton, pauseButton.owner.Need<Piece>(), pauseLooksPossible ? Tone.Blue : Tone.Off);
    }

    public HudForceActionLayer DisplayForceActionLayer()
    {
        var layer = HudForceActionLayer.Create();
        owner.Add(layer);
        return layer.Need<HudForceActionLayer>();
    }

    public void OnSkipButton() => Controller.SkipCurrentUnit();

    /// <summary>
    /// One flag is enough to lock the button, and it becomes free only when all three are false.
    /// </summary>
    bool IsAutoButtonLocked => preventUserAction || preventAutoButtonPress || preventAutoButtonPressForBattle;

    /// <summary>
    /// Swaps between a mode and its disabled twin, so the on or off state survives a lock. Auto_On
    /// becomes Auto_On_Disable at the first lock, stays so at a second one, and returns to Auto_On
    /// when the last lock is lifted.
    /// </summary>
    void VerifyAutoButtonActivity() =>
        autoButton.SetDisplayMode(
            (autoButton.HudSystemButtonMode, IsAutoButtonLocked) switch
            {
                (HudSystemButtonMode.Auto_On, true) => HudSystemButtonMode.Auto_On_Disable,
                (HudSystemButtonMode.Auto_Off, true) => HudSystemButtonMode.Auto_Off_Disable,
                (HudSystemButtonMode.Auto_On_Disable, false) => HudSystemButtonMode.Auto_On,
                (HudSystemButtonMode.Auto_Off_Disable, false) => HudSystemButtonMode.Auto_Off,
                var (mode, _) => mode,
            }
        );

    public bool PreventAutoButtonPress() => preventAutoButtonPress;

    public bool PreventAutoButtonPressForBattle() => preventAutoButtonPressForBattle;

    public void SetPreventPlayerAction(bool prevent) => Lock(ref preventUserAction, prevent);

    public void SetPreventAutoButtonPress(bool prevent) => Lock(ref preventAutoButtonPress, prevent);

    public void SetPreventAutoButtonPressForBattle(bool prevent) => Lock(ref preventAutoButtonPressForBattle, prevent);

    /// <summary>
    /// Takes the flag by reference, so that no setter can change one without refreshing the button.
    /// </summary>
    void Lock(ref bool which, bool prevent)
    {
        which = prevent;
        VerifyAutoButtonActivity();
    }

    public void EnablePauseButton(bool enable) => pauseButton.interactable = enable;

    public void EnableAutoButton(bool enable) => autoButton.Interactable = enable;

    public void EnableSpeedButton(bool enable) => speedButton.Interactable = enable;

    /// Only shown if another unit can act. Otherwise a press would do nothing.
    public void ShowSkipButton()
    {
        var side = Controller.GetController();
        if (side.GetNextUnit(side.CurrentUnitIndex + 1).Unit is { } next && next != side.SelectedUnit)
            SwapButton.Show();
        else
            SwapButton.Hide();
    }

    public void HideSkipButton() => SwapButton.Hide();

    public void ForceSkipButtonHidden(bool hidden) => SwapButton.ForceHidden(hidden);

    public void TemporarySkipButtonHidden(bool hidden) => SwapButton.TmpHidden(hidden);

    public void TemporaryResetSkipButton() => SwapButton.TmpReset();

    public Unit? GetCurrentAutoUltimateUnit() => autoUltimateController.GetCurrentUnitSelected();

    public void SetUnitAllowedToLaunchUltimate(Unit? unit) => Controller.SetUnitAllowedToLaunchUltimate(unit);

    public void SetAutoUltimateVisible(bool visibility)
    {
        autoUltimateControllerVisible = visibility;
        // Without auto battle there is nothing to show or hide yet. OnAutoBattleButton reads the
        // flag later.
        if (!Controller.IsAutoBattleRunning())
            return;
        if (visibility)
            autoUltimateController.Show();
        else
            autoUltimateController.Hide();
    }
}
