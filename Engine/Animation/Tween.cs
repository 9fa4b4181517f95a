using System.Numerics;

namespace Tarnwick.Engine;

/// Moves a number from one value to another: <c>new Tween(this, 0, 1, 0.3f, v => group.alpha = v) { ease = Ease.OutSine }</c>.
public sealed class Tween(Component owner, float from, float to, float seconds, Action<float>? update) : Motion(owner)
{
    public Func<float, float> ease = Ease.Linear;

    /// How often it runs. Less than 0 repeats it for ever.
    public int loops = 1;

    /// Every second run goes backwards.
    public bool backAndForth;

    double time;
    Action? undo;

    protected override float Advance(float step)
    {
        time += step;
        var runs = seconds > 0 ? time / seconds : double.PositiveInfinity;
        if (loops < 0 && seconds > 0 || runs < loops)
        {
            Show((float)(runs % 1), (long)runs);
            return -1;
        }
        Finish();
        return (float)(time - seconds * Math.Max(1, loops));
    }

    protected override void Finish() => Show(1, Math.Max(1, loops) - 1);

    void Show(float share, long run)
    {
        if (backAndForth && run % 2 == 1)
            share = 1 - share;
        var eased = ease(share);
        Call(update, eased == 1 ? to : from + (to - from) * eased);
    }

    protected override void Stopped() => Call(undo);

    /// Lets an object hop to a point in the world, in one or more arcs.
    public static Tween Jump(Component owner, SceneObject what, Vector2 to, float height, int jumps, float seconds)
    {
        var start = what.position;
        return new(owner, 0, 1, seconds, share =>
        {
            var arc = share * jumps % 1;
            var flat = Vector2.Lerp(new(start.X, start.Y), to, share);
            what.position = new(flat.X, flat.Y + 4 * height * arc * (1 - arc), start.Z);
        }) { subject = what };
    }

    /// Shakes an object to and fro, <paramref name="swings"/> times a second. It ends in its original place, also when killed. Other
    /// motions of the object continue.
    public static Tween Shake(Component owner, SceneObject what, Vector2 strength, float swings, float seconds)
    {
        var offset = Vector2.Zero;
        // Whole swings only, or the last one would be cut off.
        var count = MathF.Max(1, MathF.Round(swings * seconds));
        void Move(Vector2 next)
        {
            var by = next - offset;
            what.localPosition += new Vector3(by, 0);
            offset = next;
        }
        return new(owner, 0, 1, seconds, share => Move(share >= 1 ? Vector2.Zero : strength * MathF.Sin(share * count * MathF.PI)))
        {
            subject = what,
            undo = () => Move(Vector2.Zero),
        };
    }
}
