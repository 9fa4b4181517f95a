using System.Numerics;

namespace Tarnwick.Engine;

/// Keyboard navigation: Tab and the arrow keys move from control to control, Enter or the space bar presses. Only controls that the pointer
/// could press are included, so screens need not declare anything. Arrows also go to what a list hides, and the page keys turn its pages.
public static class Focus
{
    // In pixels of the ring's texture, which has two for each unit.
    const int RingPixels = 160;
    const int RingCorner = 72;
    const int RingWidth = 16;

    const float RingDistance = 9;
    const float ScrollSeconds = 0.15f;

    /// Where the focus was on screens that have been covered or left, the latest last. It comes back with them.
    static readonly List<Trace> left = [];

    /// A control is often made anew, for instance with the list around it. Its successor has the same name at the same place.
    readonly record struct Trace(WeakReference<Control> Control, string Name, Vector2 Place);

    static Texture? ring;
    static bool byKeyboard;

    /// The middle of the current control on the screen.
    static Vector2 place;

    /// Raised before a key moves or uses the focus, for screens that make controls for figures in the world only when they are needed.
    public static event Action? Searching;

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
        if (byKeyboard && Current == null)
            Return();
        else if (IsVisible)
            place = Middle(Current!);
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
        if (Input.WasPressed(Key.PageDown) || Input.WasPressed(Key.PageUp))
            TurnPage(Input.WasPressed(Key.PageDown));
        if (Input.WasPressed(Key.Enter) || Input.WasPressed(Key.Space) && IsVisible)
            Submit();
    }

    static void Submit()
    {
        Prepare();
        if (IsVisible)
        {
            // The list may still be on its way there.
            Show(Current!, 0);
            if (CanReach(Current!))
                Current!.OnSubmit();
            return;
        }
        var reachable = Control.All.Where(CanReach).ToList();
        if (Main(reachable) is { } main)
            main.OnSubmit();
        else if (reachable is [not Button { isWayOut: true } and var only] && IsMiddleCovered)
            only.OnSubmit();
        // Otherwise it shows where the focus would be.
        else if (IsMiddleCovered || reachable.Exists(c => c.IsBehindInterface))
            Go(1);
    }

    /// In a scene with few buttons at its edges, Enter may have a meaning of its own.
    static bool IsMiddleCovered => Canvas.At(Screen.Size / 2) != null;

    static Button? Main(List<Control> reachable) => reachable.OfType<Button>().FirstOrDefault(b => b.isMain);

    /// A press elsewhere removes the focus.
    internal static void Leave(SceneObject? pressed)
    {
        byKeyboard = false;
        left.Clear();
        for (var o = pressed; o != null; o = o.Parent)
            if (Current?.owner == o)
                return;
        Set(null);
    }

    /// Moves the focus without a key or a press. It returns when the control is gone.
    internal static void Lend(Control control)
    {
        if (Current is { } last && last != control)
            Forget(last);
        Set(control, byKeyboard);
    }

    internal static void Forget(Control control, bool returns = true)
    {
        if (Current != control)
            return;
        Set(null, byKeyboard);
        if (!byKeyboard)
            return;
        left.RemoveAll(t => t.Control.TryGetTarget(out var known) && known == control);
        if (returns)
            left.Add(new(new(control), control.owner.name, place));
    }

    /// Something may have opened over the focus since the last key.
    static void Prepare()
    {
        Searching?.Invoke();
        if (Current is { } control && !CanReach(control) && !CanScrollTo(control))
            Forget(control);
    }

    /// The first that can be reached belongs to this screen; later ones may be in its header, which other screens share.
    static void Return()
    {
        for (var i = 0; i < left.Count; i++)
        {
            if (Successor(left[i]) is not { } control)
                continue;
            left.RemoveRange(i, left.Count - i);
            Set(control, true);
            return;
        }
    }

    static Control? Successor(Trace trace)
    {
        if (trace.Control.TryGetTarget(out var known) && known.IsAlive())
            return CanReach(known) ? known : null;
        const float near = 20;
        foreach (var control in Control.All)
            if (control.owner.name == trace.Name && Vector2.Distance(Middle(control), trace.Place) < near && CanReach(control))
                return control;
        return null;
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
        return IsWithin(top.owner, control.owner);
    }

    /// Whether the control is only hidden by the edge of a list that the focus is in, or by what lies over that edge.
    static bool CanScrollTo(Control control)
    {
        if (!control.IsInteractable || ListsAround(control).LastOrDefault() is not { } outermost)
            return false;
        var middle = Middle(control);
        var hiding = ListsAround(control).LastOrDefault(l => !l.View.ContainsScreenPoint(middle));
        if (hiding == null && (Canvas.At(middle) is not { } top || IsWithin(top.owner, outermost.owner)))
            return false;
        var list = hiding ?? outermost;
        return IsWithin(Current!.owner, list.owner) && IsOnTop(list);
    }

    static bool IsOnTop(ScrollView list) =>
        Canvas.At(Vector2.Clamp(Middle(list), Vector2.Zero, Screen.Size)) is { } top && IsWithin(top.owner, list.owner);

    static bool IsWithin(SceneObject o, SceneObject outer)
    {
        for (SceneObject? at = o; at != null; at = at.Parent)
            if (at == outer)
                return true;
        return false;
    }

    static IEnumerable<ScrollView> ListsAround(Component? part)
    {
        for (var o = part?.owner.Parent; o != null; o = o.Parent)
            if (o.Get<ScrollView>() is { IsActiveAndEnabled: true } list)
                yield return list;
    }

    static Vector2 Middle(Component part) => part.owner.rect!.LocalToScreen(part.owner.rect.Area.Center);

    /// Scrolls the lists around the control until it is completely visible.
    static void Show(Control control, float seconds)
    {
        var rect = control.owner.rect!;
        var (min, max) = (rect.LocalToScreen(rect.Area.Min), rect.LocalToScreen(rect.Area.Max));
        foreach (var list in ListsAround(control))
            if (!list.View.ContainsScreenPoint(min) || !list.View.ContainsScreenPoint(max) || !CanReach(control))
                list.CenterOn(rect, seconds);
    }

    /// The next or previous visible control in reading order.
    static void Go(int by)
    {
        Prepare();
        var reachable = Control.All.Where(CanReach).ToList();
        if (reachable.Count == 0)
            return;
        // Rows are as high as a button, so that controls side by side follow each other.
        var row = Screen.Size.Y / 12;
        reachable = [.. reachable.OrderBy(c => -MathF.Round(Middle(c).Y / row)).ThenBy(c => Middle(c).X)];
        // It begins with what the screen is about.
        Set(
            Current == null
                ? Main(reachable)
                    ?? reachable.Find(c => c.IsBehindInterface)
                    ?? reachable.Find(c => c is not Button { isWayOut: true })
                    ?? reachable[0]
                : reachable[(reachable.IndexOf(Current) + by + reachable.Count) % reachable.Count],
            true
        );
    }

    /// The nearest control in a direction. A list is scrolled to its end before the focus leaves it there.
    static void Go(Vector2 way)
    {
        Prepare();
        if (Current == null)
        {
            Go(1);
            return;
        }
        var from = Middle(Current);
        var list = ListsAround(Current).FirstOrDefault(l => way.X != 0 ? l.horizontal : l.vertical);
        var next = Control
            .All.Where(c => c != Current)
            .Select(c =>
                (
                    Control: c,
                    Along: Vector2.Dot(Middle(c) - from, way),
                    Beside: Math.Abs(Vector2.Dot(Middle(c) - from, new(way.Y, way.X))),
                    IsNear: list != null && IsWithin(c.owner, list.owner)
                )
            )
            .Where(c => c.Along > 1)
            .OrderByDescending(c => c.IsNear)
            .ThenBy(c => c.Along + (c.Beside > c.Along ? 3 : 2) * c.Beside)
            .FirstOrDefault(c => CanReach(c.Control) || CanScrollTo(c.Control));
        Set(next.Control ?? Current, true);
        Show(Current, ScrollSeconds);
        // There may still be something to read.
        if (next.Control == null)
            (list ?? LargestList)?.Turn(way);
    }

    static ScrollView? LargestList =>
        World.All<ScrollView>().Where(l => l.IsActiveAndEnabled && IsOnTop(l)).MaxBy(l => l.View.Size.X * l.View.Size.Y);

    static void TurnPage(bool forwards)
    {
        Prepare();
        if ((ListsAround(Current).FirstOrDefault() ?? LargestList) is not { } list)
            return;
        var way = (list.vertical ? -Vector2.UnitY : Vector2.UnitX) * (forwards ? 1 : -1);
        if (Current == null || !IsWithin(Current.owner, list.owner))
        {
            list.Turn(way);
            return;
        }
        // The focus goes to the same place on the next page.
        var place = Middle(Current) + list.View.LocalToScreen(way * list.PageSize) - list.View.LocalToScreen(default);
        var there = Control
            .All.Where(c => c.IsInteractable && IsWithin(c.owner, list.owner))
            .MinBy(c => Vector2.Distance(Middle(c), place));
        Set(there, true);
        Show(there!, ScrollSeconds);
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
        var screen = Canvas.Above(o)!.Root.owner;
        // Around a control that fills the screen it lies just within the edges.
        var (min, max) = (
            Vector2.Max(area.Min - new Vector2(RingDistance), o.ToLocal(screen.ToWorld(screen.rect!.Area.Min))),
            Vector2.Min(area.Max + new Vector2(RingDistance), o.ToLocal(screen.ToWorld(screen.rect!.Area.Max)))
        );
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

    internal static void Reset()
    {
        (Current, byKeyboard, Searching) = (null, false, null);
        left.Clear();
    }
}
