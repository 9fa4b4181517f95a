using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Keeps the label beside it in the player's language.
public sealed class TextLocalizer(string key, params string[] inputs) : Component
{
    string key = key;
    string[] inputs = inputs;

    /// The player chose another language.
    public static event Action? LanguageChanged;

    public static void TellLanguageChanged() => LanguageChanged?.Invoke();

    protected override void OnEnable()
    {
        LanguageChanged += Show;
        Show();
    }

    protected override void OnDisable() => LanguageChanged -= Show;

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
