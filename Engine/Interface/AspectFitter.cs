using System.Numerics;

namespace Tarnwick.Engine;

public enum AspectMode
{
    WidthControlsHeight,
    HeightControlsWidth,
    FitInParent,
    EnvelopeParent,
}

/// Keeps the aspect ratio of a rectangle.
public sealed class AspectFitter : Component, ILayoutSelfController
{
    float ratio = 1;
    AspectMode rule;

    /// Width divided by height.
    public float aspectRatio
    {
        get => ratio;
        set => Set(ref ratio, Math.Max(0.001f, value));
    }

    public AspectMode aspectMode
    {
        get => rule;
        set => Set(ref rule, value);
    }

    public void SetLayoutHorizontal()
    {
        var rect = owner.rect!;
        if (rule == AspectMode.HeightControlsWidth)
            rect.SetSize(0, rect.Size.Y * ratio);
        if (rule is not (AspectMode.FitInParent or AspectMode.EnvelopeParent))
            return;
        // Stretched anchors tell this fitter when the parent changes.
        rect.anchorMin = Vector2.Zero;
        rect.anchorMax = Vector2.One;
        rect.anchoredPosition = Vector2.Zero;
        var room = owner.Parent?.rect?.Size ?? default;
        var widthDecides = room.X < room.Y * ratio == (rule == AspectMode.FitInParent);
        rect.sizeDelta = (widthDecides ? new(room.X, room.X / ratio) : new Vector2(room.Y * ratio, room.Y)) - room;
    }

    public void SetLayoutVertical()
    {
        var rect = owner.rect!;
        if (rule == AspectMode.WidthControlsHeight)
            rect.SetSize(1, rect.Size.X / ratio);
    }

    void Set<T>(ref T field, T value)
    {
        field = value;
        if (HasOwner)
            owner.rect!.MarkLayout();
    }

    protected override void OnEnable() => owner.rect!.MarkLayout();
}
