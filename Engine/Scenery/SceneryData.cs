using System.Numerics;
using System.Text.Json;

namespace Tarnwick.Engine;

/// A thing that stands, hangs or floats in a landscape. It may sway around its pivot (degrees), bob (points) and drift (points a second).
public sealed class SceneryThing
{
    public required Sprite sprite;
    public Vector2 place;

    /// A negative x mirrors it.
    public Vector2 scale = Vector2.One;
    public Color color = Color.White;
    public float sway;
    public float bob;
    public float drift;
    public float turn;
}

/// A lamp, a window, a fire: additive light that flickers a little.
public readonly record struct SceneryLight(Vector2 place, float size, Color color, float flicker);

/// Things that move with the camera by the same factor: 1 stays in the world, 0 on the screen.
public sealed class SceneryLayerData
{
    public string name = "";
    public float move = 1;
    public List<SceneryThing> things = [];
    public List<SceneryLight> lights = [];

    /// Snow, leaves or fireflies.
    public Effect? air;
}

/// A landscape of layers from back to front, and named places in it. Lengths are points with y up; 0 is the middle of a screen of 1600 x
/// 900.
public sealed class SceneryData
{
    public string name = "";
    public List<SceneryLayerData> layers = [];

    /// Tints what stands in the landscape.
    public Color light = Color.White;

    /// One or more points by name: "heroes", "foes", "battles", "sky" …
    public Dictionary<string, Vector2[]> places = [];

    /// Single values by name, such as the width of a region.
    public Dictionary<string, float> numbers = [];

    /// Reads the pictures before the landscape comes into view.
    public Task FetchPictures() => Task.WhenAll(layers.SelectMany(l => l.things).Select(t => t.sprite.texture.Fetch()).Distinct());

    static readonly EffectMood plain = new("#FFFFFF", "#FFFFFF", "#FFFFFF", "#FFFFFF", "");

    static readonly JsonSerializerOptions options = new() { IncludeFields = true };

    public static SceneryData Read(string name, ReadOnlyMemory<byte> json, Func<string, Sprite?> sprite)
    {
        using var file = JsonDocument.Parse(json);
        var root = file.RootElement;
        return new()
        {
            name = name,
            light = Color.Hex(root.GetProperty("light").GetString()!),
            places = root.GetProperty("places")
                .EnumerateObject()
                .ToDictionary(
                    p => p.Name,
                    p => p.Value.EnumerateArray().Select(v => new Vector2(v[0].GetSingle(), v[1].GetSingle())).ToArray()
                ),
            numbers = root.GetProperty("numbers").EnumerateObject().ToDictionary(n => n.Name, n => n.Value.GetSingle()),
            layers = [.. root.GetProperty("layers").EnumerateArray().Select(l => Layer(l, sprite))],
        };
    }

    static SceneryLayerData Layer(JsonElement json, Func<string, Sprite?> sprite)
    {
        var layer = new SceneryLayerData { name = json.GetProperty("name").GetString()!, move = json.GetProperty("move").GetSingle() };
        foreach (var t in json.GetProperty("things").EnumerateArray())
            if (sprite(t[0].GetString()!) is { } picture)
                layer.things.Add(
                    new()
                    {
                        sprite = picture,
                        place = new(t[1].GetSingle(), t[2].GetSingle()),
                        scale = new(t[3].GetSingle(), t[4].GetSingle()),
                        color = Color.Hex(t[5].GetString()!),
                        sway = t[6].GetSingle(),
                        bob = t[7].GetSingle(),
                        drift = t[8].GetSingle(),
                        turn = t[9].GetSingle(),
                    }
                );
        foreach (var l in json.GetProperty("lights").EnumerateArray())
            layer.lights.Add(
                new(new(l[0].GetSingle(), l[1].GetSingle()), l[2].GetSingle(), Color.Hex(l[3].GetString()!), l[4].GetSingle())
            );
        if (json.TryGetProperty("air", out var air))
            layer.air = new(
                new()
                {
                    name = "air",
                    duration = 1e5f,
                    layers = air.Deserialize<EffectLayer[]>(options)!,
                },
                plain,
                sprite
            );
        return layer;
    }
}
