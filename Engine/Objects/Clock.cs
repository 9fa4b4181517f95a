namespace Tarnwick.Engine;

/// The clocks of the program, all in seconds since its start. Only <see cref="World.Frame"/> advances them, so a test can skip an hour.
public static class Clock
{
    /// Longer frames (a dragged window, a debugger) count as this much, so that nothing jumps. Only <see cref="Real"/> has the full time.
    const float LongestFrame = 0.25f;

    /// The speed of game time; 0 pauses the game.
    public static float Scale { get; set; } = 1;

    public static double Now { get; private set; }
    public static float Step { get; private set; }

    public static double UnscaledNow { get; private set; }
    public static float UnscaledStep { get; private set; }

    /// Real time, including the time in which the machine was asleep.
    public static double Real { get; private set; }

    public const float FixedStep = 0.02f;

    /// Unscaled time, rounded down to fixed steps.
    public static double FixedNow => Math.Floor(UnscaledNow / FixedStep) * FixedStep;

    public static long FrameCount { get; private set; }

    /// <param name="isGameStill">whether only real time passes</param>
    internal static void Advance(float seconds, bool isGameStill = false)
    {
        FrameCount++;
        Real += seconds;
        UnscaledStep = Math.Min(seconds, LongestFrame);
        Step = isGameStill ? 0 : UnscaledStep * Scale;
        UnscaledNow += UnscaledStep;
        Now += Step;
    }

    internal static void Reset()
    {
        Scale = 1;
        Now = 0;
        Step = 0;
        UnscaledNow = 0;
        UnscaledStep = 0;
        FrameCount = 0;
        // 0 means "never" in fields that store when something last happened.
        Real = 1;
    }

    static Clock() => Reset();
}
