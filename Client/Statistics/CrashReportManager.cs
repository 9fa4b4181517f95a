/*
 * Turns an unhandled exception into one JSON file made of the collected keys and the error's text.
 * Start sets the folder, adds the first keys and registers the handler; AddKey can add or replace
 * others until the crash, and Write puts them together.
 */
using System.Collections.Concurrent;
using Tarnwick.Engine;

namespace Tarnwick.Client;

/// Writes a report when the program crashes, with what the player was doing.
public static class CrashReportManager
{
    /// <summary>
    /// Concurrent, because the handler can run on one thread while another still adds keys.
    /// </summary>
    static readonly ConcurrentDictionary<string, string> keys = new();

    /// The folder of the reports. They are not sent anywhere.
    public static string Folder { get; set; } = "";

    public static void AddKey(string key, string value) => keys[key] = value;

    public static void Start(string folder)
    {
        Folder = folder;
        AddKey("branch", GitInfo.buildBranch);
        AddKey("date", GitInfo.buildDate);
        AppDomain.CurrentDomain.UnhandledException += (_, e) => Write(e.ExceptionObject);
    }

    internal static void Write(object error)
    {
        try
        {
            Directory.CreateDirectory(Folder);
            File.WriteAllText(
                Path.Combine(Folder, $"crash-{DateTime.Now:yyyyMMdd-HHmmss}.json"),
                Json.Write(new Dictionary<string, string>(keys) { ["error"] = error.ToString() ?? "" }, indented: true)
            );
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // Only logged, as an exception thrown from here would hide the crash that is being
            // reported.
            Log.Error($"The crash report could not be written: {failure.Message}");
        }
    }
}
