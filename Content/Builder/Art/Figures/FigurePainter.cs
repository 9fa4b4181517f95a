using System.Text.Json;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// One picture of a figure: its slot, its content and its outline, in the space of its bone.
sealed class FigurePart
{
    public required SlotSpec Slot;
    public required string Bone;

    /// Empty for the usual face, otherwise the mood that shows it.
    public required string Mood;
    public List<Coat> Coats = [];

    /// Only shown in this skin.
    public string Skin = "default";

    /// The name of its picture in the atlas.
    public string Picture => (Skin == "default" ? "" : Skin + "/") + Slot.Key + (Mood == "" ? "" : "-" + Mood);

    /// Empty for parts that contain their own outline.
    public SKPath Outline = new();
    public float Line;

    /// A finished piece instead of painted shapes, and its area.
    public Action<SKCanvas>? Piece;
    public SKRect PieceBox;

    /// Drawn as additive light.
    public bool Glow;

    /// The area of the front.
    public SKRect Box =>
        Piece != null ? PieceBox : Coats.Select(c => SKRect.Inflate(c.Path.TightBounds, c.Line / 2, c.Line / 2)).Aggregate(SKRect.Union);

    public void DrawFront(SKCanvas canvas)
    {
        if (Piece != null)
            Piece(canvas);
        else
            PartPainter.Draw(canvas, Coats);
    }

    /// The thick outline of the whole figure.
    public void DrawBack(SKCanvas canvas) => PartPainter.Draw(canvas, [new(Outline, Tones.Ink), new(Outline, Tones.Ink, Line)]);
}

/// Selects the parts of a recipe and paints them, with the shadows that they cast on each other.
sealed class FigurePainter(PartLibrary library, IReadOnlyDictionary<string, Dictionary<string, string>> moods)
{
    readonly PartPainter painter = new(library);

    sealed record Used(
        SlotSpec Slot,
        string Part,
        string Mood,
        float Scale,
        SKMatrix Place,
        Dictionary<string, string> Colours,
        string Skin
    );

    public List<FigurePart> Paint(Recipe recipe, Puppet puppet)
    {
        var dresses = recipe.skins.Prepend(new("default", recipe.parts)).ToList();
        var used = puppet.Body.slots.SelectMany(s => dresses.SelectMany(d => Use(recipe, d.Value, d.Key, s, puppet.Bone(s.bone)))).ToList();
        var rest = puppet.Place([]).Worlds;
        return used.ConvertAll(u =>
        {
            SKPath? shade = null;
            // A soft contact shadow below the parts that lie on this one.
            foreach (
                var o in used.Where(o =>
                    o.Mood == "" && o.Skin == "default" && u.Slot.under?.Contains(o.Slot.name) == true && o.Slot.layer == null
                )
            )
            {
                var cast = PartPainter.Moved(
                    painter.Paint(o.Part, o.Colours).Outline,
                    SKMatrix.CreateTranslation(-3, 7).PreConcat(rest[o.Slot.bone]).PreConcat(o.Place)
                );
                cast.Transform(rest[u.Slot.bone].PreConcat(u.Place).Invert());
                shade = shade == null ? cast : PartPainter.Combine(shade, SKPathOp.Union, cast);
            }
            var (coats, outline) = painter.Paint(u.Part, u.Colours, u.Scale, shade);
            var wide = MathF.Sqrt(MathF.Abs(u.Place.ScaleX * u.Place.ScaleY - u.Place.SkewX * u.Place.SkewY));
            return new FigurePart
            {
                Slot = u.Slot,
                Bone = u.Slot.bone,
                Mood = u.Mood,
                Skin = u.Skin,
                Line = 9.5f / u.Scale * wide,
                Coats = coats.ConvertAll(c => new Coat(PartPainter.Moved(c.Path, u.Place), c.Colour, c.Line * wide)),
                Outline = PartPainter.Moved(outline, u.Place),
            };
        });
    }

    IEnumerable<Used> Use(Recipe recipe, Dictionary<string, JsonElement> parts, string skin, SlotSpec slot, BoneSpec bone)
    {
        if (!parts.TryGetValue(slot.name, out var entry))
            yield break;
        var use = entry.ValueKind == JsonValueKind.String ? new() { part = entry.GetString()! } : entry.To<PartUse>();
        var kind = slot.from ?? slot.name;
        string Layer(string part) => $"{kind}/{part}{(slot.layer == null ? "" : "." + slot.layer)}";
        if (!library.Has($"{kind}/{use.part}") && !library.Has($"{kind}/{use.part}.back"))
            throw new KeyNotFoundException($"no part is called \"{kind}/{use.part}\"");
        if (!library.Has(Layer(use.part)))
            yield break;
        var (x, y) = bone.hinge ? (use.x - bone.x, use.y - bone.y) : (use.x, use.y);
        var place = SKMatrix
            .CreateTranslation(x, y)
            .PreConcat(SKMatrix.CreateRotationDegrees(use.r))
            .PreConcat(SKMatrix.CreateScale(use.s * use.sx, use.s));
        var colours = new Dictionary<string, string>(recipe.colours);
        foreach (var (role, colour) in use.colours)
            colours[role] = colour;
        yield return new(slot, Layer(use.part), "", use.s * recipe.scale, place, colours, skin);
        foreach (var (mood, swaps) in moods)
        {
            if (!swaps.TryGetValue(slot.name, out var swap) || !recipe.talks && (mood is "sad" or "angry"))
                continue;
            // Some eyes have a closed version of their own: "dial-shut".
            var part = library.Has(Layer($"{use.part}-{swap}")) ? $"{use.part}-{swap}" : swap;
            if (library.Has(Layer(part)))
                yield return new(slot, Layer(part), mood, use.s * recipe.scale, place, colours, skin);
        }
    }
}
