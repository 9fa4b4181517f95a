/*
 * Derives one side of a rectangle from the other, or both from the parent's size. Width to height
 * waits for the vertical pass; the other modes run in the horizontal one.
 */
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
    /// Width divided by height.
    public float aspectRatio
    {
        get;
        set => Set(ref field, Math.Max(0.001f, value));
    } = 1;

    public AspectMode aspectMode
    {
        get;
        set => Set(ref field, value);
    }

    public void SetLayoutHorizontal()
    {
        var rect = owner.rect!;
        if (aspectMode == AspectMode.HeightControlsWidth)
            rect.SetSize(0, rect.Size.Y * aspectRatio);
        if (aspectMode is not (AspectMode.FitInParent or AspectMode.EnvelopeParent))
            return;
        // Stretched anchors tell this fitter when the parent changes.
        rect.anchorMin = Vector2.Zero;
        rect.anchorMax = Vector2.One;
        rect.anchoredPosition = Vector2.Zero;
        var room = owner.Parent?.rect?.Size ?? default;
        // In a room of 400 by 300 with ratio 2, 400 < 600 holds, so fitting takes the width and
        // gives 400 by 200; enveloping takes the height and gives 600 by 300.
        var widthDecides = room.X < room.Y * aspectRatio == (aspectMode == AspectMode.FitInParent);
        // Between stretched anchors the size is the parent's plus sizeDelta, so the room is
        // subtracted.
        rect.sizeDelta = (widthDecides ? new(room.X, room.X / aspectRatio) : new Vector2(room.Y * aspectRatio, room.Y)) - room;
    }

    public void SetLayoutVertical()
    {
        var rect = owner.rect!;
        if (aspectMode == AspectMode.WidthControlsHeight)
            rect.SetSize(1, rect.Size.X / aspectRatio);
    }

    /// <summary>
    /// Without an owner there is no rectangle to mark; OnEnable marks it later.
    /// </summary>
    void Set<T>(ref T field, T value)
    {
        field = value;
        if (HasOwner)
            owner.rect!.MarkLayout();
    }

    protected override void OnEnable() => owner.rect!.MarkLayout();
}
