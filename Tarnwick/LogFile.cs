using System.Text;
using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick;

/// Writes the log to a file, and what the program has to say in the terminal. Each start and each full file begin a new one; the last one
/// is kept beside it.
public sealed class LogFile : IDisposable
{
    const long longest = 4 << 20;

    readonly string path;
    readonly Lock gate = new();
    readonly TextWriter terminal = Console.Error;
    StreamWriter? file;

    public LogFile(string path)
    {
        this.path = path;
        Begin();
        Log.Written += Write;
        BattleWarnings.Written += Log.Warning;
        Console.SetError(new Listener(this));
    }

    /// Hears what is written to the terminal, such as the faults of the server. On Windows nobody sees it there.
    sealed class Listener(LogFile log) : TextWriter
    {
        public override Encoding Encoding => log.terminal.Encoding;

        public override void Write(char value) => log.terminal.Write(value);

        public override void WriteLine(string? value)
        {
            log.terminal.WriteLine(value);
            log.Add($"{DateTime.Now:HH:mm:ss.fff} Terminal: {value}");
        }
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
            terminal.WriteLine($"There is no log: {error.Message}");
        }
    }

    void Write(LogLevel level, string text)
    {
        var line = $"{DateTime.Now:HH:mm:ss.fff} {level}: {text}";
        Add(line);
        if (level == LogLevel.Error)
            terminal.WriteLine(line);
    }

    void Add(string line)
    {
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
    }

    public void Dispose()
    {
        Console.SetError(terminal);
        BattleWarnings.Written -= Log.Warning;
        Log.Written -= Write;
        try
        {
            file?.Dispose();
        }
        catch (IOException) { }
    }
}
