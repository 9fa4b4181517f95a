using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's session: from an identity to a game session to a loaded account, and the ways back when something fails.
public sealed partial class User : Manager<User>, ISession
{
    public const string appId = GameConstants.appId;

    public bool enableLoginLogs;

    public UserInfo UserInfo { get; private set; } = new();

    public Inbox Inbox { get; private set; } = new();
    Account? loadedAccount;

    /// Not null while the loaded account is being distributed.
    Account? distributed;
    readonly ServerAlarm letterExpires;

    /// Continues the queue of calls once there is a new session. Null if nobody waits for one.
    public Action? OnVornixTokenCallback;

    bool hasBegunAgain;

    static NetworkHelper Network => NetworkHelper.instance;

    public User() => letterExpires = new(this);

    protected override void OnStart()
    {
        Network.Session = this;
        DLCManager.instance.RestartNeeded += ClearLoadedAccountAndRedirectToSplashScreen;
    }

    /// The inbox counts again when its next letter expires.
    public void CheckRemainingMessage(long milliseconds) => letterExpires.SetIn(milliseconds, Inbox.CheckExpiredMessage);

    public void CancelCheckRemainingMessage() => letterExpires.Cancel();

    public bool IsAccountLoaded() => loadedAccount != null && loadedAccount != distributed;

    public void LoginLog(string text)
    {
        if (enableLoginLogs)
            Log.Info($"[LOGIN] {text}");
    }

    /// The beginning of the chain.
    public void CheckAccount()
    {
        UserHelper.ClearDeprecated();
        // Only a login ends with a loaded account, which hides the layer. A renewal leaves the layer to the waiting calls.
        if (loadedAccount == null && OnVornixTokenCallback == null)
            Network.DisplayLoadingOverlay(true, true);
        FederatedLogin.instance.TriggerLogin(true);
    }

    public void OnFederatedLogin(FederatedUserData user, bool newGuest)
    {
        if (user.token == UserHelper.GetFederatedToken() && UserHelper.HasZQToken())
            StealLock();
        else if (!newGuest && UserHelper.GetCheckedAccount() != user.userId)
            CheckMappingFederated(user, true);
        else
            GenerateToken(user, newGuest);
    }

    /// Asks whether an identity has an account, before anything is done in its name.
    public void CheckMappingFederated(FederatedUserData user, bool loginFlow)
    {
        LoginLog($"CheckMappingFederated {user.userId}");
        UserHelper.SetSessionProvider(user.provider);
        Network.ExecuteImmediately(
            new NetworkConnection<MappingCheckResponse>(Calls.CheckMapping)
            {
                idempotencyEnabled = false,
                getAdditionalData = Uri.EscapeDataString(user.userId) + "&system=3",
            },
            result =>
            {
                if (!result.Succeeded(out MappingCheckResponse? mapping))
                    LogoutPopup("CMF");
                else if (mapping.playerId.Length == 0 && loginFlow && user.provider == FederatedProvider.Guest)
                    // The program ended while the guest's account was being made.
                    GenerateToken(user, true);
                else if (mapping.playerId.Length == 0)
                    FederatedLogin.instance.DeleteCurrentUser();
                else
                {
                    UserHelper.SetCheckedAccount(user.userId);
                    if (loginFlow)
                        GenerateToken(user, false);
                    else
                        OnLoginSuccessful(user);
                }
            }
        );
    }

    /// The player changed to another account in the settings: the game starts over with it.
    void OnLoginSuccessful(FederatedUserData user)
    {
        ClearLocalData();
        TrackingManager.AppLogout();
        UserHelper.OnLogin(user.provider);
        Network.DisplayLoadingOverlay(false);
        Screens.Tell("SNS_LOGIN_TITLE", "SNS_LOGIN_TEXT", () => Screens.Current.ShowTitle(anew: true));
    }

