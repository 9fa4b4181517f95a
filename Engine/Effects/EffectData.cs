using System.Numerics;

namespace Tarnwick.Engine;

/// The recipe of an effect: light, sparks and flying things. Its quads follow from the time alone, so it can be played from any moment and
/// at any speed. Lengths are points with y down, and angles turn clockwise, as in the recipe files; drawing converts them.
public sealed class EffectData
{
    public string name = "";

    /// What it is attached to: target, launcher, target_team, launcher_team, world or screen.
    public string at = "target";
    public string mood = "steel";

    /// When a status effect shows it: OneShot, Permanent, DuringTurn or OnImmuneDamage.
    public string mode = "OneShot";

    /// The bone for layers on "Bone". Flying and stretched effects start there.
    public string bone = "";

    /// The places on launcher and target between which effects fly or are stretched. A bone replaces the first.
    public string from = "MiddleFront";
    public string to = "MiddleFront";
    public float duration;

    /// When the result of the skill is shown; below 0: at the end of the effect.
    public float effectFx = -1;

    /// The part that repeats while a status lasts. The effect appears before it and disappears after it.
    public float[]? loop;
    public EffectFlight? fly;

    /// The effect is stretched from launcher to target; this is its original length.
    public float ray;

    /// How many of it start one after the other, from places on a circle.
    public int copies = 1;
    public float every;
    public float spread;

    /// The effect that is played where this one arrives.
    public string? then;

    /// Moves and colours the unit itself.
    public EffectKey[]? unit;
    public EffectLayer[] layers = [];

    /// When the unit changes its shape, and when it changes back.
    public float[] changes = [];

    /// The figure that it then has, such as "figures/frog", and its clothes. Without one it is that of the unit in the skill's record.
    public string? figure;
    public string skin = "";

    /// The pose of the unit in pictures of the effect.
    public string? pose;

    public float LoopStart => loop?[0] ?? duration;
    public float LoopEnd => loop?[1] ?? duration;
}

/// Travel from the launcher to the target. The effect stays there for a moment (hit) and may return (back).
public sealed class EffectFlight
{
    public float time;

    /// Of the arc, in points; with <see cref="heightScaleWithDistance"/> for each 100 points of the way.
    public float height;
    public float hit;
    public float back;
    public float? backHeight;

    /// Returns as if time ran backwards.
    public bool inverse;
    public bool turn;
    public bool toLauncher;
    public bool heightScaleWithDistance;

    /// The picture is turned round for the way back.
    public bool returnChangeDirection;

    /// Also stays for a moment where it returns to.
    public bool hitAnimationActiveInReturn;

    /// Does not fly, but stays at the bone of the launcher.
    public bool followBone;

    /// The place after some seconds, with y down.
    public Vector2 Place(Vector2 from, Vector2 to, float seconds)
    {
        if (toLauncher)
            (from, to) = (to, from);
        var home = seconds - time - hit;
        var returns = back > 0 && home > 0;
        var u = Math.Clamp(returns ? 1 - home / back : seconds / time, 0, 1);
        var high = (returns ? backHeight ?? height : height) * (heightScaleWithDistance ? MathF.Abs(to.X - from.X) / 100 : 1);
        return Vector2.Lerp(from, to, u) - new Vector2(0, 4 * u * (1 - u) * high);
    }
}

/// The values that a key names are reached at its time; values that it omits are interpolated between the keys that name them.
public sealed class EffectKey
{
    public float t;
    public float? x;
    public float? y;
    public float? r;
    public float? s;
    public float? sx;
    public float? sy;
    public float? a;
    public float? grey;
    public string? tint;
    public string? add;
    public string? ease;
}

/// A sprite (with keys, visible from the first to the last) or an emitter (with a count or a rate).
public sealed class EffectLayer
{
    public string art = "";
    public string on = "MiddleFront";
    public string tint = "#FFFFFF";
    public float x;
    public float y;
    public float r;
    public float s = 1;

    /// Adds its light instead of covering what lies behind.
    public bool glow;

    /// Lies flat on the ground.
    public bool lie;

    /// Drawn as edge, body and core in the colours of the mood.
    public bool bands;

    public EffectKey[]? keys;

    /// Half width, half height, seconds, start: the layer circles the unit, in front of it and behind it.
    public float[]? orbit;

    /// The number of particles between start and end.
    public int count;

    /// Particles a second, in place of <see cref="count"/>.
    public float rate;

    public float start;
    public float end;

    /// Particles are created in a box around x, y.
    public float w;
    public float h;

    // Ranges: one value, or the lowest and the highest.
    public float[] life = [0.5f];
    public float[] speed = [0];
    public float[] angle = [0];
    public float[] turn = [0];
    public float[] spin = [0];

    // Values over the life of a particle, at equal distances.
    public float[] size = [1];
    public float[] fade = [1, 1, 0];
    public string[] colours = [];

    /// One of these colours for each particle, in place of <see cref="colours"/>.
    public string[] any = [];

    public float gravity;
    public float drag;

    /// The picture points in the direction of flight.
    public bool along;

    /// Emitters with the same seed fly alike.
    public int? seed;
}

/// The colours of an element, and the name of its small particle.
public sealed record EffectMood(string core, string light, string body, string edge, string bit);
