using System.Numerics;

namespace Tarnwick.Engine;

/// Sends pointer events to the interface, and to shapes in the world behind it.
public static class Pointer
{
    /// In shares of the screen's height; a shorter movement is still a press.
    const float DragStart = 0.012f;

    /// Two presses at about the same point within so many seconds are a double click.
    const double DoublePress = 0.4;

    static readonly List<SceneObject> entered = [];
    static readonly List<SceneObject> inside = [];
    static PointerEvent now = new();
    static bool isDown;
    static double pressedAt;
    static SceneObject? clickable;

    /// Whether the press that is being handled is the second one of a double click. A press with a key never is.
    public static bool IsSecondPress { get; private set; }

    /// Whether a press at this moment would reach the interface and not the world.
    public static bool IsOverInterface { get; private set; }

    /// Whether the current press, or the last one, began over the interface.
    public static bool PressBeganOverInterface { get; private set; }

    /// The topmost object at a point of the screen: on a canvas, or else a shape in the world.
    public static SceneObject? At(Vector2 screen, out bool isInterface)
    {
        var graphic = Canvas.At(screen);
        isInterface = graphic != null;
        return graphic?.owner ?? Shape.At(screen)?.owner;
    }

    internal static void Step()
    {
        var touching = Input.Touches.Count > 0;
        var position = touching ? Input.Touches[0].Position : Input.Pointer;
        now.delta = position - now.position;
        now.position = position;
        now.target = At(position, out var isInterface);
        IsOverInterface = isInterface;
        Enter(now.target);
        var down = touching && Input.Touches[0].Phase is TouchPhase.Began or TouchPhase.Moved or TouchPhase.Stationary;
        if (down && !isDown)
            Press();
        else if (isDown)
            Move();
        if (!down && isDown)
            Release(Input.Touches is not [{ Phase: TouchPhase.Cancelled }]);
        if (Input.Wheel == default)
            return;
        now.scroll = Input.Wheel;
        Tell<IScroll>(Above<IScroll>(now.target), static (h, e) => h.OnScroll(e));
    }

    static void Enter(SceneObject? target)
    {
        inside.Clear();
        for (var o = target; o != null; o = o.Parent)
            inside.Add(o);
        for (var i = entered.Count - 1; i >= 0; i--)
        {
            var o = entered[i];
            if (inside.Contains(o))
                continue;
            entered.RemoveAt(i);
            Tell<IPointerExit>(o, static (h, e) => h.OnPointerExit(e));
        }
        for (var i = inside.Count - 1; i >= 0; i--)
        {
            var o = inside[i];
            if (entered.Contains(o))
                continue;
            entered.Add(o);
            Tell<IPointerEnter>(o, static (h, e) => h.OnPointerEnter(e));
        }
    }

    static void Press()
    {
        isDown = true;
        PressBeganOverInterface = IsOverInterface;
        IsSecondPress = Clock.Real - pressedAt < DoublePress && !HasLeft(now.pressPosition);
        pressedAt = Clock.Real;
        now = new()
        {
            position = now.position,
            pressPosition = now.position,
            target = now.target,
        };
        Focus.Leave(now.target);
        if (now.target == null)
            return;
        now.camera = Canvas.Above(now.target) is { } canvas ? canvas.Viewer : Shape.Viewer(now.target);
        clickable = Above<IPointerClick>(now.target);
        now.pressed = Above<IPointerDown>(now.target) ?? clickable;
        now.dragged = Above<IDrag>(now.target) ?? Above<IBeginDrag>(now.target);
        Tell<IBeforeDrag>(now.dragged, static (h, e) => h.OnBeforeDrag(e));
        Tell<IPointerDown>(now.pressed, static (h, e) => h.OnPointerDown(e));
    }

    /// Whether the pointer has moved away from there, and not only trembled.
    static bool HasLeft(Vector2 point) => Vector2.Distance(now.position, point) >= Screen.Size.Y * DragStart;

    static void Move()
    {
        if (!now.dragged.IsAlive() || now.delta == default)
            return;
        if (!now.isDragging)
        {
            if (!HasLeft(now.pressPosition) && !Layout.Has<IDragAtOnce>(now.dragged))
                return;
            now.isDragging = true;
            if (now.pressed != now.dragged)
            {
                // The press has become a drag of another object, for instance of the list around a button.
                LetGo();
                clickable = null;
            }
            for (SceneObject? asked = null; now.dragged != asked; )
            {
                asked = now.dragged;
                Tell<IBeginDrag>(asked, static (h, e) => h.OnBeginDrag(e));
            }
        }
        Tell<IDrag>(now.dragged, static (h, e) => h.OnDrag(e));
    }

    static void Release(bool completed)
    {
        isDown = false;
        var clicked = completed && clickable != null && Above<IPointerClick>(now.target) == clickable ? clickable : null;
        LetGo();
        if (clicked != null)
            Tell<IPointerClick>(clicked, static (h, e) => h.OnPointerClick(e));
        if (now.isDragging)
        {
            if (completed)
                Tell<IDrop>(Above<IDrop>(now.target), static (h, e) => h.OnDrop(e));
            Tell<IEndDrag>(now.dragged, static (h, e) => h.OnEndDrag(e));
        }
        clickable = now.dragged = null;
        now.isDragging = IsSecondPress = false;
    }

    /// The press has already had its effect, so its end is no click.
    public static void ForgetClick()
    {
        LetGo();
        clickable = null;
    }

    static void LetGo()
    {
        var pressed = now.pressed;
        now.pressed = null;
        Tell<IPointerUp>(pressed, static (h, e) => h.OnPointerUp(e));
    }

    /// The nearest object, from here upwards, that handles an event.
    public static SceneObject? Above<T>(SceneObject? o)
        where T : class
    {
        for (; o != null; o = o.Parent)
            if (Layout.Has<T>(o))
                return o;
        return null;
    }

    static void Tell<T>(SceneObject? o, Action<T, PointerEvent> call)
        where T : class
    {
        if (!o.IsAlive())
            return;
        // By index, because a handler may add or remove components.
        for (var i = 0; i < o.components.Count; i++)
        {
            if (o.components[i] is not T handler || !o.components[i].IsActiveAndEnabled)
                continue;
            try
            {
                call(handler, now);
            }
            catch (Exception error)
            {
                Log.Error(o.name, error);
            }
        }
    }

    internal static void Reset()
    {
        entered.Clear();
        inside.Clear();
        now = new();
        clickable = null;
        pressedAt = 0;
        isDown = IsSecondPress = IsOverInterface = PressBeganOverInterface = false;
    }
}
