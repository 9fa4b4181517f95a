/*
 * Sets the size of its own rectangle, axis by axis, to the minimum or preferred size that the
 * layout reports, while a changed mode or enabling only marks the layout as outdated.
 */
namespace Tarnwick.Engine;

public enum FitMode
{
    Unconstrained,
    MinSize,
    PreferredSize,
}

/// Makes a rectangle as large as its content.
public sealed class SizeFitter : Component, ILayoutSelfController
{
    public FitMode horizontalFit
    {
        get;
        set => Set(ref field, value);
    }
    public FitMode verticalFit
    {
        get;
        set => Set(ref field, value);
    }

    public void SetLayoutHorizontal() => Fit(0, horizontalFit);

    public void SetLayoutVertical() => Fit(1, verticalFit);

    void Fit(int axis, FitMode mode)
    {
        var rect = owner.rect!;
        if (mode != FitMode.Unconstrained)
            rect.SetSize(axis, mode == FitMode.MinSize ? Layout.MinSize(rect, axis) : Layout.PreferredSize(rect, axis));
    }

    void Set(ref FitMode field, FitMode value)
    {
        field = value;
        // A mode may be set before there is an owner; OnEnable then does the marking.
        if (HasOwner)
            owner.rect!.MarkLayout();
    }

    protected override void OnEnable() => owner.rect!.MarkLayout();
}
