using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server;

/// Stands in for an identity service: anonymous identities, which can be linked to the name at a provider.
static class Identity
{
    static readonly TimeSpan tokenLife = TimeSpan.FromHours(1);

    /// On so many machines a player can stay signed in.
    const int machines = 10;

    /// With so many names at providers a player can sign in.
    const int names = 10;

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(NetworkMethod.POST, "/identity/anonymous", Access.Open, call => SignIn(call, Create(call)));
        routes.On(NetworkMethod.POST, "/identity/token", Access.Open, call =>
        {
            var id = Check(call);
            return new() { ["token"] = Token(call, id) };
        });
        routes.OnLong(NetworkMethod.POST, "/identity/credential", async call =>
        {
            var (credential, word) = (Credential(call), call.Read<IdentityRequest>().word);
            if (OwnerOf(call, credential) is not { } id || PasswordOf(call, credential) is not { } password)
                throw new Refusal("NAME_UNKNOWN");
            await Check(call, credential, password, word);
            if (!password.IsUpToDate)
                password = await Hash(word);
            return () =>
            {
                // The name may have been given up in the meantime, and taken by somebody else.
                if (OwnerOf(call, credential) != id)
                    throw new Refusal("NAME_UNKNOWN");
                Link(call, id, credential, password);
                return SignIn(call, id);
            };
        });
        routes.OnLong(NetworkMethod.POST, "/identity/link", async call =>
        {
            var person = call.Read<IdentityRequest>();
            var password = await Hash(person.word);
            return () =>
            {
                var id = Check(call);
                var credential = Credential(call);
                var owner = OwnerOf(call, credential);
                if (owner != null && owner != id)
                    throw new Refusal("CREDENTIAL_ALREADY_IN_USE");
                // A slip in a new word would lock its owner out.
                if (!person.isWordRepeated)
                    throw new Refusal("WORD_NOT_REPEATED");
                if (owner == null && (long)call.Store.Scalar("SELECT count(*) FROM credentials WHERE identity = $1", id)! >= names)
                    throw new Refusal("SERVICE_UNAVAILABLE", 503);
                Link(call, id, credential, password);
                return new() { ["providers"] = Providers(call, id) };
            };
        });
        routes.On(NetworkMethod.POST, "/identity/delete", Access.Open, call =>
        {
            var id = Check(call);
            ForgetNames(call.Store, id);
            call.Store.Execute("DELETE FROM secrets WHERE identity = $1", id);
            call.Store.Execute("DELETE FROM identities WHERE id = $1", id);
            return [];
        });
    }

    static string Create(Call call)
    {
        if (!call.Services.NewPlayers.Take(call.Origin))
            throw new Refusal("SERVICE_UNAVAILABLE", 503);
        var id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(14));
        call.Store.Execute("INSERT INTO identities (id) VALUES ($1)", id);
        return id;
    }

    /// The identity that the call names, if one of its secrets is right.
    static string Check(Call call)
    {
        var person = call.Read<IdentityRequest>();
        return
            call.Store.Scalar("SELECT 1 FROM secrets WHERE identity = $1 AND secret = $2", person.userId, Keys.Fingerprint(person.secret))
            != null
            ? person.userId
            : throw new Refusal("USER_NOT_FOUND");
    }

    /// The name at a provider, as "provider:name". Capitals make no difference, unless there are names that differ only in them.
    static string Credential(Call call)
    {
        var person = call.Read<IdentityRequest>();
        if (person.provider.Length == 0 || person.name.Length == 0 || person.provider.Length + person.name.Length >= 99)
            throw new Refusal("BAD_REQUEST");
        var typed = $"{person.provider}:{person.name}";
        var known = call.Store.Scalar("SELECT name FROM credentials WHERE name = $1 COLLATE ANYCASE ORDER BY name = $1 DESC", typed);
        return known as string ?? typed;
    }

    static string? OwnerOf(Call call, string credential) =>
        call.Store.Scalar("SELECT identity FROM credentials WHERE name = $1", credential) as string;

    static Password? PasswordOf(Call call, string credential) =>
        call.Store.Rows("SELECT salt, hash, rounds FROM passwords WHERE name = $1", credential) is [[byte[] salt, byte[] hash, long rounds]]
            ? new(salt, hash, rounds)
            : null;

    static async Task Check(Call call, string credential, Password password, string word)
    {
        // Whoever guesses on another machine does not lock out the owner.
        var (tries, guesser) = (call.Services.PasswordTries, $"{credential} {call.Origin}");
        if (!tries.Begin(guesser))
            throw new Refusal("TOO_MANY_TRIES");
        if (!await password.Fits(word))
            throw new Refusal("WRONG_SECRET");
        tries.Succeed(guesser);
    }

    static Task<Password> Hash(string word) => word.Length is >= 8 and <= 100 ? Password.Of(word) : throw new Refusal("BAD_REQUEST");

    static void Link(Call call, string id, string credential, Password password)
    {
        call.Store.Execute(
            "INSERT OR REPLACE INTO passwords VALUES ($1, $2, $3, $4)",
            credential,
            password.Salt,
            password.Hash,
            password.Rounds
        );
        call.Store.Execute("INSERT OR REPLACE INTO credentials VALUES ($1, $2)", credential, id);
        call.Store.Execute("UPDATE identities SET providers = $2 WHERE id = $1", id, credential.Split(':')[0]);
    }

    /// Deletes the names that lead to an identity, with their passwords. Others can use these names then.
    public static void ForgetNames(Store store, string id)
    {
        store.Execute("DELETE FROM passwords WHERE name IN (SELECT name FROM credentials WHERE identity = $1)", id);
        store.Execute("DELETE FROM credentials WHERE identity = $1", id);
    }

    static JsonArray Providers(Call call, string id) =>
        call.Store.Scalar("SELECT providers FROM identities WHERE id = $1", id) is string { Length: > 0 } provider ? [provider] : [];

    /// Each machine gets a secret of its own, so that the others stay signed in.
    static JsonObject SignIn(Call call, string id)
    {
        var secret = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(24));
        call.Store.Execute("INSERT INTO secrets VALUES ($1, $2, $3)", id, Keys.Fingerprint(secret), call.ServerTime);
        call.Store.Execute(
            "DELETE FROM secrets WHERE identity = $1 AND secret NOT IN (SELECT secret FROM secrets WHERE identity = $1 ORDER BY time DESC LIMIT $2)",
            id,
            machines
        );
        return new()
        {
            ["userId"] = id,
            ["secret"] = secret,
            ["token"] = Token(call, id),
            ["providers"] = Providers(call, id),
        };
    }

    static string Token(Call call, string id) => call.Services.Keys.Sign("identity", id, call.Now + tokenLife);

    /// The identity of the call's bearer token.
    public static string Require(Call call) =>
        call.Services.Keys.Read("identity", call.Session, call.Now) ?? throw new Refusal(ServerError.TTL_ERROR, 401);
}
