namespace Tarnwick.Records;

/// Finds records by their names in the content's text.
public sealed class ContentNames
{
    readonly Dictionary<Type, Dictionary<string, DataAsset>> families = [];

    /// Fields that the builder expands, by kind. They are suggested for misspelled ones before the fields that they stand for.
    public IReadOnlyDictionary<string, string[]> ShortForms { get; set; } = new Dictionary<string, string[]>();

    internal string NearestField(Type type, string name, IEnumerable<string> fields) =>
        Spelling.Hint(name, ShortForms.GetValueOrDefault(Kinds.Of(type), [])) is { Length: > 0 } hint ? hint : Spelling.Hint(name, fields);

    internal bool Add(DataAsset asset)
    {
        var family = Kinds.Family(asset.GetType());
        if (!families.TryGetValue(family, out var names))
            families[family] = names = [];
        return names.TryAdd(asset.name, asset);
    }

    /// The record with that name in the family of a class. The caller checks that it is of the class itself.
    public DataAsset? Find(Type type, string name) =>
        families.TryGetValue(Kinds.Family(type), out var names) ? names.GetValueOrDefault(name) : null;

    public T? Find<T>(string name)
        where T : DataAsset => Find(typeof(T), name) as T;

    public IEnumerable<T> All<T>()
        where T : DataAsset => families.TryGetValue(Kinds.Family(typeof(T)), out var names) ? names.Values.OfType<T>() : [];

    /// "battle hollow-3" gives the number of that battle, "ClassEnum.Attacker" the number of that value.
    internal bool TryNumber(string text, out int number)
    {
        number = 0;
        if (text.IndexOf('.') is > 0 and var dot && Kinds.Enumeration(text[..dot]) is { } type)
        {
            if (!Enum.TryParse(type, text.AsSpan(dot + 1), true, out var value))
                return false;
            number = Convert.ToInt32(value);
            return true;
        }
        if (Kinds.Split(text) is not var (kind, name) || Find(Kinds.Record(kind)!, name) is not RegistryDataObject record)
            return false;
        number = record.internalId;
        return true;
    }

    /// "castle moonwatch" gives that castle, for fields that can hold any kind of record.
    internal DataAsset? FindAny(string text) =>
        Kinds.Split(text) is var (kind, name)
        && Kinds.Record(kind) is { } type
        && Find(type, name) is { } record
        && type.IsInstanceOfType(record)
            ? record
            : null;

    internal string Nearest(Type type, string name) =>
        families.TryGetValue(Kinds.Family(type), out var names) ? Spelling.Hint(name, names.Keys) : "";
}

/// Suggests the correct spelling of a name.
static class Spelling
{
    public static string Hint(string word, IEnumerable<string> known)
    {
        var best = known.Select(k => (Word: k, Distance: Distance(word, k))).DefaultIfEmpty().MinBy(k => k.Distance);
        return best.Word != null && best.Distance <= Math.Max(1, word.Length / 3) ? $" (did you mean \"{best.Word}\"?)" : "";
    }

    static int Distance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var corner = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
                (corner, row[j]) = (
                    row[j],
                    Math.Min(
                        Math.Min(row[j], row[j - 1]) + 1,
                        corner + (char.ToLowerInvariant(a[i - 1]) == char.ToLowerInvariant(b[j - 1]) ? 0 : 1)
                    )
                );
        }
        return row[^1];
    }
}
