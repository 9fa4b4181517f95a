using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public enum CarouselAxis
{
    Horizontal,
    Vertical,
}

/// Lays the pages of a carousel side by side. Each is as large as the window, less a margin, whatever the screen.
public sealed class CarouselContainer : Component
{
    public float space = 0.05f;
    public CarouselAxis axis;

    /// Pages follow one another to the left, or downwards.
    public bool inversed;

    /// Pages are as high as the strip, or as wide if it goes up.
    public bool expandOpposite;

    /// The strip that moves. What lies in it are the pages.
    public required SceneObject container;

    List<SceneObject> items = [];

    public int Count => items.Count;
    public CarouselAxis Axis => axis;
    public bool Inversed => inversed;

    /// In the order in which the pages lie in the strip.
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

    /// The strip's size on the screen.
    public Vector2 GetScreenSize()
    {
        var (rect, area) = (container.rect!, container.rect!.Area);
        return Vector2.Abs(rect.LocalToScreen(area.Max) - rect.LocalToScreen(area.Min));
    }

    /// Shows the strip from so many pages on.
    internal void ShowFrom(float page) => container.rect!.Move((int)axis, -page, 1 - page);
}
