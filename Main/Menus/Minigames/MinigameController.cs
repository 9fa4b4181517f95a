using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Minigames;

/// Knows what the finger holds and what it is over, and whether that is one of the things that are to be done now.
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

    /// A thing that vanished in the hand holds nobody up.
    public bool CanGrabObject => grabObject is not { IsRunning: true };

    public void GrabObject(AbstractMinigameDragDropItem item) => grabObject = item;

    /// The finger lets go. What was dropped where it does not belong goes home.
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

    /// While something is being shown, nothing that is done counts.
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

    /// Nobody knows where the finger has been meanwhile.
    protected override void OnFocus(bool focused)
    {
        if (focused && grabObject != null)
            DropObject();
    }
}
