using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tarnwick.Window;

/// Opens the window of the system, or ends the program with a reason.
public static class NativeWindow
{
    /// What the window's library reports when there is no display, no OpenGL, no version 3.3 of it, or no format for it.
    static readonly string[] failures = ["Failed to initialize", "GLFW: Error: 65542", "GLFW: Error: 65543", "GLFW: Error: 65545"];

    /// Tells why there is no window. The program ends after it.
    public static Action TellFailure { get; set; } =
        () => Console.Error.WriteLine("No window could be opened: there is no display, or its driver knows no OpenGL 3.3.");

    internal static unsafe void Open(string title, int width, int height)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&EndAfterFailure);
        Raylib.InitWindow(width, height, title);
        Raylib.SetTraceLogCallback(null);
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        Raylib.SetSaveFileDataCallback(&Refuse);
    }

    /// At F12 the library saves a picture in the folder from which the game was started.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static unsafe CBool Refuse(sbyte* file, void* data, int length) => false;

    /// Without a window the library crashes as soon as it has reported the reason, so the program must end within the report.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static unsafe void EndAfterFailure(int level, sbyte* text, sbyte* values)
    {
        var report = Logging.GetLogMessage((nint)text, (nint)values);
        if (!failures.Any(report.Contains))
            return;
        TellFailure();
        Environment.Exit(1);
    }
}
