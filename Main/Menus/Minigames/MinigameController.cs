using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Minigames;

/// Knows the dragged object and what lies below it, and checks whether that completes one of the current actions.
public sealed class MinigameController : Component
{
    readonly List<MinigameDropTarget> overDropTargetList = [];
    AbstractMinigameDragDropItem? grabObject;

    public void AddObjectOver(MinigameDropTarget target)
    {
        if (!overDropTargetList.Contains(target))
            overDropTargetList.Add(target);
    }

    public void RemoveObjectOver(MinigameDropTarget target) => overDropTargetList.Remove(target);

    /// An object that vanished while it was dragged does not block the next one.
    public bool CanGrabObject => grabObject is not { IsActiveAndEnabled: true };

    public void GrabObject(AbstractMinigameDragDropItem item) => grabObject = item;

    /// Called at the end of a drag. An object dropped in the wrong place goes back.
    public void DropObject()
    {
        ObjectDropOutOfBox();
        var held = grabObject;
        grabObject = null;
        if (held.IsAlive())
            held.ResetPos();
    }

    public void TargetIsTriggered(MinigameDropTarget target)
    {
        if (grabObject is { } held)
            Try(a => a.actionType == MinigameInteractionType.DragDrop && Is(held, a.dragObject) && Is(target, a.targetObject), held);
    }

    void ObjectDropOutOfBox()
    {
        if (grabObject is { } held)
            Try(
                a =>
                    a.actionType == MinigameInteractionType.DropOutOfBox
                    && Is(held, a.dragObject)
                    && World.Find(a.targetObject)?.Get<MinigameDropTarget>() is { } box
                    && !overDropTargetList.Contains(box),
                held
            );
    }

    public void TapIsTriggered(MinigameTapTarget target) =>
        Try(a => a.actionType == MinigameInteractionType.Tap && Is(target, a.tapObject), target);

    static bool Is(Component thing, string name) => thing.owner.name == name;

    /// Actions are ignored while a result is being played.
    void Try(Predicate<MinigameAction> fits, AbstractMinigameItem item)
    {
        if (MinigameManager.instance is not { ResultIsLaunch: false } runner)
            return;
        foreach (var node in runner.GetMinigameActionSequences())
        {
            if (node.SequenceIsValidated() || node.minigameAction is not { } action || !fits(action))
                continue;
            item.Validation();
            if (item == grabObject)
                grabObject = null;
            runner.LaunchResult(action);
            return;
        }
    }

    /// Keys cannot drag, so Enter or the space bar does the next step.
    protected override void OnFrame()
    {
        var isPressed = Input.WasPressed(Key.Enter) || Input.WasPressed(Key.Space);
        if (!isPressed || grabObject != null || Canvas.At(Screen.Size / 2) != null)
            return;
        var next = MinigameManager.instance?.GetMinigameActionSequences().Find(n => !n.SequenceIsValidated() && n.minigameAction != null);
        if (next?.minigameAction is not { } action)
            return;
        var name = action.actionType == MinigameInteractionType.Tap ? action.tapObject : action.dragObject;
        if (World.Find(name)?.Get<AbstractMinigameItem>() is not { } item)
            return;
        if (action.actionType == MinigameInteractionType.DragDrop && World.Find(action.targetObject) is { } target)
            item.owner.position = target.position;
        Try(a => a == action, item);
    }

    /// The pointer may have been released while the window had no focus.
    protected override void OnFocus(bool focused)
    {
        if (focused && grabObject != null)
            DropObject();
    }
}
