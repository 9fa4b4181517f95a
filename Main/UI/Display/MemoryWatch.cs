using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Tells caches to release unused items when the program uses too much memory; desktop systems have no such signal of their own. A full
/// garbage collection takes longer than a frame, so it only runs while the screen is hidden by a transition, and once when the player has
/// been looking at the home screen for a while.
public sealed class MemoryWatch : Component
{
    const long enough = 360 << 20;
    const double pause = 5;

    /// How much the heap can grow before a collection. The garbage collector itself would wait until several times as much has accumulated.
    const long litter = 12 << 20;

    /// After so many seconds at home without a touch, caches no longer keep what other screens have left.
    const double calm = 32;

    double next;
    double nextTidying;
    double lastTouch;
    long kept;
    bool isSwept;

    protected override void OnFrame()
    {
        // An old scene holds its pictures until the new one is there.
        var isCurtainDown = SceneFieldManager.instance.fading?.IsInStay() == true && !SceneFieldManager.IsSceneLoading;
        if (Input.Touches.Count > 0 || Navigation.CurrentNavigationData?.screenType != ScreenType.HOME)
            lastTouch = Clock.Real;
        var isCalm = Clock.Real > lastTouch + calm;
        if (isCalm)
            lastTouch = double.PositiveInfinity;
        else if (Clock.Real < (isCurtainDown ? nextTidying : next))
            return;
        next = Clock.Real + pause;
        if (Environment.WorkingSet < enough)
            return;
        World.RaiseLowMemory();
        Pieces.MakeRoom();
        if (!isCurtainDown && !isCalm)
        {
            Sweep();
            return;
        }
        nextTidying = next;
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        isSwept = true;
    }

    /// Collects in the background.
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
