/*
 * Ends a session to one of several depths and tells the player with a popup that a stray click
 * does not close. ClearLocalData drops the loaded account and resets the managers' state; Logout
 * does the same and also signs out of the login provider; RedirectToSplashScreen clears and then
 * sees to the scene. The popup's callback carries the flow on, mostly to the splash screen, so a
 * handler returns before the player has answered.
 */
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// How sessions end, with the messages to the player.
public sealed partial class User
{
    void ReloginPopup(string code)
    {
        Network.DisplayLoadingOverlay(false);
        // The suffix test comes first, so a longer code that ends in DISK_ERROR gets the disk
        // text. Only the last case shows the code itself.
        var popup = GenericErrorPopup.ShowError(
            "LOGIN_ERROR_TITLE",
            code.EndsWith(ServerError.DISK_ERROR, StringComparison.Ordinal) ? "DISK_ERROR_TEXT"
                : code is "2008" or ServerError.NO_CONNECTION_ERROR ? "GENERIC_LOGIN_ERROR_TEXT"
                : new TextProvider.LocaInfo("LOGIN_ERROR_TEXT", code),
            false,
            null
        );
        // Retrying keeps the local data as it is; cancelling clears it by way of
        // RedirectToSplashScreen.
        popup?.AddRetryButton(_ => CheckAccount());
        popup?.AddCancelButton(_ => RedirectToSplashScreen());
        popup?.SetCanClickToClose(false);
    }

    void LogoutPopup(string code)
    {
        OnLoginFlowCancelled();
        // Read before Logout, which calls UserHelper.Reset, because the text depends on who was
        // signed in until now.
        var isGuest = UserHelper.IsGuest;
        // False, because the scene must not change under the popup; its button does that.
        Logout(false);
        Network.DisplayLoadingOverlay(false);
        GenericErrorPopup
            .ShowError("LOGIN_ERROR_TITLE", new(isGuest ? "GENERIC_LOGIN_ERROR_TEXT" : "GENERIC_LOGIN_LOGOUT_ERROR_TEXT", code), true, _ =>
                RedirectToSplashScreen()
            )
            ?.SetCanClickToClose(false);
    }

    static void Tell(string title, string text, Action then) =>
        GenericErrorPopup.ShowError(title, text, true, _ => then())?.SetCanClickToClose(false);

    /// Another device has signed in to the account.
    public void OnLockedOut()
    {
        // The transition, the interruptions and the input block are ended first, so that the popup
        // can be seen and answered.
        SceneFieldManager.instance?.LetTransitionEnd();
        ScreenInterruptionManager.instance?.StopInterruptionManager();
        PopupManager.BlockInputs(false);
        Network.DisplayLoadingOverlay(false);
        // Here the local data stays until the player has answered, whereas EndSession clears it
        // before the popup appears.
        Tell("LOCKED_OUT_TITLE", "LOCKED_OUT_TEXT", () =>
        {
            ClearLocalData();
            RedirectToSplashScreen();
        });
    }

    public void OnMaitenance() => EndSession("MANTENANCE_ERROR_TITLE", "MAINTENANCE_ERROR_TEXT", RedirectToSplashScreen);

    public void OnServerUpdate() => EndSession("SERVER_UPDATE_ERROR_TITLE", "SERVER_UPDATE_ERROR_TEXT", RedirectToSplashScreen);

    public void OnInvalidGameVersion() => EndSession("INVALID_GAME_VERSION_ERROR_TITLE", "INVALID_GAME_VERSION_ERROR_TEXT", () =>
        {
            RedirectToSplashScreen();
            GameManager.instance!.OpenStoreLink();
        });

    /// <summary>
    /// The connections and the account are gone before the player reads the message; what follows
    /// waits in the callback.
    /// </summary>
    void EndSession(string title, string text, Action then)
    {
        Network.DisplayLoadingOverlay(false);
        ClearLocalData();
        Tell(title, text, then);
    }

    public void OnLinkSuccessful(FederatedUserData user)
    {
        Network.DisplayLoadingOverlay(false);
        // Account and provider are noted before the popup, so they are kept even if the player
        // never answers it.
        UserHelper.SetCheckedAccount(user.userId);
        UserHelper.SetSessionProvider(user.provider);
        Tell("BIND_ACCOUNT_TITLE", "BIND_SUCCESS_TEXT", ClearLoadedAccountAndRedirectToSplashScreen);
    }

    public void OnUserDeleted()
    {
        Logout(false);
        Network.DisplayLoadingOverlay(false);
        Tell("LOGIN_ERROR_TITLE", "NO_GAME_DATA_TEXT", RedirectToSplashScreen);
    }

    /// <summary>
    /// Forgets the account in memory but does not sign out: the calls to FederatedLogin and
    /// UserHelper belong to Logout. Connections are cut first, and managers that do not exist yet
    /// are skipped.
    /// </summary>
    void ClearLocalData()
    {
        Network.ClearCurrentConnections();
        UserInfo.Reset();
        CancelCheckRemainingMessage();
        Inbox = new();
        ShopManager.instance?.ResetShop();
        loadedAccount = null;
        TutorialManager.instance?.ResetTutorialManager();
        FtueManager.instance?.ResetFtueStatus();
        ScreenInterruptionManager.instance?.Reset();
        AdsManager.instance?.Reset();
        ChatManager.instance?.Reset();
    }

    /// <summary>
    /// With forceSplash false the caller must lead the player on, as the popups here do with
    /// RedirectToSplashScreen.
    /// </summary>
    public void Logout(bool forceSplash)
    {
        LoginLog("Logout called");
        // Told before ClearLocalData, while the session's data is still there.
        TrackingManager.AppLogout();
        ClearLocalData();
        NotificationManager.instance?.ClearNotifications();
        FederatedLogin.instance!.Logout();
        UserHelper.Reset();
        if (forceSplash && SceneFieldManager.instance!.CurrentSceneType != SceneType.SPLASH)
            SceneFieldManager.instance.OpenSplashScene();
    }

    /// The guest's account was not created. The next attempt uses a new identity, so that the first steps start again.
    static void ForgetUnfinishedGuest()
    {
        FederatedLogin.instance!.ForgetIdentity();
        UserHelper.Reset();
    }

    /// <summary>
    /// Goes further than a logout: the guest's data and identity are dropped as well, and the
    /// splash scene opens unless it is already showing.
    /// </summary>
    public void ResetGuestAccount()
    {
        UserHelper.FullGuestReset();
        FederatedLogin.instance!.ForgetIdentity();
        Logout(true);
    }

    /// <summary>
    /// Stops only the attempt to log in. The loaded account stays until somebody calls
    /// ClearLocalData.
    /// </summary>
    public void OnLoginFlowCancelled()
    {
        ServerListManager.instance?.OnLoadingCancelled();
        Network.DisplayLoadingOverlay(false);
        Network.ClearCurrentConnections();
    }

    public void RedirectToSplashScreen()
    {
        Network.DisplayLoadingOverlay(false);
        ClearLocalData();
        // On the splash scene there is nothing to open, so the loading is cancelled and the start
        // menu, if it is the current one, shows the account again.
        if (SceneFieldManager.instance!.CurrentSceneType != SceneType.SPLASH)
            SceneFieldManager.instance.OpenSplashScene();
        else
        {
            ServerListManager.instance?.OnLoadingCancelled();
            (Navigation.CurrentMenu as MenuStart)?.ShowAccount();
        }
    }

    public void ClearLoadedAccountAndRedirectToSplashScreen()
    {
        ClearLocalData();
        SceneFieldManager.instance!.OpenSplashScene();
    }
}
