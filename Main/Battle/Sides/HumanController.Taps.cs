using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// Detects taps on positions: a press and a release on the same one, without leaving it.
public partial class HumanController
{
    SlotSelecter? tappedUnit;

    protected override void OnFrame()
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
            PlayAutomatically(unit);
        else if (ReadTap() is { } place)
            UseSkillOn(unit, place);
    }

    SlotSelecter? ReadTap()
    {
        var finger = InputManager.InputEvent;
        if (finger.inputType == InputType.None)
            return null;
        var below = GetUnitUnderSelector(new(finger.position.X, finger.position.Y));
        switch (finger.inputType)
        {
            case InputType.Press:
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

    /// The interface covers the positions below it.
    public SlotSelecter? GetUnitUnderSelector(System.Numerics.Vector2 screen) =>
        InputManager.IsPointerOverSceneObject()
            ? null
            : Engine.Shape.At(playerCamera.Camera, screen, SlotSelecter.TouchLayer)?.owner.GetAbove<SlotSelecter>();

    void UseSkillOn(Unit unit, SlotSelecter place)
    {
        if (
            selectedAction == SkillType.Ultimate && !battleLibPlayer.IsUltimateSkillReady()
            || Aims.At(unit, selectedAction, place) is not (Aim.Possible or Aim.Forced)
        )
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
