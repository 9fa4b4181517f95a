using System.Collections;

namespace Tarnwick.Engine;

/// Something with an end that a routine can wait for.
public interface IPending
{
    bool IsDone { get; }
}

/// Work spread over several frames. It belongs to a component and ends with it.
public sealed class Routine : IPending
{
    readonly Stack<IEnumerator> steps = new();
    readonly Component owner;
    object? waiting;
    bool isStepping;

    internal Routine(Component owner, IEnumerator first)
    {
        this.owner = owner;
        steps.Push(first);
    }

    public bool IsDone { get; private set; }

    /// Ends the routine at its current step. Its finally blocks run: at once, or after this step if the routine stops itself.
    public void Stop()
    {
        if (IsDone)
            return;
        End();
        if (!isStepping)
            DisposeSteps();
    }

    void DisposeSteps()
    {
        while (steps.TryPop(out var step))
            try
            {
                (step as IDisposable)?.Dispose();
            }
            catch (Exception error)
            {
                Log.Error(owner, error);
            }
    }

    void End()
    {
        IsDone = true;
        owner.routines?.Remove(this);
    }

    /// Continues as far as possible. <paramref name="endOfFrame"/> says at which of the two moments of a frame.
    internal void Step(bool endOfFrame)
    {
        if (IsDone || endOfFrame != (waiting == Wait.EndOfFrame))
            return;
        // A destroyed object still exists until the end of the frame, but its parts can no longer be found.
        if (owner.IsGone)
        {
            Stop();
            return;
        }
        if (waiting is IPending { IsDone: false })
            return;
        waiting = null;
        isStepping = true;
        try
        {
            while (steps.TryPeek(out var step))
            {
                var hasMore = step.MoveNext();
                if (IsDone)
                    return;
                if (!hasMore)
                {
                    steps.Pop();
                    (step as IDisposable)?.Dispose();
                    continue;
                }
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
        finally
        {
            isStepping = false;
            if (IsDone)
                DisposeSteps();
        }
    }
}
