using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public sealed class DialogCharacter : DataAsset
{
    public string characterName = "";
    public bool showName = true;
    public float shiftX;
    public float shiftY;
    public float scale = 1;

    /// The prefix of the sounds with which the character starts to speak: "monster" for "talk-monster-1" and so on.
    public string voice = "";

    /// One portrait for each mood.
    [Key("portraits")]
    public AssetReference?[] dialogMoodSpritesRef = new AssetReference?[Enum.GetValues<DialogMood>().Length];

    public bool HasFace => Array.Exists(dialogMoodSpritesRef, p => p is { IsSet: true });

    public string GetName() => TextProvider.GetText(characterName);

    public AssetReference? GetSprite(DialogMood mood) => dialogMoodSpritesRef.ElementAtOrDefault((int)mood);

    public bool AlwaysHideName() => !showName || GetName().Length == 0;
}
