namespace Tarnwick.Client;

/// A reminder in the player's language, and the time at which it is shown.
public sealed class LocalNotification
{
    public string title = "";
    public string text = "";

    /// In UTC, by the server's clock while the game runs.
    public DateTime fireTime;

    /// From then on it is no longer true. This matters when the computer was asleep. Null if it stays true.
    public DateTime? until;
}
