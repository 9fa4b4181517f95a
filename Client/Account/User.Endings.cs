/*
 * Ends a session or offers another try when a login fails, the server refuses a call, or the
 * player logs out, links or resets. Most ways out meet in ClearLocalData, which empties the
 * account's state and drops waiting calls, and in TellAndLeave, which shows a message and then
 * runs the step that leaves. Some clear before the message and others only once it is answered.
 * One ending can clear twice, so handlers of SessionEnded and LoginCancelled must bear being
 * called again.
 */
using System.Collections;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// How sessions end, with the messages to the player.
public sealed partial class User
{
    void ReloginPopup(string code)
    {
        Network.DisplayLoadingOverlay(false);
        // The disk error is matched by its ending, so a prefix such as the "SL-" from StealLock
        // does not hide it. The other codes are compared whole, and what is left is shown to the
        // player with its code.
        TextProvider.LocaInfo text =
            code.EndsWith(ServerError.DISK_ERROR, StringComparison.Ordinal) ? "DISK_ERROR_TEXT"
            : code is "2008" or ServerError.NO_CONNECTION_ERROR ? "GENERIC_LOGIN_ERROR_TEXT"
            : ("LOGIN_ERROR_TEXT", code);
        var question = new Question("LOGIN_ERROR_TITLE", text)
        {
            Retry = CheckAccount,
            Cancel = RedirectToSplashScreen,
            Gone = GoOnRenewing,
        };
        // When Ask returns false, the retry is started here instead of by Gone.
        if (!Screens.Current.Ask(question))
            GoOnRenewing();
    }

    /// A change of scene has taken the question away, but calls still wait for the new session.
    void GoOnRenewing() =>
        DelayReal(
            () =>
            {
                // Checked after the delay, because the waiting calls may have been dropped by
                // then. A plain login with nothing waiting is not repeated.
                if (OnVornixTokenCallback != null)
                    CheckAccount();
            },
            1
        );

    void LogoutPopup(string code)
    {
        OnLoginFlowCancelled();
        // Read before Logout, whose UserHelper.Reset comes before the text is chosen.
        var isGuest = UserHelper.IsGuest;
        Logout(false);
        FederatedLogin.instance.OnProviderSignInFail();
        TellAndLeave(
            "LOGIN_ERROR_TITLE",
            (isGuest ? "GENERIC_LOGIN_ERROR_TEXT" : "GENERIC_LOGIN_LOGOUT_ERROR_TEXT", code),
            RedirectToSplashScreen
        );
    }

    public void OnRefused(string error)
    {
        // Dropped here because OnLockedOut clears nothing until the player answers. An error that
        // is neither the lock nor maintenance counts as an invalid version.
        OnVornixTokenCallback = null;
        if (error == ServerError.LOCK_ERROR)
            OnLockedOut();
        else if (error == ServerError.MAINTENANCE_MODE)
            OnMaitenance();
        else
            OnInvalidGameVersion();
    }

    /// During the first steps nothing can go on without the answer.
    public bool EndsWithoutAnswer()
    {
        // True tells the caller that the session was ended here. An account that is still being
        // distributed does not count as loaded.
        if (!IsAccountLoaded() || !UserInfo.Guidance.AreFirstStepsRunning)
            return false;
        ClearLoadedAccountAndRedirectToSplashScreen();
        return true;
    }

    void ForgetCalls()
    {
        Network.ClearCurrentConnections();
        // With no callback left, the next StealLock loads the account instead of going on with the
        // old queue.
        OnVornixTokenCallback = null;
    }

    /// Another device has signed in to the account.
    public void OnLockedOut()
    {
        LockedOut?.Invoke();
        Network.DisplayLoadingOverlay(false);
        TellAndLeave("LOCKED_OUT_TITLE", "LOCKED_OUT_TEXT", RedirectToSplashScreen);
    }

    public void OnMaitenance() => EndSession("MANTENANCE_ERROR_TITLE", "MAINTENANCE_ERROR_TEXT", RedirectToSplashScreen);

    public void OnServerUpdate() => EndSession("SERVER_UPDATE_ERROR_TITLE", "SERVER_UPDATE_ERROR_TEXT", RedirectToSplashScreen);

