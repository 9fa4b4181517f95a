using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public enum CarouselAxis
{
    Horizontal,
    Vertical,
}

/// Places the pages of a carousel side by side, each as large as the visible area less a margin.
public sealed class CarouselContainer : Component
{
    public float space = 0.05f;
    public CarouselAxis axis;

    /// Pages go to the left, or downwards.
    public bool inversed;

    /// Pages fill the other axis.
    public bool expandOpposite;

    /// Moves. Its children are the pages.
    public required SceneObject container;

    List<SceneObject> items = [];

    public int Count => items.Count;

    public void Reset()
    {
        items = [.. container.Children];
        foreach (var (i, page) in items.Index())
        {
            var at = inversed ? -i : i;
            if (expandOpposite)
                page.rect!.Place(Vector2.Zero.SetAxis((int)axis, space + at), Vector2.One.SetAxis((int)axis, 1 - space + at));
            else
                page.rect!.Place((int)axis, space + at, 1 - space + at);
        }
    }

    /// The size on the screen, in pixels.
    public Vector2 GetScreenSize()
    {
        var (rect, area) = (container.rect!, container.rect!.Area);
        return Vector2.Abs(rect.LocalToScreen(area.Max) - rect.LocalToScreen(area.Min));
    }

    /// Scrolls to a position in pages.
    internal void ShowFrom(float page) => container.rect!.Move((int)axis, -page, 1 - page);
}
