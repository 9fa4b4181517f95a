using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Auto battle: the heroes decide for themselves, but the player may point at an enemy and choose who uses the ultimate.
public partial class HumanController
{
    /// Seconds of real time before the first move when a battle begins in this mode.
    public float timeBeforeAutoPlay = 1;

    float unscaledTimeToWait;
    bool isAutoBattleRunning;

    /// The player has taken the mark off: nobody is chosen instead.
    bool autoTargetDeactivate;

    /// Taps choose no enemy.
    public bool preventPlayerAction;

    public SlotSelecter? AutoTarget { get; private set; }

    public bool IsAutoBattleRunning() => isAutoBattleRunning;

    public void PreventPlayerAction(bool prevent) => preventPlayerAction = prevent;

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
        // The one who is to use the full gauge comes first.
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
        unit.PlayAI(isAutoBattleRunning ? AutoTarget : null);
        Hud.DeactivateAllTutorialArrows();
        Hud.RemoveActionIcons();
    }

    public void ToggleAutoBattle()
    {
        if (isAutoBattleRunning)
            unscaledTimeToWait = 0;
        isAutoBattleRunning = !isAutoBattleRunning;
        tappedUnit = null;
        foreach (var button in AllButtons)
            button.SetAutoBattleActive(isAutoBattleRunning);
        if (!isAutoBattleRunning)
        {
            if (Target is { } left)
                left.OnUnitDeathEvent -= SelectTargetAndDisplay;
            if (SelectedUnit.IsAlive() && !SelectedUnit.HasPlayed() && !SelectedUnit.IsActionRunning())
                ShowActionButtons();
            Hud.DisplayAutoTargetOnUnit(null);
            return;
        }
        HideActionButtons();
        // Who was marked has fallen meanwhile.
        if (AutoTarget != null && Target?.IsVisuallyDead() != false)
        {
            AutoTargetUnit();
            return;
        }
        // The mark outlasts a battle that begins anew, whose log has yet to hear of it.
        if (AutoTarget != null)
            SetAutoBattleSelectedUnit(AutoTarget);
        else if (!autoTargetDeactivate)
            AutoTargetUnit();
        else
            Hud.DisplayAutoTargetOnUnit(null);
    }

    Unit? Target => AutoTarget?.unitOnSpot is { } unit && unit.IsAlive() ? unit : null;

    public void CheckForAutoUnitSelectionUpdate()
    {
        if (preventPlayerAction || ReadTap() is not { } place || place.unitOnSpot is not { } unit || !unit.IsAlive())
            return;
        if (place == AutoTarget)
            SetAutoBattleSelectedUnit(null);
        else if (place.controller != this && !unit.IsVisuallyDead())
            SetAutoBattleSelectedUnit(place);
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

    /// The marked enemy has fallen: the next one is marked.
    public void SelectTargetAndDisplay()
    {
        if (AutoTarget != null && Target?.IsDead() != true)
            return;
        AutoTargetUnit();
    }

    /// The battle begins as the player left the last one.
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
