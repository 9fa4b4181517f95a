namespace Tarnwick.Engine;

/// A point of a <see cref="Curve"/> with the slopes at which the curve comes in and goes out.
public readonly record struct CurveKey(float Time, float Value, float In, float Out);

/// A number that changes over time, drawn through keys. Before the first key and after the last one it stays as it is there.
public sealed class Curve
{
    readonly CurveKey[] keys;

    public Curve(params ReadOnlySpan<CurveKey> keys)
    {
        this.keys = [.. keys];
        Array.Sort(this.keys, static (a, b) => a.Time.CompareTo(b.Time));
    }

    /// A smooth curve through points. It never overshoots them, so a bar that ends at 1 stays within 1.
    public Curve(params ReadOnlySpan<(float Time, float Value)> points)
        : this(Soften(points)) { }

    /// The time of the last key.
    public float Length => keys.Length > 0 ? keys[^1].Time : 0;

    public float At(float time)
    {
        if (keys.Length == 0)
            return 0;
        if (time <= keys[0].Time)
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        var next = 1;
        while (keys[next].Time <= time)
            next++;
        ref readonly var a = ref keys[next - 1];
        ref readonly var b = ref keys[next];
        // An infinite slope is a step.
        if (!float.IsFinite(a.Out) || !float.IsFinite(b.In))
            return a.Value;
        var span = b.Time - a.Time;
        var x = (time - a.Time) / span;
        float x2 = x * x,
            x3 = x2 * x;
        return (2 * x3 - 3 * x2 + 1) * a.Value + (x3 - 2 * x2 + x) * span * a.Out + (3 * x2 - 2 * x3) * b.Value + (x3 - x2) * span * b.In;
    }

    static CurveKey[] Soften(ReadOnlySpan<(float Time, float Value)> points)
    {
        var keys = new CurveKey[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var slope = 0f;
            if (i > 0 && i + 1 < points.Length)
            {
                float before = Slope(points[i - 1], points[i]),
                    after = Slope(points[i], points[i + 1]);
                // The harmonic mean keeps the curve between its neighbours; at a turning point the slope is 0.
                if (before * after > 0)
                    slope = 2 * before * after / (before + after);
            }
            keys[i] = new(points[i].Time, points[i].Value, slope, slope);
        }
        return keys;
    }

    static float Slope((float Time, float Value) from, (float Time, float Value) to) =>
        to.Time == from.Time ? 0 : (to.Value - from.Value) / (to.Time - from.Time);
}
