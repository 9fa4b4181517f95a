/*
 * Lists the drawing jobs and ties each to a name, a tag, its input files and a function that
 * writes the result. Jobs joins the groups; each group reads enough of its sources to name its
 * jobs and inputs, while drawing waits in the function until the job is run. AtlasJob serves plain
 * collections of sprites and SceneryJob serves stages and regions, which also need a description
 * file. Things and figures write a skeleton beside their atlas. The functions write below target
 * and return the names of their files.
 */
using System.Text.Json;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// The list of everything that is drawn, with the sources of each.
public sealed partial class ArtBuilder
{
    /// <summary>
    /// The spreads run through every group at once, so a source that cannot be read fails here,
    /// before any job has drawn something.
    /// </summary>
    IEnumerable<Job> Jobs() =>
        [.. RegionJobs(), .. StageJobs(), .. PieceJobs(), EffectJob(), .. IconJobs(), .. ThingJobs(), .. FigureJobs(), .. PosterJobs()];

    string Source(string name) => Path.Combine(sources, name);

    /// <summary>
    /// The sprites name what the atlas will contain without drawing it; draw is called only when
    /// the job runs. Whoever changes one must keep the other in step.
    /// </summary>
    Job AtlasJob(
        string name,
        string tag,
        IEnumerable<string> inputs,
        IReadOnlyCollection<string> sprites,
        Func<IEnumerable<Drawing>> draw
    ) => new(name, tag, inputs, () => AtlasWriter.Write(target, name, draw())) { Sprites = sprites };

    IEnumerable<Job> PieceJobs()
    {
        var pieces = new Pieces(Source("Pieces"));
        var painter = new IconPainter(Source("Icons"), pieces);
        // One set for all atlases, handed to Choose in turn, so the order of atlases.json can
        // influence the choice.
        var taken = new HashSet<string>();
        foreach (var (name, atlas) in Sources.Read<Dictionary<string, AtlasSpec>>(Source("atlases.json")))
        {
            var chosen = atlas.Choose(pieces.Names, taken);
            // An atlas that is not apart packs its pieces together. Otherwise each piece gets its
            // own: piece "b" of atlas "a" becomes "a/b".
            if (!atlas.apart)
                yield return Pack(name, chosen);
            else
                foreach (var piece in chosen)
                    yield return Pack($"{name}/{piece.Name}", [piece]);

            // The settings file counts as an input beside the pieces, because it determines the
            // selection and the scales.
            Job Pack(string name, List<(string Name, float Scale)> chosen) =>
                AtlasJob(
                    name,
                    atlas.tag,
                    chosen.Select(c => pieces.File(c.Name)).Append(Source("atlases.json")),
                    [.. chosen.Select(c => c.Name)],
                    () => chosen.AsParallel().Select(c => Draw(c.Name, c.Scale)).ToList()
                );
        }

        // Signs are painted by the icon painter although they are listed among the pieces; the
        // prefix alone decides.
        Drawing Draw(string name, float scale) => name.StartsWith("sign-") ? painter.DrawSign(name, scale) : pieces.Draw(name, scale);
    }

    /// The groups of icons that the home screen and rewards show. The others take memory only while a screen needs them.
    static readonly string[] everyday = ["currencies", "items", "gear", "menus", "modes", "classes", "traits", "stats"];

    /// <summary>
    /// Divides the icons into at most three atlases and adds one of small copies. The start flag is
    /// checked first, then the part of the key before the slash: "gear/sword" goes to "icons", and
    /// a group missing from everyday goes to "other-icons".
    /// </summary>
    IEnumerable<Job> IconJobs()
    {
        var folder = Source("Icons");
        var pieces = new Pieces(Source("Pieces"));
        var painter = new IconPainter(folder, pieces);
        var icons = IconPainter.Read(folder);
        // All icon atlases share these inputs, so a change to one icon's file concerns each of
        // them. Distinct is needed because several icons can show the same piece.
        var inputs = Directory
            .GetFiles(folder, "*", SearchOption.AllDirectories)
            .Concat(icons.Values.Where(i => i.piece != "").Select(i => pieces.File(i.piece)))
            .Distinct()
            .ToArray();
        // The settings can be opened from the start screen.
        foreach (
            var (name, tag, chosen) in icons
                .GroupBy(i =>
                    i.Value.start ? ("start-icons", "start")
                    : everyday.Contains(i.Key.Split('/')[0]) ? ("icons", "data")
                    : ("other-icons", "data")
                )
                .Select(g => (g.Key.Item1, g.Key.Item2, g))
        )
            yield return AtlasJob(name, tag, inputs, [.. chosen.Select(i => i.Key)], () =>
                chosen
                    .AsParallel()
                    .Select(i => painter.Draw(i.Key, i.Value, i.Value.tile != "" ? 50 : 80, i.Value.large ? 3.2f : 1.6f))
                    .ToList()
            );

        // Small copies of the same icons under their bare names, for use in texts.
        var inline = icons
            .Where(i => i.Key.Split('/')[0] is "currencies" or "items" or "classes" or "traits" or "status" or "stats")
            .ToDictionary(i => i.Key.Split('/')[1], i => i.Value);
        // Bare names must be unique across the chosen groups: "items/star" and "stats/star" would
        // both become "star", and ToDictionary would throw. The sprite list is left empty, so
        // these names are not announced by the job.
        yield return AtlasJob("minimalicons", "minimalicons", inputs, [], () =>
            inline.AsParallel().Select(i => painter.Draw(i.Key, i.Value, i.Value.tile != "" ? 45 : 36, 1.6f)).ToList()
        );
    }

