using System.Collections.Concurrent;

namespace Tarnwick.Server.Accounts;

/// Accounts that were saved lately, with the bytes as written. Parsing an account takes as long as the rest of a call.
sealed class RecentAccounts
{
    /// In bytes of JSON. An account takes about as much memory, so this is room for a thousand players and more.
    const long most = 32 << 20;

    readonly ConcurrentDictionary<long, (byte[] Written, int Size, StoredAccount Account)> accounts = [];
    long total;

    /// The caller has the account for itself. Null if other bytes are stored by now: another server has written them, or a call was undone.
    public StoredAccount? Take(long id, ReadOnlySpan<byte> stored)
    {
        if (!accounts.TryRemove(id, out var last))
            return null;
        Interlocked.Add(ref total, -last.Size);
        return stored.SequenceEqual(last.Written) ? last.Account : null;
    }

    /// The account must not be touched from now on.
    public void Keep(StoredAccount account, byte[] written, int size)
    {
        Take(account.id, []);
        if (Interlocked.Add(ref total, size) > most)
        {
            accounts.Clear();
            total = size;
        }
        accounts[account.id] = (written, size, account);
    }
}
