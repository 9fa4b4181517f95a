using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A screen, a popup or a scene has opened, or was come back to.
public sealed class MenuLoadedNotification(SceneType sceneType, ScreenType screenType) : Notification(Type.MENU_LOADED)
{
    public readonly SceneType sceneType = sceneType;
    public readonly ScreenType screenType = screenType;

    public override bool IsEquals(object? obj) => false;

    public static void Post(NavigationLayerData data) =>
        NotificationManager.Post(new MenuLoadedNotification(data.sceneType, data.screenType));
}
