/*
 * Signs the player in with the identity service over HTTP and stores the resulting identity under
 * one user key. The public operations are coroutines: nothing is sent until they are run, and the
 * caller reads Error, then Token or CurrentUser, once they have finished. They go through Call,
 * which posts the request, sorts the outcome into Error and takes over what a good answer brings.
 * Error, Token and the cached token are shared, so operations should run one after another.
 */
using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// Somebody's identity: a guest's, or one known by a provider's name.
public sealed class IdentityUser
{
    public string userId = "";
    public string secret = "";
    public List<string> providers = [];
}

/// A provider's name with its secret word. It is never kept.
public sealed record ProviderAccount(string Name, string Secret);

/// Failures that the sign-in tells apart.
public enum IdentityError
{
    None = 0,
    WrongSecret = 9,
    CredentialInUse = 10,
    UserNotFound = 14,
    NetworkRequestFailed = 19,
    Other = 42,
    Cancelled = 58,
}

/// Keeps who the player is on this machine and gets tokens for it from the game's own identity service.
public sealed class IdentityService
{
    const string stored = "identity";

    sealed class Answer : BaseResponse
    {
        public string userId = "";
        public string secret = "";
        public string token = "";
        public List<string> providers = [];
        public string error = "";
    }

    /// <summary>
    /// Asked for each request, so a changed address is used from the next call on.
    /// </summary>
    readonly Func<string> address;
    (string token, double until) cached;

    public IdentityService(Func<string> address)
    {
        this.address = address;
        // Null and empty text both leave CurrentUser null, which means nobody is signed in.
        if (UserHelper.GetUserKeyStringValue(stored) is { Length: > 0 } json)
            CurrentUser = Json.Read<IdentityUser>(json);
    }

    public IdentityUser? CurrentUser { get; private set; }

    /// What went wrong in the last call.
    public IdentityError Error { get; private set; }
    /// <summary>
    /// A failed call leaves the former token here, so look at Error first.
    /// </summary>
    public string Token { get; private set; } = "";

    public IEnumerator SignInAnonymously() => Call("anonymous", new Dictionary<string, string>(), true);

    /// A guest's token is good for an hour; a forced one is new.
    public IEnumerator GetToken(bool forceRefresh)
    {
        // The cached path never reaches Call, so an earlier failure would otherwise still stand in
        // Error.
        Error = IdentityError.None;
        if (!forceRefresh && cached.until > Clock.Real)
        {
            Token = cached.token;
            yield break;
        }
        yield return Call("token", Me(), false);
    }

    public IEnumerator SignInWithCredential(string provider, ProviderAccount account) =>
        Call(
            "credential",
            new()
            {
                ["provider"] = provider,
                ["name"] = account.Name,
                ["word"] = account.Secret,
            },
            true
        );

    public IEnumerator LinkWithCredential(string provider, ProviderAccount account)
    {
        // The identity goes along with the provider's data, so the service knows whom to link.
        // Call is told not to sign in, and CurrentUser stays the same person.
        yield return Call(
            "link",
            new(Me())
            {
                ["provider"] = provider,
                ["name"] = account.Name,
                ["word"] = account.Secret,
            },
            false
        );
        // The check keeps a provider from being listed twice. Keep also drops the cached token,
        // even one this answer brought, so the next GetToken asks the service.
        if (Error == IdentityError.None && CurrentUser is { } user && !user.providers.Contains(provider))
        {
            user.providers.Add(provider);
            Keep(user);
        }
    }

    public IEnumerator Delete()
    {
        yield return Call("delete", Me(), false);
        // After a failure the identity stays stored, so the deletion can be tried again.
        if (Error == IdentityError.None)
            SignOut();
    }

    public void SignOut() => Keep(null);

    Dictionary<string, string> Me() => new() { ["userId"] = CurrentUser?.userId ?? "", ["secret"] = CurrentUser?.secret ?? "" };

    /// <summary>
    /// Memory and store change together here. The cached token belongs to the former identity and
    /// must go with it, or GetToken would hand it to the next one.
    /// </summary>
    void Keep(IdentityUser? user)
    {
        CurrentUser = user;
        cached = default;
        UserHelper.SetUserKeyValue(stored, user == null ? "" : Json.Write(user));
    }

    IEnumerator Call(string operation, Dictionary<string, string> body, bool signsIn)
    {
        using var request = new WebRequest("POST", $"{address()}/identity/{operation}") { Body = Json.WriteBytes(body) };
        request.SetHeader("content-type", "application/json; charset=utf-8");
        // Stands outside the try because C# allows no yield return in a try block that has a
        // catch.
        yield return request.Send();
        Answer? answer = null;
        try
        {
            if (!request.IsConnectionError)
                answer = Json.Read<Answer>(request.Text);
        }
        catch (JsonRecordException error)
        {
            Log.Error($"The identity service answered with something unreadable: {error.Message}");
        }
        // The named refusals come before the status, or they would be lost in Other: status 401
        // with "WRONG_SECRET" gives WrongSecret, 401 with an unknown word gives Other. An
        // unreadable body leaves answer null and gives Other even with status 200. Past this
        // point, no error means answer is not null.
        Error =
            request.IsConnectionError ? IdentityError.NetworkRequestFailed
            : answer?.error == "CREDENTIAL_ALREADY_IN_USE" ? IdentityError.CredentialInUse
            : answer?.error == "WRONG_SECRET" ? IdentityError.WrongSecret
            : answer?.error == "USER_NOT_FOUND" ? IdentityError.UserNotFound
            : request.Status >= 400 || answer == null ? IdentityError.Other
            : IdentityError.None;
        if (Error != IdentityError.None)
            yield break;
        // Must come before the token is cached below, since Keep empties the cache.
        if (signsIn)
            Keep(
                new()
                {
                    userId = answer!.userId,
                    secret = answer.secret,
                    providers = answer.providers,
                }
            );
        if (answer!.token.Length == 0)
            yield break;
        Token = answer.token;
        // Kept for 3000 seconds, ten minutes less than the hour it is good for, so it does not run
        // out in use. One fetched at 100 serves until just before 3100.
        cached = (Token, Clock.Real + 50 * 60);
    }
}
