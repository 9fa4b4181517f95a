using System.Numerics;

namespace Tarnwick.Engine;

/// Keyboard navigation: Tab and the arrow keys move from control to control, Enter or the space bar presses. Only controls that the pointer
/// could press are included, so screens need not declare anything.
public static class Focus
{
    // In pixels of the ring's texture, which has two for each unit.
    const int RingPixels = 160;
    const int RingCorner = 72;
    const int RingWidth = 16;

    const float RingDistance = 9;

    static Texture? ring;
    static bool byKeyboard;

    /// Whether the player has moved the focus with keys, and sees where it is.
    public static bool IsVisible => byKeyboard && Current != null;

    /// The control with the keyboard focus.
    public static Control? Current { get; private set; }

    public static void Set(Control? control, bool showRing = false)
    {
        byKeyboard = showRing;
        if (Current == control)
            return;
        var last = Current;
        Current = control;
        if (last.IsAlive())
            last.OnChosen(false);
        if (Current == control)
            control?.OnChosen(true);
    }

    internal static void Step()
    {
        if (!Current.IsAlive())
            Current = null;
        if (Input.WasPressed(Key.Tab))
            Go(Input.Shift ? -1 : 1);
        else if (Current is { TakesKeys: true } writer)
        {
            writer.OnKeys();
            return;
        }
        var way = new Vector2(
            (Input.WasPressed(Key.Right) ? 1 : 0) - (Input.WasPressed(Key.Left) ? 1 : 0),
            (Input.WasPressed(Key.Up) ? 1 : 0) - (Input.WasPressed(Key.Down) ? 1 : 0)
        );
        if (way != default && !(Current is { IsInteractable: true } control && byKeyboard && control.OnArrow(way)))
            Go(way);
        if (!byKeyboard || Current == null)
        {
            if (!Input.WasPressed(Key.Enter))
                return;
            if (Control.All.OfType<Button>().FirstOrDefault(b => b.isMain && CanReach(b)) is { } main)
                main.OnSubmit();
            // Otherwise it shows where the focus would be, if there is little doubt.
            else if (
                Control.All.Where(CanReach).ToList() is var reachable
                && (reachable.Count == 1 || reachable.Exists(c => c.IsBehindInterface))
            )
                Go(1);
            return;
        }
        if (!Input.WasPressed(Key.Enter) && !Input.WasPressed(Key.Space))
            return;
        // Something may have opened over it since.
        if (CanReach(Current))
            Current.OnSubmit();
        else
            Set(null);
    }

    /// A press elsewhere removes the focus.
    internal static void Leave(SceneObject? pressed)
    {
        byKeyboard = false;
        for (var o = pressed; o != null; o = o.Parent)
            if (Current?.owner == o)
                return;
        Set(null);
    }

    internal static void Forget(Control control)
    {
        if (Current == control)
            Set(null);
    }

    static bool CanReach(Control control)
    {
        if (!control.IsInteractable)
            return false;
        var middle = Middle(control);
        if (!new Area(Vector2.Zero, Screen.Size).Contains(middle))
            return false;
        if (Canvas.At(middle) is not { } top)
            return control.IsBehindInterface;
        for (var o = top.owner; o != null; o = o.Parent)
            if (o == control.owner)
                return true;
        return false;
    }

    static Vector2 Middle(Control control) => control.owner.rect!.LocalToScreen(control.owner.rect.Area.Center);

    /// The next or previous control in reading order.
    static void Go(int by)
    {
        var reachable = Control.All.Where(CanReach).ToList();
        if (reachable.Count == 0)
            return;
        // Rows are as high as a button, so that controls side by side follow each other.
        var row = Screen.Size.Y / 12;
        reachable = [.. reachable.OrderBy(c => -MathF.Round(Middle(c).Y / row)).ThenBy(c => Middle(c).X)];
        // Figures are what their screen is about, so they come first.
        if (Current == null && reachable.Find(c => c.IsBehindInterface) is { } figure)
        {
            Set(figure, true);
            return;
        }
        var at =
            Current == null
                ? by > 0
                    ? -1
                    : 0
                : reachable.IndexOf(Current);
        Set(reachable[(at + by + reachable.Count) % reachable.Count], true);
    }

    /// The nearest control in a direction.
    static void Go(Vector2 way)
    {
        if (Current == null)
        {
            Go(1);
            return;
        }
        var from = Middle(Current);
        var best = Control
            .All.Where(c => c != Current && CanReach(c))
            .Select(c =>
                (Control: c, Along: Vector2.Dot(Middle(c) - from, way), Beside: Math.Abs(Vector2.Dot(Middle(c) - from, new(way.Y, way.X))))
            )
            .Where(c => c.Along > 1)
            .OrderBy(c => c.Along + 2 * c.Beside)
            .FirstOrDefault();
        Set(best.Control ?? Current, true);
    }

    /// Draws a bright frame around the control, on the control's canvas.
    internal static void DrawRing(DrawList list, SceneObject o)
    {
        if (!byKeyboard)
            return;
        ring ??= MakeRing();
        var outer = list.view;
        list.view = o.World * outer;
        var area = o.rect!.Area;
        var (min, max) = (area.Min - new Vector2(RingDistance), area.Max + new Vector2(RingDistance));
        var corner = Math.Min(RingCorner / 2f, Math.Min(max.X - min.X, max.Y - min.Y) / 2);
        const float inner = (float)RingCorner / RingPixels;
        ReadOnlySpan<float> xs = [min.X, min.X + corner, max.X - corner, max.X];
        ReadOnlySpan<float> ys = [min.Y, min.Y + corner, max.Y - corner, max.Y];
        ReadOnlySpan<float> uvs = [0, inner, 1 - inner, 1];
        var brush = new Brush(list, Color.White.Pack(), 0, null, 1);
        for (var y = 0; y < 3; y++)
        for (var x = 0; x < 3; x++)
        {
            if (x == 1 && y == 1)
                continue;
            brush.Paint(
                ring,
                new(xs[x], ys[y]),
                new(xs[x + 1], ys[y + 1]),
                new(uvs[x], 1 - uvs[y]),
                new(uvs[x + 1], 1 - uvs[y + 1]),
                default
            );
        }
        list.view = outer;
    }

    /// A round frame in honey with a dark edge, visible on every background.
    static Texture MakeRing()
    {
        var pixels = new byte[RingPixels * RingPixels * 4];
        for (var y = 0; y < RingPixels; y++)
        for (var x = 0; x < RingPixels; x++)
        {
            // The distance of the pixel to the edge of a rounded square.
            var fromMiddle = Vector2.Abs(new Vector2(x + 0.5f, y + 0.5f) - new Vector2(RingPixels / 2f));
            var beside = Vector2.Max(fromMiddle - new Vector2(RingPixels / 2f - RingCorner), Vector2.Zero);
            var depth = RingCorner - beside.Length();
            var shape = Math.Clamp(depth, 0, 1) * Math.Clamp(RingWidth - depth, 0, 1);
            var light = Math.Clamp(depth - 2.5f, 0, 1) * Math.Clamp(RingWidth - 2.5f - depth, 0, 1);
            var color = Color.Lerp(Color.Hex("#2A1B3D"), Color.Hex("#FFC94A"), light).WithAlpha(shape);
            BitConverter.TryWriteBytes(pixels.AsSpan((y * RingPixels + x) * 4), color.Pack());
        }
        return new("focus ring", RingPixels, RingPixels, pixels) { KeepPixels = true };
    }

    internal static void Reset() => (Current, byKeyboard) = (null, false);
}
