using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A round picture, or without one a disc of its colour.
public class RoundImage : Image
{
    const int corners = 48;

    /// The width of the soft edge.
    const float soft = 1.6f;

    /// The visible part of the picture, from (0, 0) at the lower left to (1, 1).
    public Area part = new(Vector2.Zero, Vector2.One);

    /// The edge in a direction, from the middle, as a share of the rectangle. The shape must be convex.
    protected virtual Vector2 Edge(float x, float y) => new(x / 2, y / 2);

    public override void Draw(DrawList list, float alpha)
    {
        var tone = color.WithAlpha(color.A * alpha);
        if (tone.A <= 0)
            return;
        var (outer, packed, faded, area) = (
            list.view,
            (tone * list.light).Pack(),
            (tone * list.light).WithAlpha(0).Pack(),
            owner.rect!.Area
        );
        var inner = 1 - 2 * soft / Math.Max(area.Size.X, 4 * soft);
        list.view = owner.World * outer;
        var shown = Shown;
        if (shown != null)
        {
            // The packer cuts off transparent edges.
            var (covered, scale) = (shown.Covered, area.Size / (part.Size * shown.size));
            var start = area.Min - part.Min * shown.size * scale;
            Vector2 from = Vector2.Transform(start + covered.Min * scale, list.view),
                to = Vector2.Transform(start + covered.Max * scale, list.view);
            list.PushMask(new(Vector2.Min(from, to), Vector2.Abs(to - from)));
        }
        var texture = shown?.texture ?? Texture.White;
        for (var i = 0; i < corners; i += 2)
            list.Quad(texture, Corner(0, 0), Corner(i, inner), Corner(i + 1, inner), Corner(i + 2, inner));
        for (var i = 0; i < corners; i++)
            list.Quad(texture, Corner(i, inner), Corner(i, 1), Corner(i + 1, 1), Corner(i + 1, inner));
        if (shown != null)
            list.PopMask();
        list.view = outer;

        Vertex Corner(int number, float reach)
        {
            var (y, x) = MathF.SinCos(number * MathF.Tau / corners);
            var share = new Vector2(0.5f) + Edge(x, y) * reach;
            return new()
            {
                position = area.Min + share * area.Size,
                uv = shown == null ? new(0.5f) : Place(shown, (part.Min + share * part.Size) * shown.size),
                color = reach < 1 ? packed : faded,
            };
        }
    }

    /// The texture coordinates of a point of the sprite, from its lower left corner.
    static Vector2 Place(Sprite sprite, Vector2 point)
    {
        var share = (point - sprite.Covered.Min) / sprite.Covered.Size;
        return (sprite.source.Min + new Vector2(share.X, 1 - share.Y) * sprite.source.Size)
            / new Vector2(sprite.texture.Width, sprite.texture.Height);
    }
}

/// A picture with a round upper edge.
public sealed class ArchImage : RoundImage
{
    protected override Vector2 Edge(float x, float y) =>
        y > 0 ? base.Edge(x, y) : new Vector2(x, y) / (2 * Math.Max(Math.Abs(x), Math.Abs(y)));
}
