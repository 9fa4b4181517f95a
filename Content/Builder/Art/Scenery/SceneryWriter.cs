using System.IO.Enumeration;
using System.Text.Json;
using System.Text.Json.Nodes;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// The motions of a piece: see life.json.
public sealed class LifeSpec
{
    public float sway;
    public float bob;
    public float drift;
    public float turn;

    /// Another piece whose middle is attached to a point of this one.
    public string carries = "";
    public float[] at = [0, 0];
}

/// Collects the things of a landscape, draws their pictures at the size in which they are seen, and writes both. Positions are as in the
/// sources: points from the upper left corner of a screen of 1600 x 900, with y down.
sealed class SceneryWriter(string prefix, Pieces pieces, IReadOnlyDictionary<string, LifeSpec> life, float density)
{
    sealed record Thing(string Picture, float X, float Y, float Scale, bool Mirrored, SKColor Tint, LifeSpec Life);

    sealed record LampAt(SKColor Colour, float X, float Y, float Size, float Flicker);

    sealed class Layer
    {
        public string Name = "";
        public float Move;
        public readonly List<Thing> Things = [];
        public readonly List<LampAt> Lights = [];
        public JsonArray? Air;
    }

    /// A picture over the whole width, in columns.
    sealed record Band(Layer Layer, float Top, List<Drawing> Columns);

    readonly List<Layer> layers = [];
    readonly Dictionary<string, (string Piece, SKColor Haze, float Hold, float Scale)> baked = [];
    readonly List<Drawing> grounds = [];
    readonly List<Band> bands = [];
    readonly Dictionary<string, SKPoint[]> places = [];
    readonly Dictionary<string, float> numbers = [];
    static readonly LifeSpec still = new();

    public SKColor Light = SKColors.White;

    public void NewLayer(string name, float move) => layers.Add(new() { Name = name, Move = move });

    /// x, y is the middle of the lower edge, or of the upper edge for things that hang. A negative height mirrors the piece.
    public void Stand(string piece, float x, float y, float height, SKColor haze = default, SKColor? tint = null, bool hangs = false)
    {
        var scale = MathF.Abs(height) / pieces[piece].Size.Height;
        var side = height < 0 ? -1 : 1;
        Add(piece, x, hangs ? y - MathF.Abs(height) : y, side, scale, haze, tint, hangs ? 0 : 1);
        if (Life(piece) is not { carries: not "" } life)
            return;
        var size = pieces[piece].Size;
        Add(
            life.carries,
            x + (life.at[0] - size.Width / 2) * scale * side,
            y - (size.Height - life.at[1]) * scale,
            side,
            scale,
            haze,
            tint,
            0.5f
        );
    }

    /// <paramref name="hold"/> is the point at which the thing is held, as a share from its upper edge.
    void Add(string piece, float x, float y, int side, float scale, SKColor haze, SKColor? tint, float hold)
    {
        var picture =
            piece
            + (haze.Alpha == 0 ? "" : "-" + haze.ToString()[1..])
            + (
                hold == 1 ? ""
                : hold == 0 ? "-hung"
                : "-held"
            );
        baked[picture] = (piece, haze, hold, Math.Max(scale, baked.GetValueOrDefault(picture).Scale));
        layers[^1].Things.Add(new(picture, x, y, scale, side < 0, tint ?? SKColors.White, Life(piece)));
    }

    LifeSpec Life(string piece) => life.FirstOrDefault(l => FileSystemName.MatchesSimpleExpression(l.Key, piece, false)).Value ?? still;

    /// Adds a picture at least as wide as the screen, in columns that fit on a page. If it <paramref name="goesOn"/>, it is continued at
    /// both sides, mirrored, in very wide windows.
    public void Lay(
        string name,
        float left,
        float top,
        float width,
        float height,
        Action<SKCanvas> draw,
        float? sharp = null,
        int fine = 2,
        bool goesOn = false
    )
    {
        var scale = sharp ?? density;
        var columns = (int)MathF.Ceiling(width * scale / 1020);
        // Columns end at whole pixels and overlap by one, so that no seam is visible.
        var step = MathF.Ceiling(width * scale / columns) / scale;
        var band = new Band(layers[^1], top, []);
        if (goesOn)
            bands.Add(band);
        for (var i = 0; i < columns; i++)
        {
            var box = SKRect.Create(i * step, 0, Math.Min(step + 1 / scale, width - i * step), height);
            var drawing = Drawing.Make($"{name}-{grounds.Count}", box, scale, draw, fine);
            drawing.Pivot = new(0, drawing.Size.Height);
            grounds.Add(drawing);
            band.Columns.Add(drawing);
            layers[^1].Things.Add(new(drawing.Name, left + i * step, top + drawing.Size.Height, 1, false, SKColors.White, still));
            if (!goesOn)
                continue;
            foreach (var edge in (float[])[left + 1 / scale, left + 2 * width - 1 / scale])
                layers[^1].Things.Add(new(drawing.Name, edge - i * step, top + drawing.Size.Height, 1, true, SKColors.White, still));
        }
    }

