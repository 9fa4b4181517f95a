using System.Numerics;

namespace Tarnwick.Engine;

/// The position of an object. The world is flat: x and y are the place, and z is the depth (small z is in front).
public sealed partial class SceneObject
{
    Vector3 local;
    Matrix3x2 world = Matrix3x2.Identity;
    float worldDepth;
    bool moved = true;

    /// Increases when the object's place in the world has changed since <see cref="World"/> was last read.
    public int PlaceVersion { get; private set; }

    public Vector3 localPosition
    {
        get
        {
            if (rect != null)
                local = new(rect.Place, local.Z);
            return local;
        }
        set
        {
            if (localPosition == value)
                return;
            if (rect != null)
                rect.anchoredPosition += new Vector2(value.X - local.X, value.Y - local.Y);
            local = value;
            MarkMoved();
        }
    }

    /// Degrees, counter-clockwise.
    public float localRotation
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkMoved();
        }
    }

    /// A negative x mirrors the object and everything below it.
    public Vector2 localScale
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            MarkMoved();
        }
    } = Vector2.One;

    public Vector3 position
    {
        get
        {
            var matrix = World;
            return new(matrix.M31, matrix.M32, worldDepth);
        }
        set
        {
            if (Parent == null)
            {
                localPosition = value;
                return;
            }
            var flat = Parent.ToLocal(new Vector2(value.X, value.Y));
            localPosition = new(flat, value.Z - Parent.position.Z);
        }
    }

    /// World rotation in degrees, 0 to 360.
    public float Rotation
    {
        get
        {
            var sum = 0f;
            for (var o = this; o != null; o = o.Parent)
                sum = o.localRotation + (o.localScale.X * o.localScale.Y < 0 ? -sum : sum);
            return ((sum % 360) + 360) % 360;
        }
        set => localRotation = value - (Parent?.Rotation ?? 0);
    }

    public Vector2 LossyScale => Parent == null ? localScale : localScale * Parent.LossyScale;

    /// Transforms from the object's own space to the world.
    public Matrix3x2 World
    {
        get
        {
            if (!moved)
                return world;
            if (rect != null)
                local = new(rect.Place, local.Z);
            var own = Matrix3x2.CreateScale(localScale);
            if (localRotation != 0)
                own *= Matrix3x2.CreateRotation(localRotation * (MathF.PI / 180));
            own.M31 = local.X;
            own.M32 = local.Y;
            if (rect is { gesture.IsIdentity: false })
                own = rect.gesture * own;
            world = Parent == null ? own : own * Parent.World;
            worldDepth = local.Z + (Parent?.Depth ?? 0);
            moved = false;
            return world;
        }
    }

    /// World z.
    public float Depth
    {
        get
        {
            _ = World;
            return worldDepth;
        }
    }

    public Vector2 ToWorld(Vector2 point) => Vector2.Transform(point, World);

    public Vector2 ToLocal(Vector2 worldPoint) =>
        Matrix3x2.Invert(World, out var back) ? Vector2.Transform(worldPoint, back) : Vector2.Zero;

    internal void MarkMoved()
    {
        // If the place is stale already, everything below it is stale too.
        if (moved)
            return;
        moved = true;
        PlaceVersion++;
        foreach (var child in children)
            child.MarkMoved();
    }
}
