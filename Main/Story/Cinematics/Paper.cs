using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Story;

/// What makes a figure look cut out of paper: a white edge all round, and a shadow on the page behind.
static class Paper
{
    const float edge = 5;
    const int copies = 10;

    /// The copies of a shape that lie behind it, back to front.
    public static readonly (Matrix3x2 Moved, Color Color)[] Layers =
    [
        (Matrix3x2.CreateTranslation(0.01f * (edge + 8), -0.01f * (edge + 3)), Color.Hex("#8C5A4E80")),
        .. Enumerable
            .Range(0, copies)
            .Select(i => MathF.SinCos(i * MathF.Tau / copies))
            .Select(at => (Matrix3x2.CreateTranslation(0.01f * edge * at.Cos, 0.01f * edge * at.Sin), Color.Hex("#FFFDF4"))),
    ];
}

/// Lies behind a figure on the same object.
sealed class PaperEdge : Renderer
{
    public required SkeletonRenderer figure;

    public override void Draw(DrawList list)
    {
        if (figure.Skeleton is not { } skeleton || figure.color.A <= 0)
            return;
        var place = Matrix3x2.CreateScale(figure.scale) * owner.World;
        foreach (var (moved, color) in Paper.Layers)
            skeleton.DrawSilhouette(list, place * moved, color.WithAlpha(color.A * figure.color.A));
    }
}

/// A picture that stands on the middle of its lower edge.
sealed class FilmPicture : Renderer
{
    public Sprite? sprite;
    public float height;
    public bool isPaper;
    public bool glows;
    public bool spins;
    public bool isVeil;
    public Color color = Color.White;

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
            foreach (var (moved, tone) in Paper.Layers)
                list.Sprite(sprite, place * moved, Color.Black.WithAlpha(tone.A * color.A).Pack(), tone.WithAlpha(0).PackPlain());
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
