using Tarnwick.Engine;

namespace Tarnwick.Client;

/// Reminders for the time after the game is closed, saved for a separate process that shows them. The game deletes the file when it starts,
/// which also ends that process.
public sealed class LeftReminders
{
    /// Identifies this list. The process that shows it ends when the file contains another one.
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
