namespace Tarnwick.Server.Accounts;

/// Accounts that their players have deleted. They can be kept for some days; then everything of them is erased.
static class Deletions
{
    public static readonly TimeSpan Grace = TimeSpan.FromDays(7);

    public static void Plan(Call call) =>
        call.Store.Execute(
            "INSERT OR REPLACE INTO deletions VALUES ($1, $2)",
            call.AccountId,
            call.ServerTime + (long)Grace.TotalMilliseconds
        );

    /// Too late once the time is over, even if the account has not been erased yet.
    public static void Forget(Call call)
    {
        if (call.Store.Scalar("SELECT 1 FROM deletions WHERE account = $1 AND time <= $2", call.AccountId, call.ServerTime) != null)
            throw new Refusal("ACCOUNT_DOES_NOT_EXIST", 404);
        call.Store.Execute("DELETE FROM deletions WHERE account = $1", call.AccountId);
    }

    /// Erases accounts whose time is over. Called when somebody signs in, and once a day.
    public static void Sweep(Services services)
    {
        foreach (var row in services.Store.Rows("SELECT account FROM deletions WHERE time <= $1", services.Clock.Milliseconds))
            Erase(services, (long)row[0]!);
    }

    static void Erase(Services services, long account)
    {
        var (store, player) = (services.Store, Sessions.UserNumberOf(account));
        if (services.Guilds.Of(player) is { } place)
        {
            var heir = services.Guilds.Remove(place);
            if (heir != null)
                services.Guilds.Note(place.Guild, services.Clock.Milliseconds, "LEAD", heir.Value.Player);
        }
        store.Execute("DELETE FROM chat_lines WHERE author = $1", player.ToString());
        foreach (var table in (ReadOnlySpan<string>)["online", "scores", "guild_applications", "guild_cooldowns", "chat_bans"])
            store.Execute($"DELETE FROM {table} WHERE player = $1", player);
        foreach (var table in (ReadOnlySpan<string>)["answers", "deletions"])
            store.Execute($"DELETE FROM {table} WHERE account = $1", account);
        // The identity stays, so that the player's device can be told.
        foreach (var row in store.Rows("SELECT id FROM identities WHERE account = $1", account))
            Identity.ForgetNames(store, (string)row[0]!);
        store.Execute("UPDATE accounts SET state = NULL, name = NULL, lock = NULL WHERE id = $1", account);
    }
}
