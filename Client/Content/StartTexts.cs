using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// The texts that the game needs before its content is there.
public static class StartTexts
{
    public static LocaSettings Read() => Translations.BuiltInto(typeof(StartTexts).Assembly).ToLocaSettings();
}
