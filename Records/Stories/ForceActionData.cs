using Tarnwick.Engine;

namespace Tarnwick.Records;

/// How the player is led to one action: the speaker, the text, and other objects to highlight.
public abstract class ForceActionData
{
    public float displayDelayInSeconds;
    public bool safeArea;
    public AssetReference? customCharacterReference;
    public bool showCharacter;
    public AssetReference? customTextBoxReference;
    public bool showTextBox;
    public string text = "";
    public List<string> additionnalHighlights = [];
}

/// The same for a screen, where a finger points at the button. Without a text, no character appears.
[Short(nameof(text))]
public sealed class GuideData : ForceActionData, IAfterRead
{
    public bool showArrow = true;
    public float arrowDelayInSeconds;
    public float arrowShiftX;
    public float arrowShiftY;

    public void AfterRead() => showCharacter = showTextBox = text.Length > 0;
}
