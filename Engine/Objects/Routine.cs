using System.Collections;

namespace Tarnwick.Engine;

/// Something that ends by itself and can be waited for in a routine.
public interface IPending
{
    bool IsDone { get; }
}

/// What a routine may wait for, beside <c>null</c> (the next frame), another routine, an <see cref="IEnumerator"/> or any <see cref="IPending"/>.
public abstract class Wait : IPending
{
    public abstract bool IsDone { get; }

    public static readonly object EndOfFrame = new();

    /// Game time: stands still while the game is paused.
    public static Wait Seconds(float seconds) => new Until(Clock.Now + seconds, false);

    public static Wait RealSeconds(float seconds) => new Until(Clock.Real + seconds, true);

    /// Asked once a frame, also while the game is paused.
    public static Wait For(Func<bool> condition) => new Condition(condition);

    sealed class Until(double time, bool real) : Wait
    {
        public override bool IsDone => (real ? Clock.Real : Clock.Now) >= time - 1e-6;
    }

    sealed class Condition(Func<bool> condition) : Wait
    {
        public override bool IsDone => condition();
    }
}

/// Steps of work spread over frames. It belongs to a component and ends with it.
public sealed class Routine : IPending
{
    readonly Stack<IEnumerator> steps = new();
    readonly Component owner;
    object? waiting;

    internal Routine(Component owner, IEnumerator first)
    {
        this.owner = owner;
        steps.Push(first);
    }

    public bool IsDone { get; private set; }

    /// Ends the routine where it waits. Its finally blocks run.
    public void Stop()
    {
        if (IsDone)
            return;
        End();
        while (steps.TryPop(out var step))
            (step as IDisposable)?.Dispose();
    }

    void End()
    {
        IsDone = true;
        owner.routines?.Remove(this);
    }

    /// Goes on as far as possible. <paramref name="endOfFrame"/> tells which of the two moments of a frame it is.
    internal void Step(bool endOfFrame)
    {
        if (IsDone || endOfFrame != (waiting == Wait.EndOfFrame))
            return;
        // What counts as gone may still wait for the end of the frame, but its parts are no longer found.
        if (owner.IsGone)
        {
            Stop();
            return;
        }
        if (waiting is IPending { IsDone: false })
            return;
        waiting = null;
        try
        {
            while (steps.TryPeek(out var step))
            {
                if (!step.MoveNext())
                {
                    if (IsDone)
                        return;
                    steps.Pop();
                    (step as IDisposable)?.Dispose();
                    continue;
                }
                if (IsDone)
                    return;
                var next = step.Current;
                if (next is IEnumerator nested)
                {
                    steps.Push(nested);
                    continue;
                }
                if (next is Routine { IsDone: true })
                    continue;
                waiting = next;
                return;
            }
            End();
        }
        catch (Exception error)
        {
            Log.Error(owner, error);
            End();
        }
    }
}

static class Routines
{
    static readonly List<Routine> all = [];

    public static Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        if (!owner.IsAlive() || !owner.HasOwner || !owner.owner.ActiveInHierarchy)
        {
            Log.Warning($"A routine was not started: {owner} is not active");
            routine.Stop();
            return routine;
        }
        (owner.routines ??= []).Add(routine);
        routine.Step(false);
        if (!routine.IsDone)
            all.Add(routine);
        return routine;
    }

    /// Routines that are started during a step have had their first step already and wait for the next frame.
    public static void Step(bool endOfFrame)
    {
        var count = all.Count;
        for (var i = 0; i < count; i++)
            all[i].Step(endOfFrame);
        if (endOfFrame)
            all.RemoveAll(static r => r.IsDone);
    }

    public static void Reset() => all.Clear();
}
