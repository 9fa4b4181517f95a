using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A bar that fills from the left. It can animate changes, while a paler bar shows the new value.
public sealed class ProgressBar : Component
{
    const float edge = 4;

    public required Piece fill;

    /// Shows the new value during an animation. Without it changes are not animated.
    public Piece? target;

    /// In seconds.
    public float animationDuration = 0.5f;

    /// Called at the end of an animation.
    public Action? onFillAnimationCompleteCallback;

    float share;
    Tween? run;

    /// From 0 to 1.
    public float Value
    {
        get => share;
        set
        {
            run?.Kill();
            run = null;
            Set(value);
            if (target != null)
                target.owner.Active = false;
        }
    }

    /// "green", "honey", "blue" or "violet".
    public string Look
    {
        set => fill.Name = "bar-" + value;
    }

    public void SetValueAnimated(float initialValue, float finalValue)
    {
        Value = target == null || animationDuration < 0.01f ? finalValue : initialValue;
        if (target == null || animationDuration < 0.01f)
            return;
        Stretch(target, finalValue);
        run = new(this, share, Math.Clamp(finalValue, 0, 1), animationDuration, Set)
        {
            ease = Ease.OutCubic,
            unscaled = true,
            completed = () => onFillAnimationCompleteCallback?.Invoke(),
        };
    }

    protected override void OnStart()
    {
        owner.rect!.SizeChanged += () => Set(share);
        Set(share);
    }

    void Set(float value)
    {
        share = Math.Clamp(value, 0, 1);
        Stretch(fill, share);
    }

    void Stretch(Piece bar, float value)
    {
        if (!bar.HasOwner || owner.rect is not { } rect)
            return;
        var room = rect.Size.X - 2 * edge;
        bar.owner.Active = value > 0;
        bar.owner.rect!.offsetMax = new(-edge - room * (1 - Math.Clamp(value, 0, 1)), -edge);
    }
}
