/*
 * Derives one exhibit for each group of sprites in the art catalogue. Exhibits finds All by its
 * mark and goes through it once to learn the names, while a sheet is laid out only when its action
 * runs.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Gallery;

/// Sheets of all pieces, with the names by which screens ask for them.
static class PieceExhibits
{
    /// <summary>
    /// The group is the sprite's path up to the first slash or dot, so everything below "icons/"
    /// lands in "pieces/icons". Stages and regions are left out.
    /// </summary>
    [Exhibits]
    static IEnumerable<(string, Action)> All() =>
        ArtExhibits
            .Art.Sprites.Where(s => !s.Value.StartsWith("stages/") && !s.Value.StartsWith("regions/"))
            .GroupBy(s => s.Value.Split('/', '.')[0], s => s.Key)
            .Select(g => ($"pieces/{g.Key}", (Action)(() => Sheet([.. g.Order(StringComparer.Ordinal)]))));

    static void Sheet(string[] names)
    {
        // Aims at cells about as wide as high on 1600 by 900 units: 24 names give 6 columns and 4
        // rows. The rows are rounded up, so the last may be partly empty.
        var columns = (int)MathF.Ceiling(MathF.Sqrt(names.Length * 1.5f));
        var rows = (names.Length + columns - 1) / columns;
        float wide = 1600f / columns,
            high = 900f / rows,
            line = Math.Min(26, wide / 9);
        Scenes.Active.Add(new SceneObject("Camera", new Camera { background = Color.Hex("#7A6BB0") }));
        var canvas = Scenes.Active.Add(new SceneObject("Canvas", new Canvas()));
        foreach (var (i, name) in names.Index())
        {
            var sprite = ArtExhibits.Art.Sprite(name)!;
            // Shrinks large pieces but never enlarges small ones, and leaves 16 units across and
            // 1.6 lines below for the name.
            var scale = Math.Min(1, Math.Min((wide - 16) / sprite.size.X, (high - line * 1.6f) / sprite.size.Y));
            var place = Skin.At(i % columns * wide, i / columns * high, wide, high);
            canvas.Add(
                new SceneObject(name, place)
                {
                    new SceneObject(
                        "Piece",
                        Skin.Middle(sprite.size.X * scale, sprite.size.Y * scale, 0, -line * 0.7f),
                        new Image { sprite = sprite }
                    ),
                    Skin.Text(Skin.Words(name, line), RectTransform.At(Anchor.LowerCenter, 0, 0, wide, line * 1.4f)),
                }
            );
        }
    }
}
