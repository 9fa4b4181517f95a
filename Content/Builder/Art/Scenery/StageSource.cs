using System.Globalization;
using System.Text.Json;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// A layer that moves with the camera by the factor <see cref="move"/>. Its things are texts: "piece y" covers the whole width, "piece x y
/// height" stands on its lower edge, "piece x y width" floats around its middle or hangs, and in <see cref="put"/> has its upper left
/// corner there. A negative last number mirrors the piece.
public sealed class BandSpec
{
    public float move = 1;
    public bool fighters;

    /// Laid over everything that stands and floats here, for distance.
    public string haze = "";
    public string[] lay = [];
    public string[] put = [];
    public string[] stand = [];
    public string[] @float = [];
    public string[] hang = [];
    public string[] lights = [];
    public JsonElement? emitters;
}

/// The background of a battle or of a screen.
public sealed class StageSource
{
    /// Below the lower edge of the screen, because menus may move their landscape up a little.
    const float SeenTo = 976;

    /// When the game needs it: see atlases.json.
    public string tag = "all";

    public string title = "";

    /// Tints the fighters.
    public string light = "#FFFFFF";

    // The places of the feet, in the order of the slots.
    public float[][] heroes = [];
    public float[][] foes = [];

    /// Other places of the enemies. A battle chooses the first of them with "enemyTeamSlotIndex": 1.
    public float[][][] moreFoes = [];

    // A height, and the scale of fighters there.
    public float[] far = [560, 0.96f];
    public float[] near = [730, 1.04f];
    public Dictionary<string, float[]> anchors = [];
    public BandSpec[] layers = [];

    /// No camera moves here, so parts behind nearer layers are never visible.
    public bool still;

    internal void Build(SceneryWriter writer, Pieces pieces)
    {
        writer.Light = SKColor.Parse(light);
        foreach (var band in layers)
        {
            writer.NewLayer(band.fighters ? "ground" : "layer", band.move);
            var haze = band.haze == "" ? default : SKColor.Parse(band.haze);
            foreach (var (piece, n) in band.lay.Select(Entry))
                Lay(piece, 800 - pieces[piece].Size.Width / 2, n[0], pieces[piece].Size.Width);
            foreach (var (piece, n) in band.put.Select(Entry))
                Lay(piece, n[0], n[1], n.Length > 2 ? n[2] : pieces[piece].Size.Width);
            foreach (var (piece, n) in band.stand.Select(Entry).OrderBy(e => e.N[1]))
                writer.Stand(piece, n[0], n[1], n[2], haze);
            foreach (var (piece, n) in band.@float.Select(Entry))
                Float(piece, n, false);
            foreach (var (piece, n) in band.hang.Select(Entry))
                Float(piece, n, true);
            foreach (var (colour, n) in band.lights.Select(Entry))
                writer.Lamp(SKColor.Parse(colour), n[0], n[1], n[2]);
            if (band.emitters is { } emitters)
                writer.Air(emitters);

            void Float(string piece, float[] n, bool hangs)
            {
                var high = MathF.Abs(n[2]) * pieces[piece].Size.Height / pieces[piece].Size.Width;
                writer.Stand(piece, n[0], n[1] + high / 2, n[2] < 0 ? -high : high, haze, hangs: hangs);
            }
        }
        if (still)
            writer.LeaveOutHidden(SeenTo);
        writer.Place("heroes", [.. heroes.Select(p => new SKPoint(p[0], p[1]))]);
        writer.Place("foes", [.. foes.Select(p => new SKPoint(p[0], p[1]))]);
        foreach (var (i, places) in moreFoes.Index())
            writer.Place($"foes-{i + 1}", [.. places.Select(p => new SKPoint(p[0], p[1]))]);
        foreach (var (name, at) in anchors)
            writer.Place(name, new SKPoint(at[0], at[1]));
        writer.Place("far", new SKPoint(800, far[0]));
        writer.Place("near", new SKPoint(800, near[0]));
        writer.Set("farScale", far[1]);
        writer.Set("nearScale", near[1]);

        void Lay(string piece, float left, float top, float width)
        {
            var (picture, size) = (pieces[piece].Picture, pieces[piece].Size);
            var scale = width / size.Width;
            // Large soft pictures need fewer pixels.
            float? sharp = piece is "sun" or "vignette" ? 0.4f : null;
            writer.Lay(
                piece,
                left,
                top,
                width,
                size.Height * scale,
                c =>
                {
                    c.Scale(scale);
                    c.DrawPicture(picture);
                },
                sharp,
                goesOn: width >= 1600
            );
        }
    }

    public static (string Name, float[] N) Entry(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return (parts[0], [.. parts[1..].Select(n => float.Parse(n, CultureInfo.InvariantCulture))]);
    }

    /// The names of all pieces, to detect changes.
    public IEnumerable<string> Pieces =>
        layers
            .SelectMany(l => new[] { l.lay, l.put, l.stand, l.@float, l.hang })
            .SelectMany(l => l)
            .Select(l => l.Split(' ')[0])
            .Distinct();
}
