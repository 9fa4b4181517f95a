using Tarnwick.Main.Core;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// A server by its name, with the folder where the player's things for it lie.
public sealed record ServerEnvironment(string env, string address, string folder)
{
    public string GetStatusEndpoint() => address + Calls.GetStatus.Path.Replace("{0}", "");
}

/// Developers can go from one server to another.
public sealed partial class ServerListManager
{
    /// The game begins anew there, with whatever is known of the player on that server.
    public static void TakeServer(ServerEnvironment chosen, ServerEnvironment before)
    {
        User.instance!.RedirectToSplashScreen();
        UserHelper.TakeChoicesAlong(before.folder, chosen.folder);
        UserHelper.Open(chosen.folder);
        Inbox.Folder = LocalNotificationsManager.instance!.folder = chosen.folder;
        NetworkHelper.instance!.baseRegistryUrl = chosen.address;
        FederatedLogin.instance!.ReadAnew();
        (GameManager.instance!.termsOfUseUrl, GameManager.instance.policyUrl) = (
            chosen.address + GameOptions.Terms,
            chosen.address + GameOptions.Policy
        );
        SceneFieldManager.instance!.OpenSplashScene(anew: true);
    }
}
