using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Core;

/// Raises the signal at which caches give back what nobody uses, as a phone would. Desktop systems have no such signal, and would rather let the program grow.
/// To tidy up the heap takes longer than a frame, so it is done behind the curtain.
public sealed class MemoryWatch : Component
{
    const long enough = 360 << 20;
    const double pause = 5;

    double next,
        nextTidying;

    protected override void OnFrame()
    {
        var isCurtainDown = SceneFieldManager.instance?.fading?.IsInStay() == true;
        if (Clock.Real < (isCurtainDown ? nextTidying : next))
            return;
        next = Clock.Real + pause;
        if (Environment.WorkingSet < enough)
            return;
        World.RaiseLowMemory();
        if (!isCurtainDown)
            return;
        nextTidying = next;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }
}
