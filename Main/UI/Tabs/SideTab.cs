using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A tab at the left of a page. The selected one overlaps the page, so tabs must be drawn after it.
public class SideTab : Tab
{
    const float reach = 34;
    const float width = 288;

    protected SideTab(SceneObject icon, float height)
    {
        title.horizontal = HorizontalAlignment.Left;
        new SceneObject("Tab", Skin.Middle(width, height), button, new SpecificButtonSFX(SoundAssets.Sound("tab")))
        {
            new SceneObject("Look", RectTransform.Fill(), bg),
            icon,
            new SceneObject("Title", RectTransform.Fill(96, 16, 4, 8), title),
        }.Add(this);
    }

    public static SideTab Create(string icon)
    {
        // Signs have less margin than other icons.
        var (inset, size) = icon.StartsWith("sign-") ? (20, 60) : (10, 80);
        var tab = new SideTab(Skin.Art(icon, RectTransform.At(Anchor.MiddleLeft, inset, 2, size, size)), 102);
        tab.Show(false);
        return tab;
    }

    protected override void Show(bool selected)
    {
        bg.Name = selected ? "tab-side" : "panel-dusk";
        bg.owner.rect!.offsetMax = new(selected ? reach : 0, 0);
        (title.color, title.outline) = selected ? (Skin.Ink, 0) : (Skin.Cream, 0.09f);
    }
}
