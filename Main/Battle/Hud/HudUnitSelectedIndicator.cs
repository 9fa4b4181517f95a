using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// The arrow above or below the acting unit. It moves smoothly from one to the next.
public sealed class HudUnitSelectedIndicator(bool isBelow = false) : Component
{
    const float scale = 0.0075f;
    const float swing = 0.09f;
    const float aboveMark = 0.62f;

    /// In seconds.
    const float moveDuration = 0.5f;

    /// The distance to the target, in world units, at which the movement ends.
    const float endPositionTreshold = 0.01f;

    /// Set if the skill can be used on the acting unit itself. The target icon is then in the arrow's place, and the arrow above it.
    public bool isMarked;

    Unit? target;
    Vector3 movementVelocity;
    bool justActivated = true;
    bool visible;
    bool moving;

    public SceneObject Build() =>
        new("Selector", this)
        {
            new SceneObject("Arrow", new PieceInWorld("turn-arrow")) { localScale = new(scale, isBelow ? -scale : scale) },
        };

    protected override void OnStart() => owner.Children[0].Active = visible;

    public void SetVisible(bool value)
    {
        if (value == visible)
            return;
        visible = justActivated = value;
        owner.Children[0].Active = value;
    }

    public void MoveTo(Unit unit)
    {
        (target, moving) = (unit, true);
        if (!justActivated)
            return;
        justActivated = false;
        MoveToFinalPosition();
    }

    public void MoveToFinalPosition()
    {
        if (Anchor is { } place)
            owner.position = place;
        (movementVelocity, moving) = (default, false);
    }

    Vector3? Anchor =>
        target.IsAlive() && target.currentUnitVisual is { } figure
            ? (isBelow ? figure.bottomIndicatorPosition : figure.topIndicatorPosition).position
            : null;

    protected override void OnAfterAnimation()
    {
        if (!visible || Anchor is not { } place)
            return;
        if (moving)
        {
            owner.position = Smooth.Follow(owner.position, place, ref movementVelocity, moveDuration);
            if (Vector3.Distance(owner.position, place) < endPositionTreshold)
                MoveToFinalPosition();
        }
        else
            owner.position = place;
        var away = (isMarked ? aboveMark : 0) + swing * MathF.Abs(MathF.Sin((float)Clock.Now * 4));
        owner.Children[0].localPosition = new(0, isBelow ? -away : away, 0);
    }
}

/// A sprite of the interface in the world.
public sealed class PieceInWorld(string piece) : SpriteRenderer
{
    protected override void OnEnable()
    {
        if (sprite == null)
            Pieces.Get(piece, owner, found => sprite = found);
    }
}
