namespace Tarnwick.Engine;

/// The usual tracks of an <see cref="AnimationClip"/>. Anything else is a lambda that takes the time.
public static class Track
{
    public static Action<float> Of(Curve curve, Action<float> set) => time => set(curve.At(time));

    /// Sets the local position.
    public static Action<float> Place(SceneObject what, Curve x, Curve y) =>
        time => what.localPosition = new(x.At(time), y.At(time), what.localPosition.Z);

    public static Action<float> Scale(SceneObject what, Curve curve) => time => what.localScale = new(curve.At(time));

    /// Degrees, counter-clockwise.
    public static Action<float> Turn(SceneObject what, Curve curve) => time => what.localRotation = curve.At(time);

    public static Action<float> Alpha(Graphic what, Curve curve) => time => what.color = what.color.WithAlpha(curve.At(time));

    /// Blends from one colour to another while the curve goes from 0 to 1.
    public static Action<float> Tint(Graphic what, Color from, Color to, Curve curve) =>
        time => what.color = Color.Lerp(from, to, curve.At(time));
}
