/*
 * Sends X11 events to a hidden GameWindow on a virtual display and checks what the game makes of
 * them. Each test calls Open first, because it sets the connection and the target window that
 * CodeOf, Send and Swap use. Send puts an event into the window's queue, Pass runs frames that
 * take it out, and the Witness in the scene writes down what Input reports in each frame. The
 * tests then compare that list, the pointer or the full screen state with what they expect.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Tarnwick.Engine;
using Tarnwick.Window;
using Xunit;

namespace Tarnwick.Tests.Window;

/// What the system tells the window about mouse and keys. The test sends it as another program could do, without moving the real mouse.
/// Other systems than Linux have no such way.
public sealed partial class InputTests : IDisposable
{
    /// <summary>
    /// Event numbers of X11. A release is one higher than its press, so keyPress + 1 is 3 and
    /// buttonPress + 1 is 5.
    /// </summary>
    const int keyPress = 2;
    const int buttonPress = 4;
    const int motion = 6;

    readonly VirtualDisplay screen = VirtualDisplay.Open()
        ?? throw new InvalidOperationException("There is no display, and Xvfb is not installed");

    nint display;
    nint target;
    /// <summary>
    /// Milliseconds, as X11 stamps its events. Send adds 50 before each one, so the first carries
    /// 1050 and none is older than the one before.
    /// </summary>
    nint time = 1000;

    public void Dispose() => screen.Dispose();

    /// Describes what the game sees in its frames.
    sealed class Witness : Component
    {
        public readonly List<string> seen = [];

        protected override void OnFrame()
        {
            List<string> parts = [.. Input.Touches.Select(t => $"{t.Phase} at {t.Position.X},{t.Position.Y}")];
            parts.AddRange(Enum.GetValues<Key>().Where(Input.WasPressed).Select(k => $"{k}"));
            if (Input.Wheel.Y != 0)
                parts.Add($"wheel {Input.Wheel.Y}");
            if (Input.Typed.Length > 0)
                parts.Add($"types {Input.Typed}");
            if (Input.Control)
                parts.Add("control");
            var now = string.Join(", ", parts);
            // A state that lasts for several frames is noted once, so a resting finger gives a
            // single "Stationary". The same key pressed twice in a row would be swallowed too,
            // unless a test adds an empty entry in between.
            if (now.Length > 0 && now != seen.LastOrDefault())
                seen.Add(now);
        }
    }

    /// Opens a window that can be sent to.
    (GameWindow Window, Witness Witness) Open(string title)
    {
        World.Reset();
        var window = new GameWindow(title, 320, 180, hidden: true);
        var witness = new Witness();
        Scenes.Active.Add(new SceneObject("Witness", witness));
        display = XOpenDisplay(null);
        // The window is known to X11 only by its title here, so the search starts at the root and
        // each test uses a title of its own.
        target = Find(XDefaultRootWindow(display), title);
        Assert.NotEqual(0, target);
        return (window, witness);
    }

    static void Pass(GameWindow window)
    {
        // One frame is too few to see both a change and the state after it: a pressed button gives
        // "Began" first and "Stationary" in a later frame.
        for (var i = 0; i < 4; i++)
            window.Frame(0.02f);
    }

    /// <summary>
    /// Goes from the name to the symbol and from there to the key that carries it in the keyboard
    /// mapping, so the result depends on the layout.
    /// </summary>
    byte CodeOf(string key) => XKeysymToKeycode(display, XStringToKeysym(key));

    /// <summary>
    /// What is given as meanwhile runs while the key is down. A Press within a Press is therefore a
    /// combination: Control down, A down, A up, Control up.
    /// </summary>
    void Press(GameWindow window, string key, Action? meanwhile = null)
    {
        Send(keyPress, CodeOf(key), 0, 0);
        Pass(window);
        meanwhile?.Invoke();
        Send(keyPress + 1, CodeOf(key), 0, 0);
        Pass(window);
    }

    [Fact]
    public void Mouse_wheel_and_keys_arrive_in_the_game()
    {
        if (!OperatingSystem.IsLinux())
            return;
        var (window, witness) = Open("Tarnwick input test");
        using var _ = window;

        // X11 counts from above: 40 in a window 180 high becomes 180 - 40 = 140 for the game.
        Send(motion, 0, 100, 40);
        Pass(window);
        // The game counts from below.
        Assert.Equal(new Vector2(100, 140), Input.Pointer);
        Send(buttonPress, 1, 100, 40);
        Pass(window);
        Send(motion, 0, 110, 40);
        Pass(window);
        Send(buttonPress + 1, 1, 110, 40);
        Pass(window);
        // Button 4 is a notch of the wheel upwards in X11, seen by the game as "wheel 1" and not
        // as a touch.
        Send(buttonPress, 4, 110, 40);
        Pass(window);
        // Left stands between the two presses of A because the witness drops an entry that equals
        // the last.
        foreach (var key in (string[])["a", "Left", "a", "Control_L", "Escape"])
            Press(window, key);
        // Some presses end before the next frame.
        foreach (var key in (string[])["Left", "Right", "Left"])
        {
            // Press and release both wait in the queue when the frame begins, and the key must
            // still be reported.
            Send(keyPress, CodeOf(key), 0, 0);
            Send(keyPress + 1, CodeOf(key), 0, 0);
            Pass(window);
        }
        // A held key repeats.
        for (var i = 0; i < 2; i++)
        {
            // No release is sent between the two presses, which is how a repeating key looks. Both
            // must reach the game.
            Send(keyPress, CodeOf("BackSpace"), 0, 0);
            Pass(window);
            witness.seen.Add("");
        }
        // Enter does not, and its next press counts, even if the last repetition and the release have come within one frame.
        Send(keyPress, CodeOf("Return"), 0, 0);
        Pass(window);
        witness.seen.Add("");
        // This press follows one without a release, so it counts as a repetition and adds no
        // entry. Its release must be noticed all the same, or the Enter after it would be taken
        // for another repetition.
        Send(keyPress, CodeOf("Return"), 0, 0);
        Send(keyPress + 1, CodeOf("Return"), 0, 0);
        Pass(window);
        Press(window, "Return");
        XCloseDisplay(display);
        Assert.Equal(
            [
                "Began at 100,140",
                "Stationary at 100,140",
                "Moved at 110,140",
                "Stationary at 110,140",
                "Ended at 110,140",
                "wheel 1",
                "A, types a",
                "Left",
                "A, types a",
                "control",
                "Escape",
                "Left",
                "Right",
                "Left",
                "Backspace",
                "",
                "Backspace",
                "",
                "Enter",
                "",
                "Enter",
            ],
            witness.seen
        );
        // Escape leads back within the game.
        Assert.False(World.IsQuitting);
    }

    [Fact]
    public void Shortcuts_are_where_the_keyboard_of_the_player_has_their_letters()
    {
        if (!OperatingSystem.IsLinux())
            return;
        var (window, witness) = Open("Tarnwick letter test");
        using var _ = window;
        // As between an American and a French keyboard.
        var (a, q) = (CodeOf("a"), CodeOf("q"));
        // The codes were looked up before the swap and are used again to undo it, since the
        // letters have changed places by then.
        Swap(a, q);
        try
        {
            Press(window, "Control_L", () => Press(window, "a"));
        }
        finally
        {
            // Comes before the connection is closed, because Swap needs it, and also runs if a
            // press throws, so the display gets its layout back.
            Swap(a, q);
            XCloseDisplay(display);
        }
        // The comma demands that the frame showed more than the key itself, such as the Control
        // that is still held.
        Assert.Contains(witness.seen, s => s.StartsWith("A,", StringComparison.Ordinal));
    }

    void Swap(byte one, byte other)
    {
        // Both lists are read before either key is written; otherwise the second key would get its
        // own letters back. A second call with the same codes restores the first state.
        nint first = XGetKeyboardMapping(display, one, 1, out var letters),
            second = XGetKeyboardMapping(display, other, 1, out _);
        _ = XChangeKeyboardMapping(display, one, letters, second, 1);
        _ = XChangeKeyboardMapping(display, other, letters, first, 1);
        _ = XSync(display, 0);
        _ = XFree(first);
        _ = XFree(second);
    }

    [Fact]
    public void F11_and_Alt_with_Enter_lead_to_full_screen_and_back()
    {
        if (!OperatingSystem.IsLinux())
            return;
        var (window, witness) = Open("Tarnwick full screen test");
        using var _ = window;
        List<bool> seen = [];
        void See() => seen.Add(GameWindow.IsFullScreen);
        // F11 turns full screen on, Enter alone leaves it on, and Enter with Alt held turns it
        // off, hence true, true, false.
        Press(window, "F11");
        See();
        Press(window, "Return");
        See();
        Press(window, "Alt_L", () => Press(window, "Return"));
        See();
        XCloseDisplay(display);
        Assert.Equal([true, true, false], seen);
        // With Alt it presses no button of the game.
        Assert.Equal(["F11", "Enter"], witness.seen);
    }

    void Send(int type, int detail, int x, int y)
    {
        // Fields that are not set stay zero, among them the state of the modifier keys. A held
        // Control is therefore known only from its own press.
        var next = new PointerOrKey
        {
            Type = type,
            Window = target,
            Root = XDefaultRootWindow(display),
            Time = time += 50,
            X = x,
            Y = y,
            Detail = detail,
            SameScreen = 1,
        };
        // With an empty mask X11 delivers the event to the program that created the window. The
        // XSync after it waits until the server has handled it, so the next frame can find it.
        _ = XSendEvent(display, target, 0, 0, ref next);
        _ = XSync(display, 0);
    }

    /// <summary>
    /// Searches depth first: the window itself, then its children. Returns 0 if no title matches or
    /// the children cannot be read.
    /// </summary>
    nint Find(nint window, string title)
    {
        if (XFetchName(display, window, out var name) != 0 && Marshal.PtrToStringUTF8(name) == title)
            return window;
        if (XQueryTree(display, window, out _, out _, out var children, out var count) == 0 || children == 0)
            return 0;
        var found = new nint[count];
        Marshal.Copy(children, found, 0, count);
        _ = XFree(children);
        // The selection is lazy, so the search ends at the first child whose branch holds the
        // title.
        return found.Select(child => Find(child, title)).FirstOrDefault(w => w != 0);
    }

    /// <summary>
    /// The places of the fields that key, button and motion events share in 64-bit Xlib. The size
    /// is that of the whole XEvent union, 24 × 8 = 192 bytes, which XSendEvent may read in full.
    /// </summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct PointerOrKey
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(32)]
        public nint Window;

        [FieldOffset(40)]
        public nint Root;

        [FieldOffset(56)]
        public nint Time;

        [FieldOffset(64)]
        public int X;

        [FieldOffset(68)]
        public int Y;

        /// The key or button.
        [FieldOffset(84)]
        public int Detail;

        [FieldOffset(88)]
        public int SameScreen;
    }

    const string x11 = "libX11.so.6";

    [LibraryImport(x11, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport(x11)]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport(x11)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(x11)]
    private static partial int XFetchName(nint display, nint window, out nint name);

    [LibraryImport(x11)]
    private static partial int XQueryTree(nint display, nint window, out nint root, out nint parent, out nint children, out int count);

    [LibraryImport(x11)]
    private static partial nint XGetKeyboardMapping(nint display, byte first, int count, out int each);

    [LibraryImport(x11)]
    private static partial int XChangeKeyboardMapping(nint display, int first, int each, nint letters, int count);

    [LibraryImport(x11)]
    private static partial int XFree(nint data);

    /// <summary>
    /// With discard at 0 the events that wait in the queue are kept.
    /// </summary>
    [LibraryImport(x11)]
    private static partial int XSync(nint display, int discard);

    [LibraryImport(x11)]
    private static partial int XSendEvent(nint display, nint window, int propagate, nint mask, ref PointerOrKey sent);

    [LibraryImport(x11, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XStringToKeysym(string name);

    [LibraryImport(x11)]
    private static partial byte XKeysymToKeycode(nint display, nint symbol);
}
