using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// A number that counts up or down to its new value.
public sealed class AnimatedCount : Component
{
    public required Label text;
    public float duration = 1;

    /// Abbreviates large numbers.
    public bool bigNumbersMode = true;

    /// A format with the number as {0}. Empty for the number alone.
    public string Text = "";

    Tween? tween;
    long current = -1;

    /// The change that is being animated.
    public CurrencyIncrement? Increment { get; set; }

    /// The number that is shown, or that the animation leads to.
    public long Goal => Math.Max(0, Increment?.newValue ?? current);

    public void StartAnim()
    {
        if (Increment is not { } increment)
            return;
        StopAnim();
        var start = current != -1 ? current : increment.oldValue;
        tween = new Tween(this, 0, 1, duration, share =>
        {
            DisplayValue(start + (long)(share * (increment.newValue - start)));
            if (increment.bouncingText)
                text.owner.localScale = new(1 + 0.15f * MathF.Sin(share * MathF.PI));
        })
        {
            ease = Ease.OutCubic,
            unscaled = true,
            completed = () =>
            {
                tween = null;
                Increment = null;
                DisplayValue(increment.newValue);
            },
        };
    }

    /// Completes the animation.
    public void StopAnim()
    {
        if (tween == null)
            return;
        tween.Kill();
        tween = null;
        text.owner.localScale = Vector2.One;
        DisplayValue(Increment!.newValue);
    }

    /// Ends the animation, because its value is outdated.
    public void Forget()
    {
        StopAnim();
        Increment = null;
    }

    public void DisplayValue(long value)
    {
        // The player may already have spent a gain that is still to be shown.
        value = Math.Max(0, value);
        current = value;
        var number = bigNumbersMode ? TextProvider.BigNumbers(value) : value.ToString("n0", TextProvider.nfi);
        text.text = Text.Length > 0 ? TextProvider.Format(Text, number) : number;
    }
}
