using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The identity of a player: a guest's, or one known by a provider's name.
public sealed class IdentityUser
{
    public string userId = "";
    public string secret = "";
    public List<string> providers = [];

    /// As the player has typed it on this machine. Guests have none, nor have files of older versions.
    public string name = "";
}

/// A provider's name with its secret word, which is never kept. A new name is only taken once the word has been typed twice.
public sealed record ProviderAccount(string Name, string Secret, bool IsRepeated = false);

/// Failures that the sign-in tells apart.
public enum IdentityError
{
    None = 0,
    WrongSecret = 9,
    CredentialInUse = 10,
    UnknownName = 11,
    WordNotRepeated = 12,
    UserNotFound = 14,
    NetworkRequestFailed = 19,
    Other = 42,
    Cancelled = 58,
}

/// Keeps who the player is on this machine and gets tokens for it from the game's own identity service.
public sealed class IdentityService
{
    const string stored = "identity";

    (string token, double until) cached;

    public IdentityService()
    {
        if (UserHelper.GetUserKeyStringValue(stored) is { Length: > 0 } json)
            CurrentUser = Json.Read<IdentityUser>(json);
    }

    public IdentityUser? CurrentUser { get; private set; }
    public string Token { get; private set; } = "";

    public void SignInAnonymously(Action<IdentityError> done) => Ask("anonymous", new(), true, done);

    /// A guest's token is good for an hour; a forced one is new.
    public void GetToken(bool forceRefresh, Action<IdentityError> done)
    {
        if (forceRefresh || cached.until <= Clock.Real)
        {
            Ask("token", Me(), false, done);
            return;
        }
        Token = cached.token;
        done(IdentityError.None);
    }

    public void SignInWithCredential(string provider, ProviderAccount account, Action<IdentityError> done) =>
        Ask("credential", With(new(), provider, account), true, done);

    public void LinkWithCredential(string provider, ProviderAccount account, Action<IdentityError> done) =>
        Ask("link", With(Me(), provider, account), false, error =>
        {
            if (error == IdentityError.None && CurrentUser is { } user)
            {
                user.name = account.Name;
                if (!user.providers.Contains(provider))
                    user.providers.Add(provider);
                Keep(user);
            }
            done(error);
        });

    public void Delete(Action<IdentityError> done) => Ask("delete", Me(), false, error =>
        {
            if (error == IdentityError.None)
                SignOut();
            done(error);
        });

    public void SignOut() => Keep(null);

    IdentityRequest Me() => new() { userId = CurrentUser?.userId ?? "", secret = CurrentUser?.secret ?? "" };

    static IdentityRequest With(IdentityRequest request, string provider, ProviderAccount account)
    {
        request.provider = provider;
        request.name = account.Name;
        request.word = account.Secret;
        request.isWordRepeated = account.IsRepeated;
        return request;
    }

    void Keep(IdentityUser? user)
    {
        CurrentUser = user;
        cached = default;
        UserHelper.SetUserKeyValue(stored, user == null ? "" : Json.Write(user));
    }

    void Ask(string operation, IdentityRequest request, bool signsIn, Action<IdentityError> done) =>
        NetworkHelper.instance.ExecuteImmediately(
            new NetworkConnection<IdentityResponse>(Calls.Identify, request)
            {
                idempotencyEnabled = false,
                targetUrl = NetworkHelper.instance.baseRegistryUrl,
                getAdditionalData = "/identity/" + operation,
            },
            result =>
            {
                if (result.Succeeded(out IdentityResponse? answer))
                    Take(answer, request.name, signsIn);
                done(
                    answer != null ? IdentityError.None
                    : result.error == ServerError.NO_CONNECTION_ERROR ? IdentityError.NetworkRequestFailed
                    : result.error == "CREDENTIAL_ALREADY_IN_USE" ? IdentityError.CredentialInUse
                    : result.error == "NAME_UNKNOWN" ? IdentityError.UnknownName
                    : result.error == "WORD_NOT_REPEATED" ? IdentityError.WordNotRepeated
                    : result.error == "WRONG_SECRET" ? IdentityError.WrongSecret
                    : result.error == "USER_NOT_FOUND" ? IdentityError.UserNotFound
                    : IdentityError.Other
                );
            }
        );

    void Take(IdentityResponse answer, string name, bool signsIn)
    {
        if (signsIn)
            Keep(
                new()
                {
                    userId = answer.userId,
                    secret = answer.secret,
                    providers = answer.providers,
                    name = name,
                }
            );
        if (answer.token.Length == 0)
            return;
        Token = answer.token;
        cached = (Token, Clock.Real + 50 * 60);
    }
}
