using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// Detects taps on positions: a press and a release on the same one, without leaving it, or a choice with the keyboard.
public partial class HumanController
{
    SlotSelecter? tappedUnit;

    /// Chosen in this frame without a press on the field.
    SlotSelecter? chosenUnit;

    /// The last choice with the keyboard. Null while the player uses the pointer.
    SlotSelecter? lastKeyed;

    protected override void OnFrame()
    {
        Play();
        chosenUnit = null;
    }

    void Play()
    {
        // Auto battle would act during a pause, because its delays are in real time.
        if (battleRunner.globalTimeScale <= 0)
            return;
        if (isAutoBattleRunning)
            CheckForAutoUnitSelectionUpdate();
        if (!isMyTurn || !SelectedUnit.IsAlive())
            return;
        if (unscaledTimeToWait > 0)
        {
            unscaledTimeToWait -= Clock.UnscaledStep;
            return;
        }
        if (SelectedUnit.IsFree)
            Decide(SelectedUnit);
    }

    /// Called in every frame until the unit acts.
    protected virtual void Decide(Unit unit)
    {
        if (isAutoBattleRunning || unit.IsForcedAITriggered())
        {
            PlayAutomatically(unit);
            return;
        }
        ShowDueButtons();
        if (ReadTap() is { } place)
            UseSkillOn(unit, place);
    }

    public void Tap(SlotSelecter place) => chosenUnit = place;

    public void TapWithKey(SlotSelecter place)
    {
        chosenUnit = lastKeyed = place;
        Focus.Set(null);
    }

    /// For players with a keyboard, so that the next press of Enter uses the skill.
    void FocusTarget()
    {
        var hasPrepared = Focus.Current?.Get<HudPlayerActionbutton>() != null || Focus.Current?.Get<SwapButton>() != null;
        // The first choice begins there, wherever the ring was during the opening.
        if (hasPrepared || !Focus.IsLed || lastKeyed == null)
            Hud.FocusTarget(lastKeyed);
    }

    /// A tap on the position would have an effect now.
    public bool CanTap(SlotSelecter place) =>
        isAutoBattleRunning
            ? !preventPlayerAction && place.controller != this && place.unitOnSpot is { } unit && unit.IsAlive() && !unit.IsVisuallyDead()
            : isMyTurn && SelectedUnit.IsAlive() && SelectedUnit.IsFree && CanUseSkillOn(SelectedUnit, place);

    SlotSelecter? ReadTap()
    {
        if (chosenUnit != null)
            return chosenUnit;
        var finger = InputManager.InputEvent;
        if (finger.inputType == InputType.None)
            return null;
        var below = GetUnitUnderSelector(new(finger.position.X, finger.position.Y));
        switch (finger.inputType)
        {
            case InputType.Press:
                lastKeyed = null;
                tappedUnit = below;
                return null;
            case InputType.Move:
                if (tappedUnit != below)
                    tappedUnit = null;
                return null;
            default:
                var tapped = tappedUnit;
                tappedUnit = null;
                return tapped != null && tapped == below ? tapped : null;
        }
    }

    /// The position under the pointer, with or without a unit. The interface covers the positions below it.
    public SlotSelecter? GetUnitUnderSelector(Vector2 screen) => InputManager.IsPointerOverSceneObject() ? null : PlaceAt(screen);

    /// Figures stand close together, so their areas overlap. A press means the one whose middle is nearest, and only without one an empty
    /// position or a grave.
    public SlotSelecter? PlaceAt(Vector2 screen)
    {
        var point = playerCamera.Camera.ScreenToWorld(screen);
        return battleRunner
            .GetPlayers()
            .SelectMany(side => side.GetUnitList())
            .Where(place => place.areaSelector.Contains(point))
            .OrderBy(place => !IsMeant(place))
            .ThenBy(place => MathF.Abs(place.areaSelector.Bounds.Center.X - point.X))
            .FirstOrDefault();
    }

    /// The choice that the player has now is about this position.
    bool IsMeant(SlotSelecter place) =>
        isAutoBattleRunning || !SelectedUnit.IsAlive()
            ? place.unitOnSpot is { } unit && unit.IsAlive() && !unit.IsVisuallyDead()
            : Aims.At(SelectedUnit, selectedAction, place) != Aim.None;

    bool CanUseSkillOn(Unit unit, SlotSelecter place) =>
        (selectedAction != SkillType.Ultimate || battleLibPlayer.IsUltimateSkillReady())
        && Aims.At(unit, selectedAction, place) is Aim.Possible or Aim.Forced;

    void UseSkillOn(Unit unit, SlotSelecter place)
    {
        if (!CanUseSkillOn(unit, place))
            return;
        Hud.DeactivateAllTutorialArrows();
        var slot = unit.SlotSelecter;
        // The player can choose again.
        if (!unit.UseSkill(selectedAction, place))
            return;
        RecordUnitAction(slot, (int)selectedAction, place);
        Hud.RemoveActionIcons();
        HideActionButtons();
    }
}
