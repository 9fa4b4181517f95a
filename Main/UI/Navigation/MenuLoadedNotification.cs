using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// A menu, popup or scene has opened, or the player has returned to it.
public sealed class MenuLoadedNotification(SceneType sceneType, ScreenType screenType) : Notification(Type.MENU_LOADED)
{
    public readonly SceneType sceneType = sceneType;
    public readonly ScreenType screenType = screenType;

    public override bool IsEquals(object? obj) => false;

    public static void Post(NavigationLayerData data)
    {
        NotificationManager.Post(new MenuLoadedNotification(data.sceneType, data.screenType));
        Focus.BeginSoon();
    }
}
