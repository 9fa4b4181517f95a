using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Story;

/// What makes a figure look cut out of paper: a white edge all round, and a shadow on the page behind.
static class Paper
{
    const float edge = 5;
    const int copies = 10;

    static readonly Color white = Color.Hex("#FFFDF4"),
        shadow = Color.Hex("#8C5A4E");

    /// Calls back for each copy of the shape that lies behind it. Lengths are points.
    public static void Lay(float alpha, Action<Matrix3x2, Color> draw)
    {
        draw(Matrix3x2.CreateTranslation(0.01f * (edge + 8), -0.01f * (edge + 3)), shadow.WithAlpha(0.5f * alpha));
        for (var i = 0; i < copies; i++)
        {
            var (y, x) = MathF.SinCos(i * MathF.Tau / copies);
            draw(Matrix3x2.CreateTranslation(0.01f * edge * x, 0.01f * edge * y), white.WithAlpha(alpha));
        }
    }
}

/// Lies behind a figure on the same object.
sealed class PaperEdge : Renderer
{
    public required SkeletonRenderer figure;

    public override void Draw(DrawList list)
    {
        if (figure.Skeleton is { } skeleton && figure.color.A > 0)
            Paper.Lay(figure.color.A, (moved, color) =>
                skeleton.DrawSilhouette(list, Matrix3x2.CreateScale(figure.scale) * owner.World * moved, color)
            );
    }
}

/// A picture that stands on the middle of its lower edge.
sealed class FilmPicture : Renderer, IFaded
{
    public Sprite? sprite;
    public float height;
    public bool isPaper,
        glows,
        spins,
        isVeil;
    Color color = Color.White;

    public void Fade(Color value) => color = value;

    public override void Draw(DrawList list)
    {
        if (isVeil)
            Veil(list);
        if (sprite == null || color.A <= 0)
            return;
        var place =
            Matrix3x2.CreateTranslation((sprite.pivot.X - 0.5f) * sprite.size.X, (sprite.pivot.Y - (spins ? 0.5f : 0)) * sprite.size.Y)
            * Matrix3x2.CreateScale(0.01f * (height > 0 ? height / sprite.size.Y : 1))
            * owner.World;
        if (isPaper)
            Paper.Lay(color.A, (moved, tone) =>
                list.Sprite(sprite, place * moved, Color.Black.WithAlpha(tone.A).Pack(), tone.WithAlpha(0).PackPlain())
            );
        DrawSprite(list, sprite, place, color, glow: glows ? 1 : 0);
    }

    /// Covers what the largest window can show.
    void Veil(DrawList list)
    {
        const float far = 30;
        var tone = color.Pack();
        list.Quad(Texture.White, Material.Default, Corner(-far, -far), Corner(far, -far), Corner(far, far), Corner(-far, far));

        Vertex Corner(float x, float y) =>
            new()
            {
                position = new(x, y),
                uv = new(0.5f),
                color = tone,
            };
    }
}
