using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick;

/// Writes the log to a file.
public sealed class LogFile : IDisposable
{
    readonly StreamWriter? file;
    readonly Lock gate = new();

    public LogFile(string path)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            if (File.Exists(path))
                File.Move(path, path + ".old", true);
            file = new(path) { AutoFlush = true };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"There is no log: {error.Message}");
        }
        Log.Written += Write;
        BattleWarnings.Written += Log.Warning;
    }

    void Write(LogLevel level, string text)
    {
        var line = $"{DateTime.Now:HH:mm:ss.fff} {level}: {text}";
        lock (gate)
            try
            {
                file?.WriteLine(line);
            }
            catch (IOException)
            {
                // If the disk is full, the line is lost and the game continues.
            }
        if (level == LogLevel.Error)
            Console.Error.WriteLine(line);
    }

    public void Dispose()
    {
        BattleWarnings.Written -= Log.Warning;
        Log.Written -= Write;
        try
        {
            file?.Dispose();
        }
        catch (IOException) { }
    }
}
