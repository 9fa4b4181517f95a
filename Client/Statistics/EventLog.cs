using Tarnwick.Engine;

namespace Tarnwick.Client;

/// Writes the statistics to a file on this machine: one line of JSON per event.
public static class EventLog
{
    const long longest = 4 * 1024 * 1024;

    /// If it is empty, nothing is written.
    public static string Path { get; set; } = "";

    static string Former => Path + ".old";

    public static void Write(string name, IEnumerable<KeyValuePair<string, object?>> parameters)
    {
        if (Path.Length == 0)
            return;
        try
        {
            if (new FileInfo(Path) is { Exists: true, Length: > longest })
                File.Move(Path, Former, true);
            File.AppendAllText(
                Path,
                Json.Write(new Dictionary<string, object?>(parameters) { ["event"] = name, ["time"] = DateTime.UtcNow }) + "\n"
            );
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The statistics end: {error.Message}");
            Path = "";
        }
    }

    public static void Clear()
    {
        if (Path.Length == 0)
            return;
        File.Delete(Path);
        File.Delete(Former);
    }
}