    /// <summary>
    /// If a change of scene takes the message away, the store still opens, because TellAndLeave
    /// then runs this step itself.
    /// </summary>
    public void OnInvalidGameVersion() => EndSession("INVALID_GAME_VERSION_ERROR_TITLE", "INVALID_GAME_VERSION_ERROR_TEXT", () =>
        {
            RedirectToSplashScreen();
            GameManager.instance.OpenStoreLink();
        });

    void EndSession(string title, string text, Action then)
    {
        Network.DisplayLoadingOverlay(false);
        // The account is gone before the player answers; RedirectToSplashScreen later clears once
        // more.
        ClearLocalData();
        TellAndLeave(title, text, then);
    }

    /// Shows a message that leads to the title. If a change of scene takes it away, it comes again there.
    public void TellAndLeave(TextProvider.LocaInfo title, TextProvider.LocaInfo text, Action leave)
    {
        if (!Screens.Current.Ask(new(title, text) { Ok = leave, Gone = LeaveFirst }))
            LeaveFirst();

        void LeaveFirst()
        {
            // Leaving comes first, so that the routine waits for the change of scene it may cause.
            // The second message has no action, as the step has already run.
            leave();
            StartRoutine(TellAtTitle());
        }

        IEnumerator TellAtTitle()
        {
            while (Screens.Current.IsChangingScene)
                yield return null;
            Screens.Tell(title, text);
        }
    }

    public void OnLinkSuccessful(FederatedUserData user)
    {
        Network.DisplayLoadingOverlay(false);
        // With this id stored, the next login with the same identity skips the mapping check in
        // OnFederatedLogin.
        UserHelper.SetCheckedAccount(user.userId);
        UserHelper.SetSessionProvider(user.provider);
        Screens.Tell("BIND_ACCOUNT_TITLE", "BIND_SUCCESS_TEXT", ClearLoadedAccountAndRedirectToSplashScreen);
    }

    public void OnUserDeleted()
    {
        Logout(false);
        FederatedLogin.instance.OnProviderSignInFail();
        TellAndLeave("LOGIN_ERROR_TITLE", "NO_GAME_DATA_TEXT", RedirectToSplashScreen);
    }

    void ClearLocalData()
    {
        ForgetCalls();
        UserInfo.Reset();
        UserInfo = new();
        UserGeneratedContentHelper.Reset();
        EventManager.instance.Reset();
        CancelCheckRemainingMessage();
        Inbox = new();
        ShopManager.instance.ResetShop();
        // Also stops a running Distribute, which compares this field with its own account after
        // each pause.
        loadedAccount = null;
        ChatManager.instance.Reset();
        // Raised last, so handlers find the new, empty UserInfo and Inbox.
        SessionEnded?.Invoke();
    }

    /// <summary>
    /// Unlike ClearLocalData alone, this also gives up the stored sign-in. Without forceSplash the
    /// caller has to lead the player to the title.
    /// </summary>
    public void Logout(bool forceSplash)
    {
        LoginLog("Logout called");
        TrackingManager.AppLogout();
        ClearLocalData();
        NotificationManager.instance?.ClearNotifications();
        FederatedLogin.instance.Logout();
        UserHelper.Reset();
        if (forceSplash)
            Screens.Current.ShowTitle();
    }

    /// The guest's account was not created. The next attempt uses a new identity, so that the first steps start again.
    static void ForgetUnfinishedGuest()
    {
        FederatedLogin.instance.ForgetIdentity();
        UserHelper.Reset();
    }

    public void ResetGuestAccount()
    {
        UserHelper.FullGuestReset();
        FederatedLogin.instance.ForgetIdentity();
        // Comes last because it shows the title, by which time the old identity has been
        // forgotten.
        Logout(true);
    }

    /// <summary>
    /// Leaves a loaded account in place; only the calls and the overlay go.
    /// </summary>
    public void OnLoginFlowCancelled()
    {
        LoginCancelled?.Invoke();
        Network.DisplayLoadingOverlay(false);
        ForgetCalls();
    }

    public void RedirectToSplashScreen()
    {
        Network.DisplayLoadingOverlay(false);
        ClearLocalData();
        LoginCancelled?.Invoke();
        Screens.Current.ShowTitle();
    }

    /// <summary>
    /// Keeps the stored sign-in and, unlike RedirectToSplashScreen, does not raise LoginCancelled.
    /// </summary>
    public void ClearLoadedAccountAndRedirectToSplashScreen()
    {
        ClearLocalData();
        Screens.Current.ShowTitle(anew: true);
    }
}
