using System.Security.Cryptography;

namespace Tarnwick.Server;

/// A stored password: a salted hash. Computing one takes long on purpose, so it must not happen in a call's turn.
sealed record Password(byte[] Salt, byte[] Hash, long Rounds)
{
    /// As many as are usual today. Passwords with fewer are stored anew when their owners sign in.
    const int rounds = 600_000;

    /// Most processors stay free for everything else.
    static readonly SemaphoreSlim free = new(Math.Max(1, Environment.ProcessorCount / 4));

    public bool IsUpToDate => Rounds == rounds;

    public static async Task<Password> Of(string word)
    {
        var salt = RandomNumberGenerator.GetBytes(16);
        return new(salt, await Scramble(word, salt, rounds), rounds);
    }

    public async Task<bool> Fits(string word)
    {
        var hash = await Scramble(word, Salt, Rounds);
        return CryptographicOperations.FixedTimeEquals(Hash, hash);
    }

    static async Task<byte[]> Scramble(string word, byte[] salt, long rounds)
    {
        await free.WaitAsync();
        try
        {
            return await Task.Run(() => Rfc2898DeriveBytes.Pbkdf2(word, salt, (int)rounds, HashAlgorithmName.SHA256, 32));
        }
        finally
        {
            free.Release();
        }
    }
}
