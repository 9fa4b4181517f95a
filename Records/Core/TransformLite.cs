using System.Numerics;

namespace Tarnwick.Records.Core;

/// A place in data: where, how turned, how large.
public sealed class TransformLite
{
    public Vector3 position;
    public Vector3 rotation;
    public Vector3 scale = Vector3.One;
}
