using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Shows one of several numbered texts at random, or another text before the content is loaded.
public sealed class RandomText(string key, int count, string otherwise) : Component
{
    /// False to always show the other text.
    public Func<bool> isWanted = static () => true;

    protected override void OnEnable()
    {
        var chosen = key + Dice.Any.Below(count);
        Get<Label>()!.text =
            isWanted() && TextProvider.GetText(chosen) is var text && text != chosen ? text : TextProvider.GetText(otherwise);
    }
}
