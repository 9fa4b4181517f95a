/*
 * Moves the running game to another server: the player's choices, the folders and the web
 * addresses change first, and the splash scene is opened anew at the end.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Start;

/// Lets developers change the server.
public sealed partial class ServerListManager
{
    /// Restarts the game on another server, with the data saved for it.
    public static void TakeServer(ServerEnvironment chosen, ServerEnvironment before)
    {
        User.instance.RedirectToSplashScreen();
        UserHelper.TakeChoicesAlong(before.folder, chosen.folder);
        UserHelper.Open(chosen.folder);
        Inbox.Folder = LocalNotificationsManager.instance.folder = chosen.folder;
        // This has to be set before the splash scene opens, because ServerListManager asks the
        // registry in OnStart if no account is loaded.
        NetworkHelper.instance.baseRegistryUrl = chosen.address;
        FederatedLogin.instance.ReadAnew();
        var game = GameManager.instance;
        game.termsOfUseUrl = chosen.address + GameOptions.Terms;
        game.policyUrl = chosen.address + GameOptions.Policy;
        game.storeUrl = chosen.address + GameOptions.Store;
        SceneFieldManager.instance.OpenSplashScene(anew: true);
    }
}