    void GenerateToken(FederatedUserData user, bool newGuest)
    {
        LoginLog($"GenerateToken with newGuest={newGuest}");
        // A guest whose identity is not on the disk would lose the account with the end of the program.
        if (newGuest && !Preferences.Save())
        {
            ReloginPopup(ServerError.DISK_ERROR);
            return;
        }
        var headers = new Dictionary<string, string> { ["Authorization"] = "Bearer " + user.token };
        Network.ExecuteImmediately(
            new NetworkConnection<ZQTokenResponse>(Calls.OpenSession) { headers = headers, idempotencyEnabled = false },
            result =>
            {
                if (!result.Succeeded(out ZQTokenResponse? answer) || answer.session == null)
                {
                    if (newGuest)
                        ForgetUnfinishedGuest();
                    if (!BeginsAgain(result.error))
                        ReloginPopup("GT");
                    return;
                }
                LoginLog("Session received");
                UserHelper.OpenFederatedSession(user.token, user.userId, user.provider);
                UserHelper.OpenVornixSession(
                    answer.token,
                    answer.session.expirationTime + "000",
                    answer.session.accountId,
                    answer.session.userId
                );
                if (user.provider != FederatedProvider.Guest)
                    UserHelper.FinishFtue(true);
                if (newGuest && OnVornixTokenCallback == null)
                    LockBeforeCreateGameAccount(user);
                else
                    StealLock();
            }
        );
    }

    void LockBeforeCreateGameAccount(FederatedUserData user)
    {
        LoginLog("Lock called");
        Network.Execute(new NetworkConnection<BaseResponse>(Calls.Lock, new()) { idempotencyEnabled = false }, result =>
        {
            if (result.error == null)
            {
                hasBegunAgain = false;
                CreateGameAccount(user);
                return;
            }
            ForgetUnfinishedGuest();
            if (!BeginsAgain(result.error))
                ReloginPopup("LB");
        });
    }

    void CreateGameAccount(FederatedUserData user)
    {
        LoginLog($"CreateGameAccount called. Creating an account with openId : {UserHelper.GetOpenId()}");
        Calls.CreateAccount.Send(UserHelper.GetRegisterRequest(), result =>
        {
            if (result.Succeeded(out AccountLoadResponse? answer) && answer.account != null)
            {
                UserHelper.SetCheckedAccount(user.userId);
                TrackingManager.RegistrationEvent("login guest");
                loadedAccount = answer.account;
                StartRoutine(Distribute(answer.account, true));
                return;
            }
            ForgetUnfinishedGuest();
            ReloginPopup("CGA");
            Tell(false);
        });
    }

    static void Tell(bool success) => NotificationManager.Post(new AccountLoadedNotification(success), true);

    /// This machine takes the account over from any other.
    void StealLock()
    {
        LoginLog("Steal lock");
        Network.ExecuteImmediately(new NetworkConnection<BaseResponse>(Calls.StealLock, new()) { idempotencyEnabled = false }, result =>
        {
            if (result.error != null)
            {
                if (!BeginsAgain(result.error))
                    ReloginPopup("SL-" + result.error);
                return;
            }
            hasBegunAgain = false;
            if (OnVornixTokenCallback is { } goOn)
            {
                OnVornixTokenCallback = null;
                goOn();
            }
            else
                Load();
        });
    }

    /// A stored session may have ended, and a clock that jumps makes the newest token too old. Then the chain begins again with new ones;
    /// the player hears of it only when that fails, too.
    bool BeginsAgain(string? error)
    {
        hasBegunAgain = !hasBegunAgain && error == ServerError.TTL_ERROR;
        if (hasBegunAgain)
            RefreshVornixToken();
        return hasBegunAgain;
    }

    void Load()
    {
        LoginLog("Load called");
        Network.ExecuteImmediately(AccountCall, result =>
        {
            if (!result.Succeeded(out AccountLoadResponse? answer) || answer.account == null)
            {
                var user = FederatedLogin.instance.GenerateUserData("");
                // The account has been deleted.
                if (result.error == ServerError.ACCOUNT_DOES_NOT_EXIST && UserHelper.GetCheckedAccount() == user.userId)
                    FederatedLogin.instance.DeleteCurrentUser();
                // An identity whose account was never finished begins again where it stopped.
                else if (result.error == ServerError.ACCOUNT_DOES_NOT_EXIST)
                    CreateGameAccount(user);
                else
                {
                    ReloginPopup(result.Reason);
                    Tell(false);
                }
                return;
            }
            LoginLog("Account received");
            loadedAccount = answer.account;
            if (loadedAccount.toDelete)
                OfferToKeepAccount();
            else
                Enter();
        });
    }

