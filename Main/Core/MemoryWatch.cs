using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Raises the signal at which caches give back what nobody uses, as a phone would. Desktop systems have no such signal, and would rather let the program grow.
public sealed class MemoryWatch : Component
{
    const long enough = 420 << 20;
    const double shortest = 10,
        longest = 160;

    double wait = shortest,
        next = shortest;
    long before;

    protected override void OnFrame()
    {
        if (Clock.Real < next)
            return;
        var used = Environment.WorkingSet;
        if (used > enough)
        {
            // Where the signal does not help it is raised less and less often.
            wait = before == 0 || used < before ? shortest : Math.Min(longest, wait * 2);
            World.RaiseLowMemory();
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Optimized, blocking: false);
        }
        (before, next) = (used, Clock.Real + wait);
    }
}
