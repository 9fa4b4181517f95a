using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Animates the three dots at the end of the text on the same object, to show that the game is busy.
public sealed class TextDotsAnimation : Component
{
    const string all = "...";

    /// Seconds for each dot.
    const float animationRate = 0.35f;

    Label? text;
    int baseLength;
    int dots;

    /// Must come after the component that sets the text.
    protected override void OnEnable()
    {
        text = Get<Label>();
        if (text == null)
            return;
        text.visibleCharacters = int.MaxValue;
        var words = text.text.Replace("…", all);
        if (!words.EndsWith(all, StringComparison.Ordinal))
            return;
        text.text = words;
        (baseLength, dots) = (text.characterCount - all.Length, all.Length - 1);
        Cancel(RefreshDots);
        RefreshDots();
    }

    protected override void OnDisable() => Cancel(RefreshDots);

    /// Hidden dots are transparent, so that the text does not move.
    public void RefreshDots()
    {
        dots = (dots + 1) % (all.Length + 1);
        text!.visibleCharacters = baseLength + dots;
        DelayReal(RefreshDots, animationRate);
    }
}
