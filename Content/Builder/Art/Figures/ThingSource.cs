using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// An animated thing: a chest, a spot on the map, the light behind a reward. Made of pieces, or of parts that are painted like figures.
public sealed class ThingSource
{
    /// When the game needs it: see atlases.json.
    public string tag = "data";

    /// Pixels for each point.
    public float density = 1.6f;
    public BoneSpec[] bones = [];
    public ThingSlot[] slots = [];
    public Dictionary<string, string> colours = [];
    public Dictionary<string, MoveSpec> clips = [];

    internal IEnumerable<string> Pieces => slots.SelectMany(s => s.looks.Values.Append(s.piece)).Where(p => p != "").Distinct();

    internal Figure Build(string id, Pieces pieces, PartPainter painter)
    {
        BoneSpec[] all = [new("root"), .. bones.Select(b => b.parent == null ? b with { parent = "root" } : b)];
        var puppet = new Puppet(new() { id = id }, new() { floats = true, bones = all }, []);
        return new(new() { id = id, face = [0, 0, 1] }, puppet, [.. slots.SelectMany(s => s.Parts(pieces, painter, colours))])
        {
            Units = 1,
        };
    }

    /// Things have no feet and are not held to the ground.
    internal List<BakedClip> Bake(Figure figure)
    {
        var baker = new ClipBaker(figure.Puppet, new Dictionary<string, SKPoint[]>());
        foreach (var clip in clips.Values)
            clip.free = true;
        return [.. clips.Select(c => baker.Bake(c.Key, c.Value))];
    }
}

/// One picture of a thing, attached to its bone. "piece" is one of Pieces, "part" one of Figures/Parts.
public sealed class ThingSlot
{
    public string name = "";
    public string bone = "root";
    public string piece = "";
    public string part = "";
    public string tint = "";

    /// Height in points; 0 uses that of the piece.
    public float height;

    /// The point of the piece that lies on the bone, in shares from its upper left corner.
    public float[] hold = [0.5f, 1];
    public bool glow;

    /// Parts with other colours, by the name of the skin.
    public Dictionary<string, Dictionary<string, string>> skins = [];

    /// Other pieces that clips show through "faces".
    public Dictionary<string, string> looks = [];

    internal IEnumerable<FigurePart> Parts(Pieces pieces, PartPainter painter, Dictionary<string, string> colours)
    {
        yield return Part("", piece != "" ? piece : part);
        foreach (var (mood, other) in looks)
            yield return Part(mood, other);
        foreach (var (skin, own) in skins)
        {
            var dressed = Part("", part, new(colours.Concat(own).GroupBy(c => c.Key).ToDictionary(c => c.Key, c => c.Last().Value)));
            dressed.Skin = skin;
            yield return dressed;
        }

        FigurePart Part(string mood, string picture, Dictionary<string, string>? dress = null)
        {
            var slot = new SlotSpec(name, bone);
            if (piece == "")
            {
                var (coats, outline) = painter.Paint(picture, dress ?? colours);
                return new()
                {
                    Slot = slot,
                    Bone = bone,
                    Mood = mood,
                    Coats = coats,
                    Outline = outline,
                    Line = 9.5f,
                };
            }
            var found = pieces[picture];
            var scale = height > 0 ? height / found.Size.Height : 1;
            var box = SKRect.Create(
                -hold[0] * found.Size.Width * scale,
                -hold[1] * found.Size.Height * scale,
                found.Size.Width * scale,
                found.Size.Height * scale
            );
            var filter = tint == "" ? null : SKColorFilter.CreateBlendMode(SKColor.Parse(tint), SKBlendMode.Modulate);
            return new()
            {
                Slot = slot,
                Bone = bone,
                Mood = mood,
                PieceBox = box,
                Glow = glow,
                Piece = c =>
                {
                    using var tinted = new SKPaint { ColorFilter = filter };
                    c.Save();
                    c.Translate(box.Left, box.Top);
                    c.Scale(scale);
                    c.DrawPicture(found.Picture, tinted);
                    c.Restore();
                },
            };
        }
    }
}
