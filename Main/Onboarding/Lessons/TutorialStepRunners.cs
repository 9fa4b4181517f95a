/*
 * Carries out the different kinds of lesson step once their screen is loaded. Simple runners pass
 * the values of their record to an act of the base class, such as Speak or Force, which also ends
 * the step. The runners for popups and for the hero page arrange the end themselves, and the one
 * for scripts leaves it to EndAfter.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

sealed class TutorialForceActionRunner(TutorialForceActionStepData step) : TutorialStepRunner
{
    /// <summary>
    /// The target is looked up only now, when the screen is loaded, and not when the runner is
    /// created.
    /// </summary>
    protected override void OnScreenLoaded() =>
        Force(
            new(step.forceActionData, ForcedActions.TargetOf(step))
            {
                clickAnywhere = step.clickAnywhere,
                needAConnectionCallback = step.needConnectionValidation,
                apiEndPointConnection = step.apiEndPointConnection,
            }
        );
}

sealed class TutorialDialogRunner(TutorialDialogStepData step) : TutorialStepRunner
{
    protected override void OnScreenLoaded() => Speak(step.dialogSequence);
}

sealed class TutorialTimelineRunner(TutorialTimelineStepData step) : TutorialStepRunner
{
    protected override void OnScreenLoaded() => PlayTimeline(step.timelineName);
}

sealed class TutorialCinematicRunner(TutorialCinematicStepData step) : TutorialStepRunner
{
    protected override void OnScreenLoaded() => PlayCinematic(step.cinematicData);
}

sealed class TutorialWaitGachaRunner : TutorialStepRunner
{
    protected override void OnScreenLoaded() => AwaitDraw();
}

sealed class TutorialFxRunner(TutorialFxStepData step) : TutorialStepRunner
{
    protected override void OnScreenLoaded() => ShowFx(step.uiNames, step.fxToDisplay, step.fitScaleWithParent, step.timeToNextStep);
}

/// Opens a popup on the home screen: for something unlocked, or the rating.
sealed class TutorialPopupRunner(TutorialPopupStepData step) : TutorialStepRunner
{
    protected override void OnScreenLoaded()
    {
        // Away from the home screen nothing is opened, but the step still ends below.
        if (Navigation.GetCurrentMenu<Homepage>() != null)
            Open();
        // Waits for whichever popup is active, even one that was not opened here. With none, the
        // step ends after 0.1 seconds, so the lesson does not hang.
        if (Navigation.ActivePopup is { } popup)
            popup.AddOnCloseCallback(End);
        else
            Delay(End, 0.1f);
    }

    void Open()
    {
        if (step.popupType == TutorialPopupType.RATING_POPUP)
            Homepage.ShowRatingPopup();
        else
            Navigation.OpenPopup(
                new UnlockPopupNavigationData(step.unlockPrefab is { IsSet: true } thing ? new(thing.Key) : null, new(step.unlockTitle))
            );
    }
}

sealed class TutorialUnitDetailStepRunner(TutorialUnitDetailStepData step) : TutorialStepRunner
{
    protected override void OnScreenLoaded()
    {
        if (Navigation.GetCurrentMenu<UnitDetail>() is { } page)
        {
            // Both flags are set before UpdateUI, which redraws the page. If the page is closed
            // they stay as they are, and only the delay runs.
            UserInfo.Get().Guidance.StopForceMaxedOutUnits = step.stopForceMaxedOutUnit;
            UnitGearsDetails.StopShowGears = step.stopShowGearUnit;
            page.UpdateUI();
        }
        Delay(End, step.delayToNextStep);
    }
}

/// Runs the scripts attached to parts of the screen. The shortest one ends the step.
sealed class TutorialScriptRunner(TutorialScriptStepData step) : TutorialStepRunner
{
    protected override void OnScreenLoaded()
    {
        // Names that find no object, and objects without a holder, drop out of the list.
        List<TutorialScriptHolder> holders =
        [
            .. step
                .uiNames.Select(World.Find)
                .OfType<SceneObject>()
                .Select(o => o.Get<TutorialScriptHolder>())
                .OfType<TutorialScriptHolder>(),
        ];
        foreach (var holder in holders)
            holder.changes?.Invoke();
        // Min throws on an empty list, hence the check; without holders the wait is 0. With waits
        // of 2 and 0.5 seconds the step ends after 0.5, and input is blocked until then.
        EndAfter(holders.Count > 0 ? holders.Min(h => h.TimeToWait) : 0);
    }
}
