/*
 * Shows the picture that goes with a dialog line: Init stores where the picture rests, and
 * UpdateAccessory then hides the old one, places the new one relative to that rest and lets Show
 * pop it up when its sprite arrives.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

/// A picture that a line is about, with an optional text on it.
public sealed class DialogAccessoryUI : Component
{
    readonly LoadedImage image = LoadedImage.Create(Skin.Middle(368, 440));
    readonly Label words = Skin.Print("", 72, Skin.Plum, smallest: 22);

    (Vector2 Place, Vector2 Scale)? origin;

    public DialogAccessoryUI()
    {
        words.lineHeight = 0.95f;
        new SceneObject("Accessory", Skin.Middle(720, 720, 0, -110))
        {
            Skin.Art("rays", RectTransform.Fill(), new Turning()),
            Skin.Art("warm-glow", Skin.Middle(600, 600)),
            Picture.With(new SceneObject("Words", RectTransform.Fill(48, 100, 112, 160), words)),
        }.Add(this);
    }

    SceneObject Picture => image.owner;

    public void Init()
    {
        // Kept from the first call; a later one would take a shifted picture for the origin.
        origin ??= (Picture.rect!.anchoredPosition, Picture.localScale);
        owner.Active = false;
    }

    public void UpdateAccessory(DialogAccessory? accessory)
    {
        owner.Active = false;
        if (accessory == null)
            return;
        // Init must have run, or there is no origin and this throws.
        var (place, scale) = origin!.Value;
        Picture.rect!.anchoredPosition = place + new Vector2(accessory.shiftX, accessory.shiftY);
        Picture.localScale = scale * accessory.scale;
        words.text = accessory.GetWords();
        words.owner.localScale = new(accessory.mirrored ? -1 : 1, 1);
        image.LoadIcon(accessory.accessorySpriteRef, Show);
    }

    void Show(Sprite? sprite)
    {
        // Without a sprite the accessory stays hidden, words included.
        if (sprite == null)
            return;
        owner.Active = true;
        _ = new Tween(this, 0, 1, 0.3f, share =>
        {
            // Grows from 0.6 to 1 and turns from 15 to 5 degrees; OutBack goes a little past both
            // before it settles.
            owner.localScale = new(0.6f + 0.4f * share);
            owner.localRotation = 5 + 10 * (1 - share);
        }) { ease = Ease.OutBack };
    }

    sealed class Turning : Component
    {
        protected override void OnFrame() => owner.localRotation = (float)(Clock.UnscaledNow * 8 % 360);
    }
}
