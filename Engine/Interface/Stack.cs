namespace Tarnwick.Engine;

/// Children one after another. Those with layout sizes (texts, groups, layout elements) are resized, all others keep their size.
public abstract class Stack(int along) : LayoutGroup
{
    public float spacing
    {
        get;
        set => Set(ref field, value);
    }

    /// Children are as thick as the group.
    public bool stretchAcross
    {
        get;
        set => Set(ref field, value);
    }

    /// Children share the free space along the group evenly, even if they do not ask for it.
    public bool stretchAlong
    {
        get;
        set => Set(ref field, value);
    }

    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        Measure(0);
    }

    public override void CalculateLayoutInputVertical() => Measure(1);

    public override void SetLayoutHorizontal() => Arrange(0);

    public override void SetLayoutVertical() => Arrange(1);

    bool Stretches(int axis) => axis == along ? stretchAlong : stretchAcross;

    (float Min, float Preferred, float Flexible) Wishes(RectTransform child, int axis)
    {
        var share = Layout.FlexibleSize(child, axis);
        if (Stretches(axis))
            share = Math.Max(1, share);
        else if (KeepsSize(child, axis))
            return (child.Size[axis], child.Size[axis], 0);
        return (Layout.MinSize(child, axis), Layout.PreferredSize(child, axis), share);
    }

    static bool KeepsSize(RectTransform child, int axis) => Layout.Has<ILayoutSelfController>(child.owner) || !Layout.HasSize(child, axis);

    void Measure(int axis)
    {
        float min = 0,
            preferred = 0,
            flexible = 0;
        foreach (var child in children)
        {
            var (least, wanted, share) = Wishes(child, axis);
            if (axis == along)
            {
                min += least + spacing;
                preferred += wanted + spacing;
                flexible += share;
            }
            else
            {
                min = Math.Max(min, least);
                preferred = Math.Max(preferred, wanted);
                flexible = Math.Max(flexible, share);
            }
        }
        if (axis == along && children.Count > 0)
        {
            min -= spacing;
            preferred -= spacing;
        }
        // Only the group's own free space is stretched, not that of its parent.
        SetSizes(axis, min + padding.Sum(axis), preferred + padding.Sum(axis), Stretches(axis) ? 0 : flexible);
    }

    void Arrange(int axis)
    {
        var room = Rect.Size[axis] - padding.Sum(axis);
        if (axis != along)
        {
            foreach (var child in children)
            {
                var (least, wanted, share) = Wishes(child, axis);
                var length =
                    KeepsSize(child, axis) && !stretchAcross ? wanted : Math.Clamp(room, least, Math.Max(least, share > 0 ? room : wanted));
                SetChild(child, axis, StartOffset(axis, length), length);
            }
            return;
        }
        float min = -spacing,
            preferred = -spacing,
            flexible = 0;
        foreach (var child in children)
        {
            var (least, wanted, share) = Wishes(child, axis);
            min += least + spacing;
            preferred += wanted + spacing;
            flexible += share;
        }
        // Between their minimum and preferred sizes all children are scaled alike; space beyond that goes to the flexible ones.
        var growth = preferred > min ? Math.Clamp((room - min) / (preferred - min), 0, 1) : 1;
        var surplus = flexible > 0 ? Math.Max(0, room - preferred) / flexible : 0;
        var at = surplus > 0 ? padding.Start(axis) : StartOffset(axis, Math.Min(Math.Max(room, min), preferred));
        foreach (var child in children)
        {
            var (least, wanted, share) = Wishes(child, axis);
            var length = least + (wanted - least) * growth + share * surplus;
            SetChild(child, axis, at, length);
            at += length + spacing;
        }
    }
}
