/*
 * A circle around the local origin: containment compares squared lengths, which saves a root, and
 * the bounds enclose its surrounding square.
 */
using System.Numerics;

namespace Tarnwick.Engine;

public sealed class CircleShape : Shape
{
    public float radius = 0.5f;

    public override Area Bounds => Around([new(-radius, -radius), new(radius, -radius), new(radius, radius), new(-radius, radius)]);

    protected override bool ContainsLocal(Vector2 point) => point.LengthSquared() <= radius * radius;

    protected override Vector2 ClosestLocal(Vector2 point) => Vector2.Normalize(point) * radius;
}
