using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tarnwick.Engine;

/// Simulates a player, without a window: reads the texts on the screen, presses, drags, types and waits. It can only reach what a player
/// could reach, and reports what is in the way.
public sealed class Robot
{
    const float Step = 1 / 60f;
    const float LongStep = 0.2f;

    Vector2 pointer;

    /// Runs a frame.
    public Action<float> Pass { get; init; } = World.Frame;

    /// Called after each frame, for instance to give the server time.
    public Action? Rest { get; init; }

    /// Everything legible, from top to bottom and left to right.
    public IReadOnlyList<string> Texts =>
        [.. Legible().OrderBy(g => -MathF.Round(Middle(g.owner).Y / 20)).ThenBy(g => Middle(g.owner).X).Select(g => g.Words!)];

    public bool Sees(string text) => Legible().Any(g => g.Words!.Contains(text, StringComparison.Ordinal));

    /// Advances the game. Long waits use larger steps, so that ten minutes take only a moment.
    public Robot Wait(float seconds)
    {
        var frames = (int)Math.Ceiling(seconds / (seconds > 20 ? LongStep : Step) - 1e-3f);
        for (var i = 0; i < frames; i++)
            Frame(seconds / frames);
        return this;
    }

    /// Waits until a condition is true; otherwise fails with the texts on the screen.
    public Robot WaitUntil(Func<bool> condition, float atMost = 30, [CallerArgumentExpression(nameof(condition))] string name = "")
    {
        for (var passed = 0f; !condition(); passed += Step)
        {
            if (passed > atMost)
                throw new InvalidOperationException($"Waited {atMost} seconds in vain for {name}. {Report()}");
            Frame(Step);
        }
        return this;
    }

    void Frame(float seconds)
    {
        Pass(seconds);
        Rest?.Invoke();
    }

    public Robot WaitFor(string text, float atMost = 30) => WaitUntil(() => Sees(text), atMost, $"\"{text}\"");

    /// Whether a press would reach the object with this text.
    public bool Reaches(string text) => Sees(text) && Showing(text) is var o && Touches(o, Middle(o));

    /// Presses the object with this text: the text itself or the button around it.
    public Robot Press(string text) => Press(Showing(text));

    /// The topmost object with exactly this text, or else one that contains it.
    public SceneObject Showing(string text)
    {
        var all = Legible().ToList();
        var found = all.Where(g => g.Words == text).ToList();
        if (found.Count == 0)
            found = [.. all.Where(g => g.Words!.Contains(text, StringComparison.Ordinal))];
        if (found.Count == 0)
            throw new InvalidOperationException($"Nothing shows \"{text}\". {Report()}");
        return (found.FindLast(g => Touches(g.owner, Middle(g.owner))) ?? found[^1]).owner;
    }

    /// Presses the middle of an object, unless something else covers it.
    public Robot Press(SceneObject o) => Press(Grip(o));

    /// The middle of an object, if a press there reaches it.
    public Vector2 Grip(SceneObject o)
    {
        var point = Middle(o);
        if (!Window.Contains(point))
            throw new InvalidOperationException($"\"{o.name}\" lies outside the screen at {point}");
        if (Touches(o, point))
            return point;
        var cover = Pointer.At(point, out _)?.name;
        throw new InvalidOperationException(
            cover == null ? $"\"{o.name}\" takes no presses" : $"\"{o.name}\" is covered by \"{cover}\". {Report()}"
        );
    }

    /// A press and its release, two frames apart.
    public Robot Press(Vector2 screen) => Down(screen).Up();

    public Robot Hold(SceneObject o, float seconds) => Down(Grip(o)).Wait(seconds).Up();

    public Robot Down(Vector2 screen)
    {
        // A mouse hovers over an object before it presses it.
        Point(screen, false);
        return Point(screen, true);
    }

    public Robot Up() => Point(pointer, false);

    /// Moves the pointer, pressed or not.
    public Robot Point(Vector2 screen, bool pressed)
    {
        pointer = screen;
        Input.SetPointer(screen, pressed);
        Frame(Step);
        // The pointer stays there in the following frames.
        Input.SetPointer(screen, pressed);
        return this;
    }

    public Robot Drag(SceneObject from, SceneObject to, float seconds = 0.3f) => Drag(Grip(from), Middle(to), seconds);

    public Robot Drag(Vector2 from, Vector2 to, float seconds = 0.3f)
    {
        Down(from);
        var steps = Math.Max(2, (int)(seconds / Step));
        for (var i = 1; i <= steps; i++)
            Point(Vector2.Lerp(from, to, i / (float)steps), true);
        return Up();
    }

    public Robot Scroll(SceneObject over, float turns)
    {
        Point(Middle(over), false);
        Input.Wheel = new(0, turns);
        return Wait(Step);
    }

    public Robot Type(string text)
    {
        foreach (var letter in text)
        {
            Input.Typed = letter.ToString();
            Frame(Step);
        }
        return this;
    }

    public Robot Press(Key key, bool shift = false, bool control = false)
    {
        (Input.Shift, Input.Control) = (shift, control);
        Input.SetKey(key, true);
        Frame(Step);
        Input.SetKey(key, false);
        (Input.Shift, Input.Control) = (false, false);
        return this;
    }

    /// Whether a press there reaches the object or the control that it belongs to.
    static bool Touches(SceneObject o, Vector2 screen)
    {
        var hit = Pointer.At(screen, out _);
        if (hit == null)
            return false;
        if (IsBelow(hit, o))
            return true;
        return Pointer.Above<IPointerClick>(o) is { } control && Pointer.Above<IPointerClick>(hit) == control;
    }

    static bool IsBelow(SceneObject o, SceneObject above)
    {
        for (SceneObject? at = o; at != null; at = at.Parent)
            if (at == above)
                return true;
        return false;
    }

    static Area Window => new(Vector2.Zero, Screen.Size);

    /// Of a thing in the world, which may continue beyond the window, the middle of the part that is seen.
    public static Vector2 Middle(SceneObject o)
    {
        if (o.rect is { } rect)
            return rect.LocalToScreen(rect.Area.Center);
        var place = new Vector2(o.position.X, o.position.Y);
        if (Shape.Viewer(o) is not { } camera)
            return place;
        if (o.Get<Shape>()?.Bounds is not { } bounds)
            return camera.WorldToScreen(place);
        var from = camera.WorldToScreen(bounds.Min);
        var whole = new Area(from, camera.WorldToScreen(bounds.Max) - from);
        return whole.Overlaps(Window) ? whole.Intersect(Window).Center : whole.Center;
    }

    static IEnumerable<Graphic> Legible() =>
        World.All<Graphic>().Where(g => g.IsActiveAndEnabled && !string.IsNullOrWhiteSpace(g.Words) && IsVisible(g));

    static bool IsVisible(Graphic graphic)
    {
        if (graphic.color.A <= 0.01f)
            return false;
        var point = Middle(graphic.owner);
        if (!Window.Contains(point))
            return false;
        var alpha = 1f;
        for (SceneObject? o = graphic.owner; o != null; o = o.Parent)
        {
            if (o.Get<RectMask>() is { IsActiveAndEnabled: true } && !o.rect!.ContainsScreenPoint(point))
                return false;
            if (CanvasGroup.On(o) is { } group)
                alpha *= group.alpha;
        }
        return alpha > 0.01f && Canvas.Above(graphic.owner) is { IsActiveAndEnabled: true };
    }

    string Report() => $"On the screen: {(Texts is { Count: > 0 } texts ? string.Join(" | ", texts) : "no text at all")}";
}
