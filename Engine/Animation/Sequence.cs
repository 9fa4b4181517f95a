/*
 * Runs its steps in list order, with `at` marking the current one, and passes the time a finished
 * step leaves over to the next.
 */
using System.Collections;

namespace Tarnwick.Engine;

/// Motions, pauses in seconds and calls, one after the other: <c>new Sequence(this) { 0.5f, Show, new Tween(…) }</c>.
public sealed class Sequence : Motion, IEnumerable
{
    readonly List<Motion> steps = [];
    int at;

    public Sequence(Component owner)
        : base(owner) { }

    public void Add(Motion motion)
    {
        motion.isPart = true;
        steps.Add(motion);
    }

    public void Add(float seconds) => Add(new Tween(owner, 0, 0, seconds, null));

    /// <summary>
    /// Zero seconds make the tween end on its first advance and hand back all the time it got.
    /// </summary>
    public void Add(Action call) => Add(new Tween(owner, 0, 0, 0, null) { completed = call });

    protected override float Advance(float seconds)
    {
        while (at < steps.Count)
        {
            // A 0.5 s pause given 0.6 s leaves 0.1 s for the next step.
            seconds = steps[at].Run(seconds);
            // Negative means the step is still running; a callback may also have ended the whole
            // sequence.
            if (seconds < 0 || IsDone)
                return -1;
            at++;
        }
        return seconds;
    }

    protected override void Finish()
    {
        // Moves `at` on first, so a callback inside Complete cannot reach the same step again.
        while (at < steps.Count && !IsDone)
            steps[at++].Complete();
    }

    protected override void Stopped()
    {
        if (at < steps.Count)
            steps[at].Kill();
    }

    IEnumerator IEnumerable.GetEnumerator() => steps.GetEnumerator();
}
