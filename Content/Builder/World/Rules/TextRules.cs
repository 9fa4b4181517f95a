using System.Text.RegularExpressions;
using Tarnwick.Main.Core;
using Tarnwick.Main.Data;

namespace Tarnwick.Content.Builder.World;

static partial class TextRules
{
    /// Keys are written in capitals, with at least one underscore.
    [GeneratedRegex("^[A-Z][A-Z0-9]*(_[A-Z0-9]+)+$")]
    private static partial Regex Key { get; }

    public static IEnumerable<(DataAsset, string)> EveryTextIsThere(WorldBuilder world) =>
        from record in world.Records
        from key in KeysOf(record).Distinct()
        from language in world.Texts.Languages
        where !language.Value.ContainsKey(key)
        select (record, $"the text {key} is missing in {language.Key}");

    /// "[Damage]" stays where a skill has no such effect.
    public static IEnumerable<(DataAsset, string)> EveryHoleIsFilled(WorldBuilder world) =>
        from record in world.Records
        from key in KeysOf(record).Distinct()
        from language in world.Texts.Languages
        where language.Value.GetValueOrDefault(key)?.Contains('[') == true
        select (record, $"nothing fills the gap in {key} ({language.Key}): {language.Value[key]}");

    /// The name of an item's little picture looks like a key, too.
    public static IEnumerable<string> KeysOf(DataAsset record) =>
        Walk.Within<string>(record).Concat(Walk.Within<TextProvider.LocaInfo>(record).Select(l => l.key))
            .Where(key => Key.IsMatch(key) && key != (record as ItemData)?.txtSprite);
}
