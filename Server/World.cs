using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Server;

/// The published content, which the game reads, too.
public sealed class World(string folder)
{
    readonly Lock gate = new();
    GameDataManager? catalogue;
    Timetable? timetable;
    string revision = "";
    Publication last = new(default, 0, "");

    sealed record Publication(DateTime Written, long Length, string Revision);

    /// The newest published revision; empty as long as there is none. The file is only read after it has changed, because each answer needs
    /// it.
    public string Newest
    {
        get
        {
            var file = new FileInfo(Path.Combine(folder, "current"));
            if (!file.Exists)
                return "";
            var known = last;
            if (known.Written != file.LastWriteTimeUtc || known.Length != file.Length)
                last = known = new(file.LastWriteTimeUtc, file.Length, File.ReadAllText(file.FullName).Trim());
            return known.Revision;
        }
    }

    /// Empty as long as nothing is published. Reading it also makes it current for the calling thread, by which records find each other.
    public GameDataManager Catalogue
    {
        get
        {
            lock (gate)
            {
                var now = Newest;
                if (catalogue != null && now == revision)
                    return GameDataManager.Current = catalogue;
                (catalogue, revision) = (Read(now) ?? new(), now);
                GameDataManager.Current = catalogue;
                catalogue.Init();
                timetable = new(catalogue);
                return catalogue;
            }
        }
    }

    public Timetable Timetable
    {
        get
        {
            _ = Catalogue;
            return timetable!;
        }
    }

    GameDataManager? Read(string tag) => ReadAsset(tag, "catalogue") is { } json ? ContentLoader.Read(json) : null;

    byte[]? ReadAsset(string tag, string key)
    {
        if (tag.Length < 3 || !File.Exists(Path.Combine(folder, $"catalog_{tag[2..]}.json")))
            return null;
        var list = Engine.Catalogue.Read(File.ReadAllBytes(Path.Combine(folder, $"catalog_{tag[2..]}.json")));
        if (!list.Assets.TryGetValue(key, out var index))
            return null;
        using var bundle = new Bundle(Path.Combine(folder, list.Bundles[index].Name));
        return bundle.Read(key);
    }
}
