using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// What the display, the screens and the scripts of a battle ask of it.
public partial class BattleRunner
{
    bool preventPlayerAction;

    public int GetCurrentUnitIndex() => CurrentSide.GetCurrentUnitIndex();

    public bool IsCurrentUnitActionRunning() => CurrentSide.IsActionRunning();

    public void SkipCurrentUnit(int side) => playerControllers[side].ChangeFirstUnit();

    public bool IsUnitAlive(int side, int unit) => playerControllers[side].IsUnitAlive(unit);

    public bool TeamHasEnoughAliveUnits(int side, int count) => playerControllers[side].GetAliveUnitsCount() >= count;

    public bool PlayerTeamHasUltimate(int position) =>
        playerControllers[0].GetUnitList().ElementAtOrDefault(position)?.unitOnSpot is { } unit && unit.IsAlive() && unit.HasUltimate();

    public bool PlayerTeamCanChooseAutoUltimate() =>
        playerControllers[0].GetUnitList().Count(s => s.unitOnSpot is { } unit && unit.IsAlive() && !unit.IsDead() && unit.HasUltimate())
        >= 2;

    /// Nothing is still waiting to be seen.
    public bool IsAutoReady()
    {
        foreach (var side in playerControllers)
        foreach (var slot in side.GetUnitList())
            if (slot.unitOnSpot is { } unit && unit.IsAlive() && unit.HasDelayedEffectsInQueue())
                return false;
        return true;
    }

    public SlotSelecter? GetAutoTarget() => humanController?.GetAutoTarget();

    public BattleModeEnum GetCurrentModeEnum() => battleData.mode;

    public float GetPlayerUltimateGauge(int side) => playerControllers[side].GetBattleLibPlayer().GetCurrentUltimateSkillEnergy();

    public virtual void AddCustomSkillEnergy(float energy, Unit? unit)
    {
        playerControllers[0].GetBattleLibPlayer().AddUltimateSkillEnergy(energy);
        humanController?.GetHud().AddUltimateSkillEnergy(energy, unit);
        humanController?.RefreshUltimateButton();
    }

    public void RecordCurrentPlayerUnitAction(SlotSelecter? actor, int action, SlotSelecter? target) =>
        battleRecorder?.AddAction(actor, action, target);

    public void SaveReplay(string message)
    {
        if (message.Length > 0)
            battleRecorder?.AddEvent(message);
        battleRecorder?.RequestSaveImmediately();
    }

    /// The log is sent when the battle is over.
    public void KeepLog() => battleRecorder?.RequestSaveAtEnd();

    // For scripts.

    public void SetAutoUltimateVisible(bool visible, bool resetSelectedUnit)
    {
        humanController?.GetHud().SetAutoUltimateVisible(visible);
        if (resetSelectedUnit)
            humanController?.AutoTargetUnit();
    }

    public void PreventPlayerAction(bool prevent)
    {
        if (humanController is not { } human || !human.IsAutoBattleRunning())
            return;
        preventPlayerAction = prevent;
        human.PreventPlayerAction(prevent);
        human.GetHud().SetPreventPlayerAction(prevent);
    }

    public void DisableAutomode()
    {
        isAutoBattleDue = false;
        if (humanController?.IsAutoBattleRunning() == true)
            humanController.GetHud().OnAutoBattleButton();
    }

    public void PreventAutoModeForBattle()
    {
        DisableAutomode();
        humanController?.GetHud().SetPreventAutoButtonPressForBattle(true);
    }

    public void SetPreventAutoButtonPress(bool prevent) => humanController?.GetHud().SetPreventAutoButtonPress(prevent);

    public void SetPreventSkillButtonsPress(bool prevent) => humanController?.SetPreventSkillButtonsPress(prevent);

    public HudForceActionLayer? DisplayForceActionlayer() => humanController?.GetHud().DisplayForceActionLayer();

    public void EnableUnitSwapButton(bool enable) => humanController?.GetHud().ForceSkipButtonHidden(!enable);

    public void TemporarySkipButtonHidden(bool enable) => humanController?.GetHud().TemporarySkipButtonHidden(!enable);

    public void TemporaryResetSkipButton() => humanController?.GetHud().TemporaryResetSkipButton();

    public bool TryRemovingTutorialArrow(string node) => humanController?.GetHud().TryRemovingTutorialArrow(node) == true;

    public void BlacklistArrow(string node) => humanController?.GetHud().BlackListArrow(node);

    public void DisplayTutorialArrow(string node, TransformLite? displacement, ArrowTargetType type) =>
        humanController?.GetHud().DisplayTutorialArrow(node, displacement, type);
}
