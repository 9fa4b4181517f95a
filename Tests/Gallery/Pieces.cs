/*
 * Draws an SVG source into a sprite when its name is first asked for, and hands out the same
 * sprite from then on. Svg.Skia does the drawing, while Numbers reads the size and the borders
 * straight from the text of the source. Root finds the sources by walking up to the project's
 * folder.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;
using Svg.Skia;
using Tarnwick.Engine;

namespace Tarnwick.Gallery;

/// Single pieces of the interface's art, drawn from their sources, so that an exhibit needs no built content.
static partial class Pieces
{
    /// <summary>
    /// Pixels for each unit of the source, so that pieces stay sharp when shown larger.
    /// </summary>
    const int Scale = 2;

    /// <summary>
    /// Nothing empties this, so sprites outlive the scene that first asked for them.
    /// </summary>
    static readonly Dictionary<string, Sprite> drawn = [];
    static readonly string folder = Path.Combine(Root(), "Content", "Art", "Pieces");

    public static Sprite Get(string name)
    {
        if (drawn.TryGetValue(name, out var known))
            return known;
        // Searches all subfolders and takes the first match, so a name should occur only once. A
        // name without a source throws here.
        var source = File.ReadAllText(Directory.GetFiles(folder, name + ".svg", SearchOption.AllDirectories)[0]);
        using var svg = new SKSvg();
        svg.FromSvg(source);
        // Of the viewBox only width and height are used: "0 0 64 112" gives 128 by 224 pixels, but
        // a sprite size of 64 by 112.
        var (box, slice) = (Numbers(source, "viewBox"), Numbers(source, "data-slice"));
        var info = new SKImageInfo((int)box[2] * Scale, (int)box[3] * Scale, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var bitmap = new SKBitmap(info);
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Scale(Scale);
            canvas.DrawPicture(svg.Picture!);
        }
        return drawn[name] = new()
        {
            name = name,
            texture = new(name, info.Width, info.Height, bitmap.GetPixelSpan().ToArray()) { KeepPixels = true },
            source = new(0, 0, info.Width, info.Height),
            size = new(box[2], box[3]),
            // The sources write left, top, right, bottom.
            border = slice.Length == 4 ? new(slice[0], slice[3], slice[2], slice[1]) : default,
        };
    }

    /// <summary>
    /// The space before the name keeps it from matching the end of a longer attribute. A missing
    /// attribute gives an empty array, which Get takes as "no borders" for data-slice.
    /// </summary>
    static float[] Numbers(string source, string attribute) =>
        [
            .. Regex
                .Match(source, $" {attribute}=\"([^\"]*)\"")
                .Groups[1]
                .Value.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(n => float.Parse(n, CultureInfo.InvariantCulture)),
        ];

    public static string Root()
    {
        // Starts at the running program's folder; above the topmost folder the parent is null,
        // which ends the search.
        var at = new DirectoryInfo(AppContext.BaseDirectory);
        while (at != null && !File.Exists(Path.Combine(at.FullName, "Tarnwick.slnx")))
            at = at.Parent;
        return at?.FullName ?? throw new DirectoryNotFoundException("The gallery must lie inside the project");
    }
}
