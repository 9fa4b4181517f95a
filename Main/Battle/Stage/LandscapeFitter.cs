using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Battle;

/// Narrow screens show more height than landscapes have, so the landscape is scaled up from its lower edge.
public sealed class LandscapeFitter : Component
{
    const float halfHeight = 4.5f;

    protected override void OnStart() => Fit();

    protected override void OnFrame() => Fit();

    void Fit()
    {
        if (Camera.All.FirstOrDefault(c => c.owner.Get<CameraFitter>() != null) is not { } camera)
            return;
        var growth = camera.owner.Get<CameraFitter>()!.Growth;
        owner.localScale = new(growth);
        owner.localPosition = owner.localPosition with { Y = halfHeight * (growth - 1) };
    }
}
