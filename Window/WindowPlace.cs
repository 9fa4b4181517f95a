using System.Globalization;
using Raylib_cs;

namespace Tarnwick.Window;

/// Stores the size and position of the window. A position on a missing monitor and an unreadable file are ignored.
sealed class WindowPlace(string path)
{
    public const int SmallestWidth = 960;
    public const int SmallestHeight = 540;

    /// The room for the title above the window.
    const int TitleBar = 40;

    /// The height of a first window that the processor can still draw fluently.
    const int LargestWithoutCard = 900;

    /// For the first time: two thirds of the monitor.
    public static void Choose()
    {
        var monitor = Raylib.GetCurrentMonitor();
        var corner = Raylib.GetMonitorPosition(monitor);
        var (across, down) = (Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        var height = Math.Min(down, across * 9 / 16) * 5 / 6;
        if (Painter.IsDrawnByProcessor())
            height = Math.Min(height, LargestWithoutCard);
        height = Math.Max(height, SmallestHeight);
        var width = height * 16 / 9;
        Raylib.SetWindowSize(width, height);
        Raylib.SetWindowPosition(
            (int)corner.X + Math.Max(0, (across - width) / 2),
            (int)corner.Y + Math.Max(TitleBar, (down - height) / 2)
        );
    }

    /// Null when nothing was stored.
    int[]? Read()
    {
        try
        {
            var numbers = File.ReadAllText(path)
                .Split(' ')
                .Select(n => int.TryParse(n, CultureInfo.InvariantCulture, out var number) ? number : -1)
                .ToArray();
            return numbers is [_, _, > 0, > 0] ? numbers : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// False when nothing was stored.
    public bool Restore()
    {
        if (Read() is not [var x, var y, var width, var height])
            return false;
        Raylib.SetWindowSize(width, height);
        for (var monitor = 0; monitor < Raylib.GetMonitorCount(); monitor++)
        {
            var corner = Raylib.GetMonitorPosition(monitor);
            if (
                x < corner.X
                || y < corner.Y
                || x >= corner.X + Raylib.GetMonitorWidth(monitor)
                || y >= corner.Y + Raylib.GetMonitorHeight(monitor)
            )
                continue;
            Raylib.SetWindowPosition(x, y);
            break;
        }
        return true;
    }

    public void Save()
    {
        if (Raylib.IsWindowMinimized() || GameWindow.IsFullScreen)
            return;
        var corner = Raylib.GetWindowPosition();
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(
                path,
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"{(int)corner.X} {(int)corner.Y} {Raylib.GetScreenWidth()} {Raylib.GetScreenHeight()}"
                )
            );
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Warning($"The place of the window cannot be kept: {error.Message}");
        }
    }
}
