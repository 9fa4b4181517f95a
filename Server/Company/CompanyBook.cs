using System.Text.Json;
using Tarnwick.Engine;

namespace Tarnwick.Server.Company;

/// A text in the languages of the game.
/// <param name="Number">its place among all lines of the chat</param>
public sealed record Words(string Key, int Number = 0)
{
    public string In(string language) => ServerTexts.Get(Key, language);
}

/// A letter that comes by itself: the name of its texts, and its gifts.
public sealed class HouseLetter
{
    public string text = "";
    public List<string> loots = [];
}

/// How far a reader is after so many evenings.
public sealed class Growth
{
    public double evenings;
    public double level;
    public double heroes;
    public double heroLevel;
    public double star;
    public double battles;
}

/// The content of `Content/Company/company.json`. Its texts are in `Content/World/Texts/*/readers.json`.
public sealed class CompanyBook
{
    public static readonly string[] Voices = ["cheerful", "shy", "grumpy", "poetic", "busy"];

    /// What readers have a word for. The order decides on which day which line is said.
    static readonly string[] occasions =
    [
        "join",
        "promote",
        "leave",
        "found",
        "hello",
        "ask",
        "asked",
        "evening",
        "morning",
        "fair-begins",
        "fair-ends",
        "castle-opens",
        "win",
        "loss",
        "back",
        "answer",
    ];

    static readonly Lazy<CompanyBook> book = new(() => new());

    public static CompanyBook Current => book.Value;

    /// Names by voice. Their order determines the readers' ids.
    public Dictionary<string, List<string>> Readers { get; } = [];
    public List<GuildText> Guilds { get; } = [];
    public Dictionary<string, HouseLetter> Letters { get; } = [];
    public List<Growth> Growth { get; } = [];

    /// By occasion and voice.
    readonly Dictionary<(string Occasion, string Voice), List<Words>> lines = [];

    CompanyBook()
    {
        using var file = typeof(CompanyBook).Assembly.GetManifestResourceStream("company.json")!;
        using var json = JsonDocument.Parse(file, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        foreach (var entry in json.RootElement.EnumerateObject())
        {
            var (kind, name) = entry.Name.Split(' ', 2) is [var first, var rest] ? (first, rest) : (entry.Name, "");
            if (kind == "readers")
                Readers[name] = Read<List<string>>(entry.Value);
            else if (kind == "guild")
            {
                var guild = Read<GuildText>(entry.Value);
                guild.Key = "COMPANY_" + InCapitals(name);
                Guilds.Add(guild);
            }
            else if (kind == "letter")
                Letters[name] = Read<HouseLetter>(entry.Value);
            else if (kind == "growth")
                Growth = Read<List<Growth>>(entry.Value);
        }
        ReadLines();
    }

    void ReadLines()
    {
        var count = 0;
        foreach (var occasion in occasions)
        foreach (var voice in Voices)
        {
            var key = $"TALK_{InCapitals(occasion)}_{InCapitals(voice)}_";
            var own = lines[(occasion, voice)] = [];
            while (ServerTexts.Has(key + (own.Count + 1)))
                own.Add(new(key + (own.Count + 1), count++));
        }
    }

    static string InCapitals(string name) => name.ToUpperInvariant().Replace('-', '_');

    static T Read<T>(JsonElement json) => (T)Json.Read(typeof(T), json)!;

    /// Lines for a voice and an occasion such as "join", "evening" or "fair-begins".
    public IReadOnlyList<Words> Lines(string occasion, string voice) => lines.GetValueOrDefault((occasion, voice)) ?? [];
}

public sealed class GuildText
{
    public sealed class Emblem
    {
        public string background = "";
        public string front = "";
        public string color = "";
    }

    /// The beginning of the keys of its texts.
    public string Key { get; set; } = "";
    public Words Name => new(Key);
    public Words Introduction => new(Key + "_INTRODUCTION");
    public Words Notice => new(Key + "_NOTICE");

    public Emblem emblem = new();
    public string voice = "";
    public string verification = "AUTO";
    public int members;
    public int minLvl;
}
