using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public static partial class Skin
{
    /// A window onto something longer, up and down or to the sides. The content grows with what <paramref name="order"/> places in it.
    public static SceneObject Scroll(RectTransform rect, bool sideways, LayoutGroup order, out ScrollView view)
    {
        var content = sideways
            ? new RectTransform
            {
                anchorMin = new(0, 0),
                anchorMax = new(0, 1),
                pivot = new(0, 0.5f),
                sizeDelta = default,
            }
            : new RectTransform
            {
                anchorMin = new(0, 1),
                anchorMax = new(1, 1),
                pivot = new(0.5f, 1),
                sizeDelta = default,
            };
        view = new()
        {
            content = content,
            horizontal = sideways,
            vertical = !sideways,
        };
        var size = new SizeFitter
        {
            horizontalFit = sideways ? FitMode.PreferredSize : FitMode.Unconstrained,
            verticalFit = sideways ? FitMode.Unconstrained : FitMode.PreferredSize,
        };
        var list = new SceneObject("Scroll", rect, new Image { color = Color.Clear }, new RectMask(), view)
        {
            new SceneObject("Content", content, order, size),
        };
        ScrollIndicator.AddTo(list, view);
        return list;
    }
}

/// Belongs on the content of a list, which then is never shorter than its window: so a few things can lie in the middle.
public sealed class FillsWindow : Component, ILayoutElement
{
    public Vector2 MinSize => owner.Parent!.rect!.Size;
    public Vector2 PreferredSize => new(-1);
    public Vector2 FlexibleSize => new(-1);
    public int LayoutPriority => 1;

    protected override void OnStart() => owner.Parent!.rect!.SizeChanged += owner.rect!.MarkLayout;

    protected override void OnDestroy() => owner.Parent?.rect?.SizeChanged -= owner.rect!.MarkLayout;
}

/// Fills its parent, and grows with it where a window is higher than the picture for which its content was drawn.
public sealed class GrowsInHighWindows(float drawnFor, float most = 1.4f) : Component
{
    /// Off keeps everything in sight that lies side by side.
    public bool isOn = true;

    protected override void OnStart()
    {
        owner.Parent!.rect!.SizeChanged += Fit;
        Fit();
    }

    protected override void OnDestroy() => owner.Parent?.rect?.SizeChanged -= Fit;

    void Fit()
    {
        var room = owner.Parent!.rect!.Size;
        var size = isOn ? Math.Clamp(room.Y / drawnFor, 1, most) : 1;
        owner.localScale = new(size);
        owner.rect!.sizeDelta = room * (1 / size - 1);
    }
}
