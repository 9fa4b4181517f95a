namespace Tarnwick.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
}

/// The log of the program. The program writes it to the console and to a file; a test may listen instead.
public static class Log
{
    public static event Action<LogLevel, string>? Written;

    public static void Info(string text) => Written?.Invoke(LogLevel.Info, text);

    public static void Warning(string text) => Written?.Invoke(LogLevel.Warning, text);

    public static void Error(string text) => Written?.Invoke(LogLevel.Error, text);

    /// An error that ended one call only; the frame continued.
    public static void Error(object where, Exception error) => Error($"{where}: {error}");
}
