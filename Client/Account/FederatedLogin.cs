using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

public static class FederatedProvider
{
    public const string None = "";
    public const string Guest = "guest";
    public const string Google = "google.com";
    public const string Apple = "apple";
    public const string Facebook = "facebook";
}

/// An identity as the login chain gets it.
public sealed record FederatedUserData(IdentityUser? user = null, string userId = "", string provider = "", string token = "");

/// Finds out who the player is: a guest at first, by a provider's name when the player wants to play elsewhere too.
public sealed class FederatedLogin : Manager<FederatedLogin>
{
    IdentityService? identity;
    FederatedUserData? currentUserData;

    /// Lets the player choose one of the provider's names. If that is a new one, it is called again with what was typed: the player has to
    /// repeat the word. Null if the player cancels.
    public Action<ProviderAccount?, Action<ProviderAccount?>>? ChooseAccount { get; set; }

    /// The name to which the player's story is bound. Empty if it is not known on this machine.
    public string Name => Identity.CurrentUser?.name ?? "";

    /// Reads the identity again, because each server has its own.
    public void ReadAnew() => identity = null;

    IdentityService Identity => identity ??= new();

    /// With the callback the login chain goes on once the identity is known.
    public void TriggerLogin(bool vornixCallback)
    {
        var isNew = Identity.CurrentUser == null;
        TrackingManager.AppStartLogin();
        if (isNew)
            Identity.SignInAnonymously(GetToken);
        else
            GetToken(IdentityError.None);

        void GetToken(IdentityError error)
        {
            if (error == IdentityError.None)
                Identity.GetToken(UserHelper.ShouldRefreshToken(), GoOn);
            else
                GoOn(error);
        }

        void GoOn(IdentityError error)
        {
            if (error != IdentityError.None)
                HandleLoginError(error);
            else if (vornixCallback)
                User.instance.OnFederatedLogin(GenerateUserData(Identity.Token), isNew);
        }
    }

    public FederatedUserData GenerateUserData(string token)
    {
        var user = Identity.CurrentUser;
        var provider = user?.providers.LastOrDefault() ?? FederatedProvider.Guest;
        if (
            currentUserData != null
            && currentUserData.userId == user?.userId
            && currentUserData.provider == provider
            && (token.Length == 0 || token == currentUserData.token)
        )
            return currentUserData;
        return currentUserData = new(user, user?.userId ?? "", provider, token);
    }

    /// The button in the account's settings. A guest's account is bound to the name; other players sign in with it.
    public void TriggerGoogleLogin(ProviderAccount? newName = null)
    {
        NetworkHelper.instance.DisplayLoadingOverlay(true, true);
        if (ChooseAccount == null)
            OnProviderSignInFail();
        else
            ChooseAccount(newName, name =>
            {
                if (name == null)
                    OnProviderSignInFail();
                else if (UserHelper.IsGuest)
                    Link(name, false);
                else
                    SignIn(name, false);
            });
    }

    void Link(ProviderAccount name, bool loginFlow) => Identity.LinkWithCredential(FederatedProvider.Google, name, error =>
        {
            if (error == IdentityError.None)
                User.instance.OnLinkSuccessful(GenerateUserData(""));
            else if (error == IdentityError.CredentialInUse)
                AskForConnect(name, loginFlow);
            else if (error == IdentityError.WordNotRepeated)
                TriggerGoogleLogin(name);
            else
            {
                OnProviderSignInFail();
                Screens.Tell("LOGIN_ERROR_TITLE", "BIND_ERROR_TEXT", () => { });
            }
        });

    void SignIn(ProviderAccount name, bool loginFlow) => Identity.SignInWithCredential(FederatedProvider.Google, name, error =>
        {
            if (error == IdentityError.None)
                User.instance.CheckMappingFederated(GenerateUserData(Identity.Token), loginFlow);
            else
            {
                HandleLoginError(error);
                OnProviderSignInFail();
            }
        });

    /// The name belongs to another account: playing on with that one leaves this guest behind, so the player is asked twice.
    void AskForConnect(ProviderAccount name, bool loginFlow)
    {
        NetworkHelper.instance.DisplayLoadingOverlay(false);
        Ask(new("LOGIN_OVER_GUEST_CONFIRM_A_TEXT", UserHelper.LoadAccountUid()), () => Ask("LOGIN_OVER_GUEST_CONFIRM_B_TEXT", () =>
            {
                NetworkHelper.instance.DisplayLoadingOverlay(true, true);
                SignIn(name, loginFlow);
            }));

        void Ask(TextProvider.LocaInfo text, Action yes) =>
            Screens.Current.Ask(new("BIND_ACCOUNT_TITLE", text) { Ok = yes, Cancel = OnProviderSignInFail });
    }

    public void OnProviderSignInFail()
    {
        NetworkHelper.instance.DisplayLoadingOverlay(false);
        SignInFailed?.Invoke();
    }

    /// For the settings that wait for an answer.
    public event Action? SignInFailed;

    public void HandleLoginError(IdentityError error)
    {
        var user = User.instance;
        user.OnLoginFlowCancelled();
        if (error == IdentityError.Cancelled)
            return;
        var isSignedOut = Identity.CurrentUser is { } known && known.userId != UserHelper.GetOpenId();
        user.TellAndLeave(
            "LOGIN_ERROR_TITLE",
            error switch
            {
                IdentityError.NetworkRequestFailed => "NETWORK_ERROR_TEXT",
                IdentityError.UserNotFound => Identity.CurrentUser is { providers.Count: > 0 }
                    ? "LOGIN_FORGOTTEN_NAME_TEXT"
                    : "LOGIN_FORGOTTEN_TEXT",
                IdentityError.WrongSecret => "LOGIN_WRONG_SECRET_TEXT",
                IdentityError.UnknownName => "LOGIN_UNKNOWN_NAME_TEXT",
                _ => (isSignedOut ? "GENERIC_LOGIN_LOGOUT_ERROR_TEXT" : "GENERIC_LOGIN_ERROR_TEXT", $"{(int)error}"),
            },
            user.RedirectToSplashScreen
        );
    }

    public void DeleteCurrentUser()
    {
        UserHelper.SetSessionProvider("");
        if (Identity.CurrentUser == null)
            return;
        Identity.Delete(_ => User.instance.OnUserDeleted());
    }

    /// A guest's identity stays: nothing else leads back to the account.
    public void Logout()
    {
        if (!UserHelper.IsGuest)
            Identity.SignOut();
    }

    /// The guest gives up the account for good.
    public void ForgetIdentity() => Identity.SignOut();
}
