/*
 * Shows one speaker of a dialog: a portrait on the side given to the constructor and a ribbon with
 * the name. Init has to come before the other calls, since it sets Char, and while Char is null
 * SetSpeakingStatus and UpdateCharacter do nothing. UpdateCharacter changes the picture and passes
 * on who speaks, which lights or darkens the portrait, switches the name and makes a new speaker
 * hop.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// One of the two characters, with the name. It is darker while the other one speaks.
public sealed class DialogCharacterUI : Component
{
    static readonly Color hideColor = Color.Hex("#9C8CCB");

    /// <summary>
    /// Not a child of this object: DialogRunner puts it on the page, so it has to be switched on
    /// and off separately.
    /// </summary>
    public readonly SceneObject characterNameBox;
    readonly Label characterName = Skin.Words("", 46, wrap: false, smallest: 30);
    public readonly Image characterImage = new Icon { raycastTarget = false, preserveAspect = true };

    Color standardColor;
    Vector2 initialPlace;
    Vector2 initialScale;
    bool alwaysHideName;
    bool init;

    public DialogCharacterUI(DialogSide side)
    {
        var isLeft = side == DialogSide.LEFT;
        characterNameBox = new(
            "Name",
            RectTransform.At(isLeft ? Anchor.UpperLeft : Anchor.UpperRight, isLeft ? 46 : -46, 48, 330, 78),
            new Piece("ribbon") { raycastTarget = false }
        )
        {
            new SceneObject("Label", RectTransform.Fill(60, 60, 2, 16), characterName),
        };
        new SceneObject(side.ToString(), RectTransform.Fill())
        {
            new SceneObject("Portrait", RectTransform.At(Anchor.LowerCenter, isLeft ? -470 : 470, 260, 560, 560), characterImage),
        }.Add(this);
    }

    public DialogCharacter? Char { get; private set; }

    public void Init(DialogCharacter? character, DialogSide side)
    {
        Clear();
        var portrait = characterImage.owner;
        // Once only: a second pass would turn the right portrait back, as -1 times -1 is 1, and
        // take a shifted place for the initial one.
        if (!init)
        {
            init = true;
            standardColor = characterImage.color;
            if (side == DialogSide.RIGHT)
                portrait.localScale *= new Vector2(-1, 1);
            (initialPlace, initialScale) = (portrait.rect!.anchoredPosition, portrait.localScale);
        }
        // Starts out dark, so that the first line spoken counts as a change and brings the hop.
        characterImage.color = hideColor;
        characterImage.owner.Active = false;
        owner.Active = character != null;
        if (character == null)
        {
            characterNameBox.Active = false;
            return;
        }
        alwaysHideName = character.AlwaysHideName();
        characterNameBox.Active = !alwaysHideName;
        portrait.rect!.anchoredPosition = initialPlace + new Vector2(character.shiftX, character.shiftY);
        portrait.localScale = initialScale * character.scale;
        Char = character;
        characterName.text = character.GetName();
    }

    public void SetSpeakingStatus(bool active)
    {
        if (Char == null)
            return;
        characterNameBox.Active = active && !alwaysHideName;
        var (from, to) = (characterImage.color, active ? standardColor : hideColor);
        // A speaker who goes on gets neither a new fade nor another hop.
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
        characterImage.owner.Active = sprite != null;
    }

    public void Clear() => Char = null;

    /// A small jump at the begin of a line.
    void Hop()
    {
        var place = owner.rect!;
        // The height goes 0, 12, 0 as share goes 0, 0.5, 1. X is kept, because DialogRunner.Rise
        // may still be sliding the object in.
        _ = new Tween(this, 0, 1, 0.18f, share =>
            place.anchoredPosition = place.anchoredPosition with { Y = 12 * MathF.Sin(share * MathF.PI) }
        );
    }
}
