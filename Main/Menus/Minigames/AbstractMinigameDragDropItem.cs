using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;
using Shape = Tarnwick.Engine.Shape;

namespace Tarnwick.Main.Menus.Minigames;

/// An object that can be dragged, within the limits of its action.
public abstract class AbstractMinigameDragDropItem : AbstractMinigameItem, IBeginDrag, IDrag, IEndDrag, IDragAtOnce
{
    /// Goes back to its start after its action, so that it can be given again.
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

    /// Only the first dragged object can trigger an action. Others follow their pointers without effect.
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
