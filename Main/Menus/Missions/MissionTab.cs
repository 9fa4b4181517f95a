using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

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
