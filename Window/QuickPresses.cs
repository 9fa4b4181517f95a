using System.Runtime.InteropServices;

namespace Tarnwick.Window;

/// Detects presses of the left button that end before the next frame. Touchpads, remote screens and slow machines send them, and the
/// window's library loses them. Only available on X11 and on Windows.
sealed unsafe partial class QuickPresses
{
    const int allMasterDevices = 1;
    const int rawButtonPress = 15;
    const int genericEvent = 35;
    const int swapsButtons = 23;

    [StructLayout(LayoutKind.Sequential)]
    struct EventMask
    {
        public int Device;
        public int Length;
        public byte* Mask;
    }

    /// The common beginning of an event and of a raw press.
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct Event
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(36)]
        public int Kind;

        [FieldOffset(48)]
        public Event* Data;

        [FieldOffset(56)]
        public int Button;
    }

    readonly nint display;

    public QuickPresses()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            int major = 2,
                minor = 2;
            if ((display = XOpenDisplay(null)) == 0 || XIQueryVersion(display, ref major, ref minor) != 0)
                return;
            var bits = stackalloc byte[] { 0, 1 << (rawButtonPress - 8) };
            var mask = new EventMask
            {
                Device = allMasterDevices,
                Length = 2,
                Mask = bits,
            };
            _ = XISelectEvents(display, XDefaultRootWindow(display), ref mask, 1);
            _ = XFlush(display);
        }
        catch (DllNotFoundException)
        {
            display = 0;
        }
    }

    /// Whether the button went down since the last call, anywhere on the screen.
    public bool Take()
    {
        // Windows asks for the physical button, which is the right one for players who have swapped them.
        if (OperatingSystem.IsWindows())
            return (GetAsyncKeyState(GetSystemMetrics(swapsButtons) == 0 ? 1 : 2) & 1) != 0;
        var found = false;
        while (display != 0 && XPending(display) > 0)
        {
            Event next;
            _ = XNextEvent(display, &next);
            if (next.Type != genericEvent || XGetEventData(display, &next) == 0)
                continue;
            found |= next is { Kind: rawButtonPress } && next.Data->Button == 1;
            XFreeEventData(display, &next);
        }
        return found;
    }

    [LibraryImport("user32.dll")]
    private static partial short GetAsyncKeyState(int key);

    [LibraryImport("user32.dll")]
    private static partial int GetSystemMetrics(int index);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XFlush(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XPending(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, Event* next);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetEventData(nint display, Event* cookie);

    [LibraryImport("libX11.so.6")]
    private static partial void XFreeEventData(nint display, Event* cookie);

    [LibraryImport("libXi.so.6")]
    private static partial int XIQueryVersion(nint display, ref int major, ref int minor);

    [LibraryImport("libXi.so.6")]
    private static partial int XISelectEvents(nint display, nint window, ref EventMask masks, int count);
}
