using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// What the start screen shows came with the program. It goes into the cache like a download, so that everything is read in one way.
public static class StartContent
{
    const string label = "start";

    /// Takes the catalogue and the first bundles from where the program keeps them, unless the cache has a catalogue of its own.
    public static void Install(string folder)
    {
        var target = Path.Combine(AssetCache.Folder, "catalog.json");
        if (!File.Exists(Path.Combine(folder, "current")))
            return;
        var tag = File.ReadAllText(Path.Combine(folder, "current")).Trim()[2..];
        var source = Path.Combine(folder, $"catalog_{tag}.json");
        Directory.CreateDirectory(AssetCache.Folder);
        var json = File.ReadAllBytes(source);
        foreach (var bundle in Catalogue.Read(json).WithLabels([label]))
        {
            var place = Path.Combine(AssetCache.Folder, bundle.Name);
            if (AssetCache.Has(bundle))
                continue;
            File.Copy(Path.Combine(folder, bundle.Name), place + ".new", true);
            File.Move(place + ".new", place, true);
        }
        File.WriteAllBytes(target + ".new", json);
        File.Move(target + ".new", target, true);
    }
}
