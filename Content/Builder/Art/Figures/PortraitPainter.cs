using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// Pictures of a figure's face: square for round frames and lists, on a shard, tall for cards, and with moods for dialogs.
sealed class PortraitPainter(Pieces pieces)
{
    /// The width of a portrait, in units of the parts.
    const float Wide = 230;

    /// The faces for dialogs, besides the usual one.
    public static readonly string[] Talking = ["happy", "sad", "angry"];

    /// "talk/wren-neutral", "talk/wren-happy": down to the belt and with room for hats, for dialogs.
    public static IEnumerable<Drawing> DrawTalking(Figure figure)
    {
        const float size = 560;
        const float usual = 1.72f;
        var (left, right) = Width(figure, usual * figure.Recipe.face[2], size);
        // Figures with broad wings or long blades are drawn smaller.
        var scale = usual * Math.Min(1, size / (right - left));
        (left, right) = Width(figure, scale * figure.Recipe.face[2], size);
        var shift = Math.Clamp(24, -left, Math.Max(-left, size - right));
        foreach (var mood in Talking.Prepend(""))
            yield return Drawing.Make($"talk/{figure.Recipe.id}-{(mood == "" ? "neutral" : mood)}", SKRect.Create(size, size), 1.2f, c =>
            {
                c.Translate(shift, 80);
                Bust(c, figure, size, scale * Wide, mood);
            });
    }

    /// The left and right end of a bust of this size.
    static (float Left, float Right) Width(Figure figure, float scale, float size)
    {
        var (_, worlds) = figure.Puppet.Place([]);
        var middle = size / 2 - figure.Recipe.face[0] * scale;
        var all = figure
            .Usual.Where(p => p.Mood == "" && !p.Outline.IsEmpty)
            .Select(p => worlds[p.Bone].MapRect(SKRect.Inflate(p.Outline.TightBounds, p.Line / 2, p.Line / 2)))
            // What lies below the belt is not seen.
            .Where(b => b.Top < -figure.Recipe.face[1] + 200 / scale)
            .Aggregate(SKRect.Union);
        return (middle + all.Left * scale, middle + all.Right * scale);
    }

    public static Drawing DrawPortrait(Figure figure) =>
        Drawing.Make($"portrait/{figure.Recipe.id}", SKRect.Create(96, 96), 2.2f, c => Bust(c, figure, 96, 96));

    /// The lower part of a card is covered by stars and name, so the face lies above them.
    public static Drawing DrawCard(Figure figure) => Drawing.Make($"card/{figure.Recipe.id}", SKRect.Create(220, 270), 1.5f, c =>
        {
            c.Translate(0, -20);
            Bust(c, figure, 220, 178);
        });

    /// Draws the face in the middle of a square of that width. The size is that of the whole portrait.
    static void Bust(SKCanvas canvas, Figure figure, float width, float size, string mood = "")
    {
        var recipe = figure.Recipe;
        var scale = size / Wide * recipe.face[2];
        canvas.Save();
        canvas.Translate(width / 2 - recipe.face[0] * scale, width / 2 + recipe.face[1] * scale);
        canvas.Scale(scale);
        Whole(canvas, figure, mood);
        canvas.Restore();
    }

    /// Draws the whole figure, with its feet at the canvas's origin.
    public static void Whole(SKCanvas canvas, Figure figure, string mood = "")
    {
        var (_, worlds) = figure.Puppet.Place([]);
        foreach (var front in new[] { false, true })
        foreach (
            var part in figure.Usual.Where(p =>
                p.Mood == "" ? mood == "" || !figure.Usual.Any(o => o.Slot == p.Slot && o.Mood == mood) : p.Mood == mood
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
    }

    /// The face on a piece of a puzzle in the figure's main colour.
    public Drawing DrawShard(Figure figure)
    {
        const float size = 80;
        var piece = pieces["shard-form"];
        return Drawing.Make($"shard/{figure.Recipe.id}", SKRect.Create(size, size), 2.2f, c =>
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
            // The middle of the piece lies to the left of and below that of the picture.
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
