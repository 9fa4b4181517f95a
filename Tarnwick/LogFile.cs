using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick;

/// What the program has to say, for whoever looks for a fault.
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
                // A full disk costs the line, not the game.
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
