using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// Opens the missions at one of them, or with the offer that unlocks its list.
public sealed class MenuMissionLayerData(MissionListData.ForceMission? forcedMission = null, bool openPurchase = false)
    : NavigationLayerData(SceneType.MENU, ScreenType.MISSIONS)
{
    public readonly MissionListData.ForceMission? forcedMission = forcedMission;
    public readonly bool openPurchase = openPurchase;
}

/// The errands: a tab for each active mission list with its chests and missions, and the button of the season pass.
public sealed partial class MenuMissions : TabMenu<MissionTab>
{
    MissionListData? selectedMissionList;
    MissionListData.ForceMission? forcedMission;
    int currentEventId = -1;

    static MissionsStatusManager statusManager => UserInfo.Get().MissionsStatusManager;

    MissionListStatus? missionListStatus =>
        selectedMissionList == null ? null : statusManager.GetMissionListStatus(selectedMissionList.internalId);

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = navigationData as MenuMissionLayerData;
        forcedMission = record?.forcedMission;
        missions.AddClaimedListener(OnMissionClaimed);
        seasonTab.owner.Active = false;
        foreach (var list in GameDataManager.Current!.GetMissionListDataList().Values)
        {
            if (list.type == MissionListData.Type.SIDE_QUEST || !Runs(list))
                continue;
            if (list.type == MissionListData.Type.SEASON_PASS)
                seasonTab.Init(list, true);
            else
                CreateTab(() => OnTab(list), OnLeaveTab, null).Init(list);
        }
        var first =
            forcedMission == null ? tabs.FirstOrDefault() : tabs.Find(t => t.MissionList!.internalId == forcedMission.missionListId);
        menuMissionsStateUI.ChangeState(
            first == null && forcedMission == null
                ? MenuMissionsStateUI.MenuMissionsState.NO_MISSION
                : MenuMissionsStateUI.MenuMissionsState.STANDARD
        );
        if (first != null)
            OnSelect(first);
        if (record?.openPurchase == true && first?.MissionList?.shopUnlockShortcut is { } offer)
            OpenShopShortcut(offer);
    }

    /// The errands of a tutorial event go with it.
    static bool Runs(MissionListData list) =>
        statusManager.GetMissionListStatus(list.internalId)?.IsActiveAndRunning() == true
        && !GameDataManager.Current!.registryEventData.Records.Any(e =>
            e.MissionList == list && e.eventSharedData.isTutorial && !e.TutoEventIsVisible()
        );

    /// The pass of an event has a screen of its own.
    static void OpenEventPass(MissionListData list, bool buys)
    {
        if (!Runs(list))
            Notify("EVENT_IS_ALREADY_ENDED");
        else if (UIMission.WhyLocked(list) is { } reason)
            PopupManager.NotifyUser(reason);
        else
            Navigation.OpenMenu(new PassNavigation(ScreenType.EVENT_PASS, list, buys));
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("MISSIONS_TITLE"));
    }

    protected override void OnEnable()
    {
        UIMissionBase.SetMissionPanel(missions);
        base.OnEnable();
        if (selectedMissionList != null)
        {
            RefreshBadges();
            Display(true, true, 1, forcedMission);
            missions.ScrollToTop();
        }
        this.ListenWhileEnabled(OnMissionListUpdate, Notification.Type.MISSION_LIST_UPDATE);
        this.ListenWhileEnabled(OnFeatureUnlockItem, Notification.Type.FEATURE_UNLOCK_ITEM);
    }

    protected override void OnDisable() => tabs.ForEach(t => t.ScrollValue = 1);

    void RefreshBadges()
    {
        seasonTab.Refresh(true);
        tabs.ForEach(t => t.UpdateBadge());
    }

    void OnTab(MissionListData list)
    {
        selectedMissionList = list;
        timer.SetMissionList(list, missionListStatus, true);
        Display(true, true, selected!.ScrollValue, forcedMission);
    }

    void OnLeaveTab()
    {
        selected!.ScrollValue = missions.ScrollValue;
        // What an opening chest holds is shown at once.
        chests.Back(null);
        chests.owner.Active = false;
    }

    public void Display(bool refreshTitle, bool refreshChests, float scroll, MissionListData.ForceMission? forced)
    {
        if (selectedMissionList is not { } list)
            return;
        var status = missionListStatus;
        currentEventId = status?.schedulerEventId ?? 0;
        var active = status?.IsActiveAndRunning() == true;
        timer.container!.Active = currentEventId != 0 && !list.infinitScheduler;
        if (refreshTitle)
            missionListTitle.text = TextProvider.GetText(list.listName);
        var hasChests = currentEventId != 0 && list.chestData.chestSteps.Count > 0;
        chests.owner.Active = hasChests;
        if (hasChests && refreshChests)
            chests.CreateChests(list, active);
        missions.DisplayMissions(list, currentEventId, active && list.IsUnlocked(), scroll, forced);
        unlockHeader.Init(list);
        Arrange();
    }

    /// During a collection nothing is refreshed; its end does that.
    void OnMissionListUpdate(Notification notification)
    {
        if (
            notification is MissionListUpdateNotification change
            && change.missionListId == selectedMissionList?.internalId
            && ((missionListStatus?.schedulerEventId ?? 0) != currentEventId || !missions.IsClaiming)
        )
            Display(false, true, 1, forcedMission);
        RefreshBadges();
    }

    void OnMissionClaimed()
    {
        if (selectedMissionList?.chestData is { chestSteps.Count: > 0, chestItem: { } item })
            chests.UpdateGauge(item.GetQuantity());
        Display(false, false, 1, forcedMission);
        RefreshBadges();
        headerInstance?.IncrementCurrencies();
    }

    void OnFeatureUnlockItem(Notification notification)
    {
        RefreshBadges();
        Display(true, true, 1, null);
    }

    public void OpenSeasonPass()
    {
        if (seasonTab is { IsActive: true, MissionList: { } list })
            Navigation.OpenMenu(new PassNavigation(ScreenType.SEASON_PASS, list));
        else
            Notify("SEASON_PASS_ENDED");
    }

    public void OnUnlockHeaderButton()
    {
        if (selectedMissionList?.shopUnlockShortcut is { } offer)
            OpenShopShortcut(offer);
    }

    /// Lets shortcuts in the content open this screen. Without a mission they offer what unlocks the list, by default the season pass.
    public static void Connect() =>
        ContentLinks.OpenMissions = wanted =>
        {
            var buys = wanted.missionId == -1;
            var list =
                wanted.missionListId == -1
                    ? statusManager.GetCurrentSeasonPass()
                    : GameDataManager.Current!.GetMissionListDataList().GetValueOrDefault(wanted.missionListId);
            if (list?.type == MissionListData.Type.SEASON_PASS)
                Navigation.OpenMenu(new PassNavigation(ScreenType.SEASON_PASS, list, buys));
            else if (list?.HasTicket == true)
                OpenEventPass(list, buys);
            else
                Navigation.OpenMenu(new MenuMissionLayerData(list == null ? null : wanted, buys));
        };

    /// Asks whether to buy the offer that unlocks a list.
    public static void OpenShopShortcut(ShopData offer)
    {
        if (offer.FindSection() is not (not -1 and var section))
        {
            Notify("NOT_AVAILABLE");
            return;
        }
        var purchase = new ShopPurchase();
        purchase.Init(offer, section);
        purchase.Ask();
    }

    public override void TakeOver(BaseMenu former)
    {
        base.TakeOver(former);
        missions.Forget();
        Display(true, true, ((MenuMissions)former).missions.ScrollValue, forcedMission);
    }

    /// Ends a running collection before it goes back.
    public override void Back()
    {
        if (!chests.Back(base.Back) && !missions.Back(base.Back))
            base.Back();
    }
}

/// Shows the missions, or a message when there are none.
public sealed class MenuMissionsStateUI(SceneObject missions, SceneObject nothing) : Component
{
    public enum MenuMissionsState
    {
        STANDARD,
        NO_MISSION,
    }

    public void ChangeState(MenuMissionsState state)
    {
        missions.Active = state == MenuMissionsState.STANDARD;
        nothing.Active = state == MenuMissionsState.NO_MISSION;
    }
}
