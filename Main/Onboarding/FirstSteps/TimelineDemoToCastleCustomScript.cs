using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Onboarding;

/// A film of the first steps that waits in its middle for the reader. What lay behind it is not gone back to.
public sealed class TimelineDemoToCastleCustomScript : Component
{
    /// Covers the screen while the film waits.
    public readonly SceneObject button;

    public TimelineDemoToCastleCustomScript() => button = Skin.Area("Touch", Skin.Middle(4000, 4000), OnButtonPress).Hidden();

    Timeline timeline => Get<Timeline>()!;

    /// The film's own signal.
    public void WaitForPress()
    {
        timeline.Pause();
        button.SetActive(true);
    }

    public void OnButtonPress()
    {
        if (timeline.IsPlaying)
            return;
        timeline.Resume();
        button.SetActive(false);
        ClearHistory();
    }

    public static void ClearHistory() => SceneFieldManager.instance!.ClearHistory();
}
