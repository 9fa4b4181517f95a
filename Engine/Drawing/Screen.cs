using System.Numerics;

namespace Tarnwick.Engine;

/// The drawing area of the window in pixels, or what a test pretends it to be.
public static class Screen
{
    public static Vector2 Size { get; private set; } = new(1280, 720);

    public static event Action? Resized;

    /// Whether the window is to fill its monitor. The window follows.
    public static bool FullScreen { get; set; }

    /// Whether the system is asked not to darken the screen while nobody touches anything.
    public static bool StaysAwake { get; set; }

    /// A larger window draws only so many lines and stretches the picture, for slow machines; 0 draws every pixel.
    public static int MostLines { get; set; }

    public static void Resize(int width, int height)
    {
        if (Size == new Vector2(width, height) || width <= 0 || height <= 0)
            return;
        Size = new(width, height);
        Resized?.Invoke();
    }
}
