using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// Pictures of a figure's face: square for round frames and lists, as the shard that frees it, tall for cards, and with moods for dialogs.
sealed class PortraitPainter(Pieces pieces)
{
    /// Units of the parts that a portrait is wide.
    const float Wide = 230;

    /// The faces of those who speak, besides the usual one.
    public static readonly string[] Talking = ["happy", "sad", "angry"];

    /// "talk/wren-neutral", "talk/wren-happy": down to the belt and with room for hats, for dialogs.
    public static IEnumerable<Drawing> DrawTalking(Figure figure)
    {
        const float size = 560;
        foreach (var mood in Talking.Prepend(""))
            yield return Drawing.Make($"talk/{figure.Recipe.id}-{(mood == "" ? "neutral" : mood)}", SKRect.Create(size, size), 1.2f, c =>
            {
                c.SaveLayer();
                c.Save();
                c.Translate(24, 80);
                Bust(c, figure, size, 1.72f * Wide, mood);
                c.Restore();
                // Wings and tails that do not fit end softly.
                using var edges = SKShader.CreateLinearGradient(
                    default,
                    new(size, 0),
                    [SKColors.Transparent, SKColors.White, SKColors.White, SKColors.Transparent],
                    [0, 0.08f, 0.92f, 1],
                    SKShaderTileMode.Clamp
                );
                using var fade = new SKPaint { BlendMode = SKBlendMode.DstIn, Shader = edges };
                c.DrawRect(0, 0, size, size, fade);
                c.Restore();
            });
    }

    public IEnumerable<Drawing> Draw(Figure figure)
    {
        var id = figure.Recipe.id;
        yield return Face($"portrait/{id}", figure, 96, 96, 1.7f);
        yield return Shard($"shard/{id}", figure);
    }

    public static Drawing DrawCard(Figure figure) => Face($"card/{figure.Recipe.id}", figure, 220, 270, 1.5f);

    /// The face lies in the middle of the upper square.
    static Drawing Face(string name, Figure figure, float width, float height, float density) =>
        Drawing.Make(name, SKRect.Create(width, height), density, c => Bust(c, figure, width, width));

    static void Bust(SKCanvas canvas, Figure figure, float width, float size, string mood = "")
    {
        var (recipe, puppet) = (figure.Recipe, figure.Puppet);
        var scale = size / Wide * recipe.face[2];
        canvas.Save();
        canvas.Translate(width / 2 - recipe.face[0] * scale, width / 2 + recipe.face[1] * scale);
        canvas.Scale(scale);
        var (_, worlds) = puppet.Place([]);
        foreach (var front in new[] { false, true })
        foreach (
            var part in figure.Parts.Where(p =>
                p.Mood == "" ? mood == "" || !figure.Parts.Any(o => o.Slot == p.Slot && o.Mood == mood) : p.Mood == mood
            )
        )
        {
            canvas.Save();
            canvas.Concat(worlds[part.Bone]);
            if (front)
                part.DrawFront(canvas);
            else if (!part.Outline.IsEmpty)
                part.DrawBack(canvas);
            canvas.Restore();
        }
        canvas.Restore();
    }

    /// The face looks out of a piece of a puzzle in the figure's main colour.
    Drawing Shard(string name, Figure figure)
    {
        const float size = 80;
        var piece = pieces["shard-form"];
        return Drawing.Make(name, SKRect.Create(size, size), 1.7f, c =>
        {
            var scale = size / piece.Size.Width;
            var colour = figure.Recipe.colours.TryGetValue("main", out var main) ? SKColor.Parse(main) : SKColor.Parse("#7A62C4");
            using var tint = new SKPaint
            {
                ColorFilter = SKColorFilter.CreateBlendMode(Tones.Mix(colour, Tones.Light, 0.35f), SKBlendMode.Modulate),
            };
            using var form = new SKPaint { BlendMode = SKBlendMode.DstIn };
            c.Save();
            c.Scale(scale);
            c.DrawPicture(piece.Picture, tint);
            c.Restore();
            c.SaveLayer();
            // The middle of the piece lies left of and below that of the picture.
            c.Save();
            c.Translate(-0.07f * size, 0.07f * size);
            Bust(c, figure, size, size * 0.8f);
            c.Restore();
            c.SaveLayer(form);
            c.Scale(scale);
            c.DrawPicture(piece.Picture);
            c.Restore();
            c.Restore();
            c.Scale(scale);
            c.DrawPicture(pieces["shard-rim"].Picture);
        });
    }
}
