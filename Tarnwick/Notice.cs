using System.Runtime.InteropServices;
using Tarnwick.Client;

namespace Tarnwick;

/// Tells the player something while there is no window. Who has opened the program by a double click sees no terminal.
static class Notice
{
    const uint Warning = 0x30;
    const uint Information = 0x40;

    public static void Tell(string text)
    {
        Console.WriteLine(text);
        if (OperatingSystem.IsWindows())
            _ = MessageBoxW(0, text, "Tarnwick", Information);
    }

    public static void Complain(string text)
    {
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows())
            _ = MessageBoxW(0, text, "Tarnwick", Warning);
        else if (Console.IsErrorRedirected)
            DesktopMessage.Show("Tarnwick", text);
    }

    [DllImport("user32.dll", CharSet = CharSet.Unicode)]
    static extern int MessageBoxW(nint window, string text, string title, uint kind);
}
