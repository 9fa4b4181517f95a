using System.Globalization;
using Raylib_cs;

namespace Tarnwick.Window;

/// Stores the size and position of the window. A position on a missing monitor and an unreadable file are ignored.
sealed class WindowPlace(string path)
{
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

    public void Restore()
    {
        if (Read() is not [var x, var y, var width, var height])
            return;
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
            return;
        }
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
