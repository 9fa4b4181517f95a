using System.Text.Json;
using Tarnwick.Engine;

namespace Tarnwick.Server.Company;

/// A text in the languages of the game.
public sealed class Words
{
    public string en = "";
    public string fr = "";

    /// Its place among all lines of the chat.
    [NotOnWire]
    public int number;

    public string In(string language) => language.StartsWith("fr", StringComparison.OrdinalIgnoreCase) ? fr : en;
}

/// A letter of the house: the name of its texts, and what comes with it.
public sealed class HouseLetter
{
    public string text = "";
    public List<string> loots = [];
}

/// What somebody has after so many evenings.
public sealed class Growth
{
    public double evenings;
    public double level;
    public double heroes;
    public double heroLevel;
    public double star;
    public double battles;
}

/// What is written about the company in `Content/Company/company.json`.
public sealed class CompanyBook
{
    public static readonly string[] Voices = ["cheerful", "shy", "grumpy", "poetic", "busy"];

    static readonly Lazy<CompanyBook> book = new(() => new());

    public static CompanyBook Current => book.Value;

    /// By voice, in the order in which they came.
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
                Guilds.Add(Read<GuildText>(entry.Value));
            else if (kind == "letter")
                Letters[name] = Read<HouseLetter>(entry.Value);
            else if (kind == "growth")
                Growth = Read<List<Growth>>(entry.Value);
            else if (kind == "chat")
                foreach (var voice in entry.Value.EnumerateObject())
                    lines[(name, voice.Name)] = Read<List<Words>>(voice.Value);
            foreach (var (number, line) in lines.Values.SelectMany(l => l).Index())
                line.number = number;
        }
    }

    static T Read<T>(JsonElement json) => (T)Json.Read(typeof(T), json)!;

    /// What a reader of this voice may say on an occasion: "join", "evening", "fair-begins" …
    public IReadOnlyList<Words> Lines(string occasion, string voice) => lines.GetValueOrDefault((occasion, voice)) ?? [];
}

/// A guild of the company as it is written.
public sealed class GuildText
{
    public sealed class Emblem
    {
        public string background = "";
        public string front = "";
        public string color = "";
    }

    public Words name = new();
    public Words introduction = new();
    public Words notice = new();
    public Emblem emblem = new();
    public string voice = "";
    public string verification = "AUTO";
    public int members;
    public int minLvl;
}
