using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// A tap is a press and a release over the same position, without leaving it in between.
public partial class HumanController
{
    SlotSelecter? tappedUnit;

    protected override void OnFrame()
    {
        if (isAutoBattleRunning)
            CheckForAutoUnitSelectionUpdate();
        if (!isMyTurn || !SelectedUnit.IsAlive())
            return;
        if (unscaledTimeToWait > 0)
        {
            unscaledTimeToWait -= Clock.UnscaledStep;
            return;
        }
        if (IsFree(SelectedUnit))
            Decide(SelectedUnit);
    }

    /// Asked in every frame until the unit acts.
    protected virtual void Decide(Unit unit)
    {
        if (isAutoBattleRunning || unit.IsForcedAITriggered())
            PlayAutomatically(unit);
        else if (ReadTap() is { } place)
            UseSkillOn(unit, place);
    }

    /// The position that has just been tapped.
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

    /// What lies under the interface is not touched.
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
        unit.UseSkill(selectedAction, place);
        // The library may still have refused: then the choice stays open.
        if (!unit.UnitIsPlaying() && !unit.HasPlayed())
            return;
        RecordUnitAction(slot, (int)selectedAction, place);
        Hud.RemoveActionIcons();
        HideActionButtons();
    }
}
