using System.Numerics;

namespace Tarnwick.Engine;

/// Follows a value that may change at any moment, smoothly and without overshooting. <c>velocity</c> belongs to the caller and is kept
/// between frames.
public static class Smooth
{
    /// <paramref name="time"/> is about how long it takes to reach the target.
    public static float Follow(float value, float target, ref float velocity, float time, float seconds)
    {
        if (seconds <= 0)
            return value;
        if (time <= 0)
        {
            velocity = 0;
            return target;
        }
        var pull = 2 / time;
        var distance = value - target;
        var fading = MathF.Exp(-pull * seconds);
        var push = (velocity + pull * distance) * seconds;
        velocity = (velocity - pull * push) * fading;
        var next = target + (distance + push) * fading;
        if (distance == 0 || distance > 0 == next > target)
            return next;
        velocity = 0;
        return target;
    }

    /// In game time.
    public static float Follow(float value, float target, ref float velocity, float time) =>
        Follow(value, target, ref velocity, time, Clock.Step);

    public static Vector2 Follow(Vector2 value, Vector2 target, ref Vector2 velocity, float time) =>
        new(Follow(value.X, target.X, ref velocity.X, time), Follow(value.Y, target.Y, ref velocity.Y, time));

    public static Vector3 Follow(Vector3 value, Vector3 target, ref Vector3 velocity, float time) =>
        new(
            Follow(value.X, target.X, ref velocity.X, time),
            Follow(value.Y, target.Y, ref velocity.Y, time),
            Follow(value.Z, target.Z, ref velocity.Z, time)
        );
}
