/*
 * Connects the loading of sprites to an Image: the base classes load, release and fade, and reach
 * the sprite and colour of the image through the two properties here.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public class LoadedImage : LoadedPicture<Image>
{
    /// <summary>
    /// The base class checks icon for null before it uses Shown or Tone.
    /// </summary>
    protected override Sprite? Shown
    {
        get => icon!.sprite;
        set => icon!.sprite = value;
    }
    protected override Color Tone
    {
        get => icon!.color;
        set => icon!.color = value;
    }

    /// Makes an icon that keeps its proportions.
    public static LoadedImage Create(RectTransform rect)
    {
        var image = new LoadedImage
        {
            icon = new Icon { raycastTarget = false, preserveAspect = true },
        };
        return new SceneObject("Icon", rect, image.icon).Add(image);
    }

    public static SceneObject Create(RectTransform rect, out LoadedImage image) => (image = Create(rect)).owner;

    /// A large picture with a sign that it is loading.
    public static LoadedImage CreateLarge(RectTransform rect)
    {
        var image = Create(rect);
        // Starts hidden. The inherited Hide shows it when a load begins, and OnNewSpriteSet hides
        // it again.
        image.loading = TurningPage.Create().Hidden();
        image.owner.Add(image.loading);
        return image;
    }
}
