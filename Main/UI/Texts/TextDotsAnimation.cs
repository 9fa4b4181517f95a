using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Lets the dots at the end of the text beside it come one by one, so that whoever waits sees that something goes on. A text without dots stays as it is.
public sealed class TextDotsAnimation : Component
{
    const string all = "...";

    /// Seconds from dot to dot.
    public float animationRate = 0.35f;

    Label? text;
    int baseLength;
    int dots;

    /// After the words have been chosen: it belongs behind whatever writes them.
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

    /// All three stand in the text at any time, seen or not, or it would move with each of them.
    public void RefreshDots()
    {
        dots = (dots + 1) % (all.Length + 1);
        text!.visibleCharacters = baseLength + dots;
        DelayReal(RefreshDots, animationRate);
    }
}
