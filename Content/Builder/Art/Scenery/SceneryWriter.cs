using System.Globalization;
using System.IO.Enumeration;
using System.Text;
using System.Text.Json;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// How a piece moves by itself: see life.json.
public sealed class LifeSpec
{
    public float sway, bob, drift;
}

/// Collects the things of a landscape, bakes their pictures at the size in which they are seen, and writes both down.
/// Places come as in the sources: points from the upper left corner of a screen of 1600 x 900, y down.
sealed class SceneryWriter(string prefix, Pieces pieces, IReadOnlyDictionary<string, LifeSpec> life, float density)
{
    sealed record Thing(string Picture, float X, float Y, float Scale, bool Mirrored, SKColor Tint, LifeSpec Life);

    sealed class Layer
    {
        public string Name = "";
        public float Move;
        public readonly List<Thing> Things = [];
        public readonly List<string> Lights = [];
        public string Air = "";
    }

    readonly List<Layer> layers = [];
    readonly Dictionary<string, (string Piece, SKColor Haze, bool Hangs, float Scale)> baked = [];
    readonly List<Drawing> grounds = [];
    readonly Dictionary<string, SKPoint[]> places = [];
    readonly Dictionary<string, float> numbers = [];
    static readonly LifeSpec still = new();

    public SKColor Light = SKColors.White;

    public void NewLayer(string name, float move) => layers.Add(new() { Name = name, Move = move });

    /// x, y is the middle of the lower edge; things that hang are held by their upper one. Below 0 the height mirrors.
    public void Stand(string piece, float x, float y, float height, SKColor haze = default, SKColor? tint = null, bool hangs = false)
    {
        var size = pieces[piece].Size;
        var scale = MathF.Abs(height) / size.Height;
        var picture = haze.Alpha == 0 ? piece : $"{piece}-{haze.ToString()[1..]}";
        if (hangs) picture += "-hung";
        baked[picture] = (piece, haze, hangs, Math.Max(scale, baked.GetValueOrDefault(picture).Scale));
        layers[^1].Things.Add(new(picture, x, hangs ? y - MathF.Abs(height) : y, scale, height < 0, tint ?? SKColors.White, Life(piece)));
    }

    LifeSpec Life(string piece) => life.FirstOrDefault(l => FileSystemName.MatchesSimpleExpression(l.Key, piece, false)).Value ?? still;

    /// A picture as wide as the screen or wider, in columns that fit on a page.
    public void Lay(string name, float left, float top, float width, float height, Action<SKCanvas> draw, float? sharp = null, int fine = 2)
    {
        var scale = sharp ?? density;
        var columns = (int)MathF.Ceiling(width * scale / 1020);
        // Columns end on whole pixels, so that no seam shows.
        var step = MathF.Ceiling(width * scale / columns) / scale;
        for (var i = 0; i < columns; i++)
        {
            var box = SKRect.Create(i * step, 0, Math.Min(step, width - i * step), height);
            var drawing = Drawing.Make($"{name}-{grounds.Count}", box, scale, draw, fine);
            drawing.Pivot = new(0, drawing.Size.Height);
            grounds.Add(drawing);
            layers[^1].Things.Add(new(drawing.Name, left + i * step, top + drawing.Size.Height, 1, false, SKColors.White, still));
        }
    }

    public void Lamp(SKColor colour, float x, float y, float size, float flicker = 0.16f) =>
        layers[^1].Lights.Add($"[{Number(x - 800)},{Number(450 - y)},{Number(size)},\"{Hex(colour)}\",{Number(flicker)}]");

    /// Emitters as in the recipes of effects.
    public void Air(JsonElement emitters)
    {
        var all = System.Text.Json.Nodes.JsonArray.Create(emitters)!;
        foreach (var emitter in all)
        {
            emitter!["x"] = (emitter["x"]?.GetValue<float>() ?? 0) - 800;
            emitter["y"] = (emitter["y"]?.GetValue<float>() ?? 0) - 450;
        }
        layers[^1].Air = all.ToJsonString();
    }

    public void Place(string name, params SKPoint[] points) => places[name] = points;

    public void Set(string name, float number) => numbers[name] = number;

    /// All pictures for the atlas, under names that belong to this landscape alone.
    public IEnumerable<Drawing> Draw() => baked.AsParallel().Select(b =>
    {
        var (piece, haze, hangs, scale) = b.Value;
        var (picture, size) = (pieces[piece].Picture, pieces[piece].Size);
        using var paint = new SKPaint { ColorFilter = haze.Alpha > 0 ? SKColorFilter.CreateBlendMode(haze, SKBlendMode.SrcATop) : null };
        var drawing = Drawing.Make(b.Key, SKRect.Create(size), scale * density, c => c.DrawPicture(picture, paint));
        drawing.Pivot = new(size.Width / 2, hangs ? 0 : size.Height);
        return drawing;
    }).Concat(grounds.AsParallel()).ToList().Select(Renamed);

    Drawing Renamed(Drawing drawing)
    {
        drawing.Name = $"{prefix}/{drawing.Name}";
        return drawing;
    }

    public string Write()
    {
        var file = new StringBuilder($"{{\n\"light\": \"{Hex(Light)}\",\n\"places\": {{");
        file.AppendJoin(", ", places.Select(p => $"\"{p.Key}\": [{string.Join(',', p.Value.Select(v => $"[{Number(v.X - 800)},{Number(450 - v.Y)}]"))}]"));
        file.Append("},\n\"numbers\": {").AppendJoin(", ", numbers.Select(n => $"\"{n.Key}\": {Number(n.Value)}")).Append("},\n\"layers\": [");
        foreach (var (i, layer) in layers.Index())
        {
            file.Append(i == 0 ? "\n" : ",\n").Append($"{{\"name\": \"{layer.Name}\", \"move\": {Number(layer.Move)}, \"things\": [\n");
            file.AppendJoin(",\n", layer.Things.Select(t =>
                $"[\"{prefix}/{t.Picture}\",{Number(t.X - 800)},{Number(450 - t.Y)},{Number(t.Mirrored ? -t.Scale : t.Scale)},{Number(t.Scale)},\"{Hex(t.Tint)}\",{Number(t.Life.sway)},{Number(t.Life.bob)},{Number(t.Life.drift)}]"));
            file.Append("], \"lights\": [").AppendJoin(',', layer.Lights).Append(layer.Air == "" ? "]}" : $"], \"air\": {layer.Air}}}");
        }
        return file.Append("\n] }\n").ToString();
    }

    static string Number(float n) => MathF.Round(n, 3).ToString(CultureInfo.InvariantCulture);

    static string Hex(SKColor c) => $"#{c.Red:X2}{c.Green:X2}{c.Blue:X2}";
}
