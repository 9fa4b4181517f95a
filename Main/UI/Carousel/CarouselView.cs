using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Shows one page of several. A swipe leads to the next one; otherwise it turns pages by itself.
/// Call <see cref="Reset"/> after changing the pages, and then choose the one to show.
public sealed class CarouselView : Component, IBeginDrag, IDrag, IEndDrag
{
    public required CarouselContainer container;
    public CarouselPoints? points;

    /// A drag over this share of the width turns the page.
    public float swipeThrustHold = 0.1f;

    /// Seconds until the next page comes by itself; 0 for never.
    public float autoSwap = 4;
    public float speed = 0.2f;

    public event Action? OnIndexChange;
    public event Action? OnMoveEnded;

    bool dragged;
    bool moving;
    float pressPos;
    float size;
    float lerpTimer;
    float autoTimer;
    float currentSpeed;
    float startPos;
    float endPos;
    float pos;

    /// The position without the drag.
    float lastPos;
    Curve? endingMovementCurve;
    int itemCount;
    int currentId;

    public int CurrentId => currentId;

    /// The scroll position in pages.
    public float Position => container.inversed ? -pos : pos;

    int ComputedEndPos => container.inversed ? -currentId : currentId;

    float PointerPosition => Input.Pointer[(int)container.axis];

    protected override void OnCreate() => currentSpeed = speed;

    /// The end of a drag is not told to hidden objects.
    protected override void OnDisable() => dragged = false;

    public void Reset()
    {
        dragged = moving = false;
        autoTimer = autoSwap;
        container.Reset();
        if (container.Count != itemCount)
        {
            itemCount = container.Count;
            points?.Reset(itemCount, GoToSmooth);
        }
        GoTo(Math.Clamp(currentId, 0, Math.Max(0, itemCount - 1)));
    }

    public void GoTo(int page)
    {
        currentId = page;
        lerpTimer = 0;
        endPos = pos = lastPos = startPos = ComputedEndPos;
        container.ShowFrom(pos);
        Tell();
        currentSpeed = speed;
    }

    public void GoToSmooth(int page)
    {
        moving = true;
        currentId = page;
        lerpTimer = 0;
        (startPos, endPos) = (pos, ComputedEndPos);
        Tell();
    }

    /// Moves with another speed. The curve is added to the position, for example to overshoot. Drags are ignored meanwhile.
    public void GoToSmoothWithEnding(int page, Curve curve, float pace)
    {
        GoToSmooth(page);
        (currentSpeed, endingMovementCurve) = (pace, curve);
    }

    void Tell()
    {
        points?.SetSelected(currentId);
        OnIndexChange?.Invoke();
    }

    public void OnBeginDrag(PointerEvent e)
    {
        if (endingMovementCurve != null)
            return;
        pressPos = e.pressPosition[(int)container.axis];
        size = container.GetScreenSize()[(int)container.axis];
        dragged = moving = true;
        lerpTimer = 0;
    }

    /// <see cref="Follow"/> reads the pointer in each frame.
    public void OnDrag(PointerEvent e) { }

    public void OnEndDrag(PointerEvent e) => dragged = false;

    protected override void OnFrame()
    {
        if (itemCount < 2)
            return;
        if (moving)
            Move();
        else if (autoSwap > 0 && (autoTimer -= Clock.Step) <= 0)
            GoToSmooth((currentId + 1) % itemCount);
    }

    void Move()
    {
        lerpTimer += Clock.Step;
        var time = lerpTimer * currentSpeed;
        var share = Math.Clamp(time, 0, 1);
        // Without a curve it slows down towards the end.
        pos = lastPos =
            endingMovementCurve != null
                ? startPos + share * (endPos - startPos) + endingMovementCurve.At(time)
                : lastPos + share * (endPos - lastPos);
        if (dragged)
            Follow();
        container.ShowFrom(pos);
        if (endingMovementCurve != null ? time < endingMovementCurve.Length : pos != endPos || dragged)
            return;
        pos = lastPos = endPos;
        container.ShowFrom(pos);
        moving = false;
        autoTimer = autoSwap;
        endingMovementCurve = null;
        currentSpeed = speed;
        OnMoveEnded?.Invoke();
    }

    void Follow()
    {
        var way = (PointerPosition - pressPos) / size;
        pos -= way;
        if (MathF.Abs(way) <= swipeThrustHold)
            return;
        // The movement continues from the dragged position.
        dragged = false;
        lastPos = pos;
        lerpTimer = 0;
        currentId = Math.Clamp(currentId + (way > 0 == container.inversed ? 1 : -1), 0, itemCount - 1);
        endPos = ComputedEndPos;
        Tell();
    }
}
