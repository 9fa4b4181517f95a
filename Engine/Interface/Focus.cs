using System.Numerics;

namespace Tarnwick.Engine;

/// Keyboard navigation: Tab and the arrow keys move from control to control, Enter or the space bar presses. Only controls that the pointer
/// could press are included, so screens need not declare anything. Arrows also go to what a list hides, and the page keys turn its pages.
public static partial class Focus
{
    /// How many seconds a list may take to show again what was pressed in it.
    const float Patience = 0.3f;

    /// Where the focus was on screens that have been covered or left, the latest last. It comes back with them.
    static readonly List<Trace> left = [];

    /// A control is often made anew, for instance with the list around it. Its successor has the same name at the same place. If there is
    /// none, the nearest control of the list takes the focus. Where the ring had come by itself, outside lists, it can do so again and needs no
    /// successor.
    readonly record struct Trace(WeakReference<Control> Control, WeakReference<ScrollView?> List, string Name, Vector2 Place, bool IsBegun);

    static bool byKeyboard;

    /// The last control that was pressed with a key, until the focus moves.
    static Control? pressed;

    /// The main button that the player has passed over for <see cref="pressed"/>. Enter then does not press it without the ring.
    static Button? passed;

    /// How long the list that had the focus has been there without it.
    static float missed;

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
        steps.Clear();
        Move(control, showRing);
    }

    static void Move(Control? control, bool showRing)
    {
        (byKeyboard, begun) = (showRing, null);
        if (Current == control)
            return;
        var last = Current;
        (Current, pressed) = (control, null);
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
        if (byKeyboard)
            Begin();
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
        var reachable = Control.All.Where(CanReach).ToList();
        if (IsVisible && !IsUnseen)
        {
            // The list may still be on its way there.
            Show(Current!, 0);
            if (CanReach(Current!))
                Press(Current!, Main(reachable));
            return;
        }
        (byKeyboard, begun) = (true, null);
        var only = reachable.Count == 1 && IsHarmless(reachable[0]) && IsMiddleCovered ? reachable[0] : null;
        if ((Main(reachable) ?? only) is { } meant && meant != passed)
            Press(meant, null);
        // Otherwise it shows where the focus would be.
        else if (Current == null && IsAbout(reachable))
            Go(1);
    }

    static void Press(Control control, Button? main)
    {
        (pressed, passed, isNew) = (control, main == control ? null : main, false);
        control.OnSubmit();
    }

    /// Whether the key that has pressed this control is still down, and nothing has opened over it.
    public static bool Holds(Control? control) =>
        control != null && control == pressed && (Input.IsHeld(Key.Enter) || Input.IsHeld(Key.Space)) && CanReach(control);

    /// In a scene with few buttons at its edges, Enter may have a meaning of its own.
    static bool IsMiddleCovered => Canvas.At(Screen.Size / 2) != null;

    /// Whether the controls are what the screen is about.
    static bool IsAbout(List<Control> reachable) =>
        IsMiddleCovered || reachable.Exists(c => c.IsBehindInterface) || Main(reachable) != null;

    static Button? Main(List<Control> reachable) => reachable.OfType<Button>().FirstOrDefault(b => b is { isMain: true, isDear: false });

    /// A press elsewhere removes the focus.
    internal static void Leave(SceneObject? pressed)
    {
        byKeyboard = false;
        passed = null;
        left.Clear();
        for (var o = pressed; o != null; o = o.Parent)
            if (Current?.owner == o)
                return;
        Set(null);
    }

    /// Moves the focus without a key or a press. It returns when the control is gone.
    public static void Lend(Control control)
    {
        if (Current is { } last && last != control)
            Forget(last);
        Set(control, byKeyboard);
        (begun, stood) = (control, 0);
        if (byKeyboard)
            Show(control, ScrollSeconds);
    }

    /// The next screen is a new errand for the player, who does not come back to where the keys were on it.
    public static void BeginAnew()
    {
        Set(null, byKeyboard);
        left.Clear();
    }

    internal static void Forget(Control control, bool returns = true)
    {
        if (Current != control)
            return;
        var list = control.owner.GetAbove<ScrollView>();
        var isBegun = control == begun && list == null;
        Set(null, byKeyboard);
        if (!byKeyboard)
            return;
        left.RemoveAll(t => t.Control.TryGetTarget(out var known) && known == control);
        if (returns)
            left.Add(new(new(control), new(list), control.owner.name, place, isBegun));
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
        var isMissed = false;
        for (var i = 0; i < left.Count; i++)
        {
            var control = Successor(left[i]);
            if (control == null && left[i].List.TryGetTarget(out var list) && list is { IsActiveAndEnabled: true } && IsOnTop(list))
            {
                isMissed = true;
                if (missed >= Patience)
                    control = NearestIn(list, left[i].Place, CanReach);
            }
            if (control == null)
                continue;
            left.RemoveRange(i, left.Count - i);
            Set(control, true);
            break;
        }
        missed = isMissed && Current == null ? missed + Clock.UnscaledStep : 0;
    }

    static Control? Successor(Trace trace)
    {
        if (trace.Control.TryGetTarget(out var known) && known.IsAlive())
            return CanReach(known) ? known : null;
        if (trace.IsBegun)
            return null;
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

    internal static void Reset()
    {
        (Current, pressed, passed, begun, byKeyboard, isNew, Searching) = (null, null, null, null, false, false, null);
        left.Clear();
        steps.Clear();
    }
}
