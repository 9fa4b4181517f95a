using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Story;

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
