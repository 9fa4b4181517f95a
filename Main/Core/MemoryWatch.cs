using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Core;

/// Raises the signal at which caches give back what nobody uses, as a phone would. Desktop systems have no such signal, and would rather let the program grow.
/// To tidy up the heap takes longer than a frame, so it is done behind the curtain.
public sealed class MemoryWatch : Component
{
    const long enough = 360 << 20;
    const double pause = 5;

    /// What may lie about in the heap. The collector by itself would let several times as much gather before it looks at what has lived for a while.
    const long litter = 12 << 20;

    double next;
    double nextTidying;
    long kept;
    bool isSwept;

    protected override void OnFrame()
    {
        var isCurtainDown = SceneFieldManager.instance?.fading?.IsInStay() == true;
        if (Clock.Real < (isCurtainDown ? nextTidying : next))
            return;
        next = Clock.Real + pause;
        if (Environment.WorkingSet < enough)
            return;
        World.RaiseLowMemory();
        Pieces.MakeRoom();
        if (!isCurtainDown)
        {
            Sweep();
            return;
        }
        nextTidying = next;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        isSwept = true;
    }

    /// Beside the frames.
    void Sweep()
    {
        var heap = GC.GetTotalMemory(false);
        if (isSwept)
            (kept, isSwept) = (heap, false);
        else if (heap > kept + litter)
        {
            GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);
            isSwept = true;
        }
    }
}
