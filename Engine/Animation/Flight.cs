using System.Numerics;

namespace Tarnwick.Engine;

/// Moves an object to a point in the world at a given speed. The point may move meanwhile.
public sealed class Flight : Motion
{
    readonly SceneObject what;
    readonly float speed;
    Vector2 from;
    Vector2 to;
    float share;

    public Func<float, float> ease = Ease.Linear;

    public Flight(Component owner, SceneObject what, Vector2 to, float speed)
        : base(owner)
    {
        this.what = what;
        this.to = to;
        this.speed = speed;
        subject = what;
        from = Place;
    }

    Vector2 Place => new(what.position.X, what.position.Y);

    /// Changes the target without a jump. The speed stays the same, however often the target moves.
    public void Aim(Vector2 target)
    {
        if (target == to)
            return;
        var eased = ease(share);
        // The start is moved so that the current place lies on the way to the new target.
        if (eased < 0.999f)
            from = (Place - target * eased) / (1 - eased);
        to = target;
    }

    protected override float Advance(float seconds)
    {
        var length = Vector2.Distance(from, to) / speed;
        var left = seconds - (1 - share) * length;
        share = left >= 0 ? 1 : share + seconds / length;
        Move(Vector2.Lerp(from, to, ease(share)));
        return left >= 0 ? left : -1;
    }

    protected override void Finish() => Move(to);

    void Move(Vector2 place) => what.position = new(place, what.position.Z);
}
