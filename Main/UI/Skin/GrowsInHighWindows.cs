using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Fills its parent, and scales its content up in high windows.
public sealed class GrowsInHighWindows(float drawnFor, float most = 1.4f) : Component
{
    /// Off keeps the size, so that all children stay visible.
    public bool isOn = true;

    protected override void OnStart()
    {
        owner.Parent!.rect!.SizeChanged += Fit;
        Fit();
    }

    protected override void OnDestroy() => owner.Parent?.rect?.SizeChanged -= Fit;

    void Fit()
    {
        var room = owner.Parent!.rect!.Size;
        var size = isOn ? Math.Clamp(room.Y / drawnFor, 1, most) : 1;
        owner.localScale = new(size);
        owner.rect!.sizeDelta = room * (1 / size - 1);
    }
}
