using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Finds the templates of popups, shows short messages, and can block all presses. The key of a template, such as
/// "popup/CONFIRM_POPUP", contains the screen type.
public sealed class PopupManager : Singleton<PopupManager>
{
    public SceneObject? blockingPanel;

    /// The parent of messages.
    public SceneObject? notificationNode;

    /// The parent of dialogs.
    public SceneObject? dialogNode;

    /// Asks the dialog whether it still runs.
    public Func<bool> runsDialog = () => false;

    public static bool IsDialogRunning => instance?.runsDialog() == true;

    public static Template? GetPopupPrefab(ScreenType screen) =>
        Template.Find(
            "popup/"
                + screen switch
                {
                    ScreenType.INSTANT_FIGHT_RESULT_POPUP => ScreenType.SHOP_RESULT_POPUP,
                    _ => screen,
                }
        );

    /// False when no popup is open.
    public static bool GoBack()
    {
        if (Navigation.ActivePopup is not { } popup)
            return false;
        popup.GoBack();
        return true;
    }

    public static void BlockInputs(bool block) => instance?.blockingPanel?.Active = block;

    public static void NotifyUserLoca(string key, params string[] inputs) => NotifyUser(TextProvider.GetText(key, inputs));

    public static void NotifyUserLoca(TextProvider.LocaInfo info) => NotifyUser(TextProvider.GetText(info));

    public static void ForgetNotifications()
    {
        foreach (var old in instance?.notificationNode?.Children.ToList() ?? [])
            old.Destroy();
    }

    /// A new message replaces the old one.
    public static void NotifyUser(string? message)
    {
        if (message == null)
            Log.Error("NotifyUser - message is null");
        else if (instance?.notificationNode is not { } node)
            Log.Error("NotifyUser - No NotificationNode available in scene to display the notification");
        else
        {
            ForgetNotifications();
            var toast = UiNotification.Create();
            node.Add(toast);
            if (!SoundAssets.IsRefusing)
                SoundAssets.Play("toast");
            toast.Get<UiNotification>()!.Display(message);
        }
    }
}
