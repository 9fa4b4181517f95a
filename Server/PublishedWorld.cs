using System.Diagnostics.CodeAnalysis;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server;

/// The published content, which the game reads, too.
public sealed class PublishedWorld(string folder)
{
    sealed record Edition(string Revision, GameDataManager Catalogue, Timetable Timetable);

    sealed record Publication(DateTime Written, long Length, string Revision);

    readonly Lock gate = new();
    Publication last = new(default, 0, "");
    Edition? edition;

    /// The newest published revision; empty as long as there is none. The file is only read after it has changed, because each answer needs
    /// it. If it names a revision that is not there, the last one stays.
    public string Newest
    {
        get
        {
            var file = new FileInfo(Path.Combine(folder, "current"));
            var known = last;
            if (!file.Exists || known.Written == file.LastWriteTimeUtc && known.Length == file.Length)
                return known.Revision;
            var revision = File.ReadAllText(file.FullName).Trim();
            var isThere = known.Revision == "" || File.Exists(ListOf(revision));
            last = known = new(file.LastWriteTimeUtc, file.Length, isThere ? revision : known.Revision);
            return known.Revision;
        }
    }

    /// Empty as long as nothing is published.
    public GameDataManager Catalogue => Present.Catalogue;

    public Timetable Timetable => Present.Timetable;

    Edition Present
    {
        get
        {
            if (edition == null)
                Renew();
            return edition;
        }
    }

    /// Takes over what has been published since the last time. This happens between calls, so that none works with two catalogues.
    [MemberNotNull(nameof(edition))]
    public void Renew()
    {
        lock (gate)
            if (edition == null || edition.Revision != Newest)
                edition = Read(Newest);
    }

    Edition Read(string revision)
    {
        var before = GameDataManager.Current;
        var catalogue = ReadAsset(revision, "catalogue") is { } json ? ContentLoader.Read(json) : new();
        // Only the game shows texts, which take as much memory as half of all other records.
        catalogue.loca = new();
        try
        {
            GameDataManager.Current = catalogue;
            catalogue.Init();
            return new(revision, catalogue, new(catalogue));
        }
        finally
        {
            GameDataManager.Current = before;
        }
    }

    string ListOf(string tag) => Path.Combine(folder, $"catalog_{(tag.Length > 2 ? tag[2..] : "")}.json");

    byte[]? ReadAsset(string tag, string key)
    {
        if (!File.Exists(ListOf(tag)))
            return null;
        var list = Engine.Catalogue.Read(File.ReadAllBytes(ListOf(tag)));
        if (!list.Assets.TryGetValue(key, out var index))
            return null;
        try
        {
            using var bundle = new Bundle(Path.Combine(folder, list.Bundles[index].Name));
            using var file = bundle.Read(key);
            return file.Span.ToArray();
        }
        catch (Exception error) when (error is InvalidDataException or IOException)
        {
            Console.Error.WriteLine($"The world cannot be read: {error.Message}");
            throw new Refusal(ServerError.WORLD_DAMAGED, 500);
        }
    }
}
