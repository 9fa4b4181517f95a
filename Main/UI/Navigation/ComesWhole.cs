using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Hides a popup until its pictures are loaded, so that its texts do not appear first.
public sealed class ComesWhole : Component
{
    /// Seconds to wait at most.
    const float longest = 0.5f;

    readonly CanvasGroup veil = new() { alpha = 0 };
    float waited;

    protected override void OnStart() => owner.Add(veil);

    protected override void OnFrame()
    {
        waited += Clock.UnscaledStep;
        if (Pieces.AreComing && waited < longest)
            return;
        veil.Destroy();
        Destroy();
    }
}
