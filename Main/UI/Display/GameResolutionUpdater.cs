using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Draws fewer lines on slow machines, and fills the monitor, as the player chose.
public sealed class GameResolutionUpdater : Singleton<GameResolutionUpdater>
{
    const string fullScreenKey = "fullScreen";

    public int targetHeight = 720;

    public bool IsLowResActive() => Screen.MostLines > 0;

    protected override void OnStart()
    {
        Screen.MostLines = UserHelper.GetVideoResolution(false) ? targetHeight : 0;
        if (Preferences.GetInt(fullScreenKey, 0) == 1)
            Screen.FullScreen = true;
    }

    public void SetLowResMode(bool mode)
    {
        if (mode == IsLowResActive())
            return;
        Screen.MostLines = mode ? targetHeight : 0;
        UserHelper.SetVideoResolution(mode);
    }

    public static void SetFullScreen(bool full)
    {
        Screen.FullScreen = full;
        Preferences.Set(fullScreenKey, full ? 1 : 0);
    }
}
