using System.Security.Cryptography;
using System.Text;

namespace Tarnwick.Server;

/// Signs tokens. The key is made at the first start, and only its owner can read it.
public sealed class Keys
{
    const int Length = 32;
    readonly byte[] key;

    public Keys(string folder)
    {
        var path = Path.Combine(folder, "signing.key");
        if (File.Exists(path))
            key = File.ReadAllBytes(path);
        if (key?.Length == Length)
            return;
        key = RandomNumberGenerator.GetBytes(Length);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        File.Delete(path);
        using var file = new FileStream(path, options);
        file.Write(key);
    }

    /// A token with its purpose, its subject and the time until which it is valid.
    public string Sign(string purpose, string subject, DateTime until)
    {
        var text =
            $"{purpose}|{subject}|{new DateTimeOffset(until).ToUnixTimeSeconds()}|{Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(6))}";
        return Encode(Encoding.UTF8.GetBytes(text)) + "." + Encode(Mac(text));
    }

    /// The subject of a valid token for that purpose, or null.
    public string? Read(string purpose, string? token, DateTime now)
    {
        try
        {
            if (token?.Split('.') is not [var body, var mac])
                return null;
            var text = Encoding.UTF8.GetString(Decode(body));
            if (!CryptographicOperations.FixedTimeEquals(Mac(text), Decode(mac)))
                return null;
            return
                text.Split('|') is [var p, var subject, var until, _]
                && p == purpose
                && long.Parse(until) > new DateTimeOffset(now).ToUnixTimeSeconds()
                ? subject
                : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    /// The hash by which a stored secret is recognised.
    public static string Fingerprint(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    byte[] Mac(string text) => HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(text));

    static string Encode(byte[] bytes) => Convert.ToBase64String(bytes).TrimEnd('=').Replace('+', '-').Replace('/', '_');

    static byte[] Decode(string text) =>
        Convert.FromBase64String(text.Replace('-', '+').Replace('_', '/').PadRight((text.Length + 3) / 4 * 4, '='));
}