    /// Cuts off the lower part of each band that nearer ones cover, and everything below the edge of the screen.
    public void LeaveOutHidden(float edge)
    {
        foreach (var (layer, top, columns) in Enumerable.Reverse(bands))
        {
            var height = edge - top;
            var covers = columns.Max(c => c.ClosedFrom(height));
            foreach (var column in columns)
            {
                var before = column.Size.Height;
                column.CutBelow(height);
                column.Pivot = new(0, column.Size.Height);
                for (var i = 0; i < layer.Things.Count; i++)
                    if (layer.Things[i].Picture == column.Name)
                        layer.Things[i] = layer.Things[i] with { Y = layer.Things[i].Y - before + column.Size.Height };
            }
            edge = Math.Min(edge, top + covers);
        }
    }

    public void Lamp(SKColor colour, float x, float y, float size, float flicker = 0.16f) =>
        layers[^1].Lights.Add(new(colour, x, y, size, flicker));

    /// Adds emitters, written as in the recipes of effects.
    public void Air(JsonElement emitters)
    {
        var all = JsonArray.Create(emitters)!;
        foreach (var emitter in all)
        {
            emitter!["x"] = (emitter["x"]?.GetValue<float>() ?? 0) - 800;
            emitter["y"] = (emitter["y"]?.GetValue<float>() ?? 0) - 450;
        }
        layers[^1].Air = all;
    }

    public void Place(string name, params SKPoint[] points) => places[name] = points;

    public void Set(string name, float number) => numbers[name] = number;

    /// All pictures for the atlas, with names that are unique to this landscape.
    public IEnumerable<Drawing> Draw() =>
        baked
            .AsParallel()
            .Select(b =>
            {
                var (piece, haze, hold, scale) = b.Value;
                var (picture, size) = (pieces[piece].Picture, pieces[piece].Size);
                using var paint = new SKPaint
                {
                    ColorFilter = haze.Alpha > 0 ? SKColorFilter.CreateBlendMode(haze, SKBlendMode.SrcATop) : null,
                };
                var drawing = Drawing.Make(b.Key, SKRect.Create(size), scale * density, c => c.DrawPicture(picture, paint));
                drawing.Pivot = new(size.Width / 2, size.Height * hold);
                return drawing;
            })
            .Concat(grounds.AsParallel())
            .ToList()
            .Select(Renamed);

    Drawing Renamed(Drawing drawing)
    {
        drawing.Name = $"{prefix}/{drawing.Name}";
        return drawing;
    }

    public void Write(string file)
    {
        using var stream = File.Create(file);
        using var json = new Utf8JsonWriter(stream);
        json.WriteStartObject();
        json.WriteString("light", Hex(Light));
        json.WriteStartObject("places");
        foreach (var (name, points) in places)
            json.List(name, points, p => json.Numbers([p.X - 800, 450 - p.Y]));
        json.WriteEndObject();
        json.WriteStartObject("numbers");
        foreach (var (name, number) in numbers)
            json.Row(name, [number], 3);
        json.WriteEndObject();
        json.WriteStartArray("layers");
        foreach (var layer in layers)
            Write(json, layer);
        json.WriteEndArray();
        json.WriteEndObject();
    }

    void Write(Utf8JsonWriter json, Layer layer)
    {
        json.WriteStartObject();
        json.WriteString("name", layer.Name);
        json.Row("move", [layer.Move], 3);
        json.List("things", layer.Things, t =>
        {
            json.WriteStringValue($"{prefix}/{t.Picture}");
            json.Numbers([t.X - 800, 450 - t.Y], 3);
            json.Numbers([t.Mirrored ? -t.Scale : t.Scale, t.Scale], 4);
            json.WriteStringValue(Hex(t.Tint));
            json.Numbers([t.Life.sway, t.Life.bob, t.Life.drift, t.Mirrored ? t.Life.turn : -t.Life.turn]);
        });
        json.List("lights", layer.Lights, l =>
        {
            json.Numbers([l.X - 800, 450 - l.Y, l.Size]);
            json.WriteStringValue(Hex(l.Colour));
            json.Numbers([l.Flicker], 2);
        });
        if (layer.Air != null)
        {
            json.WritePropertyName("air");
            layer.Air.WriteTo(json);
        }
        json.WriteEndObject();
    }

    static string Hex(SKColor c) => $"#{c.Red:X2}{c.Green:X2}{c.Blue:X2}";
}