    /// Loads the account again, after the server may have changed it unnoticed.
    public void CatchUp() => Network.Execute(AccountCall, OnAccountRead, displayLoading: false, canRetry: false);

    public int ReadCount => UserInfo.ReadCount;

    /// Without queueing, for a queued call that waits for it.
    public void ReadAccount(bool withGuild, Action<bool> then) =>
        Network.ExecuteImmediately(
            AccountCall,
            result =>
            {
                var before = ReadCount;
                OnAccountRead(result);
                var isRead = ReadCount != before;
                if (isRead && withGuild)
                    UserInfo.GuildManager.Refresh(() => then(true));
                else
                    then(isRead);
            },
            displayLoading: false,
            canRetry: false
        );

    static NetworkConnection<AccountLoadResponse> AccountCall => new(Calls.LoadAccount, UserHelper.GetLoadRequest());

    void OnAccountRead(NetworkResult<AccountLoadResponse> result)
    {
        if (!result.Succeeded(out AccountLoadResponse? answer) || answer.account == null)
            return;
        Network.OnAccountRead();
        UserInfo.Load(answer.account);
        NotificationManager.Post(new UnitConfigUpdateNotification(Notification.Type.UNIT_CONFIG_UPDATE), true);
        NotificationManager.Post(new Notification(Notification.Type.ACCOUNT_READ), true);
        Network.ShowAnew();
        // The answer to the deletion was lost, or it was asked for on another machine.
        if (answer.account.toDelete)
            Screens.Current.OfferToKeepAccount(() => KeepAccount(_ => CatchUp()), ClearLoadedAccountAndRedirectToSplashScreen);
    }

    void Enter()
    {
        if (loadedAccount != null)
            StartRoutine(Distribute(loadedAccount, false));
    }

    void OfferToKeepAccount()
    {
        Network.DisplayLoadingOverlay(false);
        Screens.Current.OfferToKeepAccount(CancelDeleteRequest, StayOutside);
    }

    void StayOutside()
    {
        ClearLocalData();
        OnLoginFlowCancelled();
    }

    public void CancelDeleteRequest() =>
        KeepAccount(isKept =>
        {
            if (!isKept)
            {
                StayOutside();
                return;
            }
            Network.DisplayLoadingOverlay(true);
            Enter();
        });

    static void KeepAccount(Action<bool> then) =>
        Network.Execute(
            new NetworkConnection<BaseResponse>(Calls.KeepAccount, new())
            {
                getAdditionalData = Uri.EscapeDataString(UserHelper.GetUserId()),
            },
            result =>
            {
                var isKept = result.Succeeded(out _);
                if (isKept)
                    TrackingManager.RestartTracking();
                else
                    result.TellNews("BIND_ACCOUNT_TITLE");
                then(isKept);
            }
        );

    public void DeleteRequest() =>
        Network.Execute(
            new NetworkConnection<BaseResponse>(Calls.DeleteAccount, new DeleteAccountRequest())
            {
                getAdditionalData = Uri.EscapeDataString(UserHelper.GetUserId()),
            },
            result =>
            {
                // If only the answer was lost, the account tells whether it is to be deleted, and asks.
                if (!result.Succeeded(out _))
                    return;
                TrackingManager.DeleteTracking();
                ClearLoadedAccountAndRedirectToSplashScreen();
            }
        );

    public void Renew(string reason, Action then)
    {
        LoginLog(reason);
        OnVornixTokenCallback = then;
        RefreshVornixToken();
    }

    /// The session ends soon, or has ended: the chain runs again and the queue goes on with what waited.
    public void RefreshVornixToken()
    {
        LoginLog("RefreshVornixToken called.");
        UserHelper.SetFederatedToken("");
        UserHelper.SetZQTokenTTL("0");
        CheckAccount();
    }
}
