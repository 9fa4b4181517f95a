/*
 * Gives the interface and the battle scripts one place to ask about the battle and to steer its
 * controls. Questions about units are answered from playerControllers, where index 0 is the
 * player's side. Orders for the controls go through HumanController; without one, that part of a
 * call is skipped and queries about it return null or false. The log methods likewise do nothing
 * without a battleRecorder.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// What the interface and the scripts of a battle use.
public partial class BattleRunner
{
    public int GetCurrentUnitIndex() => CurrentSide.CurrentUnitIndex;

    public bool IsCurrentUnitActionRunning() => CurrentSide.IsActionRunning();

    public void SkipCurrentUnit(int side) => playerControllers[side].ChangeFirstUnit();

    public bool IsUnitAlive(int side, int unit) => playerControllers[side].IsUnitAlive(unit);

    public bool TeamHasEnoughAliveUnits(int side, int count) => playerControllers[side].GetAliveUnitsCount() >= count;

    /// <summary>
    /// A position outside the list gives false, because ElementAtOrDefault returns null instead of
    /// throwing.
    /// </summary>
    public bool PlayerTeamHasUltimate(int position) =>
        playerControllers[0].GetUnitList().ElementAtOrDefault(position)?.unitOnSpot is { } unit && unit.IsAlive() && unit.HasUltimate();

    /// <summary>
    /// One ultimate leaves nothing to choose from, so at least two standing units must have one. A
    /// fallen unit does not count even while its object exists.
    /// </summary>
    public bool PlayerTeamCanChooseAutoUltimate() =>
        playerControllers[0].GetUnitList().Count(s => s.unitOnSpot is { } unit && unit.IsAlive() && !unit.IsDead() && unit.HasUltimate())
        >= 2;

    /// All results have been shown.
    public bool IsAutoReady()
    {
        foreach (var side in playerControllers)
        foreach (var slot in side.GetUnitList())
            if (slot.unitOnSpot is { } unit && unit.IsAlive() && unit.HasDelayedEffectsInQueue())
                return false;
        return true;
    }

    public SlotSelecter? GetAutoTarget() => HumanController?.AutoTarget;

    public BattleModeEnum GetCurrentModeEnum() => Data.mode;

    public float GetPlayerUltimateGauge(int side) => playerControllers[side].GetBattleLibPlayer().ultimateSkillEnergy;

    public virtual void AddCustomSkillEnergy(float energy, Unit? unit)
    {
        // The library holds the gauge that is later reported, so it is raised first; the Hud and
        // the ultimate button then follow it.
        playerControllers[0].GetBattleLibPlayer().AddUltimateSkillEnergy(energy);
        HumanController?.Hud.AddUltimateSkillEnergy(energy, unit);
        HumanController?.RefreshUltimateButton();
    }

    public void RecordCurrentPlayerUnitAction(SlotSelecter? actor, int action, SlotSelecter? target) =>
        battleRecorder?.AddAction(actor, action, target);

    /// Sends the log of the battle so far.
    public void SaveReplay(string message)
    {
        if (message.Length > 0)
            battleRecorder?.AddEvent(message);
        battleRecorder?.RequestSaveImmediately();
    }

    /// Sends the log at the end of the battle.
    public void KeepLog() => battleRecorder?.RequestSaveAtEnd();

    // Used by scripts.

    public void SetAutoUltimateVisible(bool visible, bool resetSelectedUnit)
    {
        HumanController?.Hud.SetAutoUltimateVisible(visible);
        if (resetSelectedUnit)
            HumanController?.AutoTargetUnit();
    }

    public void PreventPlayerAction(bool prevent)
    {
        // Without a human side or a running auto battle the call changes nothing. StartTurn calls
        // this again with false when the player's next turn begins.
        if (HumanController is not { } human || !human.IsAutoBattleRunning())
            return;
        human.preventPlayerAction = prevent;
        human.Hud.SetPreventPlayerAction(prevent);
    }

    public void DisableAutomode()
    {
        // Cleared even if auto battle is not running yet, so that one still due does not start
        // later. The button handler is called only while it is running.
        isAutoBattleDue = false;
        if (HumanController?.IsAutoBattleRunning() == true)
            HumanController.Hud.OnAutoBattleButton();
    }

    public void PreventAutoModeForBattle()
    {
        // Auto battle is switched off before its button is locked, since DisableAutomode works
        // through the handler of that button.
        DisableAutomode();
        HumanController?.Hud.SetPreventAutoButtonPressForBattle(true);
    }

    public void SetPreventAutoButtonPress(bool prevent) => HumanController?.Hud.SetPreventAutoButtonPress(prevent);

    public void SetPreventSkillButtonsPress(bool prevent) => HumanController?.SetPreventSkillButtonsPress(prevent);

    public HudForceActionLayer? DisplayForceActionlayer() => HumanController?.Hud.DisplayForceActionLayer();

    /// <summary>
    /// The Hud asks the opposite question, so the value is turned round: enable = true becomes
    /// hidden = false.
    /// </summary>
    public void EnableUnitSwapButton(bool enable) => HumanController?.Hud.ForceSkipButtonHidden(!enable);

    public void TemporarySkipButtonHidden(bool enable) => HumanController?.Hud.TemporarySkipButtonHidden(!enable);

    public void TemporaryResetSkipButton() => HumanController?.Hud.TemporaryResetSkipButton();

    public bool TryRemovingTutorialArrow(string node) => HumanController?.Hud.TryRemovingTutorialArrow(node) == true;

    public void BlacklistArrow(string node) => HumanController?.Hud.BlackListArrow(node);

    public void DisplayTutorialArrow(string node, TransformLite? displacement, ArrowTargetType type) =>
        HumanController?.Hud.DisplayTutorialArrow(node, displacement, type);
}
