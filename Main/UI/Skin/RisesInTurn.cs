using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Lifts the cards of a new screen into their places, one after the other, while its curtain opens. <paramref name="place"/> is the index.
public sealed class RisesInTurn(int place) : Component
{
    const float apart = 0.06f;
    const float seconds = 0.3f;
    const float depth = 40;

    readonly CanvasGroup group = new() { alpha = 0 };
    float time = -place * apart;

    /// Where the layout wants the card. It may change meanwhile.
    float home;
    float shown = float.NaN;

    protected override void OnStart() => owner.Add(group);

    protected override void OnFrame()
    {
        if (!SceneFieldManager.instance.IsFadingInOrActive)
            time += Clock.UnscaledStep;
        var share = Math.Clamp(time / seconds, 0, 1);
        var rect = owner.rect!;
        if (rect.anchoredPosition.Y != shown)
            home = rect.anchoredPosition.Y;
        shown = home - depth * (1 - Ease.OutBack(share));
        rect.anchoredPosition = rect.anchoredPosition with { Y = shown };
        group.alpha = share;
        if (share < 1)
            return;
        group.Destroy();
        Destroy();
    }
}
