using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Tests.Play;

/// Follows the button of each errand that is not done: it must lead somewhere, or show why not. Passes that are not bought yet show their
/// price instead.
sealed class Errands(Robot robot)
{
    static BaseMenu? Menu => Navigation.CurrentMenu;

    public void Follow()
    {
        var status = UserInfo.Get().MissionsStatusManager;
        foreach (var list in GameDataManager.Current!.GetMissionListDataList().Values)
            if (list is { shopUnlockShortcut: null } && status.GetMissionListStatus(list.internalId)?.IsActiveAndRunning() == true)
                foreach (var mission in list.GetMissions())
                    if (mission.IsOpen(list.internalId) && !mission.IsCompleted(list.internalId))
                        Follow(list, mission);
    }

    void Follow(MissionListData list, MissionData mission)
    {
        new Evening(robot).ComeHome();
        Navigation.OpenMenu(new MenuMissionLayerData(new(mission.id, list.internalId)));
        // The errand of the current way is at the top of the list.
        UIMission? row = null;
        robot.WaitUntil(() =>
            (row = World.All<UIMission>().FirstOrDefault(r => r.Mission == mission && r.owner.ActiveInHierarchy)) != null
        );
        robot.WaitUntil(() => !SceneFieldManager.instance.IsFadingInOrActive).Wait(0.4f);
        var where = "there is no way to go";
        if (row!.MissionState != UIMissionBase.State.HIDDEN)
        {
            robot.Press(row.button.button.owner);
            robot.WaitUntil(() => Menu is not MenuMissions || Navigation.IsPopupActive || World.All<UiNotification>().Any(), 10);
            where = World.All<UiNotification>().FirstOrDefault() is { } word ? $"“{word.messageTmp.text}”" : $"{Menu!.Data!.screenType}";
            robot.WaitUntil(() => !World.All<UiNotification>().Any() && !SceneFieldManager.instance.IsFadingInOrActive);
        }
        Console.WriteLine($"        {list.name}: {mission.GetDescriptionText()} → {where}");
    }
}
