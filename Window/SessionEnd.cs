using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tarnwick.Window;

/// Windows tells its programs when the player signs out, and kills them as soon as they have heard it. Linux sends a signal instead.
public static unsafe partial class SessionEnd
{
    const int procedure = -4;
    const uint endSession = 0x16;

    static Action save = () => { };
    static nint usual;

    /// <param name="save">has to be done when it returns</param>
    public static void Listen(Action save)
    {
        if (!OperatingSystem.IsWindows())
            return;
        SessionEnd.save = save;
        usual = SetWindowLongPtrW(
            (nint)Raylib.GetWindowHandle(),
            procedure,
            (nint)(delegate* unmanaged<nint, uint, nint, nint, nint>)&Hear
        );
    }

    [UnmanagedCallersOnly]
    static nint Hear(nint window, uint message, nint isSure, nint reason)
    {
        if (message == endSession && isSure != 0)
            save();
        return CallWindowProcW(usual, window, message, isSure, reason);
    }

    [LibraryImport("user32.dll")]
    private static partial nint SetWindowLongPtrW(nint window, int what, nint value);

    [LibraryImport("user32.dll")]
    private static partial nint CallWindowProcW(nint procedure, nint window, uint message, nint first, nint second);
}
