using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Missions;

/// The steps of a pass along their road. Each has something for everybody, and more for who holds the ticket.
public sealed partial class PassMissionPanel : Component, IMissionPanel
{
    /// Seconds between two locks that fall.
    const float premiumUnlockAnimDelay = 0.08f;

    public required StripWithSteps strip;
    public required ScrollView scrollRect;
    public required MissionListTimer timer;
    public required MissionUnlockButton shopButton;
    public required CurrentMission uiCurrentMission;

    readonly MissionsStatusManager statusManager = UserInfo.Get().MissionsStatusManager;
    readonly Collecting collecting;
    MissionListStatus? status;
    MissionListData missionList = null!;
    List<MissionData> missions = [];
    SaveUIMissionInfo? saveUIMissionInfo;

    /// Under this entry of the calendar the panel was opened.
    int currentId = -1;
    (bool HasPremium, bool Done) premiumRequirement;

    /// The locks are falling.
    bool blocked;

    public PassMissionPanel() => collecting = new(this);

    public bool Collecting => collecting.busy;
    public bool IsDisplaying => false;

    public bool IsActive => status is { eventId: not 0 } && status.eventId == currentId && status.IsActiveAndRunning();

    public void Init(MissionListData list)
    {
        (missionList, missions, status) = (list, list.GetMissions(), statusManager.GetMissionListStatus(list.internalId));
        currentId = status?.eventId ?? currentId;
        timer.owner.SetActive(!list.infinitScheduler);
        if (!list.infinitScheduler)
            timer.SetMissionList(list, status, false);
        NotificationManager.instance!.AddListener(Notification.Type.FEATURE_UNLOCK_ITEM, OnFeatureUnlock, true);
    }

    protected override void OnDestroy() =>
        NotificationManager.instance?.RemoveListener(Notification.Type.FEATURE_UNLOCK_ITEM, OnFeatureUnlock);

    void OnFeatureUnlock(Notification notification) => DisplayMissions(false);

    UIMissionInfo GetInfo(MissionData mission, bool collectAllowed) => statusManager.GetInfo(mission, collectAllowed, missionList);

    public void DisplayMissions(bool firstDisplay)
    {
        UIMissionBase.SetMissionPanel(this);
        StopRoutines();
        blocked = false;
        saveUIMissionInfo = statusManager.GetSavedMissionInfo(missionList.internalId) ?? saveUIMissionInfo;
        if (saveUIMissionInfo == null || missions.Count < 2)
            return;
        var wasDone = premiumRequirement.Done;
        premiumRequirement = MissionData.HasPremium(missions[0], missions[1], missionList.internalId);
        var pairs = missions.Chunk(2).Select(p => (Free: GetInfo(p[0], true), Premium: GetInfo(p[1], premiumRequirement.Done))).ToList();
        var reached = Math.Min(pairs.Count, pairs.TakeWhile(p => p.Free.Completed).Count() + 1);
        var first = pairs.FindIndex(0, reached, p => !p.Free.claimed || p.Premium is { collectAllowed: true, claimed: false });
        ShowButton();
        ShowProgress(pairs.ConvertAll(p => p.Free), reached);
        var justUnlocked = premiumRequirement.Done && !wasDone && !firstDisplay;
        ShowSteps(pairs, first, justUnlocked);
        if (justUnlocked)
            StartRoutine(Unlock());
        if (firstDisplay && first >= 0)
            StartRoutine(ScrollTo(first));
    }

    /// From the step and the points that were last seen to the present ones.
    void ShowProgress(List<UIMissionInfo> steps, int reached)
    {
        var seen = saveUIMissionInfo!;
        long GoalBefore(int step) => step == 0 ? 0 : steps[step - 1].goal;
        var level = Math.Min(Math.Max(1, seen.currentLevel), reached);
        var goals = Enumerable.Range(level - 1, reached - level + 1).Select(i => steps[i].goal - GoalBefore(i)).ToList();
        var (current, before) = (steps[reached - 1], GoalBefore(reached - 1));
        var start = (seen.missionInfo?.currentValue ?? 0) - seen.lastGoal;
        void Show(long until, List<long> on) =>
            uiCurrentMission.Init(current, on.ConvertAll(_ => 0L), start, until, on, level, steps.Count);
        // It stands still until it is seen.
        Show(start, goals[..1]);
        StartRoutine(WaitUntilSeen(() => Show(current.currentValue - before, goals)));
        statusManager.UpdateSavedMissionInfo(missionList.internalId, reached, before, current);
    }

