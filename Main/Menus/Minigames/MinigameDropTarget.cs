using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Minigames;

/// A place into which objects are dropped, or out of which they are dragged.
public sealed class MinigameDropTarget : Component, IDrop, IPointerEnter, IPointerExit
{
    static MinigameController? Controller => MinigameManager.instance?.minigameController;

    public void OnDrop(PointerEvent e) => Controller?.TargetIsTriggered(this);

    public void OnPointerEnter(PointerEvent e) => Controller?.AddObjectOver(this);

    public void OnPointerExit(PointerEvent e) => Controller?.RemoveObjectOver(this);
}
