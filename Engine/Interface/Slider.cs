/*
 * Turns a horizontal pointer position or arrow input into a value between two limits, and shows it
 * through the X anchors of fill and handle. The pointer goes through normalizedValue and arrows
 * through value, but both end in Set, which limits, rounds, stores, redraws and then notifies if
 * told to. Changing a limit or wholeNumbers sends the current value through Set again, so that can
 * notify listeners as well.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// Selects a value within a range by dragging a handle.
public class Slider : Control, IDrag, IDragAtOnce
{
    float current;

    /// Grows with the value: its anchors change, its offsets stay.
    public RectTransform? fillRect;

    public RectTransform? handleRect;

    public readonly Listeners<float> onValueChanged = new();

    public Slider() => isSoft = false;

    public float minValue
    {
        get;
        set
        {
            field = value;
            Set(current, true);
            // The share depends on the limits too, so this redraws even when Set returned early
            // because the value stayed the same.
            Show();
        }
    }
    public float maxValue
    {
        get;
        set
        {
            field = value;
            Set(current, true);
            Show();
        }
    } = 1;
    public bool wholeNumbers
    {
        get;
        set
        {
            field = value;
            Set(current, true);
        }
    }

    public float value
    {
        get => current;
        set => Set(value, true);
    }

    public float normalizedValue
    {
        // Equal limits would divide by zero. With limits of 10 and 30, a value of 15 gives 0.25.
        get => maxValue == minValue ? 0 : (current - minValue) / (maxValue - minValue);
        set => this.value = minValue + (maxValue - minValue) * value;
    }

    public void SetWithoutNotify(float value) => Set(value, false);

    void Set(float wanted, bool tell)
    {
        // While the slider is being set up, the minimum may be larger than the maximum.
        wanted = Math.Min(Math.Max(wanted, minValue), Math.Max(minValue, maxValue));
        if (wholeNumbers)
            wanted = MathF.Round(wanted);
        if (wanted == current)
            return;
        current = wanted;
        Show();
        if (tell)
            onValueChanged.Invoke(current);
    }

    void Show()
    {
        var share = normalizedValue;
        if (fillRect is { } fill)
            fill.anchorMax = fill.anchorMax with { X = share };
        // Both anchors get the same X, so the handle moves without being stretched.
        if (handleRect is { } handle)
            (handle.anchorMin, handle.anchorMax) = (handle.anchorMin with { X = share }, handle.anchorMax with { X = share });
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Show();
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        OnDrag(e);
    }

    public void OnDrag(PointerEvent e)
    {
        if (!IsInteractable)
            return;
        // The handle moves within its parent, which is usually a little shorter than the control.
        var way = handleRect?.owner.Parent?.rect ?? owner.rect!;
        normalizedValue = Math.Clamp((way.ScreenToLocal(e.position).X - way.Area.Min.X) / Math.Max(1e-3f, way.Size.X), 0, 1);
    }

    public override bool OnArrow(Vector2 direction)
    {
        if (direction.X == 0)
            return false;
        // A twentieth of a small whole-number range would be rounded away: for 0 to 5 it is 0.25,
        // and the value would never move.
        value += direction.X * (wholeNumbers ? 1 : (maxValue - minValue) / 20);
        return true;
    }
}
