using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Story;

/// A hand that points at a part of the screen, and follows it.
public sealed class PointingHand : Component
{
    public const int Order = 102;
    const float beat = 0.9f;

    /// Width of the picture.
    const float handSize = 190;

    /// From the left and upper edge of the picture to the tip of the finger.
    const float tip = 22;

    public readonly SceneObject target;
    public readonly SceneObject light = new(
        "Light",
        Skin.Middle(0, 0),
        new Piece("glow") { raycastTarget = false, color = Skin.Honey.WithAlpha(0.8f) }
    );
    readonly SceneObject hand = Skin.Art("finger", Skin.Middle(handSize, handSize * 240 / 220));
    readonly Piece[] rings = [new("touch-ring") { raycastTarget = false }, new("touch-ring") { raycastTarget = false }];

    /// Text that the hand must not cover.
    public SceneObject? words;

    /// Moves only the hand. The light and the ring stay on the target.
    public Vector2 shift;

    PointingHand(SceneObject target)
    {
        this.target = target;
        // The hand turns round the tip of its finger.
        hand.rect!.pivot = new(tip / handSize, 1 - tip / (handSize * 240 / 220));
    }

    protected override void OnAfterAnimation()
    {
        if (!target.IsAlive() || target.rect is not { } area)
            return;
        var layer = owner.Parent!.rect!;
        var place = layer.ScreenToLocal(area.LocalToScreen(area.Area.Center));
        owner.rect!.anchoredPosition = place - layer.Area.Center;
        // For long targets the rings only cover the middle.
        var size = Math.Min(Math.Max(area.Size.X, area.Size.Y), 1.6f * Math.Min(area.Size.X, area.Size.Y));
        light.rect!.sizeDelta = new(size * 3.4f);
        // The hand comes from the middle of the screen; for long targets from the side, so as not to cover their text.
        var from = Vector2.Normalize(layer.Area.Center - place + new Vector2(0, 1));
        if (area.Size.X > 1.6f * area.Size.Y)
            from = Vector2.Normalize(new(place.X < layer.Area.Center.X - 1 ? 1 : -1, 0.2f * MathF.Sign(from.Y)));
        if (
            words is { ActiveInHierarchy: true, rect: { } page }
            && page.ScreenToLocal(layer.LocalToScreen(place + from * (Edge(area.Size, from) + 100))) is var wrist
            && page.Area.Overlaps(new(wrist - new Vector2(handSize / 3), new(2 * handSize / 3)))
        )
            from = Vector2.Normalize(new(page.ScreenToLocal(layer.LocalToScreen(place)).X < page.Area.Center.X ? -1 : 1, 0.4f));
        var time = (float)(Clock.UnscaledNow % beat) / beat;
        var away = Edge(area.Size, from) + 24 * (0.5f + 0.5f * MathF.Cos(time * MathF.Tau));
        hand.rect!.anchoredPosition = from * away + shift;
        hand.localRotation = MathF.Atan2(from.Y, from.X) * (180 / MathF.PI) + 47;
        foreach (var (i, ring) in rings.Index())
        {
            var share = (time + i * 0.5f) % 1;
            ring.owner.rect!.sizeDelta = new(size * (0.9f + share));
            ring.color = Color.White.WithAlpha(1 - share);
        }
    }

    /// The distance from the middle of the target to its border, a bit inside.
    static float Edge(Vector2 size, Vector2 towards) =>
        Math.Min(size.X / Math.Abs(towards.X), size.Y / Math.Abs(towards.Y)) / 2 - 0.25f * Math.Min(size.X, size.Y);

    public static SceneObject Create(SceneObject target)
    {
        var pointing = new PointingHand(target);
        return new("Hand", Skin.Middle(0, 0), pointing)
        {
            pointing.light,
            new SceneObject(
                "Over",
                Skin.Middle(0, 0),
                new Canvas
                {
                    overrideSorting = true,
                    sortingLayer = SortingLayer.AboveAll,
                    sortingOrder = Order,
                    takesPresses = false,
                }
            )
            {
                new SceneObject("Ring", Skin.Middle(0, 0), pointing.rings[0]),
                new SceneObject("Ring", Skin.Middle(0, 0), pointing.rings[1]),
                pointing.hand,
            },
        };
    }
}
