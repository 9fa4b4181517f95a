using System.Text;
using System.Text.Json;

namespace Tarnwick.Main.Data;

/// What is wrong with the content and where it stands, in words for whoever wrote it.
public sealed record ContentError(string File, int Line, string Message)
{
    public override string ToString() => $"{File}:{Line}: {Message}";
}

/// Turns the content's text into records: first all records are made, then they are filled and linked, so they may point to each other in any direction.
/// The builder gives it the designers' files, the game and the server the packed catalogue, which is the same text in one piece. README.md describes the text.
public sealed class ContentLoader
{
    static readonly JsonReaderOptions options = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true, MaxDepth = 128 };

    readonly List<(string File, byte[] Json)> sources = [];
    readonly List<DataAsset?> assets = [];
    readonly Dictionary<Type, RegistryBase> registries = Kinds.NewRegistries().ToDictionary(r => r.RecordType);
    (string File, byte[] Json) current;
    bool linking;

    public ContentNames Names { get; } = new();
    public List<ContentError> Errors { get; } = [];

    /// Where each record was written, for those who check more.
    public Dictionary<DataAsset, (string File, int Line)> Places { get; } = new(ReferenceEqualityComparer.Instance);

    /// Gives a number to a record that was written without one. Without this such a record is a fault.
    public Func<RegistryBase, RegistryDataObject, int>? GiveId { get; init; }

    /// Remember where records stand; the game has no use for it.
    public bool KeepPlaces { get; init; }

    public void Add(string file, byte[] json) => sources.Add((file, json));

    public RegistryBase GetRegistry(Type record) => registries[record];

    /// The packed catalogue in one call. Faults are told in the log; what is sound is there all the same.
    public static GameDataManager Read(byte[] json, string file = "catalogue")
    {
        var loader = new ContentLoader();
        loader.Add(file, json);
        var catalogue = loader.Load();
        foreach (var error in loader.Errors) Engine.Log.Error(error.ToString());
        return catalogue;
    }

    public GameDataManager Load()
    {
        foreach (var source in sources) ForEachRecord(source, Create);
        var next = 0;
        linking = true;
        foreach (var source in sources)
            ForEachRecord(source, (ref Utf8JsonReader json, string _) =>
            {
                if (assets[next++] is { } asset) Fill(asset, ref json);
                else json.Skip();
            });
        var catalogue = assets.OfType<GameDataManager>().FirstOrDefault() ?? new();
        catalogue.Take(registries, Names);
        foreach (var asset in assets)
        {
            (asset as IAfterRead)?.AfterRead();
            asset?.OnEnabled();
        }
        return catalogue;
    }

    delegate void RecordVisitor(ref Utf8JsonReader json, string key);

    void ForEachRecord((string File, byte[] Json) source, RecordVisitor visit)
    {
        current = source;
        var json = new Utf8JsonReader(source.Json.AsSpan().StartsWith(Encoding.UTF8.Preamble) ? source.Json.AsSpan(3) : source.Json, options);
        try
        {
            json.Read();
            if (json.TokenType != JsonTokenType.StartObject) throw new ContentFault("a file holds one object with records in it");
            while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
            {
                var key = json.GetString()!;
                json.Read();
                visit(ref json, key);
            }
        }
        catch (Exception error) when (linking && error is (JsonException or ContentFault))
        {
            // The first pass has told it.
        }
        catch (JsonException error)
        {
            Errors.Add(new(source.File, (int)(error.LineNumber ?? 0) + 1, $"not readable: {error.Message.Split(" LineNumber")[0]}"));
        }
        catch (ContentFault fault)
        {
            Report(json, fault.Message);
        }
    }

    void Create(ref Utf8JsonReader json, string key)
    {
        var start = json;
        var asset = Kinds.Split(key) is var (kind, name) ? (DataAsset)Activator.CreateInstance(Kinds.Record(kind)!)! : null;
        assets.Add(asset);
        if (asset == null)
        {
            Report(json, $"\"{key}\" names no kind of record{Spelling.Hint(key.Split(' ')[0], Kinds.Records.Keys)}");
            json.Skip();
            return;
        }
        asset.name = Kinds.Split(key)!.Value.Name;
        if (json.TokenType != JsonTokenType.StartObject) Report(json, $"\"{key}\" is no object");
        if (!Names.Add(asset)) Report(json, $"the name \"{asset.name}\" is taken: another {Kinds.Of(Kinds.Family(asset.GetType()))} has it");
        if (KeepPlaces) Places[asset] = (current.File, LineOf(json));
        if (asset is not RegistryDataObject record)
        {
            json.Skip();
            return;
        }
        record.isLocked = true;
        ReadIdentity(record, ref json);
        var registry = RegistryOf(record);
        if (record.internalId < 0) record.internalId = GiveId?.Invoke(registry, record) ?? -1;
        if (record.internalId < 0) Report(start, $"\"{key}\" has no id");
        else if (registry.GetRegistryPairWithId(record.internalId) is { } other) Report(start, $"\"{key}\" has the id {record.internalId} of \"{other.dataObject.name}\"");
        registry.pairList.Add(new(record.internalId, record, record.isLocked));
    }

    static void ReadIdentity(RegistryDataObject record, ref Utf8JsonReader json)
    {
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var isId = json.ValueTextEquals("id"u8);
            var isPublished = json.ValueTextEquals("published"u8);
            json.Read();
            if (isId && json.TokenType == JsonTokenType.Number) json.TryGetInt32(out record.internalId);
            else if (isPublished) record.isLocked = json.TokenType != JsonTokenType.False;
            else json.Skip();
        }
    }

    RegistryBase RegistryOf(RegistryDataObject record)
    {
        for (var type = record.GetType(); type != null; type = type.BaseType)
            if (registries.TryGetValue(type, out var registry)) return registry;
        throw new InvalidOperationException($"There is no registry for {record.GetType().Name}");
    }

    /// Reads an object's fields. A fault costs the one field it stands in.
    internal void Fill(object target, ref Utf8JsonReader json)
    {
        var shape = Shape.Of(target.GetType());
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var before = json;
            try
            {
                var field = shape.Find(json);
                if (field == null)
                {
                    if (!shape.IsIdentity(json)) throw new ContentFault($"a {Kinds.Of(target.GetType())} has no \"{json.GetString()}\"{Spelling.Hint(json.GetString()!, shape.Names)}");
                    json.Read();
                    json.Skip();
                    continue;
                }
                json.Read();
                if (json.TokenType != JsonTokenType.Null) field.Set(target, ref json, this);
            }
            catch (ContentFault fault)
            {
                Report(json, fault.Message);
                json = before;
                json.Read();
                json.Skip();
            }
        }
    }

    void Report(in Utf8JsonReader json, string message) => Errors.Add(new(current.File, LineOf(json), message));

    int LineOf(in Utf8JsonReader json) => current.Json.AsSpan(0, (int)Math.Min(json.TokenStartIndex, current.Json.Length)).Count((byte)'\n') + 1;

    /// Reads one object beside the catalogue, such as a table.
    public static T ReadPart<T>(string text, ContentNames? names = null) where T : class, new()
    {
        var loader = new ContentLoader(names ?? new()) { current = (typeof(T).Name, Encoding.UTF8.GetBytes(text)) };
        var json = new Utf8JsonReader(loader.current.Json, options);
        json.Read();
        if (json.TokenType != JsonTokenType.StartObject) throw new JsonException("An object is expected");
        var result = new T();
        loader.Fill(result, ref json);
        return loader.Errors.Count == 0 ? result : throw new JsonException(string.Join('\n', loader.Errors));
    }

    public ContentLoader() { }

    ContentLoader(ContentNames names) => Names = names;
}

/// Something in the content's text that cannot be meant.
sealed class ContentFault(string message) : Exception(message);