    IEnumerable<Job> PosterJobs()
    {
        var pieces = new Pieces(Source("Pieces"));
        var figures = new FigureBuilder(Path.Combine(sources, "Figures"));
        var painter = new PosterPainter(pieces, new(Source("Icons"), pieces), IconPainter.Read(Source("Icons")), figures);
        // Parts of figures include the colours of painted pieces.
        var shared = figures.SharedSources.Order(StringComparer.Ordinal).ToArray();
        // The kind leads to the source, the atlas and the sprite: "room" reads rooms.json, and its
        // entry "x" becomes the atlas "rooms/x" with the sprite "room/x".
        foreach (
            var (kind, tag, size, scale) in ((string, string, SKSize, float)[])
                [
                    ("poster", "data", new(320, 384), 1.5f),
                    ("banner", "all", new(440, 266), 1.5f),
                    ("ground", "all", new(1600, 900), 0.8f),
                    ("minigame", "data", new(460, 256), 1.5f),
                    ("room", "data", new(264, 200), 1.6f),
                ]
        )
        {
            // Each entry becomes an atlas with a single picture. Its inputs are the shared figure
            // sources and the files of its own things, so a change to another poster's things does
            // not touch it.
            foreach (var (name, things) in Sources.Read<Dictionary<string, string[]>>(Source(kind + "s.json")))
                yield return AtlasJob($"{kind}s/{name}", tag, shared.Concat(things.Select(painter.File)), [$"{kind}/{name}"], () =>
                    [painter.Draw($"{kind}/{name}", size, scale, things)]
                ) with
                {
                    Entries = things.Select(painter.Entry),
                };
        }
    }

    /// All effects in one file, so that an error in a recipe is reported here and not in a battle.
    Job EffectJob()
    {
        // Sorted, because the file system guarantees no order; the inputs and the merged book thus
        // keep the same order everywhere.
        var files = Directory.GetFiles(Source("Effects"), "*.json").Order(StringComparer.Ordinal).ToArray();
        return new("effects-book", "data", files, () =>
        {
            var moods = Sources.Read<Dictionary<string, Engine.EffectMood>>(Source("Effects/moods.json"));
            // The moods have another type and are read on their own. An effect name that occurs in
            // two files makes ToDictionary throw, so names must be unique across the whole folder.
            var effects = files
                .Where(f => !f.EndsWith("moods.json"))
                .SelectMany(Sources.Read<Dictionary<string, Engine.EffectData>>)
                .ToDictionary(e => e.Key, e => e.Value);
            // Only the part before the first dot must be a known effect: "smoke.small" is accepted
            // if "smoke" exists. This runs after merging, so an effect may continue with one from
            // another file.
            foreach (var (name, effect) in effects)
                if (effect.then is { } then && !effects.ContainsKey(then.Split('.')[0]))
                    throw new InvalidDataException($"\"{name}\" ends in \"{then}\", which nobody knows");
            File.WriteAllText(Path.Combine(target, "effects-book.json"), JsonSerializer.Serialize(new { moods, effects }, compact));
            return ["effects-book.json"];
        });
    }

    /// <summary>
    /// The serializer skips public fields unless IncludeFields is set. Nulls are left out to keep
    /// the book small, so readers must treat a missing value as null.
    /// </summary>
    static readonly JsonSerializerOptions compact = new()
    {
        IncludeFields = true,
        DefaultIgnoreCondition = System.Text.Json.Serialization.JsonIgnoreCondition.WhenWritingNull,
    };

