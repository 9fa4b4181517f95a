using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// A line of text that is hidden when it is empty.
public sealed class UiStrip : Component
{
    public string key = "";
    public required Label text;

    public void Init(params string[] inputs)
    {
        text.text = key.Length > 0 ? TextProvider.GetText(key, inputs) : "";
        owner.Active = text.text.Length > 0;
    }

    public void Reset(string newKey, params string[] inputs)
    {
        key = newKey;
        Init(inputs);
    }
}
