using System.Buffers;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Tarnwick.Records;

/// An error in the content, with its position, in words for the content's authors.
public sealed record ContentError(string File, int Line, string Message)
{
    /// The file is no JSON. Other errors may only follow from that.
    public bool IsUnreadable { get; init; }

    public static ContentError Unreadable(string file, JsonException error)
    {
        var reason = error.Message.Split(" LineNumber")[0].Split(" Path:")[0];
        var place = reason.Split(" is invalid")[0];
        // A missing comma is noticed only at the word after it, which is mostly in the next line.
        if (reason.Contains("after a value"))
            reason = $"a comma or a quotation mark is missing before this {place}, or at the end of the line above";
        else if (reason.Contains("without a matching open"))
            reason = $"this {place} closes nothing: a bracket before it is missing, or of the other kind";
        else if (reason.StartsWith("'0x0A'") || reason.StartsWith("'0x0D'"))
            reason = "a text has no quotation mark at its end";
        // The message may quote the rest of the file.
        if (reason.Length > 150 && reason.LastIndexOf('\'') is > 20 and var end)
            reason = string.Concat(reason.AsSpan(0, 20), "…", reason.AsSpan(end));
        return new(file, (int)(error.LineNumber ?? 0) + 1, $"not readable: {reason}") { IsUnreadable = true };
    }

    public override string ToString() => $"{File}:{Line}: {Message}";
}

/// Turns the content's text into records. All records are created first, then filled and linked, so they can refer to each other in any
/// direction. The builder passes the authors' files, the game and the server the packed catalogue, which has the same format in one file.
/// README.md describes the format.
public sealed class ContentLoader
{
    readonly record struct Entry(DataAsset Asset, ContentReader Source, int Start, int Length);

    readonly List<(string File, byte[] Json)> sources = [];
    readonly List<Entry> entries = [];
    readonly Dictionary<Type, RegistryBase> registries = Kinds.NewRegistries().ToDictionary(r => r.RecordType);

    public ContentNames Names { get; } = new();
    public List<ContentError> Errors { get; } = [];

    /// What is not published, and the records that name it all the same.
    public IReadOnlyList<(DataAsset Record, RegistryDataObject Named)> Hidden { get; private set; } = [];

    /// Assigns an id to a record that has none. Without this function a missing id is an error.
    public Func<RegistryBase, RegistryDataObject, int>? GiveId { get; set; }

    public void Add(string file, byte[] json) => sources.Add((file, json));

    /// Every record with its position in the files, for further checks.
    public IEnumerable<(DataAsset Asset, string File, int Line)> Places =>
        entries.Select(e => (e.Asset, e.Source.File, e.Source.LineAt(e.Start)));

    /// Reads the packed catalogue. Errors are logged, and everything without errors is still loaded.
    public static GameDataManager Read(byte[] json, string file = "catalogue")
    {
        var loader = new ContentLoader();
        loader.Add(file, json);
        var catalogue = loader.Load();
        foreach (var error in loader.Errors)
            Engine.Log.Error(error.ToString());
        return catalogue;
    }

    public GameDataManager Load()
    {
        foreach (var (file, json) in sources)
            CreateAll(new(Names, Errors, file, json));
        var readers = entries.ConvertAll(e => e.Source.At(e.Start, e.Length));
        Parallel.For(0, entries.Count, i => readers[i].Fill(entries[i].Asset));
        Hidden = [.. entries.Zip(readers, (entry, reader) => reader.Hidden.Select(named => (entry.Asset, named))).SelectMany(h => h)];
        ContentError[] inOrder =
        [
            .. Errors
                .OrderBy(e => sources.FindIndex(s => s.File == e.File))
                .ThenBy(e => e.Line)
                .ThenBy(e => e.Message, StringComparer.Ordinal),
        ];
        Errors.Clear();
        Errors.AddRange(inOrder);
        var catalogue = entries.Select(e => e.Asset).OfType<GameDataManager>().FirstOrDefault() ?? new();
        catalogue.Take(registries, Names);
        foreach (var entry in entries)
            (entry.Asset as IAfterRead)?.AfterRead();
        foreach (var entry in entries)
            entry.Asset.OnEnabled();
        return catalogue;
    }

    void CreateAll(ContentReader source)
    {
        var json = source.Open();
        try
        {
            json.Read();
            if (json.TokenType != JsonTokenType.StartObject)
                throw new ContentFault("a file holds one object with records in it");
            while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
            {
                var key = json.GetString()!;
                json.Read();
                Create(source, ref json, key);
            }
        }
        catch (JsonException error)
        {
            Errors.Add(ContentError.Unreadable(source.File, error));
        }
        catch (Exception fault) when (fault is ContentFault or InvalidOperationException)
        {
            source.Report(ref json, fault.Message);
        }
    }

