namespace Tarnwick.Engine;

/// Where the keys begin on a screen. The ring comes there by itself, so that the first arrow already moves.
public static partial class Focus
{
    /// The parts of a screen appear one after the other. The ring comes when nothing has changed for so many seconds.
    const float Rest = 0.25f;

    /// Nobody sees where the ring has come, and presses Enter, in fewer seconds.
    const float Reaction = 0.25f;

    /// Who presses Enter again after fewer seconds is hammering on it, and reads nothing.
    const float Pause = 0.6f;

    /// A screen has opened, and the ring has not come yet.
    static bool isNew;

    /// Where the ring is about to come by itself, and for how many seconds that has been so.
    static Control? next;
    static float rested;

    /// Where it has come by itself, until the player moves it, and for how many seconds it has been there.
    static Control? start;
    static float seen;

    /// Seconds since the last press of Enter.
    static float quiet;

    /// Whether the player has led the focus to where it is.
    public static bool IsLed => Current != null && Current != start;

    /// The player cannot mean the ring yet.
    static bool IsUnseen => Current == start && (seen < Reaction || quiet < Pause);

    /// To be called when a page or a window has opened, or is on top again.
    public static void BeginSoon() => isNew = true;

    /// The same for a screen on which the player begins something new, instead of going on where the keys were before.
    public static void BeginAnew()
    {
        Set(null);
        left.Clear();
        isNew = true;
    }

    /// Moves the focus without a key or a press, to return when the control is gone.
    public static void Lend(Control control, bool returns = true)
    {
        if (returns && Current is { } last && last != control)
            Forget(last);
        Offer(control);
        if (byKeyboard)
            Show(control, ScrollSeconds);
    }

    static void Offer(Control control)
    {
        Set(control);
        (start, seen) = (control, 0);
    }

    static void Begin()
    {
        var step = Math.Min(Clock.UnscaledStep, 0.1f);
        (rested, seen, quiet) = (rested + step, seen + step, quiet + step);
        if (!isNew || rested < Rest || Current == null && missed is > 0 and < Patience)
            return;
        Prepare();
        var reachable = InReadingOrder();
        var first = First(reachable);
        if (first == null || first != next || !IsAbout(reachable) || IsEverywhere(first))
        {
            (next, rested) = (first, 0);
            return;
        }
        isNew = false;
        if (Current == null)
            Offer(first);
    }

    /// All that can be reached. Rows are as high as a button, so that controls side by side follow each other.
    static List<Control> InReadingOrder()
    {
        var row = Screen.Size.Y / 12;
        return [.. Control.All.Where(CanReach).OrderBy(c => -MathF.Round(Middle(c).Y / row)).ThenBy(c => Middle(c).X)];
    }

    /// It begins with what the screen is about, or else with the way out, and with that of a window rather than that of the screen behind
    /// it, which comes before it. With a price it begins only if there is nothing else, and with a text field never.
    static Control? First(List<Control> reachable)
    {
        return Main(reachable)
            ?? reachable.Find(c => c is Button { isFirst: true })
            ?? reachable.Where(c => c.IsBehindInterface).MinBy(c => c.isAside)
            ?? (LargestList is { } list ? FirstIn(list, reachable) : null)
            ?? reachable.Find(IsHarmless)
            ?? reachable.FindLast(c => c is Button { isWayOut: true, isAside: false })
            ?? reachable.Find(c => !c.isAside && c is not InputField);
    }

    static Control? FirstIn(ScrollView list, List<Control> reachable)
    {
        var parts = reachable.Where(c => IsHarmless(c) && IsWithin(c.owner, list.owner));
        return list.vertical ? parts.FirstOrDefault() : parts.MinBy(c => MathF.Round(Middle(c).X));
    }

    /// On a slider, on a switch or in a text field the next key would change something.
    static bool IsHarmless(Control control) =>
        !control.isAside
        && control
            is not (Button { isWayOut: true } or Button { isDear: true } or Button { isFirst: true } or Slider or Toggle or InputField);

    /// Whether the controls are what the screen is about. In a scene with few buttons at its edges, Enter may have a meaning of its own.
    static bool IsAbout(List<Control> reachable) =>
        IsMiddleCovered || reachable.Exists(c => c.IsBehindInterface) || Main(reachable) != null;

    /// Such as the page of a talk, which Enter turns without a ring.
    static bool IsEverywhere(Control control) => IsInside(new(default, Screen.Size), PlaceOf(control.owner.rect!));

    static bool IsMiddleCovered => Canvas.At(Screen.Size / 2) != null;
}
