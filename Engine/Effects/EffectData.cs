using System.Numerics;

namespace Tarnwick.Engine;

/// A recipe of light, sparks and things that fly about. Its quads follow from the time alone, so it can be played from any moment and at
/// any speed.
/// Lengths are points, y points down and angles turn clockwise as in the recipes; what is drawn is turned round at the end.
public sealed class EffectData
{
    public string name = "";

    /// Where it belongs: target, launcher, target_team, launcher_team, world or screen.
    public string at = "target";
    public string mood = "steel";

    /// How a status shows it: OneShot, Permanent, DuringTurn or OnImmuneDamage.
    public string mode = "OneShot";

    /// The bone that carries layers on "Bone". What flies or is stretched starts from there.
    public string bone = "";
    public float duration;

    /// When the result of the skill shows; the end of the effect when it is below 0.
    public float effectFx = -1;

    /// The part that repeats while a status lasts. Before it the effect appears, after it it disappears.
    public float[]? loop;
    public EffectFlight? fly;

    /// The effect is stretched from launcher to target; this is its length as drawn.
    public float ray;

    /// Several of the kind, one after the other, out of a circle.
    public int copies = 1;
    public float every;
    public float spread;

    /// Played where this one arrives.
    public string? then;

    /// Moves and colours the unit itself.
    public EffectKey[]? unit;
    public EffectLayer[] layers = [];

    /// When the unit turns into another one, and back.
    public float[] changes = [];

    /// How the unit stands meanwhile, for pictures of the effect.
    public string? pose;

    public float LoopStart => loop?[0] ?? duration;
    public float LoopEnd => loop?[1] ?? duration;
}

/// Travel from the launcher to the target: stays there for a moment (hit) and may return (back). Height is that of the arc.
public sealed class EffectFlight
{
    public float time;
    public float height;
    public float hit;
    public float back;
    public float? backHeight;
    public bool turn;
    public bool toLauncher;

    /// Where it is after some seconds, y down.
    public Vector2 Place(Vector2 from, Vector2 to, float seconds)
    {
        if (toLauncher)
            (from, to) = (to, from);
        var home = seconds - time - hit;
        var returns = back > 0 && home > 0;
        var u = Math.Clamp(returns ? 1 - home / back : seconds / time, 0, 1);
        return Vector2.Lerp(from, to, u) - new Vector2(0, 4 * u * (1 - u) * (returns ? backHeight ?? height : height));
    }
}

/// What a key names is reached at its time; what it leaves out moves on between the keys that name it.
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

/// A sprite (it has keys, and shows from the first to the last) or an emitter (it has a count or a rate).
public sealed class EffectLayer
{
    public string art = "";
    public string on = "MiddleFront";
    public string tint = "#FFFFFF";
    public float x;
    public float y;
    public float r;
    public float s = 1;

    /// Adds its light; lies flat on the ground; is drawn as rim, body and core in the colours of the mood.
    public bool glow,
        lie,
        bands;
    public EffectKey[]? keys;

    /// Half width, half height, seconds, start: circles the unit, before and behind it.
    public float[]? orbit;

    /// So many between start and end, or so many a second, born in a box round x, y.
    public int count;
    public float rate;
    public float start;
    public float end;
    public float w;
    public float h;

    /// From, to.
    public float[] life = [0.5f],
        speed = [0],
        angle = [0],
        turn = [0],
        spin = [0];

    /// Over life.
    public float[] size = [1],
        fade = [1, 1, 0];

    /// Over life; or one of them for each.
    public string[] colours = [],
        any = [];
    public float gravity;
    public float drag;

    /// Points where it flies.
    public bool along;

    /// Emitters with the same seed fly together.
    public int? seed;
}

/// The colours of an element and the little thing that flies about.
public sealed record EffectMood(string core, string light, string body, string edge, string bit);
