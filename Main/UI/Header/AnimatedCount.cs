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

    /// How far a bouncing number jumps, in its own heights for each second since the last jump.
    static readonly (float Least, float Most) bouncingRange = (3, 8);

    Tween? tween;
    Vector2 originalOffset;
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
        originalOffset = text.owner.rect!.anchoredPosition;
        var (last, side) = (0f, 1);
        tween = new Tween(this, 0, 1, duration, share =>
        {
            DisplayValue(start + (long)(Ease.OutCubic(share) * (increment.newValue - start)));
            if (increment.bouncingText)
                SetOffset(side * duration * Dice.Any.Between(bouncingRange.Least, bouncingRange.Most) * (share - last));
            (last, side) = (share, -side);
        })
        {
            unscaled = true,
            completed = () =>
            {
                StopAnim();
                Increment = null;
            },
        };
    }

    /// Moves the number up or down, by a share of its height.
    void SetOffset(float share)
    {
        var place = text.owner.rect!;
        place.anchoredPosition = originalOffset + new Vector2(0, share * place.Size.Y);
    }

    /// Completes the animation.
    public void StopAnim()
    {
        if (tween == null)
            return;
        tween.Kill();
        tween = null;
        SetOffset(0);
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
