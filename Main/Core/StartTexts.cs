using System.Text.Json;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Core;

/// The texts that the game needs before its content is there: those of the start screen, of its messages, and of the settings, which can be opened from it.
/// They are built into the program.
public static class StartTexts
{
    public static LocaSettings Read()
    {
        var settings = new LocaSettings { langToIdsFile = """{"Item1":{"en":"en","fr":"fr"},"Item2":{"en":"English","fr":"Français"}}""" };
        using var stream = typeof(StartTexts).Assembly.GetManifestResourceStream("StartTexts.json")!;
        foreach (
            var language in JsonDocument
                .Parse(stream, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true })
                .RootElement.EnumerateObject()
        )
            settings.files["Localization_" + language.Name] = language.Value.GetRawText();
        return settings;
    }
}
