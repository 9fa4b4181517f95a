using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// The content of a button that opens a mission list: its name, icon, time, and the number of missions to collect.
public sealed class MissionListAccess : Component
{
    public required Label title;
    public required Badge badge;
    public LoadedImage? icon;

    /// Shows the list's own picture, in place of <see cref="defaultBg"/>.
    public LoadedImage? bg;
    public SceneObject? defaultBg;

    /// Shown on locked lists.
    public SceneObject? padlock;
    public MissionListTimer? timer;

    static MissionsStatusManager statusManager => UserInfo.Get().MissionsStatusManager;

    public MissionListData? MissionList { get; private set; }
    public bool HasBadge { get; private set; }

    MissionListStatus? Status => MissionList == null ? null : statusManager.GetMissionListStatus(MissionList.internalId);

    public bool IsActive => Status?.IsActiveAndRunning() == true;

    public void Init(MissionListData list, bool showOnlyActive)
    {
        MissionList = list;
        title.text = TextProvider.GetText(list.listName);
        Refresh(showOnlyActive);
        SetIcon(false);
    }

    public void Refresh(bool showOnlyActive)
    {
        if (MissionList is not { } list)
            return;
        owner.Active = IsActive || !showOnlyActive;
        if (!owner.Active)
            return;
        if (IsActive && timer != null && !list.infinitScheduler)
            timer.SetMissionList(list, Status, true);
        NullCheck.SetActive(padlock, !list.IsUnlocked());
        bg?.LoadIcon(list.customButtonBg);
        NullCheck.SetActive(defaultBg, list.customButtonBg == null);
        UpdateBadge();
    }

    public void UpdateBadge()
    {
        var count = MissionList == null ? 0 : statusManager.GetNumberOfClaimableMissions(MissionList.internalId);
        HasBadge = count > 0;
        badge.UpdateText(count);
    }

    public void SetIcon(bool active) => icon?.LoadIcon(active ? MissionList?.activeIconSprite : MissionList?.inactiveIconSprite);
}
