using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// For the content of a list: makes it at least as long as the visible area, so that a few things can be centred.
public sealed class FillsWindow : Component, ILayoutElement
{
    public Vector2 MinSize => owner.Parent!.rect!.Size;
    public Vector2 PreferredSize => new(-1);
    public Vector2 FlexibleSize => new(-1);
    public int LayoutPriority => 1;

    protected override void OnStart() => owner.Parent!.rect!.SizeChanged += owner.rect!.MarkLayout;

    protected override void OnDestroy() => owner.Parent?.rect?.SizeChanged -= owner.rect!.MarkLayout;
}
