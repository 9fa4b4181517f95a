using System.Numerics;

namespace Tarnwick.Engine;

/// The player's input in this frame. The window sets it before the frame; tests do the same.
public static class Input
{
    static readonly List<Touch> touches = [];
    static readonly HashSet<Key> held = [];
    static readonly HashSet<Key> pressed = [];
    static Touch? last;
    static string clipboard = "";

    public static IReadOnlyList<Touch> Touches => touches;

    /// The position of the mouse, whether pressed or not.
    public static Vector2 Pointer { get; private set; }

    /// Movement of the wheel in this frame; up is positive.
    public static Vector2 Wheel { get; set; }

    /// Characters typed in this frame.
    public static string Typed { get; set; } = "";

    /// The system's clipboard, if there is a window; otherwise one within the program.
    public static Func<string> ReadClipboard { get; set; } = static () => clipboard;
    public static Action<string> WriteClipboard { get; set; } = static text => clipboard = text;

    public static bool Shift { get; set; }
    public static bool Control { get; set; }

    /// The key went down in this frame, or repeats because it is held.
    public static bool WasPressed(Key key) => pressed.Contains(key);

    public static bool IsHeld(Key key) => held.Contains(key);

    /// Marks a key as handled, so that nothing else reacts to it in this frame.
    public static void Take(Key key) => pressed.Remove(key);

    /// Sets the pointer for the next frame.
    public static void SetPointer(Vector2 position, bool down)
    {
        touches.Clear();
        Pointer = position;
        var wasDown = last is { Phase: TouchPhase.Began or TouchPhase.Moved or TouchPhase.Stationary };
        last = (wasDown, down) switch
        {
            (false, false) => null,
            (false, true) => new(0, position, TouchPhase.Began),
            (true, true) => new(0, position, position == last!.Value.Position ? TouchPhase.Stationary : TouchPhase.Moved),
            (true, false) => new(0, position, TouchPhase.Ended),
        };
        if (last != null)
            touches.Add(last.Value);
    }

    public static void SetKey(Key key, bool down, bool repeat = false)
    {
        if (down && (held.Add(key) || repeat))
            pressed.Add(key);
        if (!down)
            held.Remove(key);
    }

    /// Resets what counts for one frame only.
    internal static void EndFrame()
    {
        pressed.Clear();
        Typed = "";
        Wheel = default;
    }

    internal static void Reset()
    {
        touches.Clear();
        held.Clear();
        last = null;
        Pointer = default;
        EndFrame();
    }
}
