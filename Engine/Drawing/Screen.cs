using System.Numerics;

namespace Tarnwick.Engine;

/// The drawing area of the window in pixels. Tests may set it.
public static class Screen
{
    public static Vector2 Size { get; private set; } = new(1280, 720);

    public static event Action? Resized;

    /// Whether the window fills its monitor. The window reads this in every frame.
    public static bool FullScreen { get; set; }

    /// Whether the system keeps the screen on while there is no input. The window passes it on.
    public static bool StaysAwake { get; set; }

    /// Set by the window: whether the system can be asked for that.
    public static bool CanStayAwake { get; set; }

    /// The highest number of lines that are drawn; a larger window scales the picture up, for slow machines. 0 is without limit.
    public static int MostLines { get; set; }

    /// Set while the picture lies dimmed under a window of the game. It may then move in fewer frames.
    public static bool IsDimmed { get; set; }

    public static void Resize(int width, int height)
    {
        if (Size == new Vector2(width, height) || width <= 0 || height <= 0)
            return;
        Size = new(width, height);
        Resized?.Invoke();
    }
}
