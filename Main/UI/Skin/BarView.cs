/*
 * Value limits the share to 0 to 1, and Show turns it into the right edge of the fill, again
 * whenever the bar changes its size.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Shows a share as the length of a bar, whose round ends stay round.
public sealed class BarView : Component
{
    const float shortest = 28;

    public required Image fill;
    float share;

    public float Value
    {
        get => share;
        set
        {
            share = Math.Clamp(value, 0, 1);
            Show();
        }
    }

    protected override void OnStart()
    {
        owner.rect!.SizeChanged += Show;
        Show();
    }

    void Show()
    {
        if (fill.HasOwner is false || owner.rect is not { } rect) return;
        var room = rect.Size.X - 8;
        fill.owner.SetActive(share > 0);
        // For a room of 200, share 0.5 gives −104; share 0.05 keeps 28 instead of 10 and gives
        // −176.
        fill.owner.rect!.offsetMax = new(-4 - (room - Math.Max(Math.Min(shortest, room), room * share)), -4);
    }
}
