using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using System.Text.Json;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// Everything that figures share, and the way from a recipe to an atlas and a skeleton.
sealed class FigureBuilder
{
    /// Points for each unit of the parts: a hero of 330 units stands 230 points high on a screen of 900.
    public const float Points = 0.7f;

    readonly string folder;
    readonly PartLibrary library;
    readonly FigurePainter painter;
    readonly Dictionary<string, string> stances;
    readonly Dictionary<string, Dictionary<string, string>> moods, styles;
    readonly Dictionary<string, Dictionary<string, MoveSpec>> moves;
    readonly ConcurrentDictionary<string, BodySpec> bodies = new();

    public FigureBuilder(string folder)
    {
        this.folder = folder;
        library = new(Path.Combine(folder, "Parts"));
        stances = Sources.Read<Dictionary<string, string>>(Path.Combine(folder, "stances.json"));
        moods = Sources.Read<Dictionary<string, Dictionary<string, string>>>(Path.Combine(folder, "moods.json"));
        styles = Sources.Read<Dictionary<string, Dictionary<string, string>>>(Path.Combine(folder, "styles.json"));
        moves = Directory.GetFiles(Path.Combine(folder, "Moves"), "*.json").ToDictionary(f => Path.GetFileNameWithoutExtension(f), Sources.Read<Dictionary<string, MoveSpec>>);
        painter = new(library, moods);
    }

    /// What all figures are made from; a change there draws all of them anew.
    public IEnumerable<string> SharedSources => Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Where(f => !Recipes.Contains(f));

    public IEnumerable<string> Recipes => new[] { "Heroes", "Enemies" }.SelectMany(k => Directory.GetFiles(Path.Combine(folder, k), "*.json")).Order(StringComparer.Ordinal);

    public Figure Make(string file)
    {
        var recipe = Sources.Read<Recipe>(file);
        recipe.id = Path.GetFileNameWithoutExtension(file);
        var body = Body(recipe.body);
        var stance = recipe.stance == "" ? [] : PoseText.Parse("0", stances[recipe.stance], n => n).Joints;
        var puppet = new Puppet(recipe, body, stance);
        var figure = new Figure(recipe, puppet, painter.Paint(recipe, puppet));
        // Feet roll over their balls, two thirds of the way to the toes.
        foreach (var foot in puppet.Feet)
            if (figure.Hulls.TryGetValue(foot, out var sole)) puppet.Balls[foot] = new(sole.Max(p => p.X) * 0.66f, sole.Max(p => p.Y));
        return figure;
    }

    BodySpec Body(string name) => bodies.GetOrAdd(name, n =>
    {
        var body = Sources.Read<BodySpec>(Path.Combine(folder, "Bodies", n + ".json"));
        if (body.like == "") return body;
        var other = Body(body.like);
        var own = body.bones.ToDictionary(b => b.name);
        body.bones = [.. other.bones.Select(b => own.Remove(b.name, out var changed) ? changed : b), .. own.Values];
        if (body.slots.Length == 0) body.slots = other.slots;
        return body;
    });

    /// All clips: those of every figure, with the moves of its body before the common ones and its own before all.
    public List<BakedClip> Bake(Figure figure)
    {
        var recipe = figure.Recipe;
        var baker = new ClipBaker(figure.Puppet, figure.Hulls);
        var clips = new Dictionary<string, string>();
        foreach (var (clip, move) in styles["all"]) clips[clip] = move;
        foreach (var (clip, move) in styles[recipe.style]) clips[clip] = move;
        foreach (var (clip, move) in recipe.moves) clips[clip] = move;
        foreach (var clip in recipe.own.Keys) clips[clip] = clip;
        return [.. clips.Select(c => baker.Bake(c.Key, Move(recipe, c.Value)))];
    }

    MoveSpec Move(Recipe recipe, string name)
    {
        if (recipe.own.TryGetValue(name, out var own)) return own;
        // A clip may do what another clip does.
        if (styles["all"].TryGetValue(name, out var other)) return Move(recipe, other);
        for (var body = recipe.body; body != ""; body = Body(body).like)
            if (moves.TryGetValue(body, out var known) && known.TryGetValue(name, out var move)) return move;
        return moves["chibi"].GetValueOrDefault(name) ?? throw new KeyNotFoundException($"{recipe.id}: no move is called \"{name}\"");
    }

    /// The pictures of a figure for its atlas: each part as it is and as a thick outline.
    public static IEnumerable<Drawing> Draw(Figure figure, float density)
    {
        var scale = figure.Units;
        foreach (var part in figure.Parts)
        {
            var name = Name(part);
            if (part.Piece != null || part.Coats.Count > 0) yield return Picture(name, part.Box, density, part.DrawFront);
            if (!part.Outline.IsEmpty) yield return Picture(name + ".line", Grown(part.Outline.TightBounds, part.Line / 2), density / 2, part.DrawBack);
        }

        Drawing Picture(string name, SKRect box, float density, Action<SKCanvas> draw)
        {
            box = Grown(box, 1.5f / scale);
            var drawing = Drawing.Make(name, box, scale * density, draw);
            // From units of the parts to points.
            drawing.Size = new(drawing.Size.Width * scale, drawing.Size.Height * scale);
            drawing.Pivot = new(drawing.Pivot.X * scale, drawing.Pivot.Y * scale);
            return drawing;
        }
    }

