using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Places the pages of a carousel side by side, each as large as the visible area less a margin.
public sealed class CarouselContainer : Component
{
    public float space = 0.05f;

    /// Moves. Its children are the pages.
    public required SceneObject container;

    List<SceneObject> items = [];

    public int Count => items.Count;

    public void Reset()
    {
        items = [.. container.Children];
        foreach (var (i, page) in items.Index())
            page.rect!.Place(space + i, 1 - space + i);
    }

    /// The width on the screen, in pixels.
    public float GetScreenWidth()
    {
        var (rect, area) = (container.rect!, container.rect!.Area);
        return Math.Abs(rect.LocalToScreen(area.Max).X - rect.LocalToScreen(area.Min).X);
    }

    /// Scrolls to a position in pages.
    internal void ShowFrom(float page) => container.rect!.Move(-page, 1 - page);
}
