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
            bg = LoadedImage.Create(RectTransform.Fill(6, 6, 6, 10)),
            padlock = padlock,
        };
        owner.Add(missionAccess.bg.owner);
        missionAccess.bg.icon!.preserveAspect = false;
        // Between the tab and what is written on it.
        missionAccess.bg.owner.SiblingIndex = 1;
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
        // The title of the selected tab needs bright paper.
        missionAccess.bg!.owner.Active = !selected;
    }

    public static MissionTab Create() =>
        new(LoadedImage.Create(RectTransform.At(Anchor.MiddleLeft, 14, 2, 72, 72)), Skin.Art("sign-lock", Skin.Middle(40, 40, 22, 22)));
}
