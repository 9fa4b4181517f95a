using System.Diagnostics;
using System.Numerics;
using System.Text;
using Raylib_cs;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Passes mouse, wheel, keys and typed text to the game before each frame.
sealed class Controls
{
    static readonly (KeyboardKey Native, Key Key)[] keys =
    [
        (KeyboardKey.Escape, Key.Escape),
        (KeyboardKey.Enter, Key.Enter),
        (KeyboardKey.KpEnter, Key.Enter),
        (KeyboardKey.Tab, Key.Tab),
        (KeyboardKey.Space, Key.Space),
        (KeyboardKey.Backspace, Key.Backspace),
        (KeyboardKey.Delete, Key.Delete),
        (KeyboardKey.Left, Key.Left),
        (KeyboardKey.Right, Key.Right),
        (KeyboardKey.Up, Key.Up),
        (KeyboardKey.Down, Key.Down),
        (KeyboardKey.Home, Key.Home),
        (KeyboardKey.End, Key.End),
        (KeyboardKey.PageUp, Key.PageUp),
        (KeyboardKey.PageDown, Key.PageDown),
        (KeyboardKey.F11, Key.F11),
    ];

    /// For shortcuts with Ctrl.
    static readonly (KeyboardKey Native, Key Key)[] letters =
    [
        (KeyboardKey.A, Key.A),
        (KeyboardKey.C, Key.C),
        (KeyboardKey.V, Key.V),
        (KeyboardKey.X, Key.X),
        (KeyboardKey.Z, Key.Z),
    ];

    readonly Stopwatch untouched = Stopwatch.StartNew();
    readonly StringBuilder typed = new();
    readonly QuickPresses quickPresses = new();

    /// Keys that went down since the last frame. Those that are already up again are released one frame later.
    readonly HashSet<KeyboardKey> pressed = [];
    readonly HashSet<Key> quick = [];

    /// The letters, with the keys on which the player's keyboard has them.
    (KeyboardKey Native, Key Key)[] shortcuts = letters;

    public Controls()
    {
        Input.ReadClipboard = () => Raylib.GetClipboardText_() ?? "";
        Input.WriteClipboard = Raylib.SetClipboardText;
    }

    /// The time since the player has used the mouse or a key.
    public TimeSpan Untouched => untouched.Elapsed;

    public void Report()
    {
        var mouse = Raylib.GetMousePosition();
        var scale = new Vector2(
            Raylib.GetRenderWidth() / (float)Math.Max(1, Raylib.GetScreenWidth()),
            Raylib.GetRenderHeight() / (float)Math.Max(1, Raylib.GetScreenHeight())
        );
        var isQuick = quickPresses.Take() && Raylib.IsWindowFocused() && Raylib.IsCursorOnScreen();
        Input.SetPointer(
            new Vector2(mouse.X, Raylib.GetScreenHeight() - mouse.Y) * scale,
            isQuick || Raylib.IsMouseButtonDown(MouseButton.Left)
        );
        Input.Wheel = Raylib.GetMouseWheelMoveV();
        pressed.Clear();
        for (var key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
            pressed.Add((KeyboardKey)key);
        Input.Shift = IsHeld(KeyboardKey.LeftShift) || IsHeld(KeyboardKey.RightShift);
        Input.Control = IsHeld(KeyboardKey.LeftControl) || IsHeld(KeyboardKey.RightControl);
        // The language of the keyboard may have changed since the last shortcut.
        if (pressed.Contains(KeyboardKey.LeftControl) || pressed.Contains(KeyboardKey.RightControl))
            shortcuts = [.. letters.Select(l => (Letters.Find(l.Native), l.Key))];
        foreach (var (native, key) in keys)
            Report(native, key);
        foreach (var (native, key) in shortcuts)
            Report(native, key);
        if (pressed.Count > 0 || Input.Touches.Count > 0 || Input.Wheel != default || Raylib.GetMouseDelta() != default)
            untouched.Restart();
        typed.Clear();
        for (var character = Raylib.GetCharPressed(); character != 0; character = Raylib.GetCharPressed())
            if (Rune.IsValid(character))
                typed.Append(new Rune(character).ToString());
        Input.Typed = typed.Length > 0 ? typed.ToString() : "";

        var alt = Raylib.IsKeyDown(KeyboardKey.LeftAlt) || Raylib.IsKeyDown(KeyboardKey.RightAlt);
        if (Input.WasPressed(Key.F11) || alt && Input.WasPressed(Key.Enter))
        {
            Input.Take(Key.Enter);
            Engine.Screen.FullScreen = !Engine.Screen.FullScreen;
        }
    }

    /// Also during a part of the frame.
    bool IsHeld(KeyboardKey key) => Raylib.IsKeyDown(key) || pressed.Contains(key);

    void Report(KeyboardKey native, Key key)
    {
        if (pressed.Contains(native))
        {
            // It may have been released and pressed again within a frame.
            Input.SetKey(key, false);
            Input.SetKey(key, true);
            if (!Raylib.IsKeyDown(native))
                quick.Add(key);
            return;
        }
        // A held key moves on or erases more, but it presses only once: what comes next has not been seen yet.
        if (Raylib.IsKeyPressedRepeat(native) && key is not (Key.Enter or Key.Space or Key.Escape))
            Input.SetKey(key, true, repeat: true);
        if (Raylib.IsKeyReleased(native) || quick.Remove(key))
            Input.SetKey(key, false);
    }
}
