using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Fades in a group, picture or figure on the same object.
public sealed class OpacityFadeIn : Component
{
    public float fadeTime = 1;

    /// Fades in each time the object is shown.
    public bool autoFade;
    public Func<float, float> fadeEase = Ease.Linear;

    Tween? tween;

    protected override void OnEnable()
    {
        if (autoFade)
            StartFade();
    }

    protected override void OnDestroy() => tween?.Kill();

    public void StartFade()
    {
        // Completes a running fade, because its present opacity would become the new target.
        tween?.Complete();
        if (Get<CanvasGroup>() is { } group)
        {
            group.blocksRaycasts = false;
            Fade(1, alpha => group.alpha = alpha, () => group.blocksRaycasts = true);
        }
        else if (Get<Image>() is { } image)
            Fade(image.color.A, alpha => image.color = image.color.WithAlpha(alpha));
        else if (Get<SkeletonRenderer>() is { } figure)
            Fade(figure.color.A, alpha => figure.color = figure.color.WithAlpha(alpha));
        else if (Get<SpriteRenderer>() is { } sprite)
            Fade(sprite.color.A, alpha => sprite.color = sprite.color.WithAlpha(alpha));
    }

    void Fade(float target, Action<float> show, Action? end = null)
    {
        show(0);
        tween = new(this, 0, target, fadeTime, show) { ease = fadeEase, completed = end };
    }
}
