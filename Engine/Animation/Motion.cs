namespace Tarnwick.Engine;

/// Something that runs over time for a component and ends with it: a <see cref="Tween"/>, a <see cref="Sequence"/> or a
/// <see cref="Flight"/>. It starts by itself, continues while its object is inactive, and can be awaited in a routine.
public abstract class Motion : IPending
{
    static readonly List<Motion> all = [];

    protected readonly Component owner;
    readonly long born = Clock.FrameCount;

    /// Also runs while the game is paused.
    public bool unscaled;

    public bool paused;

    /// Called at the end, not after <see cref="Kill"/>.
    public Action? completed;

    /// Called when the motion was killed before its end.
    public Action? killed;

    /// What is moved. When it is destroyed, the motion ends without calling <see cref="completed"/> or <see cref="killed"/>.
    internal SceneObject? subject;

    /// A sequence advances the motion.
    internal bool isPart;

    protected Motion(Component owner)
    {
        this.owner = owner;
        all.Add(this);
    }

    public bool IsDone { get; private set; }

    /// Ends the motion at its current state.
    public void Kill()
    {
        if (IsDone)
            return;
        IsDone = true;
        Stopped();
        Call(killed);
    }

    /// Jumps to the end.
    public void Complete()
    {
        if (IsDone)
            return;
        Finish();
        Done();
    }

    /// Advances the motion. Returns the time left after its end, or less than 0 while it continues.
    internal float Run(float seconds)
    {
        if (IsDone)
            return seconds;
        var left = Advance(seconds);
        if (left >= 0)
            Done();
        return left;
    }

    void Done()
    {
        if (IsDone)
            return;
        IsDone = true;
        Call(completed);
    }

    protected abstract float Advance(float seconds);

    /// Sets everything to its final state.
    protected abstract void Finish();

    protected virtual void Stopped() { }

    protected void Call(Action? operation)
    {
        try
        {
            operation?.Invoke();
        }
        catch (Exception error)
        {
            Log.Error(owner, error);
        }
    }

    protected void Call(Action<float>? operation, float value)
    {
        try
        {
            operation?.Invoke(value);
        }
        catch (Exception error)
        {
            Log.Error(owner, error);
        }
    }

    internal static void Step()
    {
        var count = all.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var motion = all[i];
            if (motion.IsDone || motion.isPart)
                continue;
            if (!motion.owner.IsAlive() || motion.subject is { IsGone: true })
            {
                motion.IsDone = true;
                continue;
            }
            // A motion that started within this frame shows its first moment now.
            if (!motion.paused)
                motion.Run(
                    motion.born == Clock.FrameCount ? 0
                    : motion.unscaled ? Clock.UnscaledStep
                    : Clock.Step
                );
            if (!motion.IsDone)
                all[kept++] = motion;
        }
        all.RemoveRange(kept, count - kept);
    }

    internal static void Reset() => all.Clear();
}
