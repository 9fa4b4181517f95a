using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tarnwick.Main.Data;

namespace Tarnwick.Content.Builder.World;

/// The texts of the game: a folder for each language, in it one file a subject.
sealed class Texts
{
    static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// By language and key.
    public SortedDictionary<string, Dictionary<string, string>> Languages { get; } = new(StringComparer.Ordinal);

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
                        if (!text.IsText) errors.Add(new(name, text.Line, $"{key} is no text"));
                        else if (!table.TryAdd(key, text.Text)) errors.Add(new(name, text.Line, $"{key} has two texts"));
                }
                catch (JsonException error)
                {
                    errors.Add(new(name, (int)(error.LineNumber ?? 0) + 1, "not readable"));
                }
            }
        }
    }

    /// As the game reads them: an index of languages, and a table for each.
    public string Write()
    {
        var index = new JsonObject
        {
            ["Item1"] = Map(Languages.SelectMany(l => Spellings(l.Key).Select(s => (s, l.Key)))),
            ["Item2"] = Map(Languages.Select(l => (l.Key, l.Value.GetValueOrDefault("LANGUAGE_NAME", l.Key)))),
        };
        return new JsonObject
        {
            ["defaultLang"] = "en",
            ["langToIdsFile"] = index,
            ["files"] = new JsonObject(Languages.Select(l =>
                KeyValuePair.Create("Localization_" + l.Key, (JsonNode?)Map(l.Value.Select(t => (t.Key, t.Value)))))),
        }.ToJsonString(plain);

        static JsonObject Map(IEnumerable<(string, string)> pairs) =>
            new(pairs.Select(p => KeyValuePair.Create(p.Item1, (JsonNode?)JsonValue.Create(p.Item2))));
    }

    /// How systems name a language.
    static string[] Spellings(string language) => language switch
    {
        "en" => ["en", "en-US", "en-GB"],
        "fr" => ["fr", "fr-FR"],
        _ => [language],
    };
}
