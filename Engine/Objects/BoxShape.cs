using System.Numerics;

namespace Tarnwick.Engine;

public sealed class BoxShape : Shape
{
    /// Mirrored figures may have a negative width; only the absolute value counts.
    public Vector2 size = Vector2.One;

    Vector2 Half => Vector2.Abs(size) / 2;

    public override Area Bounds => Around([-Half, new(Half.X, -Half.Y), Half, new(-Half.X, Half.Y)]);

    protected override bool ContainsLocal(Vector2 point) => Math.Abs(point.X) <= Half.X && Math.Abs(point.Y) <= Half.Y;

    protected override Vector2 ClosestLocal(Vector2 point) => Vector2.Clamp(point, -Half, Half);
}
