using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// A part that swings: its bone, and the point that lags behind.
sealed record Swing(string Bone, SKPoint Tip, float Stiffness, float Drag, float Limit);

sealed class Figure(Recipe recipe, Puppet puppet, List<FigurePart> parts)
{
    static readonly Dictionary<string, Swing> usual = new Swing[]
    {
        new("cloak", new(-40, 50), 160, 11, 22),
        new("tail", new(-60, -20), 130, 9, 24),
        new("hem", new(0, 60), 220, 14, 9),
        new("hat", new(0, -60), 320, 15, 6),
        new("hair", new(-20, 60), 200, 12, 7),
        new("back", new(0, -80), 300, 16, 4),
        new("itemNear", new(0, -80), 420, 22, 8),
        new("itemFar", new(0, -80), 420, 22, 8),
    }.ToDictionary(s => s.Bone);

    public Recipe Recipe => recipe;
    public Puppet Puppet => puppet;
    public List<FigurePart> Parts => parts;

    /// The parts of the default skin.
    public IEnumerable<FigurePart> Usual => parts.Where(p => p.Skin == "default");

    /// Points for each unit of the parts.
    public float Units { get; init; } = FigureBuilder.Points * recipe.scale;

    public IEnumerable<Swing> Swings => parts.Select(p => p.Bone).Distinct().Where(usual.ContainsKey).Select(b => usual[b]);

    /// The outline points of each bone, without parts that may touch the ground.
    public IReadOnlyDictionary<string, SKPoint[]> Hulls { get; } =
        parts
            .Where(p => p.Mood == "" && !p.Outline.IsEmpty && !GivesWay(p.Slot))
            .GroupBy(p => p.Bone)
            .ToDictionary(g => g.Key, g => g.SelectMany(p => Points(p.Outline)).ToArray());

    /// Weapons, cloaks, hats, loose hair, and floating things.
    static bool GivesWay(SlotSpec slot) =>
        slot.name is "fx" or "shield" or "cloak" or "tail" or "halo" or "hat"
        || slot.Key == "hair.back"
        || slot.name.StartsWith("item")
        || slot.name.StartsWith("wing");

    static IEnumerable<SKPoint> Points(SKPath outline)
    {
        using var measure = new SKPathMeasure(outline, false);
        do
        {
            for (var i = 0; i < 24; i++)
                if (measure.GetPosition(measure.Length * i / 24, out var point))
                    yield return point;
        } while (measure.NextContour());
    }
}
