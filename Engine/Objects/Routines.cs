using System.Collections;

namespace Tarnwick.Engine;

static class Routines
{
    static readonly List<Routine> all = [];

    public static Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        if (!owner.IsAlive() || !owner.HasOwner || !owner.owner.ActiveInHierarchy)
        {
            // A late answer may reach what is gone.
            if (owner.IsAlive())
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

    /// Routines started meanwhile have already done their first step and wait for the next frame.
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
