using System.Runtime.InteropServices;
using Raylib_cs;

namespace Tarnwick.Window;

/// Finds the key with a letter. The window's library names keys by their place on an American keyboard, but the A of Ctrl+A is where the
/// player's keyboard has it.
static unsafe partial class Letters
{
    const int coreKeyboard = 0x100;

    /// Keys by their number on all keyboards, from 16; named as on an American one. The others have no letter in any language.
    const string places = "QWERTYUIOP[]  ASDFGHJKL;'` \\ZXCVBNM,./";
    const int firstPlace = 16;

    /// X11 counts these numbers from here.
    const int firstCode = 8;

    /// Where a keyboard has no Latin letters, it is the key with that letter on an American one.
    public static KeyboardKey Find(KeyboardKey letter)
    {
        try
        {
            var place =
                OperatingSystem.IsWindows() ? (int)MapVirtualKeyW((uint)letter, 0)
                : OperatingSystem.IsLinux() ? FindOnX11((char)letter)
                : 0;
            return place >= firstPlace && place - firstPlace < places.Length ? (KeyboardKey)places[place - firstPlace] : letter;
        }
        catch (DllNotFoundException)
        {
            return letter;
        }
    }

    static int FindOnX11(char letter)
    {
        // A new connection knows the keyboard as it is now.
        var display = XOpenDisplay(null);
        if (display == 0)
            return 0;
        var state = stackalloc byte[64];
        var language = XkbGetState(display, coreKeyboard, state) == 0 ? state[0] : 0;
        var place = firstPlace;
        while (
            place - firstPlace < places.Length
            && XkbKeycodeToKeysym(display, (byte)(place + firstCode), language, 0) != char.ToLowerInvariant(letter)
        )
            place++;
        _ = XCloseDisplay(display);
        return place;
    }

    [LibraryImport("user32.dll")]
    private static partial uint MapVirtualKeyW(uint code, uint kind);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XkbGetState(nint display, uint device, byte* state);

    [LibraryImport("libX11.so.6")]
    private static partial nint XkbKeycodeToKeysym(nint display, byte key, int group, int level);
}
