using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// While a hero's portrait opens an ultimate, the buttons for actions make room for its frame. Those for the course of the battle stay above it: a pause is
/// always within reach.
sealed class RoomForPortrait(BattleRunner battle, CanvasGroup actions, Canvas course) : Component
{
    const float speed = 8;

    protected override void OnFrame()
    {
        var isShown = battle.ultimateSkillCinematicController?.portrait.IsShown == true;
        actions.alpha = Math.Clamp(actions.alpha + (isShown ? -speed : speed) * Clock.UnscaledStep, 0, 1);
        if (course.overrideSorting != isShown)
        {
            course.overrideSorting = isShown;
            course.sortingLayer = isShown ? SortingLayer.AboveDefault : default;
            course.sortingOrder = isShown ? 1 : 0;
        }
    }
}
