/*
 * Turns presses, drags and arrow input into a scroll position from 0 to 1, and shows position and
 * visible share through the handle's anchors. All input ends in the value setter, which clamps,
 * redraws with Show and then notifies; a change of size redraws without notifying. A press stores
 * in grip how far into the handle it landed, and OnDrag subtracts that, so OnPointerDown has to
 * come first.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// Shows which part of a long content is visible, and scrolls it.
public class Scrollbar : Control, IBeginDrag, IDrag, IDragAtOnce
{
    float grip;

    public RectTransform? handleRect;
    public bool isVertical = true;
    public readonly Listeners<float> onValueChanged = new();

    public Scrollbar() => isSoft = false;

    /// 0 is the left or lower end, 1 the right or upper one.
    public float value
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (value == field)
                return;
            field = value;
            Show();
            onValueChanged.Invoke(field);
        }
    }

    /// The visible share.
    public float size
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (value == field)
                return;
            field = value;
            Show();
        }
    } = 1;

    // A shorter handle would be hard to press.
    float Length => Math.Max(size, 0.08f);

    void Show()
    {
        if (handleRect is not { } handle)
            return;
        Vector2 from = handle.anchorMin,
            to = handle.anchorMax;
        var axis = isVertical ? 1 : 0;
        // Only 1 - Length is left to travel: with a size of 0.25 and a value of 0.5, the handle
        // spans 0.375 to 0.625.
        from[axis] = value * (1 - Length);
        to[axis] = from[axis] + Length;
        (handle.anchorMin, handle.anchorMax) = (from, to);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Show();
    }

    float Along(PointerEvent e)
    {
        var way = handleRect?.owner.Parent?.rect ?? owner.rect!;
        var axis = isVertical ? 1 : 0;
        // May lie outside 0 to 1 when the pointer leaves the way; the value setter limits the
        // outcome.
        return (way.ScreenToLocal(e.position)[axis] - way.Area.Min[axis]) / Math.Max(1e-3f, way.Size[axis]);
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        grip = Along(e) - value * (1 - Length);
        // A press beside the handle moves its middle there.
        if (grip >= 0 && grip <= Length)
            return;
        grip = Length / 2;
        OnDrag(e);
    }

    public void OnBeginDrag(PointerEvent e) { }

    public void OnDrag(PointerEvent e)
    {
        // A handle of Length 1 has no travel, and the division would be by zero.
        if (IsInteractable && Length < 1)
            value = (Along(e) - grip) / (1 - Length);
    }

    public override bool OnArrow(Vector2 direction)
    {
        var way = isVertical ? direction.Y : direction.X;
        if (way == 0)
            return false;
        value += way * 0.1f;
        return true;
    }
}