    /// <summary>
    /// One job for each stage file, named after it. All of them share one set of pieces from five
    /// folders.
    /// </summary>
    IEnumerable<Job> StageJobs()
    {
        var pieces = new Pieces(
            Source("Pieces/Battle"),
            Source("Pieces/Screens"),
            Source("Pieces/Map"),
            Source("Pieces/Fair"),
            Source("Pieces/Places")
        );
        foreach (var file in Directory.GetFiles(Source("Stages"), "*.json").Order(StringComparer.Ordinal))
        {
            var name = $"stages/{Path.GetFileNameWithoutExtension(file)}";
            var stage = Sources.Read<StageSource>(file);
            // The stage is read while listing, since its tag and pieces are needed for the job
            // itself; only Build waits. Its own file is an input too, so that moving a piece
            // counts as a change.
            yield return SceneryJob(name, stage.tag, stage.Pieces.Select(pieces.File).Append(file), pieces, 1.25f, writer =>
                stage.Build(writer, pieces)
            );
        }
    }

    /// <summary>
    /// Like the stages, but with the coats of the ground. The styles are an input of each region,
    /// so a change to them concerns all regions.
    /// </summary>
    IEnumerable<Job> RegionJobs()
    {
        var pieces = new Pieces(Source("Pieces/Map"), Source("Pieces/Battle"), Source("Pieces/Screens"), Source("Pieces/Fair"));
        var styles = Source("Ground/styles.json");
        foreach (var file in Directory.GetFiles(Source("Regions"), "*.json").Order(StringComparer.Ordinal))
        {
            var region = Sources.Read<RegionSource>(file);
            // The styles are read within the function, so listing the jobs does not need their
            // contents.
            yield return SceneryJob(
                $"regions/{Path.GetFileNameWithoutExtension(file)}",
                region.tag,
                RegionBuilder.PieceNames(region).Select(pieces.File).Append(file).Append(styles),
                pieces,
                1.2f,
                writer => new RegionBuilder(region, Sources.Read<Dictionary<string, CoatSpec[]>>(styles), pieces, writer).Build()
            );
        }
    }

    /// <summary>
    /// Adds life.json to the inputs of each scenery, because the writer is created with its
    /// contents. The density is the caller's: 1.25 for stages and 1.2 for regions.
    /// </summary>
    Job SceneryJob(string name, string tag, IEnumerable<string> inputs, Pieces pieces, float density, Action<SceneryWriter> build) =>
        new(name, tag, inputs.Append(Source("life.json")), () =>
        {
            var writer = new SceneryWriter(name, pieces, Sources.Read<Dictionary<string, LifeSpec>>(Source("life.json")), density);
            // Must come before Write and Draw, which give out what the build has put into the
            // writer.
            build(writer);
            writer.Write(Path.Combine(target, name + ".json"));
            // Returns the description together with the files of the atlas, so that the job
            // accounts for everything it wrote.
            return [name + ".json", .. AtlasWriter.Write(target, name, writer.Draw())];
        }) { AllSprites = true };

    IEnumerable<Job> ThingJobs()
    {
        var pieces = new Pieces([
            .. from folder in (string[])["Screens", "Battle", "Map", "Market", "Story"] select Source("Pieces/" + folder),
        ]);
        var parts = Path.Combine(Source("Figures"), "Parts");
        // Lazy, so the parts are not loaded if no thing has to be drawn. Its default mode creates
        // a single painter even if several jobs ask for it at the same time.
        var painter = new Lazy<PartPainter>(() => new(new(parts)));
        foreach (var file in Directory.GetFiles(Source("Things"), "*.json").Order(StringComparer.Ordinal))
        {
            var thing = Sources.Read<ThingSource>(file);
            var name = Path.GetFileNameWithoutExtension(file);
            // The file with the parts of things is an input of every thing, beside its own recipe
            // and pieces.
            yield return new(
                $"things/{name}",
                thing.tag,
                [file, Path.Combine(parts, "things.svg"), .. thing.Pieces.Select(pieces.File)],
                () =>
                {
                    var figure = thing.Build(name, pieces, painter.Value);
                    // The atlas and the skeleton must come from the same figure and carry the same
                    // name, as they belong together.
                    var files = AtlasWriter.Write(target, $"things/{name}", FigureBuilder.Draw(figure, thing.density)).ToList();
                    SkeletonWriter.Write(Path.Combine(target, "things", name + ".json"), figure, thing.Bake(figure));
                    return [.. files, $"things/{name}.json"];
                }
            );
        }
    }

