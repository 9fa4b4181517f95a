namespace Tarnwick.Engine;

/// The clocks of the program, all in seconds since its start. They only move with <see cref="World.Frame"/>, so a test can let an hour pass in a moment.
public static class Clock
{
    /// A longer frame (a dragged window, a debugger) counts as this much, so that nothing jumps. Only <see cref="Real"/> keeps the full time.
    const float LongestFrame = 0.25f;

    /// The speed of game time; 0 pauses the game.
    public static float Scale { get; set; } = 1;

    public static double Now { get; private set; }
    public static float Step { get; private set; }

    public static double UnscaledNow { get; private set; }
    public static float UnscaledStep { get; private set; }

    /// Real time, time asleep included.
    public static double Real { get; private set; }

    public const float FixedStep = 0.02f;

    /// Unscaled time in whole fixed steps.
    public static double FixedNow => Math.Floor(UnscaledNow / FixedStep) * FixedStep;

    public static long FrameCount { get; private set; }

    internal static void Advance(float seconds)
    {
        FrameCount++;
        Real += seconds;
        UnscaledStep = Math.Min(seconds, LongestFrame);
        Step = UnscaledStep * Scale;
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
        // Zero means "never" to callers that remember when they last asked.
        Real = 1;
    }

    static Clock() => Reset();
}
