using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Another one of several numbered texts each time it is shown; a plain one as long as the content is not there.
public sealed class RandomText(string key, int count, string otherwise) : Component
{
    /// Whether there is anybody for whom the numbered ones are meant.
    public Func<bool> isWanted = static () => true;

    protected override void OnEnable()
    {
        var chosen = key + Dice.Any.Below(count);
        Get<Label>()!.text =
            isWanted() && TextProvider.GetText(chosen) is var text && text != chosen ? text : TextProvider.GetText(otherwise);
    }
}
