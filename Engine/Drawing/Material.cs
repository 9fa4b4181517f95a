namespace Tarnwick.Engine;

/// How quads are shaded: the name of a shader, with values for its colours, numbers and textures. Most things need none: tint, flash, grey
/// and glow are part of each vertex and keep everything in one batch.
public sealed class Material(string shader)
{
    readonly Dictionary<string, Color> colors = [];
    readonly Dictionary<string, float> floats = [];
    readonly Dictionary<string, Texture> textures = [];

    public string Shader { get; } = shader;
    public IReadOnlyDictionary<string, Color> Colors => colors;
    public IReadOnlyDictionary<string, float> Floats => floats;

    /// The material of nearly everything.
    public static readonly Material Default = new("default");

    public Color GetColor(string name) => colors.GetValueOrDefault(name);

    public float GetFloat(string name) => floats.GetValueOrDefault(name);

    public void Set(string name, Color value) => colors[name] = value;

    public void Set(string name, float value) => floats[name] = value;

    public void Set(string name, Texture value) => textures[name] = value;

    public Material Copy()
    {
        var copy = new Material(Shader);
        foreach (var (name, value) in colors)
            copy.colors[name] = value;
        foreach (var (name, value) in floats)
            copy.floats[name] = value;
        foreach (var (name, value) in textures)
            copy.textures[name] = value;
        return copy;
    }
}