    IEnumerable<Job> FigureJobs()
    {
        var builder = new FigureBuilder(Path.Combine(sources, "Figures"));
        // The sources that all figures share. They are inputs of every job below, so changing one
        // concerns all figures.
        var shared = builder.SharedSources.Order(StringComparer.Ordinal).ToArray();
        var faces = new PortraitPainter(new(Source("Pieces/Screens")));
        // The collective pictures show many figures at once, so each recipe is an input, as are
        // the two pieces that frame the shards.
        string[] inputs = [.. shared, .. builder.Recipes, Source("Pieces/Screens/shard-form.svg"), Source("Pieces/Screens/shard-rim.svg")];
        // Sorts the recipes by folder: those below Figures/Enemies are under true. A lookup gives
        // an empty sequence for a missing key, so the calls below also work without any enemies.
        var isFoe = builder.Recipes.ToLookup(r => r.StartsWith(Source("Figures/Enemies")));
        yield return Faces("portraits", ("portrait", isFoe[false], PortraitPainter.DrawPortrait), ("shard", isFoe[false], faces.DrawShard));
        yield return Faces("foe-portraits", ("portrait", isFoe[true], PortraitPainter.DrawPortrait));
        yield return Faces("cards", ("card", isFoe[false], PortraitPainter.DrawCard));
        // Enemies are not collected, so hardly any screen needs more than their portraits.
        yield return Faces("foes", ("shard", isFoe[true], faces.DrawShard), ("card", isFoe[true], PortraitPainter.DrawCard));

        // Joins several kinds of pictures in one atlas. The sprite's name is the kind and the
        // recipe's file name, so recipe "x.json" gives "portrait/x"; two recipes in different
        // folders must therefore not share a file name.
        Job Faces(string name, params (string Kind, IEnumerable<string> Of, Func<Figure, Drawing> Draw)[] pictures) =>
            AtlasJob(
                name,
                "data",
                inputs,
                [.. pictures.SelectMany(p => p.Of.Select(r => $"{p.Kind}/{Path.GetFileNameWithoutExtension(r)}"))],
                () => pictures.SelectMany(p => p.Of.AsParallel().Select(r => p.Draw(builder.Make(r)))).ToList()
            );
        // Each recipe is read while listing to find those that talk; the others get no such atlas.
        foreach (var talker in builder.Recipes.Where(r => Sources.Read<Recipe>(r).talks))
        {
            var name = Path.GetFileNameWithoutExtension(talker);
            // The names are "neutral" and each entry of Talking, as in "talk/x-neutral", and must
            // agree with what DrawTalking draws.
            yield return AtlasJob(
                $"talkers/{name}",
                "data",
                [.. shared, talker],
                [.. PortraitPainter.Talking.Prepend("neutral").Select(m => $"talk/{name}-{m}")],
                () => PortraitPainter.DrawTalking(builder.Make(talker))
            );
        }
        // Each recipe gives two jobs, one for the normal figure and one for its ultimate. Each
        // makes a figure of its own, so neither needs the other to have run.
        foreach (var recipe in builder.Recipes)
        {
            var name = Path.GetFileNameWithoutExtension(recipe);
            // A figure that greets gets the tag "start", the others "data".
            yield return new($"figures/{name}", Sources.Read<Recipe>(recipe).greets ? "start" : "data", [.. shared, recipe], () =>
            {
                var figure = builder.Make(recipe);
                var files = AtlasWriter.Write(target, $"figures/{name}", FigureBuilder.Draw(figure, 3)).ToList();
                SkeletonWriter.Write(Path.Combine(target, "figures", name + ".json"), figure, builder.Bake(figure));
                return [.. files, $"figures/{name}.json"];
            });
            yield return new($"ultimates/{name}", "all", [.. shared, recipe], () =>
            {
                var figure = builder.Make(recipe);
                var files = AtlasWriter.Write(target, $"ultimates/{name}", FigureBuilder.Draw(figure, FigureBuilder.UltimateSize)).ToList();
                // The skeleton also gets a scale, the drawing size times the third value of the
                // recipe's face; a recipe with fewer values makes this job fail.
                SkeletonWriter.Write(
                    Path.Combine(target, "ultimates", name + ".json"),
                    figure,
                    builder.BakeUltimate(figure),
                    FigureBuilder.UltimateSize * figure.Recipe.face[2]
                );
                return [.. files, $"ultimates/{name}.json"];
            });
        }
    }
}
