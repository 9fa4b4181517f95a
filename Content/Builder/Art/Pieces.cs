/*
 * Finds drawings by their file name without extension and keeps each as a recorded picture with
 * its size, borders and pivot. The index of files is made at construction, but a drawing is read
 * only when the indexer first asks for it; later requests get the same Piece. Files marked
 * data-paint="kit" are painted by PartPainter, the others by SKSvg.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;
using Svg.Skia;

namespace Tarnwick.Content.Builder.Art;

/// The SVG files below a folder, by name. The root of each may contain its borders ("data-slice") and its pivot ("data-pivot").
sealed partial class Pieces(params string[] folders)
{
    /// <summary>
    /// When two folders hold the same name, the folder given first wins, because SelectMany keeps
    /// their order.
    /// </summary>
    readonly Dictionary<string, string> files = folders
        .SelectMany(f => Directory.GetFiles(f, "*.svg", SearchOption.AllDirectories))
        .GroupBy(f => Path.GetFileNameWithoutExtension(f))
        .ToDictionary(g => g.Key, g => g.First());
    /// <summary>
    /// GetOrAdd may run its factory twice when threads meet, but only one Lazy is stored, so a file
    /// is read once.
    /// </summary>
    readonly ConcurrentDictionary<string, Lazy<Piece>> pieces = new();

    public IEnumerable<string> Names => files.Keys;

    public string File(string name) => files.GetValueOrDefault(name) ?? throw new KeyNotFoundException($"No piece is called \"{name}\"");

    public Piece this[string name] => pieces.GetOrAdd(name, n => new(() => Read(File(n)))).Value;

    static Piece Read(string file)
    {
        var text = System.IO.File.ReadAllText(file);
        SKPicture? picture;
        if (text.Contains("data-paint=\"kit\""))
            picture = Paint(file);
        else
        {
            var svg = new SKSvg();
            svg.FromSvg(text);
            picture = svg.Picture;
        }
        if (picture == null)
            throw new InvalidDataException($"{file} cannot be drawn");
        // The viewBox is required: "0 0 64 48" gives a size of 64 by 48. Without four slice
        // numbers the borders are 0, and without two pivot numbers the pivot is the middle.
        float[] box = Numbers(text, "viewBox"),
            slice = Numbers(text, "data-slice"),
            pivot = Numbers(text, "data-pivot");
        var size = new SKSize(box[2], box[3]);
        return new(
            picture,
            size,
            slice.Length == 4 ? slice : [0, 0, 0, 0],
            pivot.Length == 2 ? new(pivot[0], pivot[1]) : new(size.Width / 2, size.Height / 2)
        );
    }

    /// Paints flat shapes in the same way as the parts of figures.
    static SKPicture Paint(string file)
    {
        var library = new PartLibrary(Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../../Figures/Parts")), file);
        // Single throws unless the file yields exactly one part.
        var (coats, outline) = new PartPainter(library, -1).Paint(library.Names.Single(), new Dictionary<string, string>());
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(new SKRect(-2000, -2000, 4000, 4000));
        PartPainter.Draw(canvas, [new(outline, Tones.Ink, 8), .. coats]);
        return recorder.EndRecording();
    }

    static float[] Numbers(string text, string attribute)
    {
        // The first match in the text counts, which is the root's if it has the attribute. A
        // missing attribute gives an empty array.
        var found = Regex.Match(text, $" {attribute}=\"([^\"]*)\"").Groups[1].Value;
        return
        [
            .. found.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries).Select(n => float.Parse(n, CultureInfo.InvariantCulture)),
        ];
    }

    public Drawing Draw(string name, float scale, int fine = 4)
    {
        var piece = this[name];
        var drawing = Drawing.Make(name, SKRect.Create(piece.Size), scale, c => c.DrawPicture(piece.Picture), fine);
        (drawing.Pivot, drawing.Slice) = (piece.Pivot, piece.Slice);
        return drawing;
    }
}

sealed record Piece(SKPicture Picture, SKSize Size, float[] Slice, SKPoint Pivot);
