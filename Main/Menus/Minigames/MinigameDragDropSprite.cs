/*
 * Moves a world object with the pointer, while the base class applies the movement limits and
 * reports grab and drop to the controller. During the drag its touch area is off and its renderers
 * are raised, and OnEndDrag undoes both unless Validation asked for the touch area to stay off.
 */
using Tarnwick.Engine;
using Shape = Tarnwick.Engine.Shape;

namespace Tarnwick.Main.Menus.Minigames;

/// A draggable object in the world.
public sealed class MinigameDragDropSprite : AbstractMinigameDragDropItem
{
    /// Draws the dragged object before everything else.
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

    /// The dragged object lets pointer events through to what lies below it.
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
        // Subtracting the offset puts the touch area, not the object's origin, under the pointer.
        // The base call must follow, as it limits this new position.
        owner.position = new(e.ToWorld(e.position) - (touchArea?.offset ?? default), startPos.Z);
        base.OnDrag(e);
    }

    public override void OnEndDrag(PointerEvent e)
    {
        Lift(-lifted);
        // May call Validation through the controller, so the flag is read only afterwards.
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
