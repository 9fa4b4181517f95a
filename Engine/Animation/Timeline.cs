namespace Tarnwick.Engine;

/// A cutscene: calls at given times and tracks that run beside them. <c>new Timeline(4) { calls = [(0.5f, PlaySound), (2, ShowGauge)],
/// tracks = [Track.Alpha(curtain, …)] }</c>
public sealed class Timeline(float length) : Component
{
    int next;

    public (float Time, Action Call)[] calls
    {
        get;
        set => field = [.. value.OrderBy(c => c.Time)];
    } = [];

    /// Called with the time. <see cref="Track"/> makes the usual ones.
    public Action<float>[] tracks = [];

    public float Length { get; } = length;

    /// Raised at the end only, not after <see cref="Stop"/> or when the object is destroyed.
    public event Action? Stopped;

    public float Time { get; private set; }

    public bool IsPlaying { get; private set; }

    /// From the start.
    public void Play()
    {
        Time = 0;
        next = 0;
        IsPlaying = true;
        Show();
    }

    public void Pause() => IsPlaying = false;

    /// Continues after a pause.
    public void Resume() => IsPlaying = Time < Length || next < calls.Length;

    public void Stop()
    {
        Time = 0;
        next = 0;
        IsPlaying = false;
    }

    protected override void OnAnimate()
    {
        if (!IsPlaying)
            return;
        var to = Math.Min(Length, Time + Clock.Step);
        while (next < calls.Length && calls[next].Time <= to)
        {
            var (time, call) = calls[next++];
            Time = time;
            var expected = next;
            Call(call);
            // The call has paused or restarted the timeline.
            if (!IsPlaying || next != expected)
                return;
        }
        Time = to;
        Show();
        if (Time < Length)
            return;
        IsPlaying = false;
        Call(Stopped);
    }

    void Show()
    {
        foreach (var track in tracks)
            track(Time);
    }

    void Call(Action? operation)
    {
        try
        {
            operation?.Invoke();
        }
        catch (Exception error)
        {
            Log.Error(this, error);
        }
    }
}
