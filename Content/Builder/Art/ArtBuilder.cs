using System.Security.Cryptography;
using System.Text;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// What one piece of work made. The tag says when the game needs it: "start" is shown before anything is loaded, "data" is loaded before the home screen.
/// Files lie below the target folder. Each is an asset; its key is its path without ".json".
public sealed record ArtProduct(string Name, string Tag, IReadOnlyList<string> Files)
{
    /// Sprites that the game asks for by name, and the atlas that holds them.
    public IReadOnlyDictionary<string, string> Sprites { get; init; } = new Dictionary<string, string>();

    public static string Key(string file) => file.EndsWith(".json") ? file[..^5] : file;
}

/// Draws all art of the game from its sources into a folder: atlases, skeletons, effects, stages and regions.
/// Only what has changed since the last time is drawn anew.
public sealed class ArtBuilder(string sources, string target)
{
    /// A change of this program draws everything anew.
    static readonly string version = typeof(ArtBuilder).Module.ModuleVersionId.ToString();

    /// A piece of work: what it needs, and how it writes its files into the target folder.
    internal sealed record Job(string Name, string Tag, IEnumerable<string> Inputs, Func<IEnumerable<string>> Make);

    /// How many pieces were drawn by the last build.
    public int Drawn { get; private set; }

    /// Only jobs whose name contains the text; null is all.
    public IReadOnlyList<ArtProduct> Build(string? only = null, Action<string>? say = null)
    {
        Directory.CreateDirectory(target);
        Drawn = 0;
        var jobs = Jobs().Where(j => only == null || j.Name.Contains(only)).ToList();
        var products = new ArtProduct[jobs.Count];
        Parallel.For(0, jobs.Count, new() { MaxDegreeOfParallelism = Environment.ProcessorCount }, i => products[i] = Run(jobs[i], say));
        if (only == null) Tidy(products);
        return products;
    }

    ArtProduct Run(Job job, Action<string>? say)
    {
        var stamp = Path.Combine(target, job.Name + ".stamp");
        var hash = Hash(job);
        if (File.Exists(stamp) && File.ReadAllLines(stamp) is [var last, .. var made] && last == hash && made.All(f => File.Exists(Path.Combine(target, f))))
            return new(job.Name, job.Tag, made);
        var clock = System.Diagnostics.Stopwatch.StartNew();
        Directory.CreateDirectory(Path.GetDirectoryName(stamp)!);
        string[] files;
        try
        {
            files = [.. job.Make()];
        }
        catch (Exception error)
        {
            throw new InvalidDataException($"{job.Name}: {error.Message}", error);
        }
        File.WriteAllLines(stamp, [hash, .. files]);
        lock (this) Drawn++;
        say?.Invoke($"{job.Name} {clock.Elapsed.TotalSeconds:0.0} s");
        return new(job.Name, job.Tag, files);
    }

    static string Hash(Job job)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes(version));
        foreach (var file in job.Inputs)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(file)));
            hash.AppendData(File.ReadAllBytes(file));
        }
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// Removes what no source stands behind any more.
    void Tidy(ArtProduct[] products)
    {
        var known = products.SelectMany(p => p.Files.Append(p.Name + ".stamp")).Select(f => Path.Combine(target, f)).ToHashSet();
        foreach (var file in Directory.GetFiles(target, "*", SearchOption.AllDirectories))
            if (!known.Contains(file)) File.Delete(file);
    }

    IEnumerable<Job> Jobs() => FigureJobs();

    IEnumerable<Job> FigureJobs()
    {
        var builder = new FigureBuilder(Path.Combine(sources, "Figures"));
        var shared = builder.SharedSources.Order(StringComparer.Ordinal).ToArray();
        Directory.CreateDirectory(Path.Combine(target, "figures"));
        foreach (var recipe in builder.Recipes)
        {
            var name = Path.GetFileNameWithoutExtension(recipe);
            yield return new($"figures/{name}", "data", [.. shared, recipe], () =>
            {
                var figure = builder.Make(recipe);
                var files = AtlasWriter.Write(Path.Combine(target, "figures"), name, builder.Draw(figure, 3)).Select(f => "figures/" + f).ToList();
                File.WriteAllText(Path.Combine(target, "figures", name + ".json"), builder.Write(figure, builder.Bake(figure)));
                return [.. files, $"figures/{name}.json"];
            });
        }
    }
}
