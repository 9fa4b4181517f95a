/*
 * Turns each kind of first step into what the player sees. The base class navigates;
 * OnScreenLoaded then starts the action from the step's data, either through an inherited helper
 * or with a routine or callback here that calls End itself. Runners for films, timelines and
 * minigames set NeedsScreen to false, so that navigation does not wait for a menu.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

/// The terms must be accepted before data of the player is stored.
sealed class PopupTermStepRunner : FtueStepRunner
{
    protected override void OnScreenLoaded() => StartRoutine(Ask());

    IEnumerator Ask()
    {
        // Another popup may still be open from before; the terms are opened only after it has
        // closed.
        while (Navigation.IsPopupActive)
            yield return null;
        // Accepted terms or a user who is already known end the step without a popup. Otherwise it
        // ends when the player leaves the popup.
        if (UserHelper.GetFTUEValidateTerms() == 1 || !UserHelper.IsUnknown)
            End();
        else
            Navigation.OpenPopup<TermsPopup>(new(SceneFieldManager.instance.CurrentSceneType, ScreenType.TERM_POPUP), null, popup =>
                ((TermsPopup)popup).AddLeaveListener(End)
            );
    }
}

sealed class TimelineRunner(FtueTimelineStepData step) : FtueStepRunner
{
    /// It may follow the download, a scene without screens.
    protected override bool NeedsScreen => false;

    protected override void OnScreenLoaded() => PlayTimeline(step.timelineName);
}

sealed class CinematicStepRunner(FtueCinematicStepData step) : FtueStepRunner
{
    protected override bool NeedsScreen => false;

    protected override void OnScreenLoaded() => PlayCinematic(step.cinematicData);
}

sealed class MinigameStepRunner(FtueMinigameStepData step) : FtueStepRunner
{
    protected override bool NeedsScreen => false;

    protected override void OnScreenLoaded()
    {
        if (step.minigameData is not { } minigame)
        {
            // Ending here lets the player go on, as no minigame would ever call onComplete.
            Log.Error("A minigame is missing");
            End();
            return;
        }
        // Read before the start, because by the time of onComplete the count may already include
        // this game.
        var isFirst = UserInfo.Get().MinigameStatusManager.GetCompletedCount() == 0;
        minigame.onComplete = () =>
        {
            if (isFirst)
                TrackingManager.FirstMiniGameCompletedEvent();
            End();
        };
        // The record is shared with the list of minigames, which must not call this step.
        WhenDestroyed(() => minigame.onComplete = null);
        // Started last, so that the callback and its removal are in place before the game can
        // finish.
        SceneFieldManager.instance.StartMinigame(minigame, step.showVictoryScreen);
    }
}

sealed class DialogStepRunner(FtueDialogStepData step) : FtueStepRunner
{
    protected override void OnScreenLoaded() => Speak(step.dialogSequence);
}

sealed class ForceActionStepRunner(FtueForceActionStepData step) : FtueStepRunner
{
    /// <summary>
    /// A level-up takes several presses, so a press on its button does not end the step; reaching
    /// the target level does. For the other kinds one press is enough, unless a server answer is
    /// awaited.
    /// </summary>
    protected override void OnScreenLoaded() =>
        Force(
            new(step.forceActionData, ForcedActions.TargetOf(step))
            {
                clickAnywhere = step is FtueForceButtonStepData { clickAnywhere: true },
                isSingleActionButton = step is not FtueForceLevelUpStepData,
            }
        );
}

sealed class WaitGachaStepRunner : FtueStepRunner
{
    protected override void OnScreenLoaded() => AwaitDraw();
}

/// Waits until a hero has got a level, and the popups about its skills are closed.
sealed class WaitSkillUpStepRunner : FtueStepRunner
{
    protected override void OnScreenLoaded() => StartRoutine(Watch());

    IEnumerator Watch()
    {
        // The page of the hero, not the hero. It may not be open yet, so the routine looks again
        // each frame.
        UnitDetail? hero;
        while ((hero = Navigation.GetCurrentMenu<UnitDetail>()) == null)
            yield return null;
        // Leaving the page also ends the wait, since a destroyed page would never report that its
        // level-up is over. If nothing is pending when the page is found, the step ends at once.
        while (hero.IsAlive() && (hero.HasPendingOrRunningLevelUp || hero.HasPendingOrRunningSkillUp))
            yield return null;
        End();
    }
}

sealed class FtueFxStepRunner(FtueFxStepData step) : FtueStepRunner
{
    protected override void OnScreenLoaded() => ShowFx(step.uiNames, step.fxToDisplay, step.fitScaleWithParent, step.timeToNextStep);
}
