using System.Numerics;

namespace Tarnwick.Engine;

/// Keyboard navigation: Tab and the arrow keys move from control to control, Enter or the space bar presses. Only controls that the pointer
/// could press are included, so screens need not declare anything. Its files: keys and presses (this one), where the ring begins on a
/// screen, where arrows lead, where the focus returns, and the ring itself.
public static partial class Focus
{
    /// The player uses keys at the moment, so the ring is shown. A press with the pointer hides it.
    static bool byKeyboard;

    /// The last control that was pressed with a key, until the focus moves.
    static Control? pressed;

    /// Raised before a key moves or uses the focus, for screens that make controls for figures in the world only when they are needed.
    public static event Action? Searching;

    /// Whether the player uses keys, and sees where the focus is.
    public static bool IsVisible => byKeyboard && Current != null;

    /// The control with the keyboard focus.
    public static Control? Current { get; private set; }

    /// <param name="byKey">as if a key had led there, so that the ring is shown</param>
    public static void Set(Control? control, bool byKey = false)
    {
        steps.Clear();
        byKeyboard |= byKey;
        Move(control);
    }

    static void Move(Control? control)
    {
        start = null;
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
        if (byKeyboard)
        {
            if (Current == null)
                Return();
            else
                place = Middle(Current);
            Begin();
        }
        // Who begins to write means the only empty field.
        if (
            Input.Typed != ""
            && char.IsLetterOrDigit(Input.Typed[0])
            && Current is not InputField
            && Control.All.OfType<InputField>().Where(CanReach).ToList() is [{ text: "" } field]
        )
            Set(field);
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

    /// Presses what has the ring. Without one, or before the player can have read where it is, only what a hurried press may do.
    static void Submit()
    {
        Prepare();
        var reachable = Control.All.Where(CanReach).ToList();
        var isMeant = IsVisible && !IsUnseen;
        (byKeyboard, quiet) = (true, 0);
        if ((isMeant ? Current : Main(reachable) ?? Only(reachable)) is not { } control)
        {
            // The ring soon shows where the focus would be.
            isNew = true;
            return;
        }
        // The list may still be on its way there.
        Show(control, 0);
        if (!CanReach(control))
            return;
        pressed = control;
        // Who goes on does not mean the way out of the next screen, which may share it with the one before.
        if (control is not Button { isWayOut: true })
            left.RemoveAll(static t => t.Control.TryGetTarget(out var known) && known is Button { isWayOut: true });
        // From now on it can be pressed quickly.
        if (start == control)
            start = null;
        control.OnSubmit();
    }

    /// The button that Enter presses on this screen without being led there.
    static Button? Main(List<Control> reachable) => reachable.OfType<Button>().FirstOrDefault(b => b is { isMain: true, isDear: false });

    /// The only thing to press, such as the page of a talk.
    static Control? Only(List<Control> reachable) => reachable is [var only] && IsHarmless(only) && IsMiddleCovered ? only : null;

    /// Whether a key that presses is still down.
    public static bool IsPressing => Input.IsHeld(Key.Enter) || Input.IsHeld(Key.Space);

    /// Whether the key that has pressed this control is still down, and nothing has opened over it.
    public static bool Holds(Control? control) => control != null && control == pressed && IsPressing && CanReach(control);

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

    /// Something may have opened over the focus since the last key.
    static void Prepare()
    {
        Searching?.Invoke();
        if (Current is { } control && !CanReach(control) && !CanScrollTo(control))
            Forget(control);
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
        (Current, pressed, start, next, byKeyboard, isNew, Searching) = (null, null, null, null, false, false, null);
        left.Clear();
        steps.Clear();
    }
}
