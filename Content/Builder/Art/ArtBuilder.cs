using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.Art;

/// The result of one job. The tag says when the game needs it: "start" before anything is loaded, "data" before the home screen. Files are
/// in the target folder. Each is an asset; its key is its path without ".json".
public sealed record ArtProduct(string Name, string Tag, IReadOnlyList<string> Files)
{
    /// The names of sprites that the game looks up, with the atlas that contains each.
    public IReadOnlyDictionary<string, string> Sprites { get; init; } = new Dictionary<string, string>();

    public static string Key(string file) => file.EndsWith(".json") ? file[..^5] : file;
}

/// Draws all art of the game from its sources into a folder: atlases, skeletons, effects, stages and regions. Only what has changed is
/// drawn again.
public sealed partial class ArtBuilder(string sources, string target)
{
    /// The source code of the art builder is embedded: a change in it draws everything again.
    static readonly byte[] version = OwnSources();

    /// One step of the build: its inputs, and the function that writes its files into the target folder.
    internal sealed record Job(string Name, string Tag, IEnumerable<string> Inputs, Func<IEnumerable<string>> Make)
    {
        /// What it uses of files that also describe other pictures.
        public IEnumerable<string> Entries { get; init; } = [];

        /// The names of sprites in this job's atlas that the game looks up.
        public IReadOnlyCollection<string> Sprites { get; init; } = [];

        /// Includes all sprites of the atlas.
        public bool AllSprites { get; init; }

        public ArtProduct Done(string target, string[] files) =>
            new(Name, Tag, files)
            {
                Sprites = (AllSprites ? AtlasWriter.Names(Path.Combine(target, Name + ".atlas.json")) : Sprites).ToDictionary(
                    s => s,
                    _ => Name + ".atlas"
                ),
            };
    }

    /// The number of jobs that the last build had to run.
    public int Drawn { get; private set; }

    int done;
    int count;

    /// Runs only jobs whose name contains the text; null runs all.
    public IReadOnlyList<ArtProduct> Build(string? only = null, Action<string>? say = null)
    {
        Directory.CreateDirectory(target);
        var jobs = Jobs().Where(j => only == null || j.Name.Contains(only)).ToList();
        Drawn = 0;
        done = 0;
        count = jobs.Count;
        var products = new ArtProduct[jobs.Count];
        // One job at a time for each thread. With blocks of jobs one thread would still be busy when all others have finished.
        Parallel.ForEach(
            Partitioner.Create(Enumerable.Range(0, jobs.Count), EnumerablePartitionerOptions.NoBuffering),
            new() { MaxDegreeOfParallelism = Environment.ProcessorCount },
            i => products[i] = Run(jobs[i], say)
        );
        if (only != null)
            return products;
        // Landscapes have sprites of their own, which are also found by name.
        var sprites = products.SelectMany(p => p.Sprites).ToDictionary(s => s.Key, s => s.Value);
        File.WriteAllText(Path.Combine(target, "sprites.json"), JsonSerializer.Serialize(sprites));
        Tidy(products);
        return products;
    }

    ArtProduct Run(Job job, Action<string>? say)
    {
        Interlocked.Increment(ref done);
        var stamp = Path.Combine(target, job.Name + ".stamp");
        var hash = Hash(job);
        if (
            File.Exists(stamp)
            && File.ReadAllLines(stamp) is [var last, .. var made]
            && last == hash
            && made.All(f => File.Exists(Path.Combine(target, f)))
        )
            return job.Done(target, made);
        var clock = System.Diagnostics.Stopwatch.StartNew();
        Directory.CreateDirectory(Path.GetDirectoryName(stamp)!);
        string[] files;
        try
        {
            files = [.. job.Make()];
        }
        catch (Exception error)
        {
            throw ArtFault.Find(error, job.Inputs);
        }
        File.WriteAllLines(stamp, [hash, .. files]);
        lock (this)
            Drawn++;
        say?.Invoke($"{job.Name} {clock.Elapsed.TotalSeconds:0.0} s, {done} of {count}");
        return job.Done(target, files);
    }

    /// Errors that can be found without drawing: sources that cannot be read, and names of pieces, parts, colours and moves that nothing
    /// has.
    public IEnumerable<ContentError> Faults()
    {
        var builder = new FigureBuilder(Path.Combine(sources, "Figures"));
        var all = Directory.GetFiles(sources, "*.json", SearchOption.AllDirectories);
        // The list of sources names each piece.
        return builder
            .Recipes.AsParallel()
            .AsOrdered()
            .Select(r => Fault(() => builder.Bake(builder.Make(r)), [r]))
            .Append(Fault(() => Jobs().SelectMany(j => j.Inputs).ToList(), all))
            .Concat(Directory.GetFiles(sources, "*.svg", SearchOption.AllDirectories).AsParallel().Select(ArtFault.OfPicture))
            .OfType<ContentError>()
            .Distinct()
            .ToList();

        static ContentError? Fault(Action work, IEnumerable<string> files)
        {
            try
            {
                work();
                return null;
            }
            catch (Exception error)
            {
                return ArtFault.Find(error, files).Error;
            }
        }
    }

    static byte[] OwnSources()
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var program = typeof(ArtBuilder).Assembly;
        foreach (var name in program.GetManifestResourceNames().Where(n => n.StartsWith("art-source/")).Order(StringComparer.Ordinal))
        {
            using var source = program.GetManifestResourceStream(name)!;
            hash.AppendData(SHA256.HashData(source));
        }
        return hash.GetHashAndReset();
    }

    static string Hash(Job job)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(version);
        foreach (var file in job.Inputs)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(file)));
            hash.AppendData(File.ReadAllBytes(file));
        }
        foreach (var entry in job.Entries)
            hash.AppendData(Encoding.UTF8.GetBytes(entry + "\n"));
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// Deletes files whose sources no longer exist.
    void Tidy(ArtProduct[] products)
    {
        var known = products
            .SelectMany(p => p.Files.Append(p.Name + ".stamp"))
            .Append("sprites.json")
            .Select(f => Path.Combine(target, f))
            .ToHashSet();
        foreach (var file in Directory.GetFiles(target, "*", SearchOption.AllDirectories))
            if (!known.Contains(file))
                File.Delete(file);
    }
}
