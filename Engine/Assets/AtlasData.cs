/*
 * Turns the JSON of an atlas into sprites that share its page textures. Read loads the pages
 * first, then decodes each sprite from a flat array of numbers.
 */
using System.Numerics;
using System.Text.Json;

namespace Tarnwick.Engine;

/// Sprites by name, packed on a few pages. One file has the place and the size of each.
public sealed class AtlasData
{
    readonly Dictionary<string, Sprite> sprites = [];

    public IReadOnlyDictionary<string, Sprite> Sprites => sprites;
    public IReadOnlyList<Texture> Pages { get; private init; } = [];

    public Sprite? Find(string name) => sprites.GetValueOrDefault(name);

    /// The pages are requested by their file names.
    public static AtlasData Read(ReadOnlyMemory<byte> json, Func<string, Texture> page)
    {
        using var file = JsonDocument.Parse(json);
        // The order matters, since sprites name their page by its index here.
        var pages = file.RootElement.GetProperty("pages").EnumerateArray().Select(p => page(p.GetString()!)).ToArray();
        var atlas = new AtlasData { Pages = pages };
        foreach (var entry in file.RootElement.GetProperty("sprites").EnumerateObject())
        {
            var numbers = entry.Value;
            var at = 0;
            // Past the end it gives 0, so an array may stop early.
            float Next() => at < numbers.GetArrayLength() ? numbers[at++].GetSingle() : 0;
            Vector2 Pair() => new(Next(), Next());
            var texture = pages[(int)Next()];
            // The initializers run from top to bottom and each takes the next numbers, so their
            // order is the file format. [1, 10, 20, 30, 40] gives page 1, source (10, 20) and (30,
            // 40), zeros, and a bleed of 1.
            atlas.sprites[entry.Name] = new()
            {
                name = entry.Name,
                texture = texture,
                source = new(Pair(), Pair()),
                size = Pair(),
                trim = new(Pair(), Pair()),
                pivot = Pair(),
                border = new(Next(), Next(), Next(), Next()),
                bleed = at < numbers.GetArrayLength() ? Next() : 1,
            };
        }
        return atlas;
    }
}