    static IEnumerator WaitUntilSeen(Action show)
    {
        while (MenuManager.instance?.IsReadyForDisplay != true || SceneFieldManager.instance?.IsFadingInOrActive == true)
            yield return null;
        yield return null;
        show();
    }

    void ShowSteps(List<(UIMissionInfo Free, UIMissionInfo Premium)> pairs, int first, bool justUnlocked)
    {
        foreach (var (path, step) in strip.steps.Skip(pairs.Count))
        {
            NullCheck.SetActive(path, false);
            step.owner.SetActive(false);
        }
        foreach (var (i, pair) in pairs.Index())
        {
            var (done, isLast, isCurrent) = (pair.Free.Completed, i == pairs.Count - 1, i == first);
            if (i == strip.steps.Count)
                strip.Add(done, isLast, isCurrent, step => ((SeasonStep)step).premium.AddCallback(ShakeButton, UIMissionBase.State.LOCKED));
            else
                StripWithSteps.Refresh(strip.steps[i], done, isLast, isCurrent);
            InitStep((SeasonStep)strip.steps[i].Step, pair, justUnlocked);
        }
    }

    /// What the ticket has just opened stays closed until its lock falls.
    static void InitStep(SeasonStep step, (UIMissionInfo Free, UIMissionInfo Premium) pair, bool justUnlocked)
    {
        step.SecondInit(pair.Free, justUnlocked ? new(pair.Premium) { collectAllowed = false } : pair.Premium);
        step.Pending = (null, justUnlocked ? pair.Premium : null);
    }

    IEnumerator Unlock()
    {
        blocked = true;
        // What came along with the ticket is read first.
        while (MenuManager.instance?.IsPopupActive == true)
            yield return null;
        foreach (var (_, step) in strip.steps)
        {
            ((SeasonStep)step).StartAnim();
            yield return Wait.Seconds(premiumUnlockAnimDelay);
        }
        blocked = false;
    }

    IEnumerator ScrollTo(int step)
    {
        yield return null;
        yield return null;
        var (length, room) = (scrollRect.content.Size.X, scrollRect.owner.rect!.Size.X);
        scrollRect.horizontalNormalizedPosition = Math.Clamp(
            ((step + 0.5f) * SeasonStep.Width - room / 2) / Math.Max(1, length - room),
            0,
            1
        );
    }

    public void Collect(UIMissionBase entry)
    {
        if (!IsActive)
        {
            PopupManager.NotifyUserLoca("SEASON_PASS_ENDED");
            return;
        }
        if (blocked || collecting.busy)
            return;
        collecting.busy = true;
        MissionNetworkHelper.CollectMission(
            collecting,
            missionList,
            entry,
            strip.steps.SelectMany(s => (UIMissionBase[])[((SeasonStep)s.Step).free, ((SeasonStep)s.Step).premium]),
            OnCollected
        );
    }

    void OnCollected(CollectInfos<UIMissionBase, MissionCollectRequest> infos, BaseLootResponse answer)
    {
        infos.request.SetClaimed();
        UserInfo.Get().TakeLoots(answer, boundingText: true);
        foreach (var entry in infos.collectable)
            entry.Disappear();
        if (infos.collectable is [var tapped, ..])
            ParticleMenuCreator.FlyToHeader(answer.changes ?? [], tapped.owner);
        if (
            infos.resultScreen
            && new ResultRewardsData(SceneType.MENU, ScreenType.SHOP_RESULT_POPUP, answer.loots, ReceivableSourceEnum.MISSION)
                is { shownLoots.Count: > 0 } result
            && PopupManager.OpenPopup(result) is { } popup
        )
            popup.AddOnCloseCallback(OnClaimed);
        else
            OnClaimed();
    }

    void OnClaimed()
    {
        collecting.busy = false;
        DisplayMissions(false);
    }
}
