namespace Tarnwick.Client;

/// The player's session, as the queue of calls needs it.
public interface ISession
{
    bool IsAccountLoaded();

    /// How often the account has been loaded.
    int ReadCount { get; }

    /// Begins a new session, and then calls <paramref name="then"/>. If this fails, the player is asked what to do.
    void Renew(string reason, Action then);

    /// The server takes no more calls: another device is using the account, for example.
    void OnRefused(string error);

    /// The server has moved.
    void OnServerUpdate();

    /// The player does not want to try a call again. Returns true if this ends the session.
    bool EndsWithoutAnswer();

    /// Loads the account again after a lost call, on request with the guild, and reports whether that has succeeded.
    void ReadAccount(bool withGuild, Action<bool> then);

    /// The same in the queue, for nobody in particular.
    void CatchUp();
}
