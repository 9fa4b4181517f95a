/*
 * Draws one picture of a film stage, with an optional paper edge behind it, or a veil of a single
 * colour over the whole view.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Story;

/// A picture whose origin is the middle of its lower edge.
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
        // Shifts the origin first, then scales. A sprite of 200 by 400 with its pivot in the
        // middle is moved up by 200, and height 300 then makes it 3 world units high. Spinning
        // pictures keep the origin in their middle, to turn about it.
        var place =
            Matrix3x2.CreateTranslation((sprite.pivot.X - 0.5f) * sprite.size.X, (sprite.pivot.Y - (spins ? 0.5f : 0)) * sprite.size.Y)
            * Matrix3x2.CreateScale(0.01f * (height > 0 ? height / sprite.size.Y : 1))
            * owner.World;
        if (isPaper)
            foreach (var (moved, tone) in Paper.Layers)
                list.Sprite(sprite, place * moved, Color.Black.WithAlpha(tone.A * color.A).Pack(), tone.WithAlpha(0).PackPlain());
        DrawSprite(list, sprite, place, color, glow: glows ? 1 : 0);
    }

    /// Covers more than the largest window can show.
    void Veil(DrawList list)
    {
        const float far = 30;
        var tone = color.Pack();
        // The corners leave out owner.World, so moves of the object do not shift the veil.
        list.Quad(Texture.White, Corner(-far, -far), Corner(far, -far), Corner(far, far), Corner(-far, far));

        Vertex Corner(float x, float y) =>
            new()
            {
                position = new(x, y),
                uv = new(0.5f),
                color = tone,
            };
    }
}
