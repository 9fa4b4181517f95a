/*
 * Shows a pass as a strip of steps and collects their rewards. Missions come in pairs: even
 * indexes are free, odd ones need the ticket. Init reads the pass and has to run before
 * DisplayMissions, which works out steps, offer and progress anew and runs again after each unlock
 * or collection. A press goes through Collect, OnCollected and OnClaimed, and busy stays set along
 * that path to keep out further presses.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Missions;

/// The steps of a pass. Each has a reward for everybody and one for owners of the ticket.
public sealed partial class PassMissionPanel : Component, IMissionPanel
{
    /// Seconds between the unlock animations of two steps.
    const float premiumUnlockAnimDelay = 0.08f;

    readonly MissionsStatusManager statusManager = UserInfo.Get().MissionsStatusManager;
    readonly Collecting collecting;
    MissionListStatus? status;
    List<MissionData> missions = [];
    SaveUIMissionInfo? saveUIMissionInfo;

    /// The calendar entry with which the panel was opened.
    int currentId = -1;
    (bool HasPremium, bool Done) premiumRequirement;

    /// True during the unlock animation.
    bool blocked;

    /// <summary>
    /// Can be read only once the menu holds a PassNavigation, so not in the constructor.
    /// </summary>
    MissionListData missionList => ((PassNavigation)menu.Data!).missionList;

    public bool Collecting => collecting.busy;
    public bool IsDisplaying => false;

    /// <summary>
    /// Becomes false when the status moves on to another calendar entry while the panel is open, so
    /// rewards of a new event can't be collected on the old screen.
    /// </summary>
    public bool IsActive => status is { schedulerEventId: not 0 } && status.schedulerEventId == currentId && status.IsActiveAndRunning();

    public void Init()
    {
        var list = missionList;
        missions = list.GetMissions();
        status = statusManager.GetMissionListStatus(list.internalId);
        // Without a status the earlier id is kept, which is -1 at first. IsActive is false then
        // anyway.
        currentId = status?.schedulerEventId ?? currentId;
        timer.owner.Active = !list.infinitScheduler;
        if (!list.infinitScheduler)
            timer.SetMissionList(list, status, false);
        ticketName.text = TextProvider.GetText(list.shopUnlockShortcut?.nameLoca ?? "");
        // Shows the last hero among the rewards.
        if (missions.SelectMany(m => m.loots).Select(ItemOf).OfType<ShardItemData>().LastOrDefault()?.GetPlayableUnitData() is { } hero)
            walker.Init(hero, null, 1, 1, 0, true);
        this.Listen(OnFeatureUnlock, Notification.Type.FEATURE_UNLOCK_ITEM);
    }

    static ItemData? ItemOf(Loot loot) => (loot.GetLootData() as SimpleLootData)?.itemData;

    void OnFeatureUnlock(Notification notification) => DisplayMissions(false);

    UIMissionInfo GetInfo(MissionData mission, bool collectAllowed) => statusManager.GetInfo(mission, collectAllowed, missionList);

    public void DisplayMissions(bool firstDisplay)
    {
        UIMissionBase.SetMissionPanel(this);
        // This may cut off Unlock halfway, before it resets blocked. The next line does that
        // instead, or collecting would stay blocked.
        StopRoutines();
        blocked = false;
        saveUIMissionInfo = statusManager.GetSavedMissionInfo(missionList.internalId) ?? saveUIMissionInfo;
        if (saveUIMissionInfo == null || missions.Count < 2)
            return;
        // Has to be read before the next line overwrites it.
        var wasDone = premiumRequirement.Done;
        premiumRequirement = MissionData.HasPremium(missions[0], missions[1], missionList.internalId);
        var pairs = missions.Chunk(2).Select(p => (Free: GetInfo(p[0], true), Premium: GetInfo(p[1], premiumRequirement.Done))).ToList();
        // Number of the step in progress, counted from 1: with 3 of 10 completed it is 4, and with
        // all 10 completed it stays 10.
        var reached = Math.Min(pairs.Count, pairs.TakeWhile(p => p.Free.Completed).Count() + 1);
        // Index of the first reached step that still has an unclaimed free reward, or a ticket
        // reward the player may take. This can be the step in progress. It is -1 when all of them
        // are claimed, and then no step is marked as current and nothing scrolls.
        var first = pairs.FindIndex(0, reached, p => !p.Free.claimed || p.Premium is { collectAllowed: true, claimed: false });
        // Comes after StopRoutines, which would end the deadline watch it starts, and after
        // premiumRequirement is up to date.
        ShowButton();
        uiCurrentMission.GoOn(missionList, saveUIMissionInfo, pairs.ConvertAll(p => p.Free), reached);
        // Owners of the ticket also go from false to true on the first display, as the field
        // starts empty. Only a change while the panel is open is a purchase worth animating.
        var justUnlocked = premiumRequirement.Done && !wasDone && !firstDisplay;
        ShowSteps(pairs, first, justUnlocked);
        if (justUnlocked)
            StartRoutine(Unlock());
        if (firstDisplay && first >= 0)
            StartRoutine(ScrollTo(first));
    }

    void ShowSteps(List<(UIMissionInfo Free, UIMissionInfo Premium)> pairs, int first, bool justUnlocked)
    {
        // Surplus steps are hidden, not removed, so that a longer pass can use them again.
        foreach (var (path, step) in strip.steps.Skip(pairs.Count))
        {
            NullCheck.SetActive(path, false);
            step.owner.Active = false;
        }
        foreach (var (i, pair) in pairs.Index())
        {
            var (done, isLast, isCurrent) = (pair.Free.Completed, i == pairs.Count - 1, i == first);
            // Adding puts the new step at index i, where InitStep finds it below. The shake
            // callback is attached only here, so refreshing a step doesn't add it twice.
            if (i == strip.steps.Count)
                strip.Add(done, isLast, isCurrent, step => ((SeasonStep)step).premium.AddCallback(ShakeButton, UIMissionBase.State.LOCKED));
            else
                StripWithSteps.Refresh(strip.steps[i], done, isLast, isCurrent);
            InitStep((SeasonStep)strip.steps[i].Step, pair, justUnlocked);
        }
    }

    /// Rewards that were just unlocked look locked until their animation.
    static void InitStep(SeasonStep step, (UIMissionInfo Free, UIMissionInfo Premium) pair, bool justUnlocked)
    {
        // Works on a copy with collectAllowed off, so the real info stays intact. Pending keeps
        // that one for StartAnim.
        step.SecondInit(pair.Free, justUnlocked ? new(pair.Premium) { collectAllowed = false } : pair.Premium);
        step.Pending = (null, justUnlocked ? pair.Premium : null);
    }

    IEnumerator Unlock()
    {
        blocked = true;
        // Waits for popups with the rewards of the purchase.
        while (Navigation.IsPopupActive)
            yield return null;
        SoundAssets.Play("locks");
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
        // Read after two frames, to give the layout of new steps time to settle.
        var (length, room) = (scrollRect.content.Size.X, scrollRect.owner.rect!.Size.X);
        // Puts the middle of the step in the middle of the window. With steps of 200, a content of
        // 3000 and a window of 1000, step 6 has its middle at 1300, and (1300 - 500) / 2000 gives
        // 0.4. Math.Max prevents a division by zero when everything fits, and the clamp stops at
        // both ends.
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
        // Set before the request starts, so a second press can't send another one. The menu's
        // return button also waits for it to clear.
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
        // Precedes the redraw in OnClaimed, which reads the missions again.
        infos.request.SetClaimed();
        UserInfo.Get().TakeLoots(answer, boundingText: true);
        foreach (var entry in infos.collectable)
        {
            foreach (var cell in entry.uiLoots.Where(c => !c.IsHidden))
                ParticleMenuCreator.Fly(cell.reward);
            entry.Disappear();
        }
        Header.instance?.IncrementCurrencies();
        // Each way out has to reach OnClaimed, or busy would stay true and lock the screen. A
        // result with nothing to show, or a popup that doesn't open, goes there directly.
        if (
            infos.resultScreen
            && new ResultRewardsData(ScreenType.SHOP_RESULT_POPUP, answer.loots, ReceivableSourceEnum.MISSION)
                is { shownLoots.Count: > 0 } result
            && Navigation.OpenPopup(result) is { } popup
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
