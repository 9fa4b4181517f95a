using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

public sealed class TitleComponent : HeaderComponent
{
    public required Label title;

    /// What the screen is about, before its name.
    public required LoadedImage iconComponent;

    public TitleComponent() => type = HeaderEnum.TITLE;

    public void InitTitle(string text, AssetReference? icon)
    {
        title.text = text;
        iconComponent.owner.SetActive(icon != null);
        if (icon != null)
            iconComponent.LoadIcon(icon);
        else
            iconComponent.ReleaseImage();
        title.owner.rect!.offsetMin = new(icon != null ? 92 : 8, 0);
    }
}