    void Create(ContentReader source, ref Utf8JsonReader json, string key)
    {
        var start = json;
        var (kind, name) = Kinds.Split(key) ?? ("", key);
        if (kind == "" || json.TokenType != JsonTokenType.StartObject)
        {
            var hint = Spelling.Hint(key.Split(' ')[0], Kinds.Records.Keys);
            source.Report(ref json, kind == "" ? $"\"{key}\" names no kind of record{hint}" : $"\"{key}\" is no object");
            json.Skip();
            return;
        }
        var asset = (DataAsset)Activator.CreateInstance(Kinds.Record(kind)!)!;
        asset.name = name;
        if (!Names.Add(asset))
        {
            var other = entries.Find(e => e.Asset == Names.Find(asset.GetType(), name));
            source.Report(ref json, $"the name \"{name}\" is taken by {Kinds.One(other.Asset.GetType())} in {other.Source.File}");
            json.Skip();
            return;
        }
        if (asset is RegistryDataObject record)
        {
            ReadIdentity(record, ref json);
            Number(record, source, ref start, key);
        }
        else
            json.Skip();
        entries.Add(new(asset, source, (int)start.TokenStartIndex, (int)(json.BytesConsumed - start.TokenStartIndex)));
    }

    static void ReadIdentity(RegistryDataObject record, ref Utf8JsonReader json)
    {
        record.isLocked = true;
        while (json.Read() && json.TokenType == JsonTokenType.PropertyName)
        {
            var isId = json.ValueTextEquals("id"u8);
            var isPublished = json.ValueTextEquals("published"u8);
            json.Read();
            if (isId && json.TokenType == JsonTokenType.Number)
                json.TryGetInt32(out record.internalId);
            else if (isPublished)
                record.isLocked = json.TokenType != JsonTokenType.False;
            else
                json.Skip();
        }
    }

    void Number(RegistryDataObject record, ContentReader source, ref Utf8JsonReader place, string key)
    {
        var registry = RegistryOf(record);
        if (record.internalId < 0)
            record.internalId = GiveId?.Invoke(registry, record) ?? -1;
        if (record.internalId < 0)
            source.Report(ref place, $"\"{key}\" has no id");
        else if (registry.GetRegistryPairWithId(record.internalId) is { } other)
            source.Report(
                ref place,
                $"\"{key}\" and \"{other.dataObject.name}\" have the same id {record.internalId}; the newer one needs none"
            );
        registry.pairList.Add(new(record.internalId, record, record.isLocked));
    }

    RegistryBase RegistryOf(RegistryDataObject record)
    {
        for (var type = record.GetType(); type != null; type = type.BaseType)
            if (registries.TryGetValue(type, out var registry))
                return registry;
        throw new InvalidOperationException($"There is no registry for {record.GetType().Name}");
    }

    /// The whole content as one text without comments, each record with its id. Call it after <see cref="Load"/>, and only if there are no
    /// errors.
    public byte[] Pack()
    {
        var packed = new ArrayBufferWriter<byte>();
        using var writer = new Utf8JsonWriter(packed, new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping });
        writer.WriteStartObject();
        foreach (var entry in entries)
        {
            var json = entry.Source.At(entry.Start, entry.Length).Open();
            using var text = JsonDocument.ParseValue(ref json);
            writer.WriteStartObject($"{Kinds.Of(entry.Asset.GetType())} {entry.Asset.name}");
            if (entry.Asset is RegistryDataObject record)
                writer.WriteNumber("id", record.internalId);
            foreach (var field in text.RootElement.EnumerateObject())
                if (entry.Asset is not RegistryDataObject || !field.NameEquals("id"))
                    field.WriteTo(writer);
            writer.WriteEndObject();
        }
        writer.WriteEndObject();
        writer.Flush();
        return packed.WrittenSpan.ToArray();
    }

    /// Reads a single object outside the catalogue, such as a table. Its text can name records of the catalogue.
    public static T ReadPart<T>(string text, ContentNames? names = null)
        where T : class, new()
    {
        var errors = new List<ContentError>();
        var result = new T();
        new ContentReader(names ?? new(), errors, typeof(T).Name, Encoding.UTF8.GetBytes(text)).Fill(result);
        return errors.Count == 0 ? result : throw new JsonException(string.Join('\n', errors));
    }
}
