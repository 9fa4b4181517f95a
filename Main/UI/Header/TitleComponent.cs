/*
 * Shows the name of a screen with an optional icon before it. Both exist from construction on, and
 * InitTitle refills them for each screen.
 */
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

public sealed class TitleComponent : HeaderComponent
{
    public readonly Label title = Skin.Words("", 46, align: HorizontalAlignment.Left);

    /// Before the title, where a screen has one.
    readonly LoadedImage iconComponent = LoadedImage.Create(Skin.At(0, 4, 80, 80));

    public TitleComponent()
    {
        type = HeaderEnum.TITLE;
        new SceneObject("Title", Skin.Middle(560, 88)) { iconComponent.owner, new SceneObject("Words", RectTransform.Fill(8), title) }.Add(
            this
        );
    }

    public void InitTitle(string text, AssetReference? icon)
    {
        title.text = text;
        iconComponent.owner.Active = icon != null;
        if (icon != null)
            iconComponent.LoadIcon(icon);
        else
            iconComponent.ReleaseImage();
        // The icon covers 0 to 80, so 92 leaves a gap of 12 after it. Without an icon the text
        // moves back to 8.
        title.owner.rect!.offsetMin = new(icon != null ? 92 : 8, 0);
    }
}
