using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Minigames;

/// Knows the dragged object and what lies below it, and checks whether that completes one of the current actions.
public sealed class MinigameController : Component
{
    static readonly Key[] arrows = [Key.Left, Key.Right, Key.Up, Key.Down];

    readonly List<MinigameDropTarget> overDropTargetList = [];
    readonly HashSet<AbstractMinigameItem> known = [];
    SceneObject? choices;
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

    protected override void OnEnable() => Focus.Searching += FindChoices;

    protected override void OnDisable() => Focus.Searching -= FindChoices;

    /// An arrow begins to choose between the objects.
    void FindChoices()
    {
        if (choices == null && !Array.Exists(arrows, Input.WasPressed))
            return;
        if (choices == null)
            owner.Add(choices = new("Choices", new Canvas()));
        foreach (var item in World.All<AbstractMinigameItem>())
            if (item is AbstractMinigameDragDropItem or MinigameTapTarget && known.Add(item))
                choices.Add(
                    new SceneObject(
                        "Choice",
                        new RectTransform { anchorMin = default, anchorMax = default },
                        new MinigameChoice(this, item)
                    )
                );
    }

    public void Forget(AbstractMinigameItem item) => known.Remove(item);

    /// Who chooses nothing does the next step with Enter or the space bar, so that the youngest can help.
    protected override void OnFrame()
    {
        var isPressed = Input.WasPressed(Key.Enter) || Input.WasPressed(Key.Space);
        if (isPressed && !Focus.IsVisible && Canvas.At(Screen.Size / 2) == null)
            Do(static _ => true);
    }

    /// Keys cannot drag, so the object goes where it is wanted. One that nobody wants now only hops.
    public void Use(AbstractMinigameItem item)
    {
        if (!Do(a => Is(item, NameOf(a))))
            item.Get<Rooms.Toy>()?.OnPointerDown(new());
    }

    static string NameOf(MinigameAction action) => action.actionType == MinigameInteractionType.Tap ? action.tapObject : action.dragObject;

    bool Do(Predicate<MinigameAction> fits)
    {
        if (grabObject != null)
            return false;
        var next = MinigameManager
            .instance?.GetMinigameActionSequences()
            .Find(n => !n.SequenceIsValidated() && n.minigameAction is { } possible && fits(possible));
        if (next?.minigameAction is not { } action || World.Find(NameOf(action))?.Get<AbstractMinigameItem>() is not { } item)
            return false;
        if (action.actionType == MinigameInteractionType.DragDrop && World.Find(action.targetObject) is { } target)
            item.owner.position = target.position;
        Try(a => a == action, item);
        return true;
    }

    /// The pointer may have been released while the window had no focus.
    protected override void OnFocus(bool focused)
    {
        if (focused && grabObject != null)
            DropObject();
    }
}
