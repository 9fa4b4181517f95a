using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Missions;

/// The missions of one list: first those that can be collected, then open ones, then collected ones.
public sealed class MissionPanel : Component, IMissionPanel
{
    /// Seconds from a collection to the refreshed list. Meanwhile the collected missions close.
    const float timeBeforeRefreshMenu = 0.5f;
    const float timeToWaitBetweenMissions = 0.1f;

    readonly ScrollView missionScrollRect = Skin.Scroll(
        RectTransform.Fill(),
        false,
        new Column
        {
            spacing = 7,
            stretchAcross = true,
            padding = new(8, 8, 8, 12),
        }
    );

    /// All rows, from top to bottom. They are reused for other missions and lists.
    readonly List<UIMission> uiMissions = [];
    readonly Collecting collecting;
    MissionListData? currentList;
    Action? claimCallback;

    public MissionPanel()
    {
        collecting = new(this);
        missionScrollRect.owner.Add(this);
    }

    public bool IsDisplaying { get; private set; }
    public bool IsClaiming => collecting.busy;

    public float ScrollValue => missionScrollRect.verticalNormalizedPosition;

    public void AddClaimedListener(Action action) => claimCallback += action;

    public bool Back(Action? onEndBlock) => collecting.Back(onEndBlock);

    /// Leaving meanwhile collects all the same.
    protected override void OnDisable() => Back(null);

    /// The next list begins where it is told, with all rows at once, even if it is the same one.
    public void Forget() => currentList = null;

    public void DisplayMissions(
        MissionListData missionList,
        int eventId,
        bool active,
        float scroll,
        MissionListData.ForceMission? forcedMission
    )
    {
        // Ends a running collection before its rows are reused.
        Back(null);
        StopRoutines();
        if (currentList != missionList || eventId == 0)
            uiMissions.ForEach(m => m.owner.Active = false);
        var isOther = currentList != missionList;
        currentList = missionList;
        if (eventId != 0)
            // A list that was scrolled down needs all of its rows to go back there.
            StartRoutine(Reveal(InOrder(missionList, active, forcedMission), atOnce: isOther && scroll < 1));
        if (isOther)
            StartRoutine(ScrollReset(scroll));
    }

    public void ScrollToTop() => missionScrollRect.verticalNormalizedPosition = 1;

    IEnumerator ScrollReset(float value)
    {
        yield return null;
        Layout.Rebuild(missionScrollRect.content);
        missionScrollRect.verticalNormalizedPosition = value;
    }

    static List<UIMissionInfo> InOrder(MissionListData list, bool active, MissionListData.ForceMission? forced)
    {
        var status = UserInfo.Get().MissionsStatusManager;
        return
        [
            .. list.GetMissions()
                .Where(m => m.IsOpen(list.internalId))
                .Select(m =>
                {
                    var info = status.GetInfo(m, active, list);
                    info.isHighlighted = !info.claimed && forced?.missionId == m.id && forced.missionListId == list.internalId;
                    return info;
                })
                .OrderBy(i =>
                    i.isHighlighted ? 0
                    : i.claimed ? 3
                    : i.Completed ? 1
                    : 2
                ),
        ];
    }

    /// Shows the rows one after the other, or all at once.
    IEnumerator Reveal(List<UIMissionInfo> infos, bool atOnce)
    {
        IsDisplaying = true;
        foreach (var unused in uiMissions.Skip(infos.Count))
            unused.owner.Active = false;
        var complete = infos.Count(i => !i.claimed && i.Completed);
        foreach (var (place, info) in infos.Index())
        {
            var row = uiMissions.ElementAtOrDefault(place) ?? Add();
            row.owner.Active = true;
            row.Init(info, true);
            if (!info.claimed)
                complete--;
            if (complete < 1)
                IsDisplaying = false;
            if (!atOnce)
                yield return Wait.Seconds(timeToWaitBetweenMissions);
        }
        IsDisplaying = false;
    }

    UIMission Add()
    {
        var row = UIMission.Create();
        missionScrollRect.content.owner.Add(row.owner);
        uiMissions.Add(row);
        return row;
    }

    public void Collect(UIMissionBase mission)
    {
        if (collecting.busy || currentList == null)
            return;
        collecting.busy = true;
        Focus.Set(null);
        MissionNetworkHelper.CollectMission(collecting, currentList, mission, uiMissions, Succeded);
    }

    void Succeded(CollectInfos<UIMissionBase, MissionCollectRequest> infos, BaseLootResponse answer)
    {
        BasePopup? popup = null;
        collecting.onEndCollect = _ =>
        {
            Book();
            OnMissionClaimed();
            return false;
        };
        foreach (var entry in infos.collectable)
        {
            foreach (var cell in entry.uiLoots.Where(c => !c.IsHidden))
                ParticleMenuCreator.Fly(cell.reward);
            entry.Disappear();
        }
        if (
            infos.resultScreen
            && new ResultRewardsData(ScreenType.SHOP_RESULT_POPUP, answer.loots, answer.baseSource ?? default)
                is { shownLoots.Count: > 0 } result
        )
            popup = Navigation.OpenPopup(result);
        popup?.AddOnPostCloseCallback(OnMissionClaimed);
        collecting.Animate(Pause(), () =>
        {
            Book();
            if (popup == null)
                OnMissionClaimed();
        });

        void Book()
        {
            infos.request.SetClaimed();
            UserInfo.Get().TakeLoots(answer, boundingText: true);
        }

        static IEnumerator Pause()
        {
            yield return Wait.Seconds(timeBeforeRefreshMenu);
        }
    }

    void OnMissionClaimed()
    {
        collecting.busy = false;
        claimCallback?.Invoke();
        if (Focus.IsLed)
            return;
        // The keys go on at the next reward, and not at what has moved to the place of the last one. After the last one they rest.
        Focus.Set(null);
        if (uiMissions.Exists(m => m.CanCollect && m.SceneObjectActive))
            Focus.BeginSoon();
    }
}
