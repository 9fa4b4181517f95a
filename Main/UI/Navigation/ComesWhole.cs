using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Keeps a popup out of sight while its pictures are still on their way, so that no words stand there without their paper.
public sealed class ComesWhole : Component
{
    /// In seconds. Nobody waits longer for a picture that does not come.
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
