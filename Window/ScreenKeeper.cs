/*
 * Passes the game's wish for a lit screen on to the system whenever it changes. The constructor
 * finds out whether that is possible, on Linux in the background, and until then Follow does
 * nothing. Windows holds the wish as a state of the calling thread, Linux for as long as a D-Bus
 * connection stays open.
 */
using System.Runtime.InteropServices;
using Tarnwick.Engine;
using Tmds.DBus.Protocol;

namespace Tarnwick.Window;

/// Asks the system to keep the screen on while the game wants it: Windows, and Linux desktops that have the usual service for it.
sealed partial class ScreenKeeper
{
    const string Service = "org.freedesktop.ScreenSaver";

    /// The request of a Linux desktop, which holds as long as its connection.
    Task<DBusConnection>? request;
    /// <summary>
    /// What was last asked of the system, not whether it agreed.
    /// </summary>
    bool isKept;

    public ScreenKeeper()
    {
        if (OperatingSystem.IsWindows())
            Engine.Screen.CanStayAwake = true;
        else if (OperatingSystem.IsLinux() && DBusAddress.Session != null)
            Task.Run(LookForService);
    }

    static async Task LookForService()
    {
        try
        {
            using var desktop = await Connect();
            Engine.Screen.CanStayAwake = (await desktop.ListServicesAsync()).Contains(Service);
        }
        catch (DBusExceptionBase error)
        {
            Log.Info($"The screen cannot be kept on: {error.Message}");
        }
    }

    /// To be called in each frame.
    public void Follow()
    {
        // A wish made before the service is found isn't lost: the two values still differ in a
        // later frame.
        if (isKept == Engine.Screen.StaysAwake || !Engine.Screen.CanStayAwake)
            return;
        isKept = !isKept;
        if (OperatingSystem.IsWindows())
            _ = SetThreadExecutionState(isKept ? Continuous | DisplayRequired : Continuous);
        else if (isKept)
            request = Task.Run(Ask);
        else
            request?.ContinueWith(asked => asked.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
    }

    /// <summary>
    /// The caller owns the connection. LookForService closes its own at once, while Ask hands it
    /// on, since closing it would end the request.
    /// </summary>
    static async Task<DBusConnection> Connect()
    {
        var desktop = new DBusConnection(DBusAddress.Session!);
        await desktop.ConnectAsync();
        return desktop;
    }

    static async Task<DBusConnection> Ask()
    {
        var desktop = await Connect();
        await desktop.CallMethodAsync(Inhibit(desktop));
        return desktop;
    }

    static MessageBuffer Inhibit(DBusConnection desktop)
    {
        using var message = desktop.GetMessageWriter();
        // "ss" announces two strings, so exactly two have to follow: the program's name, then the
        // reason.
        message.WriteMethodCallHeader(Service, "/org/freedesktop/ScreenSaver", Service, "Inhibit", "ss");
        message.WriteString("Tarnwick");
        message.WriteString("A battle is on");
        return message.CreateMessage();
    }

    /// <summary>
    /// Makes the state last until the next call that carries this flag; passed alone, it lets the
    /// screen turn off again.
    /// </summary>
    const uint Continuous = 0x80000000;
    const uint DisplayRequired = 2;

    [LibraryImport("kernel32.dll")]
    private static partial uint SetThreadExecutionState(uint state);
}
