using Tarnwick.Records.Core;

namespace Tarnwick.Server;

/// What the server itself says: its pages, and the lines of the made-up readers.
static class ServerTexts
{
    static readonly Translations texts = Translations.BuiltInto(typeof(ServerTexts).Assembly);

    public static IEnumerable<string> Languages => texts.Keys;

    public static string Get(string key, string language) => texts[texts.Find(language) ?? Translations.English][key];

    public static bool Has(string key) => texts[Translations.English].ContainsKey(key);

    /// The first language that the reader's browser asks for and that there is.
    public static string LanguageOf(HttpRequest request) =>
        request.GetTypedHeaders().AcceptLanguage.Select(l => texts.Find(l.Value.ToString())).FirstOrDefault(l => l != null)
        ?? Translations.English;
}
