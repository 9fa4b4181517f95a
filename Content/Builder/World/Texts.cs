using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// The texts of the game: a folder for each language, in it one file a subject.
sealed partial class Texts
{
    static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly Dictionary<(string Language, string Key), (string File, int Line)> places = [];

    /// By language and key.
    public SortedDictionary<string, Dictionary<string, string>> Languages { get; } = new(StringComparer.Ordinal);

    readonly Dictionary<string, string> sources = [];

    /// For texts that are made of others: the key that somebody writes.
    public string SourceOf(string key) => sources.GetValueOrDefault(key, key);

    public void Derive(string key, string source) => sources[key] = source;

    public Texts(string folder, List<ContentError> errors)
    {
        foreach (var language in Directory.GetDirectories(folder).Order(StringComparer.Ordinal))
        {
            var table = Languages[Path.GetFileName(language)] = [];
            foreach (var file in Directory.GetFiles(language, "*.json").Order(StringComparer.Ordinal))
            {
                var name = "Texts/" + Path.GetRelativePath(folder, file);
                try
                {
                    foreach (var (key, text) in Node.Read(File.ReadAllBytes(file)).Fields ?? [])
                        if (!text.IsText)
                            errors.Add(new(name, text.Line, $"{key} is no text"));
                        else if (!table.TryAdd(key, text.Text))
                            errors.Add(new(name, text.Line, $"{key} has two texts"));
                        else
                            places[(Path.GetFileName(language), key)] = (name, text.Line);
                }
                catch (JsonException error)
                {
                    errors.Add(new(name, (int)(error.LineNumber ?? 0) + 1, "not readable"));
                }
            }
        }
    }

    [GeneratedRegex(@"\{\d\}|\[\w+( \w+)?\]")]
    private static partial Regex Gap { get; }

    /// What is said in one language and not in another, or with other gaps. To be asked before anything is written out.
    public IEnumerable<ContentError> Differences() =>
        from place in places
        from other in Languages
        where other.Key != place.Key.Language
        let text = Languages[place.Key.Language][place.Key.Key]
        let fault = !other.Value.TryGetValue(place.Key.Key, out var translated) ? $"{place.Key.Key} is missing in {other.Key}"
        : !GapsOf(text).SetEquals(GapsOf(translated)) ? $"{place.Key.Key} has other gaps in {other.Key}"
        : null
        where fault != null
        select new ContentError(place.Value.File, place.Value.Line, fault);

    static HashSet<string> GapsOf(string text) => [.. Gap.Matches(text).Select(m => m.Value)];

    /// Texts of which there would be one for each hero are written once: "SHARD_*": "Shard of [HERO_*_FIRST]".
    public void WriteOutPatterns(IReadOnlyCollection<string> keys)
    {
        foreach (var table in Languages.Values)
        {
            var patterns = table.Where(t => t.Key.Contains('*')).Select(t => (Ends: t.Key.Split('*'), Text: t.Value)).ToList();
            foreach (var (ends, _) in patterns)
                table.Remove(string.Join('*', ends));
            foreach (var key in keys.Where(k => !table.ContainsKey(k)))
                if (patterns.Find(p => key.StartsWith(p.Ends[0]) && key.EndsWith(p.Ends[1])) is { Text: { } text } pattern)
                    table[key] = Reference.Replace(text, r =>
                    {
                        var other = r.Groups[1].Value.Replace("*", key[pattern.Ends[0].Length..^pattern.Ends[1].Length]);
                        return table.GetValueOrDefault(other, $"[{other}]");
                    });
        }
    }

    [GeneratedRegex(@"\[([A-Z_*]+)\]")]
    private static partial Regex Reference { get; }

    /// As the game reads them: an index of languages, and a table for each.
    public string Write()
    {
        var index = new JsonObject
        {
            ["Item1"] = Map(Languages.Keys.Select(l => (l, l))),
            ["Item2"] = Map(Languages.Select(l => (l.Key, l.Value.GetValueOrDefault("LANGUAGE_NAME", l.Key)))),
        };
        return new JsonObject
        {
            ["defaultLang"] = "en",
            ["langToIdsFile"] = index,
            ["files"] = new JsonObject(
                Languages.Select(l => KeyValuePair.Create("Localization_" + l.Key, (JsonNode?)Map(l.Value.Select(t => (t.Key, t.Value)))))
            ),
        }.ToJsonString(plain);

        static JsonObject Map(IEnumerable<(string, string)> pairs) =>
            new(pairs.Select(p => KeyValuePair.Create(p.Item1, (JsonNode?)JsonValue.Create(p.Item2))));
    }
}
