using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Auto battle: the AI controls the heroes. The player can still select an enemy to attack and the hero who uses the ultimate.
public partial class HumanController
{
    /// The delay before the first action if the battle begins in this mode, in seconds of real time.
    const float timeBeforeAutoPlay = 1;

    float unscaledTimeToWait;
    bool isAutoBattleRunning;

    /// The buttons appear when the unit can act, because it may still be showing an answer.
    bool areButtonsDue;

    /// The player has removed the mark, so no other enemy is marked automatically.
    bool autoTargetDeactivate;

    /// Taps do not select an enemy.
    public bool preventPlayerAction;

    public SlotSelecter? AutoTarget { get; private set; }

    public bool IsAutoBattleRunning() => isAutoBattleRunning;

    public void SetupAutoBattleAI()
    {
        foreach (var (i, slot) in battleLibPlayer.GetUnitSlots().Index())
            if (slot.unit is { baseUnitAI: null } unit)
                unit.SetAI(UnitAIFactory.CreateUnitAI(autoBattleAI.ElementAtOrDefault(i)));
    }

    void PlayAutomatically(Unit unit)
    {
        if (waitUntilEndOfScriptAction || !battleRunner.IsAutoReady())
            return;
        // The hero who may use the ultimate acts first if the gauge is full.
        if (
            isAutoBattleRunning
            && battleLibPlayer.IsUltimateSkillReady()
            && Hud.GetCurrentAutoUltimateUnit() is { } chosen
            && chosen.IsAlive()
            && chosen != unit
            && !chosen.HasPlayed()
            && !chosen.IsDead()
        )
        {
            SkipCurrentUnit();
            return;
        }
        RecordUnitAction(unit.SlotSelecter, BattleTurnAction.SPECIAL_ACION_CODE_USE_AI, null);
        unit.PlayAI(AutoTarget);
        Hud.DeactivateAllTutorialArrows();
        Hud.RemoveActionIcons();
    }

    public void ToggleAutoBattle()
    {
        if (isAutoBattleRunning)
            unscaledTimeToWait = 0;
        isAutoBattleRunning = !isAutoBattleRunning;
        areButtonsDue = !isAutoBattleRunning;
        tappedUnit = null;
        foreach (var button in AllButtons)
            button.SetAutoBattleActive(isAutoBattleRunning);
        if (!isAutoBattleRunning)
        {
            if (Target is { } left)
                left.OnUnitDeathEvent -= SelectTargetAndDisplay;
            if (SelectedUnit.IsAlive() && SelectedUnit.IsFree)
                ShowDueButtons();
            Hud.DisplayAutoTargetOnUnit(null);
            return;
        }
        HideActionButtons();
        // The marked enemy may be dead by now.
        if (AutoTarget != null && Target?.IsVisuallyDead() != false)
        {
            AutoTargetUnit();
            return;
        }
        // The mark remains after a restart and must be added to the new log.
        if (AutoTarget != null)
            SetAutoBattleSelectedUnit(AutoTarget);
        else if (!autoTargetDeactivate)
            AutoTargetUnit();
        else
            Hud.DisplayAutoTargetOnUnit(null);
    }

    void ShowDueButtons()
    {
        if (!areButtonsDue)
            return;
        areButtonsDue = false;
        ShowActionButtons();
        ShowTargets();
    }

    Unit? Target => AutoTarget?.unitOnSpot is { } unit && unit.IsAlive() ? unit : null;

    public void CheckForAutoUnitSelectionUpdate()
    {
        if (preventPlayerAction || ReadTap() is not { } place || place.unitOnSpot is not { } unit || !unit.IsAlive())
            return;
        if (place == AutoTarget)
            SetAutoBattleSelectedUnit(null);
        else if (place.controller != this && !unit.IsVisuallyDead())
        {
            SetAutoBattleSelectedUnit(place);
            BattleSounds.Play(BattleSounds.Of("target"));
        }
    }

    public void SetAutoBattleSelectedUnit(SlotSelecter? place)
    {
        autoTargetDeactivate = place == null;
        if (Target is { } before)
            before.OnUnitDeathEvent -= SelectTargetAndDisplay;
        AutoTarget = place;
        if (Target is { } now)
            now.OnUnitDeathEvent += SelectTargetAndDisplay;
        Hud.DisplayAutoTargetOnUnit(place);
        RecordUnitAction(place, BattleTurnAction.SPECIAL_ACION_CODE_SET_AUTO_TARGET_UNIT, null);
    }

    public void AutoTargetUnit() =>
        SetAutoBattleSelectedUnit(
            battleLibPlayer
                .GetOpponent()
                ?.GetUnitSlots()
                .Select(s => s.clientRef as SlotSelecter)
                .FirstOrDefault(s => s?.unitOnSpot is { } unit && unit.IsAlive() && !unit.IsVisuallyDead())
        );

    /// Marks the next enemy when the marked one has died.
    public void SelectTargetAndDisplay()
    {
        if (AutoTarget != null && Target?.IsDead() != true)
            return;
        AutoTargetUnit();
    }

    /// Switches auto battle on at the start because the player used it in the last battle.
    public void SetAutoBattle()
    {
        unscaledTimeToWait = timeBeforeAutoPlay;
        if (!isAutoBattleRunning)
            Hud.OnAutoBattleButton();
    }

    public void SetUnitAllowedToLaunchUltimate(Unit? unit)
    {
        RecordUnitAction(unit?.SlotSelecter, BattleTurnAction.SPECIAL_ACION_CODE_SET_AUTO_ULTI_UNIT, null);
        foreach (var slot in unitSlotList)
        {
            if (slot.unitOnSpot is not { } each || !each.IsAlive())
                continue;
            if (unit != null && each != unit)
                each.BattleLibUnit.LockSkillFromAI(SkillType.Ultimate);
            else
                each.BattleLibUnit.UnlockSkillFromAI(SkillType.Ultimate);
        }
    }
}
