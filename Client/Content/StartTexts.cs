using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// The texts that the game needs before its content is there.
public static class StartTexts
{
    public static LocaSettings Read() => Translations.BuiltInto(typeof(StartTexts).Assembly).ToLocaSettings();

    /// A text for the time before the game runs, in the language of the system.
    public static string Get(string key) => new TextProvider { defaultLoca = Read() }.Translate(key);
}
