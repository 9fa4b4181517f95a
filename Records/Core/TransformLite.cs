using System.Numerics;

namespace Tarnwick.Records.Core;

/// A place in data: where, how turned, how large.
public sealed class TransformLite
{
    public Vector3 position,
        rotation,
        scale = Vector3.One;
}
