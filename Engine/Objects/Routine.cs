using System.Collections;

namespace Tarnwick.Engine;

/// Something that ends by itself and can be waited for in a routine.
public interface IPending
{
    bool IsDone { get; }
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
