using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Shows a text in the player's language on the label of the same object.
public sealed class TextLocalizer(string key, params string[] inputs) : Component
{
    string key = key;
    string[] inputs = inputs;

    protected override void OnEnable() => Show();

    public void UpdateKey(string newKey, params string[] newInputs)
    {
        (key, inputs) = (newKey, newInputs);
        Show();
    }

    void Show()
    {
        if (Get<Label>() is { } label)
            label.text = TextProvider.GetText(key, inputs);
    }
}
