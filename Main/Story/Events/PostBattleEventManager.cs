/*
 * Finds the event that belongs to a completed battle and plays its parts in order.
 * OnBattleCompleted stores the plan and sets IsWaiting; Run takes the plan and either drops it or
 * starts Play, which waits for each dialog or cinematic before the next. The untold battle is set
 * to 0 once the event is dropped or told, so CatchUp can plan one that was cut short.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// Plays the dialogs and cinematics after a won battle, when the player is back on the right screen.
public sealed class PostBattleEventManager : ScreenInterruption<PostBattleEventManager>
{
    PostBattleEventData? plannedPbe;
    Routine? running;

    protected override void OnStart() => this.ListenFromLast(OnBattleCompleted, Notification.Type.BATTLE_COMPLETED);

    void OnBattleCompleted(Notification notification)
    {
        if (notification is not BattleCompletedNotification battle)
            return;
        // Drops an older plan and stops an event still being played.
        Reset();
        plannedPbe = GameDataManager.Current?.postBattleEvents?.sequences.Find(e =>
            e.battleId == battle.battleDataId && (!e.onlyOnFirstClear || battle.battleCount == 1)
        );
        IsWaiting = plannedPbe != null;
    }

    /// Plans what the player missed because the program ended after the victory.
    public void CatchUp()
    {
        // The count of 1 lets events match that play only on the first clear.
        if (UserHelper.GetUntoldBattle() is var battle && UserInfo.Get().BattleHistoryManager.IsBattleFinished(battle))
            OnBattleCompleted(new BattleCompletedNotification(battle, 1));
    }

    /// Events are played on the first screen after the battle, or never.
    public override void Run()
    {
        IsWaiting = false;
        var planned = plannedPbe;
        plannedPbe = null;
        // Two different enums are compared by number, so the values of the event menus must stay
        // in step with the screen types.
        if (planned == null || (int)planned.eventMenu != (int)Navigation.CurrentNavigationData!.screenType)
        {
            UserHelper.SetUntoldBattle(0);
            return;
        }
        IsRunning = true;
        running = StartRoutine(Play(planned));
    }

    public override void Reset()
    {
        base.Reset();
        running?.Stop();
        (running, plannedPbe) = (null, null);
    }

    IEnumerator Play(PostBattleEventData planned)
    {
        foreach (var part in planned.postBattleEvents)
        {
            // A new variable for each part. The callback may set it before LaunchDialog returns,
            // and the wait below then ends at once.
            var isOver = false;
            if (part.eventType == PostBattleEventType.Dialog)
                PopupManager.LaunchDialog(part.dialogSequence, DialogRunner.AtEnd(() => isOver = true));
            else if (part.cinematicData == null)
            {
                Log.Error("Missing cinematic in post battle event");
                continue;
            }
            else
            {
                SceneFieldManager.instance.StartCinematic(new(part.cinematicData) { callback = () => isOver = true });
                while (!isOver)
                    yield return null;
                // At the end of a cinematic the scene is still about to change.
                yield return null;
                while (!IsBack())
                    yield return null;
            }
            while (!isOver)
                yield return null;
        }
        // Comes before the popup, so that ending the program while it is open does not bring the
        // event back.
        UserHelper.SetUntoldBattle(0);
        for (var last = planned.endsStory ? EndStoryPopup.ShowOnce() : null; last.IsAlive(); )
            yield return null;
        // Set only after the popup has gone, so the event counts as running until then.
        IsRunning = false;
    }

    static bool IsBack() =>
        SceneFieldManager.instance is { CurrentSceneType: SceneType.MENU, fading: { } curtain }
        && curtain.IsInStandBy()
        && !SceneFieldManager.IsMenuWaitingToBeReadyAndActionUnlocked();
}
