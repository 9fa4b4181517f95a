using System.Numerics;

namespace Tarnwick.Engine;

/// Scrolls a content that is larger than its window: by dragging, with the wheel, with scrollbars or from code.
public class ScrollView : Component, INeedsRect, IBeforeDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    /// The share of speed that is left after a second.
    const float Deceleration = 0.135f;
    const float SpringRate = 14;
    const float WheelRate = 16;
    const float WheelWay = 130;
    const float SlowestSpeed = 8;

    Vector2 speed;
    Vector2 wheelWay;
    Vector2 told = new(float.NaN);
    Vector2 dragStart;
    Vector2 contentStart;
    Vector2 slideFrom;
    Vector2 slideTo;
    float slideTime = 1;
    float slideSeconds;
    bool dragging;
    bool watching;

    public required RectTransform content;

    public bool horizontal;
    public bool vertical = true;

    /// Stays free beside a part to which the view scrolls.
    public float margin;

    public Scrollbar? horizontalScrollbar;
    public Scrollbar? verticalScrollbar;

    /// Raised with the normalised position when it has changed.
    public readonly Listeners<Vector2> onValueChanged = new();

    public RectTransform View => owner.rect!;

    /// (0, 0) shows the lower left end, (1, 1) the upper right one.
    public Vector2 normalizedPosition
    {
        get => new(Normalized(0), Normalized(1));
        set
        {
            Stop();
            for (var axis = 0; axis < 2; axis++)
                SetNormalized(axis, value[axis]);
            Sync();
        }
    }

    public float horizontalNormalizedPosition
    {
        get => Normalized(0);
        set => normalizedPosition = new(value, Normalized(1));
    }

    /// 1 shows the top.
    public float verticalNormalizedPosition
    {
        get => Normalized(1);
        set => normalizedPosition = new(Normalized(0), value);
    }

    /// Scrolls a part of the content to the middle of the window, as far as the ends allow. A part that does not fit is shown from its
    /// upper left corner, with <see cref="margin"/>.
    public void CenterOn(RectTransform part, float seconds = 0)
    {
        var (min, max) = Edges(part, part);
        var excess = Vector2.Max(max - min + new Vector2(2 * margin) - View.Area.Size, default);
        Slide(View.Area.Center - (min + max) / 2 + new Vector2(excess.X, -excess.Y) / 2, seconds);
    }

    /// Scrolls the middle of all that lies between the outer edges of two parts to that of the window, even if it does not fit.
    public void CenterOn(RectTransform first, RectTransform last, float seconds = 0)
    {
        var (min, max) = Edges(first, last);
        Slide(View.Area.Center - (min + max) / 2, seconds);
    }

    (Vector2 Min, Vector2 Max) Edges(RectTransform first, RectTransform last) =>
        (View.owner.ToLocal(first.owner.ToWorld(first.Area.Min)), View.owner.ToLocal(last.owner.ToWorld(last.Area.Max)));

    void Slide(Vector2 way, float seconds)
    {
        Stop();
        if (!horizontal)
            way.X = 0;
        if (!vertical)
            way.Y = 0;
        way += Overshoot(way);
        if (seconds <= 0)
        {
            content.anchoredPosition += way;
            Sync();
            return;
        }
        slideFrom = content.anchoredPosition;
        slideTo = content.anchoredPosition + way;
        slideTime = 0;
        slideSeconds = seconds;
    }

    /// The way that <see cref="Turn"/> scrolls.
    internal Vector2 PageSize => View.Size * 0.8f;

    /// Scrolls by a page, up, down or sideways.
    internal void Turn(Vector2 way)
    {
        Stop();
        wheelWay = -way * PageSize / WheelWay * new Vector2(horizontal ? 1 : 0, vertical ? 1 : 0);
    }

    /// Stops all movement.
    public void Stop()
    {
        speed = wheelWay = default;
        slideTime = slideSeconds = 0;
    }

    /// The content's rectangle in the space of the window.
    Area Content
    {
        get
        {
            var (area, scale) = (content.Area, content.owner.localScale);
            return new(content.Place + area.Min * scale, area.Size * scale);
        }
    }

    float Normalized(int axis)
    {
        var (inner, outer) = (Content, View.Area);
        var hidden = inner.Size[axis] - outer.Size[axis];
        return hidden <= 0.01f ? axis : Math.Clamp((outer.Min[axis] - inner.Min[axis]) / hidden, 0, 1);
    }

    void SetNormalized(int axis, float share)
    {
        var (inner, outer) = (Content, View.Area);
        var hidden = inner.Size[axis] - outer.Size[axis];
        if (hidden <= 0.01f)
            return;
        var place = content.anchoredPosition;
        place[axis] += outer.Min[axis] - hidden * share - inner.Min[axis];
        content.anchoredPosition = place;
    }

    /// The way back to the nearest allowed position after a movement; zero while the content covers the window.
    Vector2 Overshoot(Vector2 movement)
    {
        var (inner, outer) = (Content, View.Area);
        Vector2 back = default;
        for (var axis = 0; axis < 2; axis++)
        {
            var (from, size) = (inner.Min[axis] + movement[axis], inner.Size[axis]);
            var free = outer.Size[axis] - size;
            // The position of content that fits follows from its pivot.
            if (free >= 0)
                back[axis] = outer.Min[axis] + free * content.pivot[axis] - from;
            else if (from > outer.Min[axis])
                back[axis] = outer.Min[axis] - from;
            else if (from + size < outer.Max[axis])
                back[axis] = outer.Max[axis] - from - size;
        }
        return new(horizontal ? back.X : 0, vertical ? back.Y : 0);
    }

    protected override void OnEnable()
    {
        if (horizontalScrollbar != null)
            horizontalScrollbar.onValueChanged.Add(OnBars);
        if (verticalScrollbar != null)
            verticalScrollbar.onValueChanged.Add(OnBars);
        content.SizeChanged += Sync;
        View.SizeChanged += Sync;
    }

    protected override void OnDisable()
    {
        horizontalScrollbar?.onValueChanged.Remove(OnBars);
        verticalScrollbar?.onValueChanged.Remove(OnBars);
        content.SizeChanged -= Sync;
        View.SizeChanged -= Sync;
        dragging = false;
        Stop();
    }

    void OnBars(float value)
    {
        // The bars also change when the view updates them.
        if (watching)
            return;
        Stop();
        if (horizontalScrollbar is { } across && horizontal)
            SetNormalized(0, across.value);
        if (verticalScrollbar is { } up && vertical)
            SetNormalized(1, up.value);
        Sync();
    }

    /// Updates bars and listeners to the position and size of the content.
    void Sync()
    {
        if (!content.IsAlive())
            return;
        watching = true;
        Show(horizontalScrollbar, 0, horizontal);
        Show(verticalScrollbar, 1, vertical);
        watching = false;
        var position = normalizedPosition;
        if (position == told)
            return;
        told = position;
        onValueChanged.Invoke(position);
    }

    void Show(Scrollbar? bar, int axis, bool moves)
    {
        if (!bar.IsAlive())
            return;
        float inner = Content.Size[axis],
            outer = View.Size[axis];
        bar.owner.Active = moves && inner > outer + 0.01f;
        bar.size = outer / Math.Max(1, inner);
        bar.value = Normalized(axis);
    }

    public void OnBeforeDrag(PointerEvent e) => Stop();

    public void OnBeginDrag(PointerEvent e)
    {
        // A row inside a list leaves vertical drags to the list, and all drags if everything in it is visible.
        var way = Vector2.Abs(e.position - e.pressPosition);
        var axis = way.X > way.Y ? 0 : 1;
        var moves = (axis == 0 ? horizontal : vertical) && Content.Size[axis] > View.Size[axis] + 0.01f;
        if (!moves && Pointer.Above<IBeginDrag>(owner.Parent) is { } outer)
        {
            e.dragged = outer;
            return;
        }
        dragging = true;
        // Without the movement before the drag began, so that the content does not jump.
        dragStart = View.ScreenToLocal(e.position - e.delta);
        contentStart = content.anchoredPosition;
    }

    public void OnDrag(PointerEvent e)
    {
        if (!dragging)
            return;
        var way = View.ScreenToLocal(e.position) - dragStart;
        if (!horizontal)
            way.X = 0;
        if (!vertical)
            way.Y = 0;
        var movement = contentStart + way - content.anchoredPosition;
        var back = Overshoot(movement);
        var place = content.anchoredPosition + movement + back;
        for (var axis = 0; axis < 2; axis++)
            place[axis] -= Give(back[axis], View.Size[axis]);
        if (Clock.UnscaledStep > 0)
            speed = Vector2.Lerp(speed, (place - content.anchoredPosition) / Clock.UnscaledStep, Math.Min(1, Clock.UnscaledStep * 20));
        content.anchoredPosition = place;
        Sync();
    }

    /// The content follows less and less the further it is pulled beyond its end.
    static float Give(float beyond, float size) =>
        size <= 0 ? 0 : (1 - 1 / (Math.Abs(beyond) * 0.55f / size + 1)) * size * Math.Sign(beyond);

    public void OnEndDrag(PointerEvent e)
    {
        dragging = false;
    }

    public void OnScroll(PointerEvent e)
    {
        slideTime = 0;
        slideSeconds = 0;
        speed = default;
        // A plain wheel moves a list that only goes sideways, too.
        wheelWay +=
            vertical ? new(horizontal ? -e.scroll.X : 0, -e.scroll.Y)
            : horizontal ? new(e.scroll.Y + e.scroll.X, 0)
            : default(Vector2);
    }

    protected override void OnFrame()
    {
        var step = Clock.UnscaledStep;
        if (dragging)
        {
            // If the pointer rests before the release, the content does not continue.
            speed *= MathF.Exp(-step * 8);
            return;
        }
        var before = content.anchoredPosition;
        if (slideTime < slideSeconds)
        {
            slideTime += step;
            var share = Math.Min(1, slideTime / slideSeconds);
            content.anchoredPosition = Vector2.Lerp(slideFrom, slideTo, share * share * (3 - 2 * share));
        }
        else
        {
            var movement = speed * step;
            if (wheelWay != default)
            {
                var share = 1 - MathF.Exp(-step * WheelRate);
                var way = wheelWay * WheelWay * share;
                movement += way + Overshoot(way);
                wheelWay *= 1 - share;
                if (wheelWay.LengthSquared() < 1e-5f)
                    wheelWay = default;
            }
            var back = Overshoot(movement);
            if (back != default)
            {
                speed *= MathF.Exp(-step * SpringRate);
                movement += back.LengthSquared() > 0.05f ? back * (1 - MathF.Exp(-step * SpringRate)) : back;
            }
            speed *= MathF.Pow(Deceleration, step);
            if (speed.LengthSquared() < SlowestSpeed * SlowestSpeed)
                speed = default;
            if (movement != default)
                content.anchoredPosition += movement;
        }
        if (content.anchoredPosition != before)
            Sync();
    }
}
