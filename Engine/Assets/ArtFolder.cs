using System.Text.Json;

namespace Tarnwick.Engine;

/// Reads art from the output folder of the art builder, without catalogue and bundles: for the gallery, tests and tools. It keeps in memory
/// what it has read.
public sealed class ArtFolder(string folder)
{
    readonly Dictionary<string, AtlasData> atlases = [];
    readonly Dictionary<string, SkeletonData> figures = [];
    readonly Lazy<Dictionary<string, string>> homes = new(() =>
        JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(Path.Combine(folder, "sprites.json")))!
    );
    EffectBook? effects;

    byte[] Read(string file) => File.ReadAllBytes(Path.Combine(folder, file));

    public AtlasData Atlas(string key)
    {
        if (atlases.TryGetValue(key, out var atlas))
            return atlas;
        var beside = key[..(key.LastIndexOf('/') + 1)];
        return atlases[key] = AtlasData.Read(Read(key + ".json"), page => Png.ReadTexture(page, Read(beside + page), shrinks: true));
    }

    /// Null if no atlas has a sprite of that name.
    public Sprite? Sprite(string name) => homes.Value.TryGetValue(name, out var atlas) ? Atlas(atlas).Find(name) : null;

    /// "figures/wren", "ultimates/wren".
    public SkeletonData Figure(string key)
    {
        if (figures.TryGetValue(key, out var figure))
            return figure;
        return figures[key] = SkeletonData.Read(
            key[(key.LastIndexOf('/') + 1)..],
            Read(key + ".json"),
            Atlas(key + ".atlas"),
            Sprite("soft-shadow")
        );
    }

    /// The names of all sprites, each with the atlas that contains it.
    public IReadOnlyDictionary<string, string> Sprites => homes.Value;

    public EffectBook Effects => effects ??= new(Read("effects-book.json"), Sprite);

    /// "stages/meadow", "regions/kettledown".
    public SceneryData Scenery(string key) => SceneryData.Read(key, Read(key + ".json"), Sprite);

    /// The keys below a folder: "figures", "stages", "regions".
    public IEnumerable<string> Keys(string kind) =>
        Directory
            .GetFiles(Path.Combine(folder, kind), "*.json")
            .Where(f => !f.EndsWith(".atlas.json"))
            .Select(f => $"{kind}/{Path.GetFileNameWithoutExtension(f)}")
            .Order(StringComparer.Ordinal);
}
