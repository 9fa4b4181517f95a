namespace Tarnwick.Engine;

/// Functions from 0 to 1 for the progress of a motion. A <see cref="Curve"/> serves as well: <c>ease = curve.At</c>.
public static class Ease
{
    const float Back = 1.70158f;

    public static float Linear(float x) => x;

    public static float InSine(float x) => 1 - MathF.Cos(x * MathF.PI / 2);

    public static float OutSine(float x) => MathF.Sin(x * MathF.PI / 2);

    public static float InOutSine(float x) => (1 - MathF.Cos(x * MathF.PI)) / 2;

    public static float InCubic(float x) => x * x * x;

    public static float OutCubic(float x) => 1 - InCubic(1 - x);

    public static float OutExpo(float x) => x >= 1 ? 1 : 1 - MathF.Pow(2, -10 * x);

    /// Moves back a little before it starts.
    public static float InBack(float x) => x * x * ((Back + 1) * x - Back);

    /// Overshoots a little and comes back, for things that pop up.
    public static float OutBack(float x) => 1 - InBack(1 - x);
}
