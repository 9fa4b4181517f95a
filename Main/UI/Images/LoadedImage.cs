using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public class LoadedImage : LoadedPicture<Image>
{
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

    /// An icon of the content that keeps its proportions.
    public static SceneObject Create(RectTransform rect, out LoadedImage image)
    {
        var icon = new Icon { raycastTarget = false, preserveAspect = true };
        image = new() { icon = icon };
        return new("Icon", rect, icon, image);
    }
}
