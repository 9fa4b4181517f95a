using System.Text.Json;
using System.Text.RegularExpressions;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// The texts of the game: a folder for each language, with a file for each subject.
public sealed partial class Texts
{
    readonly Dictionary<(string Language, string Key), (string File, int Line)> places = [];

    /// By language and key.
    public Translations Languages { get; } = [];

    /// For each language the keys that only English has.
    public Dictionary<string, List<string>> Missing { get; }

    public const string French = "fr";

    [GeneratedRegex(@"([\w}\]»] ?)[;:!?»]|« ")]
    private static partial Regex LooseMark { get; }

    /// Other languages may have gaps, French may not. Its marks may not be separated from their words at the end of a line.
    public List<ContentError> FrenchFaults { get; }

    readonly Dictionary<string, string> sources = [];

    /// The written key of a text that was created from others.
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
                    errors.Add(ContentError.Unreadable(name, error));
                }
            }
        }
        errors.AddRange(Faults());
        Missing = Languages.ToDictionary(l => l.Key, l => English.Keys.Except(l.Value.Keys).ToList());
        FrenchFaults = [.. FindFrenchFaults()];
        Languages.FillGaps();
    }

    public Dictionary<string, string> English => Languages[Translations.English];

    [GeneratedRegex(@"\{\d\}|\[\w+( \w+)?\]")]
    private static partial Regex Gap { get; }

    /// Translations that have no English text, or other gaps.
    IEnumerable<ContentError> Faults() =>
        from place in places
        let key = place.Key.Key
        let fault = !English.TryGetValue(key, out var text) ? $"{key} is no text of the English folder"
        : OtherGaps(Languages[place.Key.Language][key], text) is { } gaps ? $"{key} has other gaps than in English: {gaps}"
        : null
        where fault != null
        select new ContentError(place.Value.File, place.Value.Line, fault);

    IEnumerable<ContentError> FindFrenchFaults() =>
        from place in places
        let key = place.Key.Key
        let fault = place.Key.Language == Translations.English && Missing.GetValueOrDefault(French)?.Contains(key) == true
            ? "has no French text"
        : place.Key.Language == French && LooseMark.Match(Languages[French][key]) is { Success: true } mark
            ? $"needs a no-break space (U+00A0) in \"{mark.Value}\""
        : null
        where fault != null
        select new ContentError(place.Value.File, place.Value.Line, $"{key} {fault}");

    /// "[Damge] instead of [Damage]", or null if both have the same.
    static string? OtherGaps(string text, string english)
    {
        var (own, wanted) = (GapsOf(text), GapsOf(english));
        return own.SetEquals(wanted) ? null : $"{Only(own, wanted)} instead of {Only(wanted, own)}";

        static string Only(HashSet<string> some, HashSet<string> others) =>
            string.Join(" ", some.Except(others)) is { Length: > 0 } gaps ? gaps : "nothing";
    }

    static HashSet<string> GapsOf(string text) => [.. Gap.Matches(text).Select(m => m.Value)];

    /// Texts that exist for each hero are written once: "SHARD_*": "Shard of [HERO_*_FIRST]".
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

    /// The format of the game: an index of languages, and a table for each.
    public string Write()
    {
        var texts = Languages.ToLocaSettings();
        var tables = string.Join(", ", texts.files.Select(f => $"\"{f.Key}\": {f.Value}"));
        return $$"""{ "defaultLang": "{{texts.defaultLang}}", "langToIdsFile": {{texts.langToIdsFile}}, "files": { {{tables}} } }""";
    }
}
