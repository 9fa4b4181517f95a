using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Hides the skill buttons while a hero's portrait is shown. The buttons for speed, auto battle and pause stay above the portrait and can
/// always be used.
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
