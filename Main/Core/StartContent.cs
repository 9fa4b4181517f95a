using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// What the start screen shows came with the program. It goes into the cache like a download, so that everything is read in one way.
public static class StartContent
{
    public const string Label = "start";

    /// Takes the catalogue and the first bundles from the program's own folder. What is there already is not written again: a full disk stops nobody who has played before.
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
