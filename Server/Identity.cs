using System.Security.Cryptography;
using System.Text.Json.Nodes;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server;

/// Stands in for an identity service: anonymous identities, which can be linked to the name at a provider.
static class Identity
{
    static readonly TimeSpan tokenLife = TimeSpan.FromHours(1);

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(NetworkMethod.POST, "/identity/anonymous", Access.Open, call =>
        {
            var id = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(14));
            return SignIn(call, id, Create(call, id), isNew: true);
        });
        routes.On(NetworkMethod.POST, "/identity/token", Access.Open, call =>
        {
            var id = Check(call);
            return new() { ["token"] = Token(call, id) };
        });
        routes.On(NetworkMethod.POST, "/identity/credential", Access.Open, call =>
        {
            var credential = Credential(call);
            var known = call.Store.Scalar("SELECT identity FROM credentials WHERE name = $1", credential) as string;
            if (known != null)
                CheckWord(call, credential);
            var id = known ?? Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(14));
            string secret;
            if (known == null)
            {
                secret = Create(call, id);
                Link(call, id, credential);
            }
            else
            {
                // Signing in on another machine replaces the secret.
                secret = Secret();
                call.Store.Execute("UPDATE identities SET secret = $2 WHERE id = $1", id, Keys.Fingerprint(secret));
            }
            return SignIn(call, id, secret, isNew: known == null);
        });
        routes.On(NetworkMethod.POST, "/identity/link", Access.Open, call =>
        {
            var id = Check(call);
            var credential = Credential(call);
            if (call.Store.Scalar("SELECT identity FROM credentials WHERE name = $1", credential) is string other && other != id)
                throw new Refusal("CREDENTIAL_ALREADY_IN_USE");
            Link(call, id, credential);
            return new() { ["providers"] = Providers(call, id) };
        });
        routes.On(NetworkMethod.POST, "/identity/delete", Access.Open, call =>
        {
            var id = Check(call);
            ForgetNames(call.Store, id);
            call.Store.Execute("DELETE FROM identities WHERE id = $1", id);
            return [];
        });
    }

    static string Secret() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(24));

    static string Create(Call call, string id)
    {
        var secret = Secret();
        call.Store.Execute("INSERT INTO identities (id, secret) VALUES ($1, $2)", id, Keys.Fingerprint(secret));
        return secret;
    }

    /// The identity that the call names, if its secret is right.
    static string Check(Call call)
    {
        var person = call.Read<IdentityRequest>();
        if (
            call.Store.Scalar("SELECT secret FROM identities WHERE id = $1", person.userId) is not string known
            || !CryptographicOperations.FixedTimeEquals(
                System.Text.Encoding.ASCII.GetBytes(known),
                System.Text.Encoding.ASCII.GetBytes(Keys.Fingerprint(person.secret))
            )
        )
            throw new Refusal("USER_NOT_FOUND");
        return person.userId;
    }

    /// The name at a provider, as "provider:name".
    static string Credential(Call call) =>
        call.Read<IdentityRequest>() is { provider.Length: > 0, name.Length: > 0 } person
        && person.provider.Length + person.name.Length < 99
            ? $"{person.provider}:{person.name}"
            : throw new Refusal("BAD_REQUEST");

    /// Passwords are stored as salted hashes.
    static void CheckWord(Call call, string credential)
    {
        // Whoever guesses on another machine does not lock out the owner.
        var (tries, guesser) = (call.Services.PasswordTries, $"{credential} {call.Origin}");
        if (!tries.MayTry(guesser))
            throw new Refusal("TOO_MANY_TRIES");
        if (
            call.Store.Scalar("SELECT hash FROM passwords WHERE name = $1", credential) is not byte[] kept
            || !CryptographicOperations.FixedTimeEquals(kept, [.. kept[..salt], .. Scramble(call, kept[..salt])])
        )
        {
            tries.Fail(guesser);
            throw new Refusal("WRONG_SECRET");
        }
        tries.Succeed(guesser);
    }

    const int salt = 16;

    static byte[] Scramble(Call call, byte[] grains) =>
        Rfc2898DeriveBytes.Pbkdf2(call.Read<IdentityRequest>().word, grains, 100_000, HashAlgorithmName.SHA256, 32);

    static void Link(Call call, string id, string credential)
    {
        if (call.Read<IdentityRequest>().word.Length is < 8 or > 100)
            throw new Refusal("BAD_REQUEST");
        var grains = RandomNumberGenerator.GetBytes(salt);
        call.Store.Execute("INSERT OR REPLACE INTO passwords VALUES ($1, $2)", credential, (byte[])[.. grains, .. Scramble(call, grains)]);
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

    static JsonObject SignIn(Call call, string id, string secret, bool isNew) =>
        new()
        {
            ["userId"] = id,
            ["secret"] = secret,
            ["token"] = Token(call, id),
            ["providers"] = Providers(call, id),
            ["isNew"] = isNew,
        };

    static string Token(Call call, string id) => call.Services.Keys.Sign("identity", id, call.Now + tokenLife);

    /// The identity of the call's bearer token.
    public static string Require(Call call) =>
        call.Services.Keys.Read("identity", call.Session, call.Now) ?? throw new Refusal(ServerError.TTL_ERROR, 401);
}
