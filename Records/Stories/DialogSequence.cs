using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public enum DialogSide
{
    LEFT,
    RIGHT,
}

public enum DialogMood
{
    NEUTRAL,
    LAUGHING,
    ANGRY,
    EMOTIONAL,
}

/// Whether an element waits for a tap.
public enum DialogRunMode
{
    AUTO,
    MANUAL,
}

public enum DialogTextMode
{
    ALL_AT_ONCE,
    WORD_BY_WORD,
    LINE_BY_LINE,
    CHARACTER_BY_CHARACTER,
}

/// A conversation between two characters.
public sealed class DialogSequence : DataAsset
{
    public DialogTextMode textMode;

    [Key("left")]
    public DialogCharacter? leftCharacter;

    [Key("right")]
    public DialogCharacter? rightCharacter;

    [Key("lines")]
    public List<DialogElement> dialogElements = [];

    /// Seconds for each piece of text that appears.
    public float nextDelayTime = 0.033f;

    /// The narrator has no portrait.
    public bool HasFaces => leftCharacter?.HasFace == true || rightCharacter?.HasFace == true;

    public DialogCharacter? GetCharacter(DialogSide side) =>
        side switch
        {
            DialogSide.LEFT => leftCharacter,
            DialogSide.RIGHT => rightCharacter,
            _ => null,
        };

    public int Count => dialogElements.Count;
}

/// Written as "LEFT STORY_1_LINE_3 LAUGHING", or as an object with more options.
[Short(nameof(side), nameof(locaWords), nameof(speakingCharacterMood), Least = 2)]
public sealed class DialogElement
{
    public DialogSide side;

    [Key("mood")]
    public DialogMood speakingCharacterMood;

    [Key("listenerMood")]
    public DialogMood nonSpeakingCharacterMood;
    public DialogRunMode runMode = DialogRunMode.MANUAL;

    [Key("text")]
    public string locaWords = "";
    public float displayTime = 3;
    public DialogAccessory? accessory;

    public string GetLocaWords() => TextProvider.GetText(locaWords);
}

/// A picture that is shown during a dialogue.
public sealed class DialogAccessory : DataAsset
{
    public float shiftX;
    public float shiftY;
    public float scale = 1;

    [Key("picture")]
    public AssetReference? accessorySpriteRef;

    /// The text on the picture, if any.
    public string words = "";

    /// The text is mirrored.
    public bool mirrored;

    public string GetWords() => words.Length == 0 ? "" : TextProvider.GetText(words);
}
