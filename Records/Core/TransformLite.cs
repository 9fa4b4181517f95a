using System.Numerics;

namespace Tarnwick.Records.Core;

/// Position, rotation and scale, as data.
public sealed class TransformLite
{
    public Vector3 position;
    public Vector3 rotation;
    public Vector3 scale = Vector3.One;
}
