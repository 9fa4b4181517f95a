using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// One of two speakers, with the name. Whoever is silent stands in the shade.
public sealed class DialogCharacterUI : Component
{
    public required SceneObject characterNameBox;
    public required Label characterName;
    public required Image characterImage;
    public Color hideColor = Color.Hex("#9C8CCB");

    Color standardColor;
    Vector2 initialPlace;
    Vector2 initialScale;
    bool alwaysHideName;
    bool init;

    public DialogCharacter? Char { get; private set; }

    public void Init(DialogCharacter? character, DialogSide side)
    {
        Clear();
        var portrait = characterImage.owner;
        if (!init)
        {
            init = true;
            standardColor = characterImage.color;
            if (side == DialogSide.RIGHT)
                portrait.localScale *= new Vector2(-1, 1);
            (initialPlace, initialScale) = (portrait.rect!.anchoredPosition, portrait.localScale);
        }
        characterImage.color = hideColor;
        characterImage.owner.SetActive(false);
        owner.SetActive(character != null);
        if (character == null)
        {
            characterNameBox.SetActive(false);
            return;
        }
        alwaysHideName = character.AlwaysHideName();
        characterNameBox.SetActive(!alwaysHideName);
        portrait.rect!.anchoredPosition = initialPlace + new Vector2(character.shiftX, character.shiftY);
        portrait.localScale = initialScale * character.scale;
        Char = character;
        characterName.text = character.GetName();
    }

    public void SetSpeakingStatus(bool active)
    {
        if (Char == null)
            return;
        characterNameBox.SetActive(active && !alwaysHideName);
        var (from, to) = (characterImage.color, active ? standardColor : hideColor);
        if (from == to)
            return;
        _ = new Tween(this, 0, 1, 0.15f, share => characterImage.color = Color.Lerp(from, to, share));
        if (active)
            Hop();
    }

    public void UpdateCharacter(Sprite? sprite, bool active)
    {
        if (Char == null)
            return;
        SetSpeakingStatus(active);
        characterImage.sprite = sprite;
        characterImage.owner.SetActive(sprite != null);
    }

    public void Clear() => Char = null;

    /// Whoever begins to speak makes a small jump.
    void Hop()
    {
        var place = owner.rect!;
        _ = new Tween(this, 0, 1, 0.18f, share =>
            place.anchoredPosition = place.anchoredPosition with { Y = 12 * MathF.Sin(share * MathF.PI) }
        );
    }
}

/// A picture that is shown while somebody speaks of it, with what is written on it.
public sealed class DialogAccessoryUI : Component
{
    public required LoadedImage image;
    public required Label words;

    (Vector2 Place, Vector2 Scale)? origin;

    SceneObject Picture => image.icon!.owner;

    public void Init()
    {
        origin ??= (Picture.rect!.anchoredPosition, Picture.localScale);
        owner.SetActive(false);
    }

    public void UpdateAccessory(DialogAccessory? accessory)
    {
        owner.SetActive(false);
        if (accessory == null)
            return;
        var (place, scale) = origin!.Value;
        Picture.rect!.anchoredPosition = place + new Vector2(accessory.shiftX, accessory.shiftY);
        Picture.localScale = scale * accessory.scale;
        words.text = accessory.GetWords();
        words.owner.localScale = new(accessory.mirrored ? -1 : 1, 1);
        image.LoadIcon(accessory.accessorySpriteRef, Show);
    }

    void Show(Sprite? sprite)
    {
        if (sprite == null)
            return;
        owner.SetActive(true);
        _ = new Tween(this, 0, 1, 0.3f, share =>
        {
            owner.localScale = new(0.6f + 0.4f * share);
            owner.localRotation = 5 + 10 * (1 - share);
        }) { ease = Ease.OutBack };
    }
}
