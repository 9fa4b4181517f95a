using Tarnwick.Engine;

namespace Tarnwick.Client;

/// The content of the start screen, which is delivered with the program. It is copied into the download cache, so that everything is loaded
/// in the same way.
public static class StartContent
{
    public const string Label = "start";

    /// Copies the catalogue and the first bundles from the program's folder. Existing files are not written again, so a full disk only
    /// affects the first start.
    public static void Install(string folder)
    {
        if (!File.Exists(Path.Combine(folder, "current")))
            return;
        var tag = File.ReadAllText(Path.Combine(folder, "current")).Trim()[2..];
        Directory.CreateDirectory(AssetCache.Folder);
        var json = File.ReadAllBytes(Path.Combine(folder, $"catalog_{tag}.json"));
        foreach (var bundle in Catalogue.Read(json).WithLabels([Label]))
        {
            if (AssetCache.Has(bundle))
                continue;
            var copy = Path.Combine(AssetCache.Folder, bundle.Name + ".new");
            File.WriteAllBytes(copy, File.ReadAllBytes(Path.Combine(folder, bundle.Name)));
            AssetCache.Put(copy, bundle.Name);
        }
        var target = Path.Combine(AssetCache.Folder, "catalog.json");
        if (File.Exists(target) && File.ReadAllBytes(target).AsSpan().SequenceEqual(json))
            return;
        File.WriteAllBytes(target + ".new", json);
        AssetCache.Put(target + ".new", "catalog.json");
    }
}
