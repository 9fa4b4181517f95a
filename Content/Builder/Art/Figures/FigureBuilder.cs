using System.Collections.Concurrent;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// Builds atlas and skeleton from a recipe, with everything that figures share.
sealed class FigureBuilder
{
    /// Points for each unit of the parts: a hero of 330 units is 230 points high on a screen of 900.
    public const float Points = 0.7f;

    readonly string folder;
    readonly PartLibrary library;
    readonly FigurePainter painter;
    readonly Dictionary<string, string> stances;
    readonly Dictionary<string, Dictionary<string, string>> moods;
    readonly Dictionary<string, Dictionary<string, string>> styles;
    readonly Dictionary<string, Dictionary<string, MoveSpec>> moves;
    readonly ConcurrentDictionary<string, BodySpec> bodies = new();

    public FigureBuilder(string folder)
    {
        this.folder = folder;
        library = new(Path.Combine(folder, "Parts"));
        stances = Sources.Read<Dictionary<string, string>>(Path.Combine(folder, "stances.json"));
        moods = Sources.Read<Dictionary<string, Dictionary<string, string>>>(Path.Combine(folder, "moods.json"));
        styles = Sources.Read<Dictionary<string, Dictionary<string, string>>>(Path.Combine(folder, "styles.json"));
        moves = Directory
            .GetFiles(Path.Combine(folder, "Moves"), "*.json")
            .ToDictionary(f => Path.GetFileNameWithoutExtension(f), Sources.Read<Dictionary<string, MoveSpec>>);
        painter = new(library, moods);
    }

    /// The files that all figures use; a change in one draws all figures again.
    public IEnumerable<string> SharedSources =>
        Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Where(f => !Recipes.Contains(f));

    public IEnumerable<string> Recipes =>
        new[] { "Heroes", "Enemies" }.SelectMany(k => Directory.GetFiles(Path.Combine(folder, k), "*.json")).Order(StringComparer.Ordinal);

    public Figure Make(string file)
    {
        var recipe = Sources.Read<Recipe>(file);
        recipe.id = Path.GetFileNameWithoutExtension(file);
        var body = Body(recipe.body);
        if (
            recipe.skins.Values.Append(recipe.parts).SelectMany(p => p.Keys).Except(body.slots.Select(s => s.name)).FirstOrDefault() is
            { } slot
        )
            throw new KeyNotFoundException($"a {recipe.body} has no slot \"{slot}\"");
        var stance = recipe.stance == "" ? [] : PoseText.Parse("0", Stance(recipe.stance), n => n).Joints;
        var puppet = new Puppet(recipe, body, stance);
        var figure = new Figure(recipe, puppet, painter.Paint(recipe, puppet));
        // Feet roll over their balls, two thirds of the way to the toes.
        foreach (var foot in puppet.Feet)
            if (figure.Hulls.TryGetValue(foot, out var sole))
                puppet.Balls[foot] = new(sole.Max(p => p.X) * 0.66f, sole.Max(p => p.Y));
        return figure;
    }

    string Stance(string name) => stances.GetValueOrDefault(name) ?? throw new KeyNotFoundException($"no stance is called \"{name}\"");

    BodySpec Body(string name) => bodies.GetOrAdd(name, n =>
        {
            var file = Path.Combine(folder, "Bodies", n + ".json");
            var body = File.Exists(file) ? Sources.Read<BodySpec>(file) : throw new KeyNotFoundException($"no body is called \"{n}\"");
            if (body.like == "")
                return body;
            var other = Body(body.like);
            var own = body.bones.ToDictionary(b => b.name);
            body.bones = [.. other.bones.Select(b => own.Remove(b.name, out var changed) ? changed : b), .. own.Values];
            if (body.slots.Length == 0)
                body.slots = other.slots;
            return body;
        });

    /// All clips. The moves of a body replace the common ones, and those of a figure replace both.
    public List<BakedClip> Bake(Figure figure)
    {
        var recipe = figure.Recipe;
        var baker = new ClipBaker(figure.Puppet, figure.Hulls);
        var clips = new Dictionary<string, string>();
        foreach (var (clip, move) in styles["all"])
            clips[clip] = move;
        foreach (var (clip, move) in styles[recipe.style])
            clips[clip] = move;
        foreach (var (clip, move) in recipe.moves)
            clips[clip] = move;
        if (recipe.own.Keys.Except(clips.Keys).Except(recipe.moves.Values).FirstOrDefault() is { } unused)
            throw new KeyNotFoundException($"no clip and none of the moves is called \"{unused}\"");
        foreach (var (clip, move) in recipe.own)
        {
            clips[clip] = clip;
            foreach (var (time, pose) in move.poses)
            foreach (var bone in PoseText.Parse(time, pose, figure.Puppet.Alias).Joints.Keys)
                figure.Puppet.Bone(bone);
        }
        return [.. clips.Select(c => baker.Bake(c.Key, Move(recipe, c.Value)))];
    }

    MoveSpec Move(Recipe recipe, string name)
    {
        if (recipe.own.TryGetValue(name, out var own))
            return own;
        // A clip may refer to another one.
        if (styles["all"].TryGetValue(name, out var other))
            return Move(recipe, other);
        for (var body = recipe.body; body != ""; body = Body(body).like)
            if (moves.TryGetValue(body, out var known) && known.TryGetValue(name, out var move))
                return move;
        return moves["chibi"].GetValueOrDefault(name) ?? throw new KeyNotFoundException($"no move is called \"{name}\"");
    }

    /// The pictures of a figure for its atlas: each part, and each part as a thick outline.
    public static IEnumerable<Drawing> Draw(Figure figure, float density)
    {
        var scale = figure.Units;
        foreach (var part in figure.Parts)
        {
            var name = part.Picture;
            if (part.Piece != null || part.Coats.Count > 0)
                yield return Picture(name, part.Box, density, part.DrawFront);
            if (!part.Outline.IsEmpty)
                yield return Picture(name + ".line", Grown(part.Outline.TightBounds, part.Line / 2), density / 2, part.DrawBack);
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

    static SKRect Grown(SKRect box, float by) => SKRect.Inflate(box, by, by);

    /// The clips of the large figure that slides over the screen during its ultimate.
    public IEnumerable<BakedClip> BakeUltimate(Figure figure)
    {
        var baker = new ClipBaker(figure.Puppet, figure.Hulls);
        yield return baker.Bake("SlideIn", Move(figure.Recipe, "slide in"));
        yield return baker.Bake("Idle", Move(figure.Recipe, "slide idle"));
    }

    /// The relative size of that figure, which fills a picture 1080 high.
    public const float UltimateSize = 5;
}
