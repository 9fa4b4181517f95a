/*
 * Decides when lessons, pop-ups, dialogs and the like may come up over a menu, and runs them one
 * after another. A loaded menu or a source that reports itself ready leads through OnNotification
 * to CheckIfInterrupt, which starts InterruptionRoutine if a source in the screen's list is
 * waiting. The routine waits for a calm moment before each type, then calls Run until that source
 * stops waiting. Just one pass runs at a time: interruptRunning guards it, and checks that come
 * meanwhile set shouldRecheck, which leads to another check at the end.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Shows interruptions one at a time, in the order of the present screen, while nothing else is going on.
public sealed class ScreenInterruptionManager : Manager<ScreenInterruptionManager>
{
    /// The order for each screen. Other screens only show lessons.
    public Dictionary<ScreenType, List<ScreenInterruptionType>> interruptionsConfig = [];
    public Dictionary<ScreenInterruptionType, IScreenInterruption> interruptionsDictionary = [];

    readonly List<ScreenInterruptionType> defaultInterruptionList = [ScreenInterruptionType.TUTORIAL];
    bool interruptRunning;
    bool shouldRecheck;

    public bool IsRunning => interruptRunning;

    protected override void OnStart() =>
        this.ListenFromLast(OnNotification, Notification.Type.MENU_LOADED, Notification.Type.SCREEN_INTERRUPTION);

    /// <summary>
    /// The screen's own order comes first and lessons last, unless the screen already places them,
    /// since Union drops the second mention. Screens without a rule get the shared default list
    /// itself, so callers must not change it.
    /// </summary>
    public List<ScreenInterruptionType> GetInterruptionList(ScreenType screen) =>
        interruptionsConfig.TryGetValue(screen, out var rule) ? [.. rule.Union(defaultInterruptionList)] : defaultInterruptionList;

    void OnNotification(Notification notification)
    {
        var scenes = SceneFieldManager.instance;
        // A notification dropped here need not be sent again: its source goes on waiting, and a
        // later check of a screen that lists it finds it.
        if (
            Navigation.CurrentNavigationData is not { } top
            || !UserInfo.Get().Guidance.AreFirstStepsDone
            || scenes.CurrentSceneType != SceneType.MENU
        )
            return;
        if (notification is MenuLoadedNotification loaded)
            CheckIfInterrupt(loaded.screenType);
        else if (
            notification is ScreenInterruptionNotification ready
            && GetInterruptionList(top.screenType).Contains(ready.interruptionType)
        )
            CheckIfInterrupt(top.screenType);
    }

    IScreenInterruption? Source(ScreenInterruptionType type) => interruptionsDictionary.GetValueOrDefault(type);

    public void CheckIfInterrupt(ScreenType screen)
    {
        if (interruptRunning)
            shouldRecheck = true;
        else if (GetInterruptionList(screen).Exists(t => Source(t)?.IsWaiting == true))
        {
            interruptRunning = true;
            PopupManager.BlockInputs(true);
            StartRoutine(InterruptionRoutine(screen));
        }
    }

    IEnumerator InterruptionRoutine(ScreenType screen)
    {
        var scenes = SceneFieldManager.instance;
        foreach (var type in GetInterruptionList(screen))
        {
            // Types that are not waiting yet are visited, too, since one may become ready while an
            // earlier one is shown.
            if (Source(type) is not { } source)
                continue;
            PopupManager.BlockInputs(true);
            yield return null;
            // Also ends when the menu is gone, because the inputs could otherwise stay blocked for
            // good. The check below then breaks off the pass.
            while (Navigation.CurrentMenu.IsAlive() && !IsCalm(scenes))
                yield return null;
            // Released before Run, so that the player can use what is shown.
            PopupManager.BlockInputs(false);
            if (
                !Navigation.CurrentMenu.IsAlive()
                || Navigation.CurrentMenu.Data?.sceneType != scenes.CurrentSceneType
                || Navigation.CurrentNavigationData?.screenType != screen
            )
            {
                shouldRecheck = true;
                break;
            }
            while (source.IsWaiting)
            {
                try
                {
                    source.Run();
                }
                catch (Exception error)
                {
                    Log.Error(source, error);
                    // Not <see cref="IScreenInterruption.Reset"/>: the source keeps what it has not shown yet.
                    source.IsRunning = source.IsWaiting = false;
                }
                // At least one frame, because a source that never stops waiting would freeze the game.
                do yield return null;
                while (source.IsRunning);
            }
        }
        // Cleared before the new check, which would otherwise just set shouldRecheck again and
        // start nothing.
        interruptRunning = false;
        PopupManager.BlockInputs(false);
        var again = shouldRecheck;
        shouldRecheck = false;
        if (again && Navigation.CurrentNavigationData is { } top && top.sceneType == scenes.CurrentSceneType)
            CheckIfInterrupt(top.screenType);
    }

    static bool IsCalm(SceneFieldManager scenes) =>
        !SceneFieldManager.IsSceneLoading
        && UserInfo.Get().Guidance.AreFirstStepsDone
        && DLCManager.instance.IsTagDownloaded("all")
        && !scenes.IsFadingInOrActive
        // During a call the player is about to leave the screen.
        && !NetworkHelper.instance.IsLoadingOverlayActive()
        && Navigation.CurrentMenu is { AreActionsLocked: false, IsReadyForDisplay: true };

    /// Ends what a source shows at the moment.
    public void Stop(ScreenInterruptionType type) => Source(type)?.Stop();

    /// <summary>
    /// Leaves a running pass alone: it comes to its end by itself once its sources neither wait nor
    /// run.
    /// </summary>
    public void Reset()
    {
        foreach (var source in interruptionsDictionary.Values)
            source.Reset();
    }

    public void StopInterruptionManager()
    {
        // The stopped routine does not reach its own clean-up, so the flags and the input block
        // are undone here. The sources keep what they have waiting.
        StopRoutines();
        interruptRunning = shouldRecheck = false;
        PopupManager.BlockInputs(false);
    }
}
