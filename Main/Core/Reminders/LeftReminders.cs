using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// What somebody else says once the window is closed. Whoever opens the game again takes the list away, and nobody says anything more.
public sealed class LeftReminders
{
    /// Tells this list from all others: who has begun with one leaves when another lies there.
    public string name = Guid.NewGuid().ToString();
    public List<LocalNotification> notifications = [];

    static string FileIn(string folder) => Path.Combine(folder, "reminders.json");

    public static LeftReminders? Read(string folder)
    {
        try
        {
            return File.Exists(FileIn(folder)) ? Json.Read<LeftReminders>(File.ReadAllBytes(FileIn(folder))) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or JsonRecordException)
        {
            return null;
        }
    }

    public void Write(string folder) => File.WriteAllBytes(FileIn(folder), Json.WriteBytes(this));

    public static void TakeAway(string folder) => File.Delete(FileIn(folder));
}
