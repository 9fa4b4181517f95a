/// A value that changes over time, in steps or in straight lines. An empty value begins a line.
sealed class Curve
{
    readonly List<(double Time, double Value, bool Slides)> points = [];

    public void Add(double time, double? value)
    {
        if (value is { } v && points.Count > 0 && points[^1].Time == time)
            points.RemoveAt(points.Count - 1);
        points.Add((time, value ?? points[^1].Value, value == null));
    }

    public double At(double time)
    {
        int i = points.FindLastIndex(p => p.Time <= time + 1e-6);
        var (start, value, slides) = points[Math.Max(i, 0)];
        if (!slides || i + 1 == points.Count)
            return value;
        return value + (points[i + 1].Value - value) * (time - start) / (points[i + 1].Time - start);
    }
}
