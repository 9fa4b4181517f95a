using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Minigames;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Onboarding;

/// The terms must be accepted before data of the player is stored.
public sealed class PopupTermStepRunner : FtueStepRunner
{
    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.POPUP;

    protected override void OnNavigationCompleted() => StartRoutine(Ask());

    IEnumerator Ask()
    {
        while (Navigation.IsPopupActive)
            yield return null;
        if (UserHelper.GetFTUEValidateTerms() == 1 || UserHelper.GetSessionProvider().Length > 0)
            End();
        else
            Navigation.OpenPopup<TermsPopup>(new(SceneFieldManager.instance.CurrentSceneType, ScreenType.TERM_POPUP), null, popup =>
                ((TermsPopup)popup).AddLeaveListener(End)
            );
    }
}

public sealed class TimelineRunner : FtueStepRunner
{
    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.STARTUP_TIMELINE;

    /// It may follow the download, a scene without screens.
    protected override bool NeedsScreen => false;

    protected override void OnNavigationCompleted() => Acts.PlayTimeline(((FtueTimelineStepData)stepData!).timelineName, End);
}

public sealed class CinematicStepRunner : FtueStepRunner
{
    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.CINEMATIC;

    protected override bool NeedsScreen => false;

    protected override void OnNavigationCompleted() => Acts.PlayCinematic(((FtueCinematicStepData)stepData!).cinematicData, End);
}

public sealed class MinigameStepRunner : FtueStepRunner
{
    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.MINIGAME;

    protected override bool NeedsScreen => false;

    protected override void OnNavigationCompleted()
    {
        var step = (FtueMinigameStepData)stepData!;
        if (step.minigameData is not { } minigame)
        {
            Log.Error("A minigame is missing");
            End();
            return;
        }
        var isFirst = UserInfo.Get().MinigameStatusManager.GetCompletedCount() == 0;
        minigame.onComplete = () =>
        {
            // The record is shared with the list of minigames, which must not call this step.
            minigame.onComplete = null;
            if (isFirst)
                TrackingManager.FirstMiniGameCompletedEvent();
            End();
        };
        SceneFieldManager.instance.StartMinigame(minigame, step.showVictoryScreen);
    }

    public override void OnFTUEBreak()
    {
        if (stepData is FtueMinigameStepData { minigameData: { } minigame })
            minigame.onComplete = null;
        base.OnFTUEBreak();
    }
}

public sealed class DialogStepRunner : FtueStepRunner
{
    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.DIALOG;

    protected override void OnNavigationCompleted() => StartRoutine(Speak((FtueDialogStepData)stepData!));

    IEnumerator Speak(FtueDialogStepData step)
    {
        if (step.waitForTransitionComplete)
            yield return Acts.UntilSeen(step.defaultDelay);
        PopupManager.LaunchDialog(step.dialogSequence, DialogRunner.AtEnd(End));
    }
}

public sealed class ForceActionStepRunner : FtueStepRunner
{
    UIForceAction? uiForceAction;

    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.FORCE_ACTION;

    protected override void OnNavigationCompleted()
    {
        uiForceAction = new() { onActionComplete = OnActionComplete };
        owner.Add(uiForceAction);
        uiForceAction.Init(ForcedActions.ConfigOf((FtueForceActionStepData)stepData!));
    }

    void OnActionComplete()
    {
        Drop();
        End();
    }

    void Drop()
    {
        var done = uiForceAction;
        uiForceAction = null;
        if (done.IsAlive())
            done.Destroy();
    }

    public override void OnFTUEBreak()
    {
        base.OnFTUEBreak();
        Drop();
    }
}

/// Waits until the player has seen the results of a draw.
public sealed class WaitGachaStepRunner : FtueStepRunner
{
    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.WAIT_GACHA;

    protected override void OnNavigationCompleted() => StartRoutine(Acts.AfterDraw(End));
}

/// Waits until a hero has got a level, and the popups about its skills are closed.
public sealed class WaitSkillUpStepRunner : FtueStepRunner
{
    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.WAIT_SKILLUP;

    protected override void OnNavigationCompleted() => StartRoutine(Watch());

    IEnumerator Watch()
    {
        UnitDetail? hero;
        while ((hero = Navigation.GetCurrentMenu<UnitDetail>()) == null)
            yield return null;
        while (hero.IsAlive() && (hero.HasPendingOrRunningLevelUp || hero.HasPendingOrRunningSkillUp))
            yield return null;
        End();
    }
}

public sealed class FtueFxStepRunner : FtueStepRunner
{
    public override bool CanHandleStepType(FtueStepDataType type) => type == FtueStepDataType.FX;

    protected override void OnNavigationCompleted() => StartRoutine(Sparkle((FtueFxStepData)stepData!));

    IEnumerator Sparkle(FtueFxStepData step)
    {
        if (step.waitForTransitionComplete)
            yield return Acts.UntilSeen(step.defaultDelay);
        Acts.ShowFx(step.uiNames, step.fxToDisplay, step.fitScaleWithParent);
        // Blocks presses until the next step begins.
        PopupManager.BlockInputs(true);
        yield return Wait.Seconds(step.timeToNextStep);
        PopupManager.BlockInputs(false);
        End();
    }

    public override void OnFTUEBreak()
    {
        if (stepData != null)
            PopupManager.BlockInputs(false);
        base.OnFTUEBreak();
    }
}
