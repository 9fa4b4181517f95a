/*
 * Publish compares a hash of the sources with the stamp of the last run and, if they differ,
 * collects art, sound and world data into packs by tag and group. Write then turns each pack into
 * a bundle, writes the catalogue, points "current" at the new revision and has Tidy delete what is
 * no longer listed. The order matters: "current" changes only when all it leads to is in place,
 * and the stamp is written last.
 */
using System.Security.Cryptography;
using System.Text;
using Tarnwick.Content.Builder.Art;
using Tarnwick.Engine;

namespace Tarnwick.Content.Builder.Packing;

/// Builds the whole content and publishes it as one revision: bundles with names by their content, and the catalogue that lists them. If no
/// source has changed, only the dates of the files are compared.
public sealed class Publisher(string sources, string built)
{
    sealed record Pack(string Name, string Tag)
    {
        /// <summary>
        /// Art is read from disk only when Write calls Read, so the built files must stay in place
        /// until then.
        /// </summary>
        public List<(string Key, Func<byte[]> Read)> Assets { get; } = [];
    }

    readonly Dictionary<string, Pack> packs = [];
    /// <summary>
    /// Sprite to atlas, for the catalogue.
    /// </summary>
    readonly Dictionary<string, string> parts = [];

    string Published => Path.Combine(built, "content");
    string Stamp => Path.Combine(built, "content.stamp");

    /// Returns the published revision, or null after an error, which was reported.
    public string? Publish(Action<string> say)
    {
        // Taken before the build, so a source that is edited while it runs no longer matches the
        // stamp next time.
        var state = State();
        // The stamp has two lines, the state and the revision. It counts only while "current"
        // exists, so deleting that file forces a new build.
        if (
            File.Exists(Stamp)
            && File.ReadAllLines(Stamp) is [var known, var last]
            && known == state
            && File.Exists(Path.Combine(Published, "current"))
        )
            return last;
        Directory.CreateDirectory(Published);
        var art = Path.Combine(built, "art");
        foreach (var product in new ArtBuilder(Path.Combine(sources, "Art"), art).Build(null, say))
        {
            foreach (var file in product.Files)
                Add(GroupOf(product.Name), product.Tag, ArtProduct.Key(file), () => File.ReadAllBytes(Path.Combine(art, file)));
            // If a sprite comes up twice, the first atlas is kept.
            foreach (var (sprite, atlas) in product.Sprites)
                parts.TryAdd(sprite, atlas);
        }
        SoundSources.Add(Path.Combine(sources, "Sound"), (tag, key, read) => Add("sound", tag, key, read));
        // An error here ends the run before Write, so the revision published earlier stays current
        // and the stamp is unchanged.
        if (!WorldSources.Add(Path.Combine(sources, "World"), (key, data) => Add("world", "data", key, () => data), say))
            return null;
        var revision = Write();
        File.WriteAllLines(Stamp, [state, revision]);
        say($"Published {revision}");
        return revision;
    }

    /// A hash over names, sizes and dates of all sources, and this program.
    string State()
    {
        // Full paths are hashed, so moving the sources also causes a build. Sorting makes the hash
        // independent of the order in which the disk lists files.
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        var files = new DirectoryInfo(sources)
            .EnumerateFiles("*", SearchOption.AllDirectories)
            .Where(f => !f.FullName.Contains("/bin/") && !f.FullName.Contains("/obj/"))
            .OrderBy(f => f.FullName, StringComparer.Ordinal);
        foreach (var file in files.Append(new(typeof(Publisher).Assembly.Location)))
            hash.AppendData(Encoding.UTF8.GetBytes($"{file.FullName}|{file.Length}|{file.LastWriteTimeUtc.Ticks}\n"));
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// Assets that are needed together share a bundle; others are bundled by kind, so that a change needs only a small download.
    static string GroupOf(string product) => product.Contains('/') ? product[..product.IndexOf('/')] : "pieces";

    void Add(string group, string tag, string key, Func<byte[]> read)
    {
        // One pack for each pair of tag and group: tag "all" and group "sound" share "all-sound".
        if (!packs.TryGetValue($"{tag}-{group}", out var pack))
            packs[$"{tag}-{group}"] = pack = new($"{tag}-{group}", tag);
        pack.Assets.Add((key, read));
    }

    string Write()
    {
        var bundles = new List<BundleInfo>();
        var assets = new Dictionary<string, int>();
        // Sorted, because the catalogue refers to bundles by index and the revision is hashed from
        // their names in this order.
        foreach (var pack in packs.Values.OrderBy(p => p.Name, StringComparer.Ordinal))
        {
            // The final name needs the hash of the finished bundle, so it is written under a
            // working name first and then moved, over an equal one from an earlier run if there is
            // one.
            var working = Path.Combine(Published, "new");
            Bundle.Write(working, pack.Assets.Select(a => (a.Key, a.Read())));
            var sum = Convert.ToHexStringLower(SHA256.HashData(File.ReadAllBytes(working)));
            var name = BundleInfo.NameFor(pack.Name, sum);
            File.Move(working, Path.Combine(Published, name), true);
            foreach (var (key, _) in pack.Assets)
                assets[key] = bundles.Count;
            bundles.Add(
                new(name, new FileInfo(Path.Combine(Published, name)).Length, sum, pack.Tag == "all" ? ["all"] : [pack.Tag, "all"])
            );
        }
        // The sprite pairs are hashed too, so a sprite that moves to another atlas gives a new
        // revision even if no bundle name changes. They are sorted, as a dictionary promises no
        // order.
        var tag = Convert.ToHexStringLower(
            SHA256.HashData(
                Encoding.UTF8.GetBytes(
                    string.Join('\n', bundles.Select(b => b.Name).Concat(parts.Select(p => p.ToString()).Order(StringComparer.Ordinal)))
                )
            )
        )[..12];
        var catalogue = new Catalogue
        {
            Revision = tag,
            Bundles = bundles,
            Assets = assets,
            Parts = parts,
        };
        File.WriteAllBytes(Path.Combine(Published, $"catalog_{tag}.json"), catalogue.Write());
        File.WriteAllText(Path.Combine(Published, $"catalog_{tag}.hash"), tag);
        // Renamed, because a running server may read it at any time.
        File.WriteAllText(Path.Combine(Published, "new"), "A-" + tag);
        File.Move(Path.Combine(Published, "new"), Path.Combine(Published, "current"), true);
        // Only now, since until the move "current" still led to the older files.
        Tidy(catalogue);
        return "A-" + tag;
    }

    void Tidy(Catalogue catalogue)
    {
        // Everything else directly in the folder is deleted, so any new kind of published file
        // must be added to this list.
        var listed = catalogue
            .Bundles.Select(b => b.Name)
            .Append("current")
            .Append($"catalog_{catalogue.Revision}.json")
            .Append($"catalog_{catalogue.Revision}.hash")
            .ToHashSet();
        foreach (var file in Directory.GetFiles(Published))
            if (!listed.Contains(Path.GetFileName(file)))
                File.Delete(file);
    }
}