    static string Name(FigurePart part) => (part.Skin == "default" ? "" : part.Skin + "/") + part.Slot.Key + (part.Mood == "" ? "" : "-" + part.Mood);

    static SKRect Grown(SKRect box, float by) => SKRect.Inflate(box, by, by);

    /// The same figure, large, as it slides over the screen when it uses its ultimate: drawn for a picture 1080 high with the face near its middle.
    public string WriteUltimate(Figure figure)
    {
        var baker = new ClipBaker(figure.Puppet, figure.Hulls);
        return Write(figure, [baker.Bake("SlideIn", Move(figure.Recipe, "slide in")), baker.Bake("Idle", Move(figure.Recipe, "slide idle"))], UltimateSize * figure.Recipe.face[2]);
    }

    public const float UltimateSize = 5;

    /// The skeleton as the game reads it: y up, angles counter-clockwise, lengths in points.
    public static string Write(Figure figure, IEnumerable<BakedClip> clips, float size = 1)
    {
        var (recipe, puppet) = (figure.Recipe, figure.Puppet);
        var scale = figure.Units;
        var (locals, worlds) = puppet.Place([]);
        List<BoneSpec> bones = [.. puppet.Body.bones.Where(b => b.parent == null)];
        // Feet are carried by the root; parents come first all the same.
        while (bones.Count < puppet.Body.bones.Length) bones.AddRange(puppet.Body.bones.Where(b => !bones.Contains(b) && bones.Any(p => p.name == puppet.Parent(b))));
        var numbers = bones.Select((b, i) => (b.name, i)).ToDictionary(b => b.name, b => b.i);
        var file = new StringBuilder("{\n");

        string Number(float n, int digits = 1) => MathF.Round(n, digits).ToString(CultureInfo.InvariantCulture) is var text && text == "-0" ? "0" : text;
        string Row(IEnumerable<float> row, int digits = 1) => "[" + string.Join(',', row.Select(n => Number(n, digits))) + "]";
        string Text(string text) => JsonSerializer.Serialize(text);

        if (size != 1) file.Append($"\"size\": {Number(size, 3)}, \"origin\": {Row([-recipe.face[0] * scale, (14 - recipe.face[1]) * scale])},\n");
        var box = figure.Parts.Where(p => p.Mood == "").Select(p => worlds[p.Bone].MapRect(p.Box)).Aggregate(SKRect.Union);
        file.Append($"\"bounds\": {Row([box.Left * scale, -box.Bottom * scale, box.Width * scale, box.Height * scale])},\n");
        file.Append($"\"face\": {Row([recipe.face[0] * scale, recipe.face[1] * scale, recipe.face[2]], 2)},\n\"shadow\": {Number(size == 1 ? puppet.Body.shadow * 2 * scale : 0)},\n");
        file.Append("\"bones\": [").AppendJoin(", ", bones.Select(b =>
        {
            var j = locals[b.name];
            return $"[{Text(b.name)},{(puppet.Parent(b) is { } p ? numbers[p] : -1)},{Number(j.X * scale)},{Number(-j.Y * scale)},{Number(-j.R)},{Number(j.Sx, 3)},{Number(j.Sy, 3)}]";
        })).Append("],\n");
        var slots = figure.Parts.Select(p => p.Slot.Key).Distinct().ToList();
        file.Append("\"slots\": [").AppendJoin(", ", slots.Select(s => figure.Parts.First(p => p.Slot.Key == s)).Select(p => $"[{Text(p.Slot.Key)},{numbers[p.Bone]}{(p.Glow ? ",1" : "")}]")).Append("],\n");
        file.Append("\"skins\": {").AppendJoin(", ", figure.Parts.GroupBy(p => p.Skin).Select(skin => $"{Text(skin.Key)}: {{" + string.Join(", ", skin.GroupBy(p => p.Slot.Key)
            .Select(slot => $"{Text(slot.Key)}: {{{string.Join(',', slot.Select(p => $"{Text(p.Mood)}: {Text(Name(p))}"))}}}")) + "}")).Append("},\n");
        file.Append("\"springs\": [").AppendJoin(", ", figure.Swings.Where(s => numbers.ContainsKey(s.Bone)).Select(s =>
            $"[{numbers[s.Bone]},{Number(s.Tip.X * scale)},{Number(-s.Tip.Y * scale)},{Number(s.Stiffness)},{Number(s.Drag)},{Number(s.Limit)}]")).Append("],\n");
        file.Append("\"clips\": {");
        foreach (var (i, clip) in clips.Index())
        {
            file.Append(i == 0 ? "\n" : ",\n").Append($"{Text(clip.Name)}: {{\"length\": {Number(clip.Length, 3)}, \"rate\": {Number(clip.Rate, 4)}, \"loop\": {(clip.Loop ? "true" : "false")}");
            if (clip.Events.Count > 0) file.Append(", \"events\": [").AppendJoin(',', clip.Events.Select(e => $"[{Text(e.Name)},{Number(e.Time, 3)},{Number(e.Weight, 2)}]")).Append(']');
            var looks = clip.Moods.SelectMany(m => slots.Select((s, n) => (Slot: n, m.Time, Mood: figure.Parts.Any(p => p.Slot.Key == s && p.Mood == m.Name && m.Name != "") ? m.Name : null,
                Changes: figure.Parts.Any(p => p.Slot.Key == s && p.Mood != "")))).Where(l => l.Changes).ToList();
            var faded = slots.Select((s, n) => (Slot: n, Row: clip.Frames.Select(f => MathF.Round(f[figure.Parts.First(p => p.Slot.Key == s).Bone].Alpha, 2)).ToArray())).Where(f => f.Row.Any(a => a < 1)).ToList();
            if (faded.Count > 0) file.Append(", \"alphas\": {").AppendJoin(',', faded.Select(f => $"\"{f.Slot}\":{Row(f.Row, 2)}")).Append('}');
            if (looks.Count > 0) file.Append(", \"looks\": [").AppendJoin(',', looks.Select(l => $"[{l.Slot},{Number(l.Time, 3)},{(l.Mood == null ? "null" : Text(l.Mood))}]")).Append(']');
            file.Append(", \"bones\": {");
            var first = true;
            foreach (var bone in bones)
            {
                var still = locals[bone.name];
                var rows = new List<string>();
                void Track(string name, Func<Joint, float> of, float factor, int digits)
                {
                    var row = clip.Frames.Select(f => MathF.Round(of(f[bone.name]) * factor, digits)).ToArray();
                    if (row.All(v => v == row[0])) row = row[..1];
                    if (row.Length > 1 || MathF.Abs(row[0] - MathF.Round(of(still) * factor, digits)) > 0.0005f) rows.Add($"\"{name}\":{Row(row, digits)}");
                }
                Track("x", j => j.X, scale, 1);
                Track("y", j => j.Y, -scale, 1);
                Track("r", j => j.R, -1, 1);
                Track("sx", j => j.Sx, 1, 3);
                Track("sy", j => j.Sy, 1, 3);
                if (rows.Count == 0) continue;
                file.Append(first ? "" : ",").Append($"\"{numbers[bone.name]}\":{{{string.Join(',', rows)}}}");
                first = false;
            }
            file.Append("}}");
        }
        return file.Append("\n} }\n").ToString();
    }
}

