using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Onboarding;

/// Pauses the timeline on the same object until the player taps.
public sealed class TimelineDemoToCastleCustomScript : Component
{
    /// Covers the screen while the timeline is paused.
    public readonly SceneObject button;

    public TimelineDemoToCastleCustomScript() => button = Skin.Area("Touch", Skin.Middle(4000, 4000), OnButtonPress).Hidden();

    Timeline timeline => Get<Timeline>()!;

    /// Called by the timeline.
    public void WaitForPress()
    {
        timeline.Pause();
        button.Active = true;
    }

    public void OnButtonPress()
    {
        if (timeline.IsPlaying)
            return;
        timeline.Resume();
        button.Active = false;
        ClearHistory();
    }

    public static void ClearHistory() => Navigation.ClearHistory();
}
