namespace Tarnwick.Client;

/// A reminder in the player's language, and the time at which it is shown.
public sealed class LocalNotification
{
    public string title = "";
    public string text = "";

    /// In UTC, by the server's clock while the game runs.
    public DateTime fireTime;
}
