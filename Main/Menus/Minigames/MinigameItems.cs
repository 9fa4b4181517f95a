using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;
using Shape = Tarnwick.Engine.Shape;

namespace Tarnwick.Main.Menus.Minigames;

/// A thing of a room with which something is to be done.
public abstract class AbstractMinigameItem : Component
{
    /// What becomes of it when that was done.
    public bool itemDisapearOnValidation,
        hitboxDisapearOnValidation;

    protected static MinigameController? Controller =>
        MinigameManager.instance is { } runner && runner.IsAlive() ? runner.minigameController : null;

    public virtual void Validation()
    {
        if (itemDisapearOnValidation)
            owner.SetActive(false);
    }
}

/// Something that can be carried about, within the limits of what is to be done with it.
public abstract class AbstractMinigameDragDropItem : AbstractMinigameItem, IBeginDrag, IDrag, IEndDrag, IDragAtOnce
{
    public bool itemResetPositionOnValidation;

    MinigameInteractionConstraintType movementContrainst;
    Shape? targetCollider2D;

    protected Vector3 startPos { get; private set; }

    protected override void OnCreate() => startPos = owner.position;

    public void SetConstraint(MinigameAction action)
    {
        movementContrainst = action.constraintType;
        if (movementContrainst == MinigameInteractionConstraintType.LockInBox)
            targetCollider2D = World.Find(action.boxObject)?.GetBelow<Shape>();
    }

    /// Only one thing is held at a time. Another one follows its finger too, but nothing comes of it.
    public virtual void OnBeginDrag(PointerEvent e)
    {
        if (Controller is { CanGrabObject: true } controller)
            controller.GrabObject(this);
    }

    public virtual void OnDrag(PointerEvent e)
    {
        var place = owner.position;
        owner.position = movementContrainst switch
        {
            MinigameInteractionConstraintType.LockYMovement => place with { Y = startPos.Y },
            MinigameInteractionConstraintType.LockXMovement => place with { X = startPos.X },
            MinigameInteractionConstraintType.LockInBox when targetCollider2D.IsAlive() => new(
                targetCollider2D.ClosestPoint(new(place.X, place.Y)),
                place.Z
            ),
            _ => place,
        };
    }

    public virtual void OnEndDrag(PointerEvent e) => Controller?.DropObject();

    public void ResetPos() => owner.position = startPos;

    public override void Validation()
    {
        base.Validation();
        if (itemResetPositionOnValidation)
            ResetPos();
    }
}

/// A thing that stands in the world.
public sealed class MinigameDragDropSprite : AbstractMinigameDragDropItem
{
    /// What is held lies before everything else.
    const int lifted = 10;

    Shape? touchArea;
    Renderer[] renderers = [];
    bool isWaitingToValidation;

    protected override void OnCreate()
    {
        base.OnCreate();
        touchArea = owner.GetBelow<Shape>();
        renderers = [.. owner.GetAllBelow<Renderer>(inactive: true)];
    }

    /// What lies below the held thing gets to know the finger.
    public override void OnBeginDrag(PointerEvent e)
    {
        if (owner.GetBelow<BoneFollower>() is { } follower)
            follower.Enabled = false;
        SetTouchable(false);
        Lift(lifted);
        base.OnBeginDrag(e);
    }

    public override void OnDrag(PointerEvent e)
    {
        owner.position = new(e.ToWorld(e.position) - (touchArea?.offset ?? default), startPos.Z);
        base.OnDrag(e);
    }

    public override void OnEndDrag(PointerEvent e)
    {
        Lift(-lifted);
        base.OnEndDrag(e);
        if (!isWaitingToValidation)
            SetTouchable(true);
        isWaitingToValidation = false;
    }

    void Lift(int by)
    {
        foreach (var renderer in renderers)
            renderer.sortingOrder += by;
    }

    void SetTouchable(bool value)
    {
        if (touchArea != null)
            touchArea.Enabled = value;
    }

    public override void Validation()
    {
        base.Validation();
        if (!hitboxDisapearOnValidation)
            return;
        SetTouchable(false);
        isWaitingToValidation = true;
    }
}

/// A place where something can be dropped, or out of which it can be taken.
public sealed class MinigameDropTarget : Component, IDrop, IPointerEnter, IPointerExit
{
    static MinigameController? Controller => MinigameManager.instance?.minigameController;

    public void OnDrop(PointerEvent e) => Controller?.TargetIsTriggered(this);

    public void OnPointerEnter(PointerEvent e) => Controller?.AddObjectOver(this);

    public void OnPointerExit(PointerEvent e) => Controller?.RemoveObjectOver(this);
}

/// Something to tap.
public sealed class MinigameTapTarget : AbstractMinigameItem, IPointerClick
{
    public void OnPointerClick(PointerEvent e) => Controller?.TapIsTriggered(this);

    public override void Validation()
    {
        base.Validation();
        if (hitboxDisapearOnValidation && owner.GetBelow<Shape>() is { } touchArea)
            touchArea.Enabled = false;
    }
}
