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
    FitMode width;
    FitMode height;

    public FitMode horizontalFit
    {
        get => width;
        set => Set(ref width, value);
    }
    public FitMode verticalFit
    {
        get => height;
        set => Set(ref height, value);
    }

    public void SetLayoutHorizontal() => Fit(0, width);

    public void SetLayoutVertical() => Fit(1, height);

    void Fit(int axis, FitMode mode)
    {
        var rect = owner.rect!;
        if (mode != FitMode.Unconstrained)
            rect.SetSize(axis, mode == FitMode.MinSize ? Layout.MinSize(rect, axis) : Layout.PreferredSize(rect, axis));
    }

    void Set(ref FitMode field, FitMode value)
    {
        field = value;
        if (HasOwner)
            owner.rect!.MarkLayout();
    }

    protected override void OnEnable() => owner.rect!.MarkLayout();
}
