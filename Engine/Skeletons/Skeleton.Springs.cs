using System.Numerics;

namespace Tarnwick.Engine;

/// Parts that lag behind: the tip of each spring bone is pulled towards its place in the pose, with some drag.
public sealed partial class Skeleton
{
    const float Step = 1 / 120f;

    /// A larger movement within one frame is a jump to another place, which must not swing the parts.
    const float Jump = 300;

    Swing[] swings = [];
    float swinging;
    Vector2 motion;
    Vector2 lastPlace;
    bool isPlaced;

    struct Swing
    {
        public Vector2 tip;
        public Vector2 speed;
        public bool runs;
    }

    /// Resets the swinging parts to the pose.
    public void Calm()
    {
        for (var i = 0; i < swings.Length; i++)
            swings[i].runs = false;
        isPlaced = false;
        motion = default;
    }

    /// How far the figure has moved since the last frame, in its own space.
    Vector2 Motion(Matrix3x2 place)
    {
        var now = place.Translation;
        var moved = isPlaced ? now - lastPlace : default;
        (lastPlace, isPlaced) = (now, true);
        place.Translation = default;
        if (moved == default || !Matrix3x2.Invert(place, out var back))
            return default;
        var own = Vector2.Transform(moved, back);
        return own.Length() > Jump ? default : own;
    }

    void SwingAll()
    {
        var steps = Math.Min((int)(swinging / Step), 30);
        swinging = steps == 30 ? 0 : swinging - steps * Step;
        var drift = steps > 0 ? motion / steps : default;
        if (steps > 0)
            motion = default;
        for (var i = 0; i < swings.Length; i++)
        {
            var spring = Data.springs[i];
            ref var swing = ref swings[i];
            var wanted = Vector2.Transform(spring.tip, bones[spring.bone]);
            if (!swing.runs)
                swing = new() { tip = wanted, runs = true };
            for (var s = 0; s < steps; s++)
            {
                swing.speed += ((wanted - swing.tip) * spring.stiffness - swing.speed * spring.drag) * Step;
                swing.tip += swing.speed * Step - drift;
            }
            var hinge = bones[spring.bone].Translation;
            Vector2 to = wanted - hinge,
                at = swing.tip - hinge;
            var angle = MathF.Atan2(to.X * at.Y - to.Y * at.X, Vector2.Dot(to, at)) * (180 / MathF.PI);
            if (MathF.Abs(angle) > spring.limit)
            {
                angle = Math.Clamp(angle, -spring.limit, spring.limit);
                swing.tip = hinge + Vector2.Transform(to, Matrix3x2.CreateRotation(angle * (MathF.PI / 180)));
                swing.speed *= 0.5f;
            }
            TurnBelow(spring.bone, Matrix3x2.CreateRotation(angle * (MathF.PI / 180), hinge));
        }
    }

    void TurnBelow(int bone, Matrix3x2 turn)
    {
        bones[bone] *= turn;
        for (var i = bone + 1; i < bones.Length; i++)
            if (Data.bones[i].parent >= bone && Data.bones[i].parent is var parent)
                bones[i] = IsBelow(parent, bone) ? bones[i] * turn : bones[i];

        bool IsBelow(int at, int top)
        {
            while (at > top)
                at = Data.bones[at].parent;
            return at == top;
        }
    }
}
