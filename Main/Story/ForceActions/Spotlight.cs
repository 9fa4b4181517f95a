using Tarnwick.Engine;

namespace Tarnwick.Main.Story;

/// Draws parts of a screen above a dark layer, where they can also be pressed. They keep their place in the layout.
public sealed class Spotlight(int order)
{
    readonly List<(Canvas Canvas, Action PutBack)> lifted = [];

    public void Lift(SceneObject part, SortingLayer layer)
    {
        if (part.Get<Canvas>() is { } own)
        {
            var before = (own.overrideSorting, own.sortingLayer, own.sortingOrder);
            lifted.Add((own, () => (own.overrideSorting, own.sortingLayer, own.sortingOrder) = before));
            Raise(own, layer);
            return;
        }
        var canvas = new Canvas();
        lifted.Add((canvas, canvas.Destroy));
        Raise(canvas, layer);
        part.Add(canvas);
    }

    void Raise(Canvas canvas, SortingLayer layer)
    {
        canvas.overrideSorting = true;
        canvas.sortingLayer = layer;
        canvas.sortingOrder = order;
    }

    public void PutBack()
    {
        foreach (var (canvas, putBack) in lifted)
            if (canvas.IsAlive())
                putBack();
        lifted.Clear();
    }
}
