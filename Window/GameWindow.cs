using System.Diagnostics;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// The native window: runs frames, draws them, and reads mouse and keys.
public sealed class GameWindow : IDisposable
{
    readonly Painter painter;
    readonly Controls controls = new();
    readonly SoundDevice? sound;
    readonly ScreenKeeper keeper = new();
    readonly WindowPlace? place;
    readonly int fullRate;

    /// When the last frame began.
    double begun = MachineTime.Seconds;

    /// Frames a second. Without a graphics card there are fewer while the player only watches, and still fewer while a window is read.
    int rate;
    const int WatchingRate = 30;
    const int ReadingRate = 15;

    /// Enough for reminders, and for a second start that brings the window back.
    const int MinimisedRate = 5;
    static readonly TimeSpan watching = TimeSpan.FromSeconds(3);
    static readonly TimeSpan reading = TimeSpan.FromSeconds(6);

    /// Some systems forget the parts of a window that another one has covered. So a still picture is shown again after a while.
    static readonly TimeSpan longestStill = TimeSpan.FromSeconds(1);

    /// The time since a picture was shown.
    readonly Stopwatch shown = Stopwatch.StartNew();
    bool hadFocus;

    /// Whether a picture was painted but not shown.
    bool isLate = true;

    /// Without a size, the window fits its monitor. <paramref name="memory"/> is the file in which its size and position are stored.
    public GameWindow(string title, int width = 0, int height = 0, bool hidden = false, string? memory = null)
    {
        // Without the flag for it, no frame runs while the window is minimised.
        Raylib.SetConfigFlags(
            ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | ConfigFlags.AlwaysRunWindow | (hidden ? ConfigFlags.HiddenWindow : 0)
        );
        NativeWindow.Open(title, width > 0 ? width : WindowPlace.SmallestWidth, height > 0 ? height : WindowPlace.SmallestHeight);
        if (!hidden)
        {
            Raylib.SetWindowMinSize(WindowPlace.SmallestWidth, WindowPlace.SmallestHeight);
            SetIcon();
        }
        if (memory != null)
            place = new(memory);
        if (place?.Restore() != true && width == 0)
            WindowPlace.Choose();
        // Escape leads back within the game and must not close the window.
        Raylib.SetExitKey(KeyboardKey.Null);
        fullRate = Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()) is > 0 and var known ? known : 60;
        painter = new();
        World.LowMemory += NativeHeap.GiveBack;
        SetRate();
        if (!hidden)
            sound = SoundDevice.Open();
        Measure();
    }

    static unsafe void SetIcon()
    {
        using var file = typeof(GameWindow).Assembly.GetManifestResourceStream("icon.png")!;
        var png = new byte[file.Length];
        file.ReadExactly(png);
        fixed (byte* data = png)
        fixed (byte* type = ".png\0"u8)
        {
            var icon = Raylib.LoadImageFromMemory((sbyte*)type, data, png.Length);
            Raylib.SetWindowIcon(icon);
            Raylib.UnloadImage(icon);
        }
    }

    static void Measure() => Engine.Screen.Resize(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    /// Changes the size as if the player had dragged the window's corner.
    public static void Resize(int width, int height)
    {
        Raylib.SetWindowSize(width, height);
        // The display resizes the window a little later.
        for (var i = 0; i < 200 && (Raylib.GetRenderWidth() != width || Raylib.GetRenderHeight() != height); i++)
        {
            Thread.Sleep(5);
            Raylib.PollInputEvents();
        }
        Measure();
    }

    /// Runs until the game quits or the player closes the window, or until <paramref name="isDone"/> says so.
    public void Run(Func<bool>? isDone = null)
    {
        while (!World.IsQuitting && isDone?.Invoke() != true)
        {
            if (Raylib.WindowShouldClose())
                World.Quit();
            Frame((float)(MachineTime.Seconds - begun));
        }
    }

    /// Runs one frame: input, game, drawing. <paramref name="seconds"/> is the time since the last one.
    public void Frame(float seconds)
    {
        begun = MachineTime.Seconds;
        if (Engine.Screen.FullScreen != IsFullScreen)
        {
            Raylib.ToggleBorderlessWindowed();
            // Otherwise it would also cover the window to which the player changes.
            if (IsFullScreen)
                Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
        }
        keeper.Follow();
        Measure();
        World.SetPaused(Raylib.IsWindowMinimized());
        World.SetFocused(Raylib.IsWindowFocused());
        sound?.ReplaceWhenUnplugged();
        controls.Report();
        SetRate();
        World.Frame(seconds);
        Draw();
    }

    void SetRate()
    {
        var wanted =
            World.IsPaused ? MinimisedRate
            : !painter.isDrawnByProcessor || controls.Untouched < watching ? fullRate
            : Engine.Screen.IsDimmed && controls.Untouched > reading ? ReadingRate
            : Math.Min(WatchingRate, fullRate);
        if (rate != wanted)
            Raylib.SetTargetFPS(rate = wanted);
    }

    public void Draw()
    {
        if (World.IsPaused)
        {
            isLate = true;
            Rest();
            return;
        }
        Picture.Compose();
        Raylib.BeginDrawing();
        var isDue = isLate || shown.Elapsed > longestStill || hadFocus != Raylib.IsWindowFocused();
        if (painter.Draw(Picture.Shots, anew: isDue))
        {
            Raylib.EndDrawing();
            (isLate, hadFocus) = (false, Raylib.IsWindowFocused());
            shown.Restart();
        }
        else
            Rest();
    }

    /// Waits as long as a frame takes, without showing the same picture again.
    void Rest()
    {
        var left = 1000 * (1.0 / rate + begun - MachineTime.Seconds);
        if (left > 0)
            Thread.Sleep((int)Math.Ceiling(left));
        Raylib.PollInputEvents();
    }

    /// Brings the window to the front, if the system allows it.
    public static void Raise()
    {
        if (Raylib.IsWindowMinimized())
            Raylib.RestoreWindow();
        Raylib.SetWindowFocused();
    }

    /// All textures on the graphics card.
    public IEnumerable<(string Name, long Bytes)> Pictures => painter.Pictures;

    /// The current picture of the window, as rows from the top with four bytes a pixel. Normally only its changes are painted, as in a
    /// frame; <paramref name="anew"/> paints everything.
    public unsafe (int Width, int Height, byte[] Pixels) Capture(bool anew = false)
    {
        if (anew)
            painter.Forget();
        Picture.Compose(isComplete: true);
        painter.Draw(Picture.Shots, isComplete: true, anew: true);
        isLate = true;
        int width = Raylib.GetRenderWidth(),
            height = Raylib.GetRenderHeight();
        var read = Rlgl.ReadScreenPixels(width, height);
        var pixels = new ReadOnlySpan<byte>(read, width * height * 4).ToArray();
        Raylib.MemFree(read);
        return (width, height, pixels);
    }

    public static bool IsFullScreen => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);

    /// Stores the size and position for the next start.
    public void KeepPlace() => place?.Save();

    public void Dispose()
    {
        KeepPlace();
        sound?.Dispose();
        painter.Dispose();
        Raylib.CloseWindow();
    }
}
