/*
 * Leads a new player through the list of first steps and then to the home menu. Activate finds the
 * saved step, PrepareNextStep sees to its content, and RunStep hands it to a runner whose end
 * moves the index on and returns to PrepareNextStep. When the list is over, Complete records it,
 * tells the server and goes on to Leave. Where an account is missing, a flag is set and the flow
 * stops until OnAccountLoaded takes it up again.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Onboarding;

/// Plays the first steps for new players, and leads all others home.
public sealed class FtueManager : Manager<FtueManager>
{
    TutorialStepRunner? stepRunner;
    int currentStepIndex
    {
        get;
        set
        {
            // Stored first, because Current reads the index. Past the last step Current is null,
            // and Guidance is told HOME.
            field = value;
            Guidance.CurrentFtueStepDataType = Current?.stepDataType ?? FtueStepDataType.HOME;
        }
    }
    /// <summary>
    /// Set when Complete or Leave had to stop for an account; OnAccountLoaded then finishes instead
    /// of running a step.
    /// </summary>
    bool shouldLeave;
    bool isWaitingForAccountLoading;

    static Guidance Guidance => UserInfo.Get().Guidance;

    public bool isComplete
    {
        get => Guidance.AreFirstStepsDone;
        private set => Guidance.AreFirstStepsDone = value;
    }

    public bool isRunning
    {
        get => Guidance.AreFirstStepsRunning;
        private set => Guidance.AreFirstStepsRunning = value;
    }

    static List<FtueStepData> ftueSteps => GameDataManager.Current?.firstSteps?.stepList ?? [];

    FtueStepData? Current => ftueSteps.ElementAtOrDefault(currentStepIndex);

    protected override void OnStart()
    {
        this.ListenFromLast(OnAccountLoaded, Notification.Type.ACCOUNT_LOADED);
        var content = DLCManager.instance;
        // The local makes sure that the handler is taken off the same object it was added to.
        content.OnDlcUpdateEnd += OnDlcUpdateEnd;
        WhenDestroyed(() => content.OnDlcUpdateEnd -= OnDlcUpdateEnd);
    }

    void OnDlcUpdateEnd(bool success)
    {
        // Steps that have begun need no new content.
        if (
            success
            || Guidance.AreFirstStepsLeading && SceneFieldManager.instance.CurrentSceneType is not (SceneType.SPLASH or SceneType.DLC)
        )
            return;
        // Reached only after a failed update, when the steps are not leading yet or the splash or
        // download scene is showing.
        isRunning = false;
        User.instance.LoginCancelled?.Invoke();
    }

    public void Activate()
    {
        isRunning = true;
        shouldLeave = false;
        isComplete = UserHelper.IsFtueFinished();
        // FindIndex gives -1 for a saved name that is no longer in the list; Max turns it into 0,
        // the first step.
        currentStepIndex = Math.Max(
            0,
            UserHelper.LoadFtueStepName() is { Length: > 0 } name ? ftueSteps.FindIndex(s => s.stepName == name) : 0
        );
        if (isComplete)
            OnFtueComplete();
        else
        {
            DLCManager.instance.PreventPopupDisplay(true);
            PrepareNextStep();
        }
    }

    void PrepareNextStep()
    {
        if (Current is not { } step)
            Complete();
        else if (IsThere(step))
            RunStep(step);
        else
            StartRoutine(WaitInDownloadingScene(() => IsThere(step), () => RunStep(step)));
    }

    static bool IsThere(FtueStepData step) => step.dlcName.Length == 0 || DLCManager.instance.IsTagDownloaded(step.dlcName);

    void RunStep(FtueStepData step)
    {
        // The popup goes first. The index has not moved, so PrepareNextStep comes back to this
        // same step afterwards.
        if (LevelUpPopupManager.instance is { IsWaiting: true } levelUp)
        {
            StartRoutine(LaunchLevelUpPopup(levelUp));
            return;
        }
        if (UserHelper.IsFtueFinished())
        {
            OnFtueComplete();
            return;
        }
        // An account is needed from the first step on that requires a login, also when the player continues after it.
        if (!User.instance.IsAccountLoaded() && ftueSteps.Take(currentStepIndex + 1).Any(s => s.isLoginRequired))
        {
            // OnAccountLoaded sees this flag and runs the step again. At index 4, steps 0 to 4 are
            // searched, so a login required by step 2 still counts.
            isWaitingForAccountLoading = true;
            User.instance.CheckAccount();
            return;
        }
        if (!HasScreen(step))
        {
            Log.Warning($"The game has no screen for the step \"{step.stepName}\": it is left out");
            OnStepEnded();
            return;
        }
        // The check for new content leaves the loading overlay on for the login, which may come much later.
        DLCManager.instance.DisableLoadingOverlay();
        // Stored before Begin: a step that ends at once may already have started the next, whose
        // runner must not be overwritten.
        stepRunner = TutorialStepRunner.For(step);
        stepRunner.Begin(step, owner, OnStepEnded);
    }

    static bool HasScreen(FtueStepData step) =>
        step.navigationData.menuType == ScreenType.NOTHING || MenuLoader.GetMenuPrefab(step.navigationData.menuType) != null;

    IEnumerator LaunchLevelUpPopup(LevelUpPopupManager levelUp)
    {
        while (SceneFieldManager.IsMenuWaitingToBeReadyAndActionUnlocked() || SceneFieldManager.instance.IsFadingInOrActive)
            yield return null;
        levelUp.Run();
        while (levelUp.IsRunning || Navigation.IsPopupActive)
            yield return null;
        PrepareNextStep();
    }

    /// Saves where to continue after the game was closed.
    public void SaveStartedStep()
    {
        // A step without a name leaves the earlier one saved, so the player continues from the
        // last named step.
        if (Current is { stepName.Length: > 0 } step)
            UserHelper.SaveFtueStepName(step.stepName);
    }

    void OnStepEnded()
    {
        // Tracked before the index moves, while both still mean the step that ended.
        if (Current is { } step)
            TrackingManager.TrackFtue(step, currentStepIndex);
        currentStepIndex++;
        PrepareNextStep();
    }

    void Complete()
    {
        if (!User.instance.IsAccountLoaded())
        {
            shouldLeave = true;
            User.instance.CheckAccount();
            return;
        }
        UserHelper.FinishFtue(true);
        isComplete = true;
        NotificationManager.Post(new Notification(Notification.Type.FTUE_COMPLETE));
        TellServer();
    }

    void TellServer()
    {
        // The player may have signed out since the last attempt.
        if (!isComplete)
            return;
        // The way home opens only after success. Failures repeat until then, or until
        // ResetFtueStatus clears isComplete.
        Calls.CompleteFtue.Send(new(), result =>
        {
            if (!result.Succeeded(out _))
            {
                Delay(TellServer, 30);
                return;
            }
            // Looks for the first letter.
            User.instance.Inbox.CheckUpdateStats();
            OnFtueComplete();
        });
    }

    void OnFtueComplete()
    {
        isRunning = false;
        GameManager.PreloadAds();
        if (DLCManager.instance.IsTagDownloaded("all"))
            Leave();
        else
            StartRoutine(WaitInDownloadingScene(() => DLCManager.instance.IsTagDownloaded("all"), Leave));
    }

    void Leave()
    {
        DLCManager.instance.PreventPopupDisplay(false);
        if (!User.instance.IsAccountLoaded())
        {
            // OnAccountLoaded calls Leave again once the account is there.
            shouldLeave = true;
            User.instance.CheckAccount();
            return;
        }
        isComplete = true;
        var scenes = SceneFieldManager.instance;
        // Cinematics and minigames return by themselves; the battles of the first steps do not.
        if (scenes.CurrentSceneType is not (SceneType.DLC or SceneType.SPLASH or SceneType.BATTLE))
            return;
        // Otherwise going back from home could lead into screens of the first steps.
        Navigation.ClearHistory();
        scenes.OpenMenuScene();
    }

    /// <summary>
    /// The condition is a function because it is asked again on every pass. If the start screen
    /// takes over, "then" is not called.
    /// </summary>
    IEnumerator WaitInDownloadingScene(Func<bool> arrived, Action then)
    {
        while (SceneFieldManager.IsSceneLoading || Navigation.IsPopupActive)
            yield return null;
        var scenes = SceneFieldManager.instance;
        // The content may have arrived during the wait above; then the download scene is skipped.
        if (!arrived())
        {
            DLCManager.instance.DisableLoadingOverlay();
            scenes.OpenDLCScene();
            DLCManager.instance.PreventPopupDisplay(false);
            while (!arrived() || SceneFieldManager.IsSceneLoading || Navigation.IsPopupActive)
            {
                // After a cancelled download the start screen takes over.
                if (scenes.CurrentSceneType == SceneType.SPLASH)
                    yield break;
                yield return null;
            }
            // Nobody returns to the download.
            Navigation.NavigationPopBack();
            DLCManager.instance.PreventPopupDisplay(true);
        }
        then();
    }

    void OnAccountLoaded(Notification notification)
    {
        // A failed load leaves both flags set, so a later successful one can still resume.
        if (notification is not AccountNotification { success: true } || !shouldLeave && !isWaitingForAccountLoading)
            return;
        ScheduleManager.instance.StartUpdateSchedule();
        // Copied and cleared before going on, because the methods below may set the flags again
        // for another wait.
        var leaves = shouldLeave;
        shouldLeave = isWaitingForAccountLoading = false;
        if (!leaves && Current is { } step)
            RunStep(step);
        else if (UserHelper.IsFtueFinished())
            Leave();
        else
            Complete();
    }

    public void OnFTUEBreak() => stepRunner?.ForceEnd();

    public void ResetFtueStatus()
    {
        OnFTUEBreak();
        // Clearing isComplete also stops a pending repeat of TellServer.
        isRunning = isComplete = shouldLeave = isWaitingForAccountLoading = false;
        // Error messages were held back during the steps.
        DLCManager.instance.PreventPopupDisplay(false);
    }

    /// A step counts as finished when it has begun.
    public bool IsFinished(string stepName)
    {
        // The first steps may have been played on another machine.
        if (UserHelper.IsFtueFinished())
            return true;
        var stored = ftueSteps.FindIndex(s => s.stepName == UserHelper.LoadFtueStepName());
        var named = ftueSteps.FindIndex(s => s.stepName == stepName);
        // With step 3 saved, step 3 is finished and step 4 is not. With nothing found for the
        // saved name, stored is -1 and no listed step is finished. A name not in the list counts
        // as finished.
        return named < 0 || stored >= named;
    }
}
