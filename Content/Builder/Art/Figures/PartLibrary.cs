using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// The parts of figures, and their default colours. A part is a group in one of the files; its origin is the joint that connects it.
sealed partial class PartLibrary
{
    readonly Dictionary<string, Shape[]> parts = [];
    readonly Dictionary<string, string> palette = [];

    /// All parts of a folder, or its colours with the parts of a single file.
    public PartLibrary(string folder, string? single = null)
    {
        foreach (Match m in Regex.Matches(File.ReadAllText(Path.Combine(folder, "palette.css")), @"\.([\w-]+)\s*\{\s*fill:\s*(#\w+)"))
            palette[m.Groups[1].Value] = m.Groups[2].Value;
        foreach (var file in single == null ? Directory.GetFiles(folder, "*.svg") : [single])
        foreach (var group in XDocument.Load(file).Root!.Elements().Where(e => e.Name.LocalName == "g"))
            parts[$"{Path.GetFileNameWithoutExtension(file)}/{group.Attribute("id")?.Value}"] = [.. Shapes(group, SKMatrix.Identity)];
    }

    public IEnumerable<string> Names => parts.Keys;

    public bool Has(string part) => parts.ContainsKey(part);

    /// The shapes of a part in drawing order.
    public Shape[] this[string part] => parts.GetValueOrDefault(part) ?? throw new KeyNotFoundException($"No part is called \"{part}\"");

    /// A role such as "hair", or a role with -d (shadow), -l (light), -b (blush) or -n (soft inner line).
    public SKColor Colour(string role, IReadOnlyDictionary<string, string> own)
    {
        var name = RoleEnding().Replace(role, "");
        if (!own.TryGetValue(name, out var hex) && !palette.TryGetValue(name, out hex))
            throw new KeyNotFoundException($"No colour is called \"{role}\"");
        if (!SKColor.TryParse(hex, out var colour))
            throw new FormatException($"a colour such as #FFD3AE is expected here, not \"{hex}\"");
        return role[^2..] switch
        {
            "-d" => Tones.Shade(colour),
            "-l" => Tones.Mix(colour, Tones.Light, 0.38f),
            "-b" => Tones.Mix(colour, SKColor.Parse("#F0436B"), 0.38f),
            "-n" => Tones.Mix(Tones.Shade(colour), SKColor.Parse("#8A2F4E"), 0.35f),
            _ => colour,
        };
    }

    [GeneratedRegex("-[dlbn]$")]
    private static partial Regex RoleEnding();

    static IEnumerable<Shape> Shapes(XElement group, SKMatrix above)
    {
        foreach (var e in group.Elements())
        {
            var place = above.PreConcat(Transform(e));
            if (e.Name.LocalName == "g")
            {
                foreach (var shape in Shapes(e, place))
                    yield return shape;
                continue;
            }
            var path = Outline(e);
            path.Transform(place);
            var words = e.Attribute("class")!.Value.Split(' ');
            yield return new(
                path,
                words[0],
                words.Contains("in"),
                words.Contains("line"),
                words.Contains("flat"),
                words.Contains("out"),
                Number(e, "opacity", 1),
                Number(e, "data-w", 3.4f),
                Own(e, "data-shade"),
                Own(e, "data-rim"),
                Own(e, "data-ink")
            );
        }
    }

    static float? Own(XElement e, string attribute) =>
        e.Attribute(attribute) is { } a ? float.Parse(a.Value, CultureInfo.InvariantCulture) : null;

    static float Number(XElement e, string attribute, float otherwise = 0) => Own(e, attribute) ?? otherwise;

    static SKMatrix Transform(XElement e)
    {
        var m = SKMatrix.Identity;
        foreach (Match t in Regex.Matches(e.Attribute("transform")?.Value ?? "", @"(\w+)\(([^)]*)\)"))
        {
            var v = t.Groups[2]
                .Value.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
                .Select(n => float.Parse(n, CultureInfo.InvariantCulture))
                .ToArray();
            m = m.PreConcat(
                t.Groups[1].Value switch
                {
                    "translate" => SKMatrix.CreateTranslation(v[0], v.Length > 1 ? v[1] : 0),
                    "scale" => SKMatrix.CreateScale(v[0], v.Length > 1 ? v[1] : v[0]),
                    "rotate" => v.Length > 2 ? SKMatrix.CreateRotationDegrees(v[0], v[1], v[2]) : SKMatrix.CreateRotationDegrees(v[0]),
                    _ => throw new NotSupportedException(t.Value),
                }
            );
        }
        return m;
    }

    static SKPath Outline(XElement e)
    {
        if (e.Name.LocalName == "path")
            return SKPath.ParseSvgPathData(e.Attribute("d")!.Value) ?? throw new FormatException($"Bad path: {e}");
        using var b = new SKPathBuilder();
        float cx = Number(e, "cx"),
            cy = Number(e, "cy"),
            rx = Number(e, "rx"),
            ry = Number(e, "ry");
        switch (e.Name.LocalName)
        {
            case "circle":
                b.AddCircle(cx, cy, Number(e, "r"));
                break;
            case "ellipse":
                b.AddOval(new SKRect(cx - rx, cy - ry, cx + rx, cy + ry));
                break;
            case "rect":
                b.AddRoundRect(SKRect.Create(Number(e, "x"), Number(e, "y"), Number(e, "width"), Number(e, "height")), rx, rx);
                break;
            default:
                throw new NotSupportedException($"Parts know no element \"{e.Name.LocalName}\"");
        }
        return b.Detach();
    }
}

/// One shape of a part and how it is painted. In: clipped to the solid before it. Line: a brush stroke. Flat: without ink and shading. Out:
/// belongs to the outline although it is flat. Shade, rim and ink change the depth of shading, the rim light and the line of a solid.
sealed record Shape(
    SKPath Path,
    string Role,
    bool In,
    bool Line,
    bool Flat,
    bool Out,
    float Opacity,
    float Wide,
    float? Shade,
    float? Rim,
    float? Ink
);

static class Tones
{
    public static readonly SKColor Ink = SKColor.Parse("#2A1B3D");
    public static readonly SKColor Light = SKColor.Parse("#FFF3D6");

    /// Shadows turn towards violet.
    public static SKColor Shade(SKColor c) => new(Byte(c.Red * 0.8f + 4), Byte(c.Green * 0.66f), Byte(c.Blue * 0.84f + 12));

    public static SKColor Mix(SKColor a, SKColor b, float share) =>
        new(Byte(a.Red + (b.Red - a.Red) * share), Byte(a.Green + (b.Green - a.Green) * share), Byte(a.Blue + (b.Blue - a.Blue) * share));

    static byte Byte(float value) => (byte)Math.Clamp(value, 0, 255);
}
