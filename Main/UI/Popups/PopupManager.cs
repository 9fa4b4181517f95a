using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Story;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Finds the templates of popups, opens dialogs, shows short messages, and can block all presses. The key of a template, such as
/// "popup/CONFIRM_POPUP", contains the screen type.
public sealed class PopupManager : Singleton<PopupManager>
{
    public SceneObject? blockingPanel;

    /// The parent of messages.
    public SceneObject? notificationNode;

    /// The parent of dialogs.
    public SceneObject? dialogNode;
    DialogRunner? dialogRunner;

    public DialogRunner? CurrentDialogRunner => dialogRunner.IsAlive() ? dialogRunner : null;

    public static bool IsDialogRunning => instance?.CurrentDialogRunner?.IsDialogRunning == true;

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
        popup.Dismiss();
        return true;
    }

    public static void BlockInputs(bool block) => instance?.blockingPanel?.Active = block;

    /// A dialog that cannot be shown ends at once, so that its callback is always called.
    public static void LaunchDialog(DialogSequence? sequence, DialogRunnerCallback? callback)
    {
        if (sequence == null)
            Log.Error("LaunchDialog - dialogSequence is null");
        else if (instance?.dialogNode is not { } node)
            Log.Error("LaunchDialog - No DialogNode available in scene to display the dialog");
        else
        {
            if (instance.CurrentDialogRunner == null)
                node.Add((instance.dialogRunner = DialogRunner.Create().Need<DialogRunner>()).owner);
            instance.dialogRunner!.LaunchSequence(sequence, callback);
            return;
        }
        callback?.Invoke(-1, 0, DialogStatus.NO_LINE_STARTED);
    }

    public static void NotifyUserLoca(string key, params string[] inputs) => NotifyUser(TextProvider.GetText(key, inputs));

    public static void NotifyUserLoca(TextProvider.LocaInfo info) => NotifyUser(TextProvider.GetText(info));

    /// A message is on the screen.
    public static bool IsNotifying => instance?.notificationNode?.Children.Count > 0;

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
