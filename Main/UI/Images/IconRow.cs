/*
 * Shows a list of pictures in a row. The row grows to the longest list it has been given and never
 * shrinks: surplus icons are hidden and give back their pictures.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A row of icons, which are reused.
public sealed class IconRow : Component
{
    /// <summary>
    /// Read only when an icon is made, so a later change leaves existing icons as they are.
    /// </summary>
    public float size = 54;

    /// Makes the image of each icon.
    public Func<Image> image = () => new Icon { raycastTarget = false, preserveAspect = true };
    readonly List<LoadedImage> items = [];

    public void Show(IReadOnlyList<AssetReference?> icons)
    {
        while (items.Count < icons.Count)
        {
            var added = new LoadedImage { icon = image() };
            owner.Add(new SceneObject("Icon", Skin.Middle(size, size), added.icon, added));
            items.Add(added);
        }
        // After three icons, a list of one keeps the first active and hides the other two. An
        // empty list hides them all.
        foreach (var (i, item) in items.Index())
        {
            item.owner.Active = i < icons.Count;
            if (i < icons.Count)
                item.LoadIcon(icons[i]);
            else
                item.ReleaseImage();
        }
        // The number of active icons may have changed, so the row is laid out again.
        Layout.Rebuild(owner.rect!);
    }

    public static SceneObject Create(RectTransform rect, out IconRow icons, float size = 54, float spacing = 8) =>
        new("Icons", rect, new Row { spacing = spacing, childAlignment = Anchor.MiddleCenter }, icons = new() { size = size });
}
