using Tarnwick.Engine;

namespace Tarnwick.Client;

/// Measures the frame rate over periods of time. Pauses and long loads do not count.
public sealed class Framerate : Component
{
    /// Seconds.
    public const float Range = 1;
    const float maxFrameTimeTreshold = 0.5f;

    static float time;
    static float summFPS;
    static int frames;
    static int averageCount;

    /// Raised at the end of each period.
    public static event Action? OnFPSUpdate;

    public static float FPS => frames / time;

    /// The average time of a frame, in milliseconds.
    public static float FPSTime => time / frames * 1000;

    /// Since the program has started; 0 before the first period has ended.
    public static float AverageFPS => averageCount == 0 ? 0 : summFPS / averageCount;

    protected override void OnCreate() => (time, frames) = (0, 0);

    protected override void OnFrame()
    {
        var duration = Clock.UnscaledStep;
        if (duration > 0 && duration < maxFrameTimeTreshold)
            (frames, time) = (frames + 1, time + duration);
        if (time <= Range)
            return;
        summFPS += FPS;
        averageCount++;
        OnFPSUpdate?.Invoke();
        (time, frames) = (time % Range, 0);
    }
}
