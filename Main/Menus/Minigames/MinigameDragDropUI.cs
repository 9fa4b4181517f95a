using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Minigames;

/// A draggable object on a canvas.
public sealed class MinigameDragDropUI : AbstractMinigameDragDropItem, INeedsRect
{
    CanvasGroup Group => owner.Get<CanvasGroup>() ?? owner.Add(new CanvasGroup());

    /// The dragged object lets pointer events through to what lies below it.
    public override void OnBeginDrag(PointerEvent e)
    {
        Group.blocksRaycasts = false;
        base.OnBeginDrag(e);
    }

    public override void OnDrag(PointerEvent e)
    {
        owner.rect!.anchoredPosition += e.delta / owner.GetAbove<Canvas>()!.Root.ScaleFactor;
        base.OnDrag(e);
    }

    public override void OnEndDrag(PointerEvent e)
    {
        base.OnEndDrag(e);
        Group.blocksRaycasts = true;
    }
}
