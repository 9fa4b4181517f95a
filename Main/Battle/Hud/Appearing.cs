using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Shows and hides a part of the interface. While it is kept away it stays hidden, but remembers the last call.
public sealed class Appearing : Component, INeedsRect
{
    const float seconds = 0.18f;

    readonly CanvasGroup group = new() { alpha = 0, blocksRaycasts = false };
    float share;
    bool shown;
    bool keptAway;

    public bool IsShown => shown && !keptAway;

    public void Show() => shown = true;

    public void Hide() => shown = false;

    public void KeepAway(bool value) => keptAway = value;

    protected override void OnCreate()
    {
        owner.Add(group);
        Apply();
    }

    protected override void OnFrame()
    {
        var wanted = IsShown ? 1 : 0;
        if (share == wanted)
            return;
        share = Math.Clamp(share + (wanted - 0.5f) * 2 * Clock.UnscaledStep / seconds, 0, 1);
        Apply();
    }

    void Apply()
    {
        (group.alpha, group.blocksRaycasts) = (share, share > 0.5f);
        owner.localScale = new(0.86f + 0.14f * Ease.OutBack(share));
    }
}
