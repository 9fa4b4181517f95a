/*
 * Turns the sparse keys of a recipe into one track for each property, so that a key only
 * influences what it names. EffectTracks builds the tracks once, with colours already resolved
 * against the mood, and At then reads any moment without changing anything. Keys must be in
 * ascending time, as nothing here sorts them.
 */
namespace Tarnwick.Engine;

/// One animated property, prepared for fast reading.
sealed class EffectTrack<T>(float[] times, T[] values, string?[] eases, float first, T otherwise, Func<T, T, float, T> mix)
{
    public static EffectTrack<T> Of(EffectKey[] keys, Func<EffectKey, (bool Named, T Value)> of, T otherwise, Func<T, T, float, T> mix)
    {
        // Keeps just the keys that name this property, but the time of the very first key is
        // passed on as the start of the movement.
        var named = keys.Where(k => of(k).Named).ToArray();
        return new(
            [.. named.Select(k => k.t)],
            [.. named.Select(k => of(k).Value)],
            [.. named.Select(k => k.ease)],
            keys.Length > 0 ? keys[0].t : 0,
            otherwise,
            mix
        );
    }

    public T At(float time)
    {
        if (times.Length == 0)
            return otherwise;
        var next = 0;
        // Finds the first key after the time. A key counts as reached at its exact time, and of
        // several at one time the last wins.
        while (next < times.Length && times[next] <= time)
            next++;
        var from = next == 0 ? otherwise : values[next - 1];
        if (next == times.Length)
            return from;
        // Before its first named key a property moves from its usual value, starting at the first
        // key of all. If x is named only at 1 with 10 and the keys begin at 0, "line" gives 2.5 at
        // 0.25. After the last key the value stays.
        var start = next == 0 ? first : times[next - 1];
        return mix(from, values[next], Ease(eases[next], Math.Clamp((time - start) / (times[next] - start), 0, 1)));
    }

    /// <summary>
    /// The ease belongs to the key being approached. "jump" holds the old value until At passes the
    /// key, "back" overshoots (0.5 gives about 1.09), and a missing or unknown name starts and ends
    /// gently.
    /// </summary>
    static float Ease(string? kind, float u) =>
        kind switch
        {
            "line" => u,
            "jump" => 0,
            "in" => u * u,
            "out" => 1 - (1 - u) * (1 - u),
            "back" => 1 + 2.7f * MathF.Pow(u - 1, 3) + 1.7f * MathF.Pow(u - 1, 2),
            _ => u * u * (3 - 2 * u),
        };
}

/// The animated properties of a sprite, or of a unit that an effect changes.
sealed class EffectTracks
{
    public readonly EffectTrack<float> x;
    public readonly EffectTrack<float> y;
    public readonly EffectTrack<float> r;
    public readonly EffectTrack<float> s;
    public readonly EffectTrack<float> sx;
    public readonly EffectTrack<float> sy;
    public readonly EffectTrack<float> a;
    public readonly EffectTrack<float> grey;
    public readonly EffectTrack<Color> tint;
    public readonly EffectTrack<Color> add;
    public readonly float start;
    public readonly float end;

    public EffectTracks(EffectKey[] keys, string usual, EffectMood mood)
    {
        EffectTrack<float> Number(Func<EffectKey, float?> of, float otherwise) =>
            EffectTrack<float>.Of(keys, k => (of(k) != null, of(k) ?? 0), otherwise, static (a, b, u) => a + (b - a) * u);
        EffectTrack<Color> Tone(Func<EffectKey, string?> of, string otherwise) =>
            EffectTrack<Color>.Of(
                keys,
                k => (of(k) != null, of(k) is { } c ? Named(c, mood) : default),
                Named(otherwise, mood),
                Color.Lerp
            );
        x = Number(k => k.x, 0);
        y = Number(k => k.y, 0);
        r = Number(k => k.r, 0);
        // Sizes and alpha rest at 1 because they are multiplied, while offsets, turn and grey rest
        // at 0.
        s = Number(k => k.s, 1);
        sx = Number(k => k.sx, 1);
        sy = Number(k => k.sy, 1);
        a = Number(k => k.a, 1);
        grey = Number(k => k.grey, 0);
        tint = Tone(k => k.tint, usual);
        add = Tone(k => k.add, "#000000");
        (start, end) = keys.Length > 0 ? (keys[0].t, keys[^1].t) : (0, 0);
    }

    /// "@core" and the like are colours of the mood; "#AARRGGBB" starts with its alpha.
    public static Color Named(string colour, EffectMood mood)
    {
        var hex = colour switch
        {
            "@core" => mood.core,
            "@light" => mood.light,
            "@body" => mood.body,
            "@edge" => mood.edge,
            _ => colour,
        };
        // Moves a leading alpha to the end: "#80FF0000" becomes "#FF000080". Other lengths pass
        // unchanged.
        return Color.Hex(hex.Length == 9 ? "#" + hex[3..] + hex[1..3] : hex);
    }
}

/// How an effect changes a unit at a moment: an offset in points (y up), a rotation, a size, and its colour: first greyed, then tinted,
/// then brightened.
public readonly record struct EffectLook(
    float X,
    float Y,
    float Turn,
    float ScaleX,
    float ScaleY,
    float Alpha,
    Color Tint,
    Color Add,
    float Grey
)
{
    /// <summary>
    /// Leaves a unit as it is: no offset, full size and alpha, a white tint and no added light.
    /// </summary>
    public static readonly EffectLook None = new(0, 0, 0, 1, 1, 1, Color.White, Color.Black, 0);
}
