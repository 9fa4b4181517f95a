using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

/// The tab of a mission list.
public sealed class MissionTab : SideTab
{
    readonly MissionListAccess missionAccess;

    MissionTab(LoadedImage icon, SceneObject padlock)
        : base(icon.owner.With(padlock), 98)
    {
        missionAccess = new()
        {
            title = title,
            badge = new(),
            icon = icon,
            padlock = padlock,
        };
        owner.With(Badge.Create(RectTransform.At(Anchor.UpperRight, 10, 8, 0, 0), missionAccess.badge)).Add(missionAccess);
        Show(false);
    }

    public MissionListData? MissionList => missionAccess.MissionList;

    public void Init(MissionListData list) => missionAccess.Init(list, false);

    public void UpdateBadge() => missionAccess.Refresh(false);

    protected override void Show(bool selected)
    {
        base.Show(selected);
        missionAccess.SetIcon(selected);
    }

    public static MissionTab Create() =>
        new(LoadedImage.Create(RectTransform.At(Anchor.MiddleLeft, 14, 2, 72, 72)), Skin.Art("sign-lock", Skin.Middle(40, 40, 22, 22)));
}
