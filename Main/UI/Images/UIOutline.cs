using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A line of one colour round a picture; clear means none. Pictures with the same line are drawn together.
public sealed class UIOutline : Component
{
    const float saturation = 0.5f;

    static readonly Dictionary<Color, Material> materials = [];

    Color color = Color.Clear;

    public required Image image;

    public Color OutlineColor
    {
        get => color;
        set
        {
            color = value;
            image.material = value.A > 0 ? Find(value) : null;
        }
    }

    static Material Find(Color color)
    {
        if (materials.TryGetValue(color, out var known)) return known;
        var material = materials[color] = new("outline");
        material.Set("_Outline", color);
        material.Set("_OutlineSaturation", saturation);
        return material;
    }
}