/// A part that swings: its bone, and the point of it that lags behind.
sealed record Swing(string Bone, SKPoint Tip, float Stiffness, float Drag, float Limit);

sealed class Figure(Recipe recipe, Puppet puppet, List<FigurePart> parts)
{
    static readonly Dictionary<string, Swing> usual = new Swing[]
    {
        new("cloak", new(-40, 50), 160, 11, 22), new("tail", new(-60, -20), 130, 9, 24), new("hem", new(0, 60), 220, 14, 9), new("hat", new(0, -60), 320, 15, 6),
        new("hair", new(-20, 60), 200, 12, 7), new("back", new(0, -80), 300, 16, 4), new("itemNear", new(0, -80), 420, 22, 8), new("itemFar", new(0, -80), 420, 22, 8),
    }.ToDictionary(s => s.Bone);

    public Recipe Recipe => recipe;
    public Puppet Puppet => puppet;
    public List<FigurePart> Parts => parts;

    /// Points for each unit in which its parts are drawn.
    public float Units { get; init; } = FigureBuilder.Points * recipe.scale;

    public IEnumerable<Swing> Swings => parts.Select(p => p.Bone).Distinct().Where(usual.ContainsKey).Select(b => usual[b]);

    /// Points round the outlines of each bone, without what gives way on the ground: weapons, cloaks, hats, loose hair and what flies about.
    public IReadOnlyDictionary<string, SKPoint[]> Hulls { get; } = parts
        .Where(p => p.Mood == "" && !p.Outline.IsEmpty && !(p.Slot.name is "fx" or "shield" or "cloak" or "tail" or "halo" or "hat" || p.Slot.Key == "hair.back" || p.Slot.name.StartsWith("item") || p.Slot.name.StartsWith("wing")))
        .GroupBy(p => p.Bone).ToDictionary(g => g.Key, g => g.SelectMany(p => Points(p.Outline)).ToArray());

    static IEnumerable<SKPoint> Points(SKPath outline)
    {
        using var measure = new SKPathMeasure(outline, false);
        do
        {
            for (var i = 0; i < 24; i++)
                if (measure.GetPosition(measure.Length * i / 24, out var point)) yield return point;
        }
        while (measure.NextContour());
    }
}
