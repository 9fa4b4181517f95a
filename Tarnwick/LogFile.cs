using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick;

/// Writes the log to a file. Each start and each full file begin a new one; the last one is kept beside it.
public sealed class LogFile : IDisposable
{
    const long longest = 4 << 20;

    readonly string path;
    readonly Lock gate = new();
    StreamWriter? file;

    public LogFile(string path)
    {
        this.path = path;
        Begin();
        Log.Written += Write;
        BattleWarnings.Written += Log.Warning;
    }

    void Begin()
    {
        try
        {
            file?.Dispose();
            file = null;
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            if (File.Exists(path))
                File.Move(path, path + ".old", true);
            file = new(path) { AutoFlush = true };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"There is no log: {error.Message}");
        }
    }

    void Write(LogLevel level, string text)
    {
        var line = $"{DateTime.Now:HH:mm:ss.fff} {level}: {text}";
        lock (gate)
            try
            {
                file?.WriteLine(line);
                if (file?.BaseStream.Length > longest)
                    Begin();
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
