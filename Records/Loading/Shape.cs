/*
 * Maps names in content JSON to the fields of a class and writes values into them. Shape.Of builds
 * the Shape of a type by reflection and caches it. Find turns the name under the reader into a
 * ContentField, whose Set converts the value, checks whole numbers and stores the result.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Text.Json;

namespace Tarnwick.Records;

/// The fields of a class that the content can set, by name.
sealed class Shape
{
    static readonly ConcurrentDictionary<Type, Shape> shapes = [];

    readonly Dictionary<string, ContentField> fields = [];
    readonly Dictionary<string, ContentField>.AlternateLookup<ReadOnlySpan<char>> lookup;
    readonly bool isRecord;

    /// The fields that a single text fills.
    public ContentField[] Short { get; } = [];
    public int LeastWords { get; }

    Shape(Type type)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        isRecord = typeof(RegistryDataObject).IsAssignableFrom(type);
        // Climbs one level at a time, because reflection on a derived class does not return the
        // private fields of its bases.
        for (var level = type; level != null && level != typeof(object); level = level.BaseType)
            foreach (var field in level.GetFields(own))
            {
                var key = field.GetCustomAttribute<KeyAttribute>()?.Key;
                // A private field needs a key to take part; a readonly one is skipped even with a
                // key.
                if (key == null && !field.IsPublic || field.IsInitOnly || field.IsDefined(typeof(NotContentAttribute)))
                    continue;
                var entry = new ContentField(field);
                // A derived field hides a base field of the same name, while a key replaces
                // whatever holds it. A keyed field answers to both: actionType of MinigameAction
                // is also found as "type".
                fields.TryAdd(field.Name, entry);
                if (key != null)
                    fields[key] = entry;
            }
        lookup = fields.GetAlternateLookup<ReadOnlySpan<char>>();
        if (type.GetCustomAttribute<ShortAttribute>() is { } form)
            (Short, LeastWords) = ([.. form.Fields.Select(f => fields[f])], form.Least);
    }

    public static Shape Of(Type type) => shapes.GetOrAdd(type, static t => new(t));

    public IEnumerable<string> Names => fields.Keys;

    public ContentField? Find(ref Utf8JsonReader json)
    {
        // Unescaping gives at most one char per UTF-8 byte, so 128 bytes fit the buffer; a longer
        // name counts as unknown.
        if (json.ValueSpan.Length > 128)
            return null;
        Span<char> name = stackalloc char[128];
        return lookup.TryGetValue(name[..json.CopyString(name)], out var field) ? field : null;
    }

    /// Whether the key belongs to the record itself and is read before its fields.
    public bool IsIdentity(ref Utf8JsonReader json) =>
        json.ValueTextEquals("kind"u8) || isRecord && (json.ValueTextEquals("id"u8) || json.ValueTextEquals("published"u8));
}

sealed class ContentField(FieldInfo info)
{
    readonly bool raw = info.IsDefined(typeof(RawJsonAttribute)) || info.DeclaringType == typeof(Core.LocaSettings);
    readonly bool isAnyNumber = info.IsDefined(typeof(AnyNumberAttribute));
    ValueReader? read;

    public Type Type => info.FieldType;

    public bool HasEffect { get; } = !info.IsDefined(typeof(UnreadAttribute));

    public void Set(object target, ref Utf8JsonReader json, ContentReader reader) =>
        Set(target, (read ??= raw ? ContentValues.RawOf(Type) : ContentValues.ReaderOf(Type))(ref json, reader));

    public void Set(object target, string text, ContentReader reader) => Set(target, ContentValues.FromText(Type, text, reader));

    void Set(object target, object? value)
    {
        // Numbers above 0 pass; others may not be below the value the field holds before the
        // write. If that is −1, as previousMissionId starts, −1 passes and −2 throws; if it is
        // 100, 0 throws.
        if (value is int or long && !isAnyNumber && Convert.ToInt64(value) is <= 0 and var number)
        {
            var standard = Convert.ToInt64(info.GetValue(target));
            if (number < standard)
                throw new ContentFault($"{info.Name} is {number}: it must be {(standard > 0 ? "above 0" : $"at least {standard}")}");
        }
        info.SetValue(target, value);
    }
}
