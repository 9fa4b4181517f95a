using System.Reflection;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Tarnwick.Records.Core;

/// Texts by language and key. A language is a folder in `Content/World/Texts`; a text that it lacks is shown in English.
public sealed class Translations() : SortedDictionary<string, Dictionary<string, string>>(StringComparer.OrdinalIgnoreCase)
{
    public const string English = "en";

    static readonly JsonSerializerOptions reading = new() { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };
    static readonly JsonSerializerOptions writing = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// Reads the texts that are built into a program as "Texts/en/start", "Texts/fr/start" …
    public static Translations BuiltInto(Assembly program)
    {
        var languages = new Translations();
        foreach (var name in program.GetManifestResourceNames())
        {
            // The separator before the last part is that of the machine on which the program was built.
            if (name.Split('/', '\\') is not ["Texts", var language, _])
                continue;
            if (!languages.TryGetValue(language, out var table))
                languages[language] = table = [];
            using var file = program.GetManifestResourceStream(name)!;
            foreach (var (key, text) in JsonSerializer.Deserialize<Dictionary<string, string>>(file, reading)!)
                table[key] = text;
        }
        languages.FillGaps();
        return languages;
    }

    /// Gives each language the English texts that it lacks.
    public void FillGaps()
    {
        foreach (var (language, table) in this)
        {
            table.TryAdd("LANGUAGE_NAME", language);
            // A culture of that name knows how the language writes numbers and dates.
            table.TryAdd("NUMBER_FORMAT", language);
            foreach (var (key, text) in this[English])
                table.TryAdd(key, text);
        }
    }

    /// The available language that fits a device's language: "fr" for "fr-CA".
    public string? Find(string language) =>
        ContainsKey(language) ? language
        : language.Split('-')[0] is var general && ContainsKey(general) ? general
        : null;

    public LocaSettings ToLocaSettings()
    {
        var names = this.ToDictionary(l => l.Key, l => l.Value["LANGUAGE_NAME"]);
        return new()
        {
            defaultLang = English,
            langToIdsFile = Write(new { Item1 = Keys.ToDictionary(id => id), Item2 = names }),
            files = this.ToDictionary(l => "Localization_" + l.Key, l => Write(l.Value)),
        };

        static string Write(object content) => JsonSerializer.Serialize(content, writing);
    }
}
