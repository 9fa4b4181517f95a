using System.Numerics;

namespace Tarnwick.Engine;

/// Where the focus was on screens that have been covered or left. It comes back with them.
public static partial class Focus
{
    /// How many seconds a list may take to show again what was pressed in it.
    const float Patience = 0.3f;

    /// The latest last.
    static readonly List<Trace> left = [];

    /// A control is often made anew, for instance with the list around it. Its successor has the same name at the same place. If there is
    /// none, the nearest control of the list takes the focus. Where the ring had come by itself, outside lists, it does so again, so the
    /// trace has no name.
    readonly record struct Trace(WeakReference<Control> Control, WeakReference<ScrollView?> List, string? Name, Vector2 Place, bool IsLed)
    {
        /// Whether the player has led the focus to this very control, and not to one that was there before it.
        public bool Knows(Control control) => IsLed && Control.TryGetTarget(out var known) && known == control;
    }

    /// How long the list that had the focus has been there without it.
    static float missed;

    /// The middle of the current control on the screen.
    static Vector2 place;

    internal static void Forget(Control control, bool returns = true)
    {
        if (Current != control)
            return;
        var list = control.owner.GetAbove<ScrollView>();
        var isLed = IsLed;
        var name = isLed || list != null ? control.owner.name : null;
        Set(null);
        if (!byKeyboard)
            return;
        left.RemoveAll(t => t.Control.TryGetTarget(out var known) && known == control);
        if (returns)
            left.Add(new(new(control), new(list), name, place, isLed));
    }

    /// To be called before a window closes for good. The next one of its kind begins anew, not at what was pressed last.
    public static void LeaveForGood(SceneObject window)
    {
        if (Current is { } control && IsWithin(control.owner, window))
            Forget(control, returns: false);
        left.RemoveAll(t => t.Control.TryGetTarget(out var known) && IsWithin(known.owner, window));
    }

    /// The first that can be reached belongs to this screen; later ones may be in its header, which other screens share.
    static void Return()
    {
        var (isMissed, waited) = (false, missed + Clock.UnscaledStep);
        for (var i = 0; i < left.Count; i++)
        {
            var control = Successor(left[i]);
            if (control == null && left[i].List.TryGetTarget(out var list) && list is { IsActiveAndEnabled: true } && IsOnTop(list))
            {
                isMissed = true;
                if (waited >= Patience)
                    control = NearestIn(list, left[i].Place, CanReach);
            }
            if (control == null)
                continue;
            // Whoever hammers on Enter has not seen that what spends something can be pressed again.
            if (left[i].Knows(control) && control is not Button { isDear: true })
                Set(control);
            else
                Offer(control);
            left.RemoveRange(i, left.Count - i);
            break;
        }
        missed = isMissed && Current == null ? waited : 0;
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

    static Control? NearestIn(ScrollView list, Vector2 place, Func<Control, bool> fits) =>
        Control.All.Where(c => fits(c) && IsWithin(c.owner, list.owner)).MinBy(c => Vector2.Distance(Middle(c), place));
}
