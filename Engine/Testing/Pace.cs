namespace Tarnwick.Engine;

/// The speed of frames without a window: as fast as possible, but at a player's speed while something is loading or a server is asked. So a
/// slow machine needs longer and gets the same results.
public static class Pace
{
    const int MillisecondsOfFrame = 16;

    /// Called after each frame.
    public static void Keep()
    {
        for (var waited = 0; waited < MillisecondsOfFrame && (WebRequest.Waiting > 0 || AssetOperation.UnderWay > 0); waited++)
            Thread.Sleep(1);
    }
}
