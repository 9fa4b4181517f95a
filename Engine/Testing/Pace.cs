namespace Tarnwick.Engine;

/// The pace of frames that nobody watches: as quick as they can be made. While something loads or a server is asked, each lasts as long as a player's, so a busy machine costs time and changes nothing else.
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
