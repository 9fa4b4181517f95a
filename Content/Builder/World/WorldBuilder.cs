using System.Text;
using System.Text.Json;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// Combines the content files into the catalogue that the game and the server read.
public sealed class WorldBuilder
{
    readonly string folder;
    readonly ContentLoader loader;
    readonly Ids ids;
    readonly List<ContentError> errors = [];

    public GameDataManager Catalogue { get; }
    public Texts Texts { get; }
    internal Growth Growth { get; private set; } = new(0, 0, 0, 0);
    internal IReadOnlyDictionary<string, (double Health, double Attack)> FirstStats { get; private set; } =
        new Dictionary<string, (double, double)>();
    internal Pictures Pictures { get; }
    internal SourceNames Program { get; }

    /// The keys of all texts that the records show.
    internal HashSet<string> NeededTexts { get; private set; } = [];

    /// The catalogue as one JSON text, including all texts of the game; empty if the game could not be played with it. Other errors, such
    /// as a missing text, are only reported. If there are none, the numbers of new records are added to `ids.json`, which is committed.
    public static (byte[] CatalogueJson, IReadOnlyList<ContentError> Errors) Build(string folder)
    {
        var world = new WorldBuilder(folder);
        if (world.errors.Count == 0 && world.ids.HasNew)
            world.ids.Save();
        return (world.CanBePlayed ? world.Pack() : [], world.errors);
    }

    public WorldBuilder(string folder)
    {
        this.folder = folder;
        loader = new();
        ids = new(Path.Combine(folder, "ids.json"), loader.Errors);
        loader.GiveId = ids.Of;
        Texts = new(Path.Combine(folder, "Texts"), errors);
        AddSources();
        Catalogue = loader.Load();
        errors.AddRange(loader.Errors.Distinct());
        Program = new(Path.Combine(folder, "../../Main"));
        Pictures = new(Path.Combine(folder, "../Art"));
        var before = GameDataManager.Current;
        GameDataManager.Current = Catalogue;
        CanBePlayed = loader.Errors.Count == 0 && Follows([PartRules.NothingNeededIsMissing, LootRules.GroupsEnd]);
        if (CanBePlayed)
        {
            NeededTexts = [.. Records.SelectMany(TextRules.KeysOf)];
            Texts.WriteOutPatterns(NeededTexts);
            Catalogue.Init();
            // Fights need skills and minds without errors.
            if (Follows(AllRules.Rules))
                Follows([PlayRules.BattlesCanBeWon]);
            errors.AddRange(ids.Faults());
        }
        GameDataManager.Current = before;
        // The rest of such a file seems to be missing, which would cause many errors elsewhere.
        if (errors.Exists(e => e.IsUnreadable))
            errors.RemoveAll(e => !e.IsUnreadable);
    }

    /// Whether all files could be read and all required fields exist.
    public bool CanBePlayed { get; }

    public IEnumerable<DataAsset> Records => loader.Places.Select(p => p.Asset);

    internal IReadOnlyList<(DataAsset Record, RegistryDataObject Named)> Hidden => loader.Hidden;

    internal IEnumerable<T> All<T>()
        where T : DataAsset => Records.OfType<T>();

    /// Checks these rules, and adds each error once, because all tiers of a skill have the same ones.
    bool Follows(IEnumerable<Rule> rules)
    {
        var places = loader.Places.ToDictionary(object (p) => p.Asset, p => (p.File, p.Line), ReferenceEqualityComparer.Instance);
        List<ContentError> broken =
        [
            .. from rule in rules
            from found in rule(this)
            let place = places[found.Record]
            select new ContentError(place.File, place.Line, found.Fault),
        ];
        errors.AddRange(broken.Distinct());
        return broken.Count == 0;
    }

    public IReadOnlyList<ContentError> Errors => errors;

    void AddSources()
    {
        var entries = new List<Entry>();
        foreach (var file in Directory.GetFiles(folder, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var name = Path.GetRelativePath(folder, file);
            if (name == "ids.json" || name.StartsWith("Texts") || name.StartsWith("Language"))
                continue;
            if (Read(name) is not { } content)
                continue;
            foreach (var (_, record) in content.Fields!)
            foreach (var (field, value) in record.TakeTwins())
                errors.Add(new(name, value.Line, $"\"{field}\" is written twice"));
            entries.AddRange(content.Fields!.Select(f => new Entry(name, f.Value.Line, f.Name, f.Value)));
        }
        if (
            Read("Language/habits.json") is not { } habits
            || Read("Language/effects.json") is not { } effects
            || Read("Language/curves.json") is not { } curves
        )
            return;
        loader.Errors.AddRange(Tables.Faults(curves));
        if (loader.Errors.Count > 0)
            return;
        Growth = new(Share("per level"), Share("per star"), Share("enemy per level"), Share("enemy skill per level"));
        var shorthand = new Shorthand(habits, effects, Growth, new(Texts, effects), errors);
        loader.Names.ShortForms = Shorthand.Words;
        FirstStats = shorthand.Enemies;
        if (entries.Find(e => e.Kind == "game") is { } game)
            foreach (var (field, table) in new Tables(curves).All())
                game.Fields.Add(field, table.Map(leaf => leaf, game.Line));
        foreach (var file in shorthand.Expand(entries).GroupBy(e => e.File))
        foreach (var source in InRisingOrder(file))
            loader.Add(file.Key, source.Write());

        double Share(string what) => double.Parse(curves["growth"]![what]!.Text, System.Globalization.CultureInfo.InvariantCulture);
    }

    /// The tiers of a skill have the same lines. Each tier goes into another source, so that all of them keep their lines.
    static IEnumerable<Node> InRisingOrder(IEnumerable<Entry> entries)
    {
        var sources = new List<(int End, Node Records)>();
        foreach (var entry in entries.OrderBy(e => e.Line))
        {
            var free = sources.FindIndex(s => s.End <= entry.Line);
            if (free < 0)
            {
                free = sources.Count;
                sources.Add((0, Node.Object(1)));
            }
            var records = sources[free].Records;
            records.Add(entry.Key, entry.Fields);
            sources[free] = (entry.Fields.LastLine, records);
        }
        return sources.Select(s => s.Records);
    }

    /// The loader reports a file that holds no object.
    Node? Read(string file)
    {
        var json = File.ReadAllBytes(Path.Combine(folder, file));
        try
        {
            if (Node.Read(json) is { Fields: not null } content)
                return content;
            loader.Add(file, json);
        }
        catch (JsonException error)
        {
            loader.Errors.Add(ContentError.Unreadable(file, error));
        }
        return null;
    }

    byte[] Pack()
    {
        var packed = Encoding.UTF8.GetString(loader.Pack());
        var game = packed.IndexOf("\"game ", StringComparison.Ordinal);
        var start = packed.IndexOf('{', game) + 1;
        return Encoding.UTF8.GetBytes($"{packed[..start]}\"loca\":{Texts.Write()},{packed[start..]}");
    }
}
