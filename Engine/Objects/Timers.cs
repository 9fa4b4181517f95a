/*
 * Runs delayed calls from one list, which World.Frame steps once a frame after advancing the
 * clock. Add appends and the cancel methods only mark, so an operation may call them while Step
 * walks the list. Step removes marked timers at its end.
 */
namespace Tarnwick.Engine;

/// Delayed and repeated calls. They continue while their object is inactive and end when it is destroyed.
static class Timers
{
    sealed class Timer
    {
        public required Component Owner;
        public required Action Operation;
        public double Due;
        /// <summary>
        /// Zero or less means a single call.
        /// </summary>
        public float Every;
        public bool Real;
        public bool Cancelled;
    }

    static readonly List<Timer> all = [];

    public static void Add(Component owner, Action operation, float first, float every, bool real)
    {
        // Adding the same operation again for an owner restarts its wait.
        Cancel(owner, operation);
        all.Add(
            new()
            {
                Owner = owner,
                Operation = operation,
                Due = (real ? Clock.Real : Clock.Now) + Math.Max(0, first),
                Every = every,
                Real = real,
            }
        );
    }

    public static void Cancel(Component owner, Action operation)
    {
        foreach (var timer in all)
            if (timer.Owner == owner && timer.Operation == operation)
                timer.Cancelled = true;
    }

    public static void CancelAll(Component owner)
    {
        foreach (var timer in all)
            if (timer.Owner == owner)
                timer.Cancelled = true;
    }

    public static void Step()
    {
        // Timers added by an operation lie beyond this count and wait for the next step.
        var count = all.Count;
        for (var i = 0; i < count; i++)
        {
            var timer = all[i];
            // Also true for objects that are destroyed at the end of this frame.
            timer.Cancelled |= !timer.Owner.IsAlive();
            var now = timer.Real ? Clock.Real : Clock.Now;
            // Repeats catch up after a long frame: Due 1, Every 0.5 and now 2.1 give three calls
            // and leave Due at 2.5.
            while (!timer.Cancelled && now >= timer.Due - 1e-6)
            {
                // Settled before the call, so an operation that throws is not repeated for the
                // same due time.
                if (timer.Every > 0)
                    timer.Due += timer.Every;
                else
                    timer.Cancelled = true;
                try
                {
                    timer.Operation();
                }
                catch (Exception error)
                {
                    Log.Error(timer.Owner, error);
                }
            }
        }
        all.RemoveAll(static t => t.Cancelled);
    }

    public static void Reset() => all.Clear();
}
