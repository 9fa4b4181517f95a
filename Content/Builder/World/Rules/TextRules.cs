using System.Text.RegularExpressions;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

static partial class TextRules
{
    /// Keys are written in capitals, with at least one underscore.
    [GeneratedRegex("^[A-Z][A-Z0-9]*(_[A-Z0-9]+)+$")]
    private static partial Regex Key { get; }

    /// Each missing text is reported once, with the key that has to be added.
    public static IEnumerable<(DataAsset, string)> EveryTextIsThere(WorldBuilder world) =>
        (
            from record in world.Records
            from key in KeysOf(record)
            where !world.Texts.English.ContainsKey(key)
            select (record, $"the text {world.Texts.SourceOf(key)} is missing")
        ).DistinctBy(fault => fault.Item2);

    /// A gap such as "[Damage]" remains if the skill has no such effect.
    public static IEnumerable<(DataAsset, string)> EveryGapIsFilled(WorldBuilder world) =>
        from record in world.Records
        from key in KeysOf(record).Distinct()
        from language in world.Texts.Languages
        let text = language.Value.GetValueOrDefault(key) ?? ""
        where text.Contains('[')
        let gap = Gap.Match(text).Value
        where !IsReported(world, gap.Trim('[', ']'))
        select (record, $"nothing fills {gap} in its text ({language.Key})");

    /// "[Damage]" or "[Poison chance]"; the bracket at the end may be missing.
    [GeneratedRegex(@"\[\w*(?: ?\w*\])?")]
    private static partial Regex Gap { get; }

    /// A gap that is the key of a missing text, such as a hero's name.
    static bool IsReported(WorldBuilder world, string gap) => !world.Texts.English.ContainsKey(gap) && world.NeededTexts.Contains(gap);

    /// The texts that a record needs: those that it names, and those whose keys the game composes.
    public static IEnumerable<string> KeysOf(DataAsset record) =>
        Walk.Within<string>(record)
            .Concat(Walk.Within<TextProvider.LocaInfo>(record).Select(l => l.key))
            .Where(text => Key.IsMatch(text) && !IsNoKey(record, text))
            .Concat(BuiltKeysOf(record))
            .Distinct();

    /// The names of small pictures and parts of keys look like keys, too.
    static bool IsNoKey(DataAsset record, string text) =>
        record switch
        {
            ItemData item => text == item.txtSprite,
            RulesEventData rules => text == rules.eventKey,
            _ => false,
        };

    static IEnumerable<string> BuiltKeysOf(DataAsset record)
    {
        if (record is EventData @event)
        {
            yield return @event.EventName;
            yield return @event.TitleKey;
            foreach (var boost in @event.eventSharedData.eventScore.eventBoost)
                yield return "EFFECT_BONUS_" + boost.itemData.nameLoca;
        }
        if (record is RulesEventData rules)
            foreach (var key in (string[])[rules.RulesTitleKey, rules.RulesSubtitleKey, rules.RulesKey])
                yield return key;
        if (record is BlessingData blessing)
            foreach (var boost in blessing.lootBoosts)
                yield return "EFFECT_BONUS_" + boost.itemData.nameLoca;
        if (record is CastleFloorData floor)
            foreach (var type in floor.mapString.Select(CastleRooms.Find).OfType<CastleCellType>().Distinct())
                if (type.Room is { IsClosed: false, Battle: null })
                    foreach (var end in (string[])["TITLE", "TEXT"])
                        yield return $"CASTLE_CELL_{type}_{end}";
        if (record is SkillData skill)
            foreach (var effect in skill.skillEffectDatas.Where(e => e.skillEffectData.duration > 1 && e.simplifiedDescription != ""))
                yield return effect.simplifiedDescription + "_PLURAL";
        // The server refuses a price with it.
        if (record is ItemData { nameLoca: { Length: > 0 } name } and not CurrencyItemData)
            yield return "ERROR_NOT_ENOUGH_" + name;
    }
}
