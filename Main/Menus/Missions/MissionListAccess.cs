using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Missions;

/// The way to a mission list: its name, its picture, its time, and how much can be collected there.
public sealed class MissionListAccess : Component
{
    public required Label title;
    public required Badge badge;
    public LoadedImage? icon;

    /// On lists that must be opened first.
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
        owner.SetActive(IsActive || !showOnlyActive);
        if (!owner.Active)
            return;
        if (IsActive && timer != null && !list.infinitScheduler)
            timer.SetMissionList(list, Status, true);
        NullCheck.SetActive(padlock, !list.IsUnlocked());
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

/// The tab of a mission list.
public sealed class MissionTab : SideTab
{
    public required MissionListAccess missionAccess;

    public MissionListData? MissionList => missionAccess.MissionList;

    public void Init(MissionListData list) => missionAccess.Init(list, false);

    public override void UpdateBadge() => missionAccess.Refresh(false);

    protected override void Show(bool selected)
    {
        base.Show(selected);
        missionAccess.SetIcon(selected);
    }

    public static MissionTab Create()
    {
        MissionTab tab = null!;
        var picture = LoadedImage.Create(RectTransform.At(Anchor.MiddleLeft, 14, 2, 72, 72), out var icon);
        var padlock = Skin.Art("sign-lock", Skin.Middle(40, 40, 22, 22));
        picture.With(padlock);
        var made = Build(picture, 288, 98, (title, bg, button) => tab = new()
            {
                title = title,
                bg = bg,
                button = button,
                missionAccess = new()
                {
                    title = title,
                    badge = new(),
                    icon = icon,
                    padlock = padlock,
                },
            });
        made.With(Badge.Create(RectTransform.At(Anchor.UpperRight, 10, 8, 0, 0), tab.missionAccess.badge)).Add(tab.missionAccess);
        return tab;
    }
}
