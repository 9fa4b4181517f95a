using System.Text.Json;

namespace Tarnwick.Records.Core;

/// The texts of one source: an index of languages, and a table for each language.
public sealed class LocaSettings
{
    sealed record Index(Dictionary<string, string?>? Item1, Dictionary<string, string?>? Item2);

    public string defaultLang = "en";

    /// Maps language keys to ids, and ids to names.
    public string langToIdsFile = "";

    /// The tables as JSON, named "Localization_" + id.
    public Dictionary<string, string> files = [];

    Dictionary<string, string>? langToId;
    Dictionary<string, string>? idToName;
    (string Id, Dictionary<string, string>? Texts) ahead = ("", null);

    public void LoadIds()
    {
        var index = JsonSerializer.Deserialize<Index>(langToIdsFile);
        langToId = WithoutNulls(index?.Item1);
        idToName = WithoutNulls(index?.Item2);
    }

    static Dictionary<string, string> WithoutNulls(Dictionary<string, string?>? map) =>
        map?.Where(p => p.Value != null).ToDictionary(p => p.Key, p => p.Value!) ?? [];

    /// A regional language such as fr-CA falls back to its base language.
    public string GetId(string key)
    {
        if (langToId == null)
            LoadIds();
        return langToId!.TryGetValue(key, out var id) || langToId.TryGetValue(key.Split('-')[0], out id)
            ? id
            : langToId.GetValueOrDefault(defaultLang, defaultLang);
    }

    public string GetName(string id) => GetAvailableLanguages().GetValueOrDefault(id, id);

    public Dictionary<string, string> GetAvailableLanguages()
    {
        if (idToName == null)
            LoadIds();
        return idToName!;
    }

    public string? GetIdsText(string id) => files.GetValueOrDefault("Localization_" + id);

    /// The table of a language, or null if it is the one loaded before. The key is replaced by the language's id.
    public Dictionary<string, string>? GetLoca(ref string key, string? previous)
    {
        key = GetId(key);
        if (!string.IsNullOrEmpty(previous) && key == GetId(previous))
            return null;
        return GetIdsTable(key);
    }

    /// Reads the texts of a language that will soon be needed. It takes some milliseconds.
    public void ReadAhead(string key)
    {
        if (!HasTexts)
            return;
        var id = GetId(key);
        ahead = (id, GetIdsTable(id));
    }

    public Dictionary<string, string>? GetIdsTable(string id) =>
        ahead.Id == id && ahead.Texts != null ? ahead.Texts
        : GetIdsText(id) is { } text ? WithoutNulls(JsonSerializer.Deserialize<Dictionary<string, string?>>(text))
        : null;

    public bool HasTexts => langToIdsFile.Length > 0;
}
