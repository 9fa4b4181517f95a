/*
 * Translates between the words of the content and the classes that they stand for. ContentLoader
 * splits each top-level key with Split and creates the class that Record gives; ContentValues uses
 * HasSeveral, Part and Record to choose the class of a nested object. Of and One lead back from a
 * class to its word, for messages and for the keys that ContentLoader.Pack writes. Family decides
 * which records share one set of names in ContentNames. The tables stay as they are once built,
 * while the two caches fill up during parallel loading and are therefore concurrent.
 */
using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using BattleLib;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// The names of the kinds of records in the content's text. Names of records are unique within a family: all items are one family, and so
/// are all units.
public static class Kinds
{
    /// <summary>
    /// A new kind needs a concrete class derived from DataAsset with a public constructor without
    /// parameters, because ContentLoader.Create makes it by reflection. Give each class one word
    /// only: Of returns the first match, and Pack writes its keys with it. A word may contain
    /// spaces, but one that extends another, as "hero event" extends "hero", takes over the keys
    /// that begin with it. A class derived from RegistryDataObject also needs a registry in
    /// NewRegistries that covers it.
    /// </summary>
    static readonly Dictionary<string, Type> records = new()
    {
        ["game"] = typeof(GameDataManager),
        ["start"] = typeof(StartData),
        ["timetable"] = typeof(TimetableData),

        ["empty item"] = typeof(EmptyItemData),
        ["currency"] = typeof(CurrencyItemData),
        ["max currency"] = typeof(MaxCurrencyItemData),
        ["shop item"] = typeof(ShopItemData),
        ["feature"] = typeof(FeatureUnlockItemData),
        ["shard"] = typeof(ShardItemData),
        ["hero item"] = typeof(UnitItemData),
        ["minigame item"] = typeof(MinigameItemData),
        ["mission chest"] = typeof(MissionChestItemData),
        ["event item"] = typeof(EventItemData),
        ["unlock"] = typeof(UnlockedItem),
        ["idle hours"] = typeof(IdleHoursItem),
        ["gear"] = typeof(GearData),
        ["mode item"] = typeof(ModeLootData),
        ["conversion costs"] = typeof(ConversionCosts),
        ["loot"] = typeof(NormalLootGroupData),
        ["loot group"] = typeof(MetaLootGroupData),

        ["hero"] = typeof(PlayableUnitData),
        ["enemy"] = typeof(MobUnitData),
        ["gear tier"] = typeof(GearTierData),
        ["gear set"] = typeof(GearSetData),
        ["summon"] = typeof(MobUnitConfig),
        ["hero config"] = typeof(PlayableUnitConfig),
        ["skill"] = typeof(SkillData),
        ["effect"] = typeof(SkillEffectData),
        ["ai"] = typeof(UnitAIData),

        ["battle"] = typeof(BattleData),
        ["battle rules"] = typeof(BattleConfigData),
        ["battle mode"] = typeof(BattleModeConfig),
        ["instant mode"] = typeof(InstantModeConfig),
        ["farming mode"] = typeof(FarmingModeConfig),
        ["mirror mode"] = typeof(MirrorModeConfig),
        ["game mode"] = typeof(GameModeConfigData),
        ["battle script"] = typeof(BattleScriptData),
        ["region"] = typeof(RegionData),
        ["region list"] = typeof(RegionListData),
        ["blessing"] = typeof(BlessingData),
        ["castle"] = typeof(CastleData),
        ["castle floor"] = typeof(CastleFloorData),

        ["dialog"] = typeof(DialogSequence),
        ["dialog character"] = typeof(DialogCharacter),
        ["dialog accessory"] = typeof(DialogAccessory),
        ["cinematic"] = typeof(CinematicData),
        ["story events"] = typeof(PostBattleEventListData),
        ["first steps"] = typeof(FtueStepListData),
        ["lessons"] = typeof(TutorialSequenceListData),

        ["hero event"] = typeof(HeroEventData),
        ["mining event"] = typeof(MiningEventData),
        ["regional event"] = typeof(RegionalEventData),
        ["seasonal event"] = typeof(SeasonalEventData),
        ["leaderboard"] = typeof(LeaderboardData),
        ["fake leaderboard"] = typeof(FakeLeaderboardData),
        ["ad"] = typeof(AdsEvent),
        ["hero boost ad"] = typeof(AdsHeroBoost),
        ["special boost ad"] = typeof(AdsSpecialBoost),
        ["refill ad"] = typeof(AdsRefill),

        ["offer"] = typeof(ShopData),
        ["shop section"] = typeof(ShopSectionData),
        ["shop tab"] = typeof(TabShopData),
        ["shop"] = typeof(MenuShopData),
        ["store"] = typeof(StoreData),
        ["refresh"] = typeof(RefreshItemConfig),
        ["purchase reward"] = typeof(IapRewardData),
        ["mission shortcut"] = typeof(AchievementShortcutData),
        ["offer shortcut"] = typeof(PurchaseShortcutData),
        ["shop shortcut"] = typeof(ShopShortcutData),
        ["event shop shortcut"] = typeof(EventShopShortcut),
        ["event shortcut"] = typeof(EventShortcutData),
        ["popups"] = typeof(PromoPopupList),
        ["offer popup"] = typeof(ShopPromoPopupData),
        ["hero popup"] = typeof(UnitPromoPopupData),

        ["missions"] = typeof(MissionListData),
        ["minigame"] = typeof(MinigameData),
        ["minigame order"] = typeof(MinigameOrder),
        ["calendar"] = typeof(DailyLoginData),
        ["picture"] = typeof(ProfilePictureData),
        ["guild icons"] = typeof(GuildIconLibrary),
        ["temple"] = typeof(LinkedLvlData),
    };

    /// Parts of records that have several classes: the values of "kind". For steps, the same word can mean a different class.
    static readonly (string Word, Type Type)[] parts =
    [
        ("items", typeof(VirtualCurrencyConfig)),
        ("money", typeof(RealCurrencyConfig)),
        ("ad", typeof(ShopAdsConfig)),
        ("scheduled", typeof(ShopDataScheduledParameters)),
        ("unlock", typeof(ShopDataUnlockParameters)),
        ("level", typeof(PopupCondition.LevelCondition)),
        ("event", typeof(PopupCondition.EventCondition)),
        ("seniority", typeof(PopupCondition.SeniorityCondition)),
        ("stage", typeof(PopupCondition.StageCondition)),
        ("battle result", typeof(PopupCondition.BattleResultCondition)),
        ("all of", typeof(PopupCondition.CombinedCondition)),
        ("schedule", typeof(PopupCondition.ScheduledCondition)),
        ("terms", typeof(FtuePopupStepData)),
        ("timeline", typeof(FtueTimelineStepData)),
        ("cinematic", typeof(FtueCinematicStepData)),
        ("dialog", typeof(FtueDialogStepData)),
        ("battle", typeof(FtueBattleStepData)),
        ("minigame", typeof(FtueMinigameStepData)),
        ("sparkle", typeof(FtueFxStepData)),
        ("press", typeof(FtueForceButtonStepData)),
        ("press for level", typeof(FtueForceLevelUpStepData)),
        ("press until level", typeof(FtueForceButtonCustomLevelUpStepData)),
        ("press offer", typeof(FtueForceShopItemStepData)),
        ("press hero", typeof(FtueForceUnitItemStepData)),
        ("timeline", typeof(TutorialTimelineStepData)),
        ("cinematic", typeof(TutorialCinematicStepData)),
        ("dialog", typeof(TutorialDialogStepData)),
        ("sparkle", typeof(TutorialFxStepData)),
        ("press", typeof(TutorialForceButtonStepData)),
        ("press offer", typeof(TutorialForceShopItemStepData)),
        ("press hero", typeof(TutorialForceUnitItemStepData)),
        ("popup", typeof(TutorialPopupStepData)),
        ("script", typeof(TutorialScriptStepData)),
        ("hero look", typeof(TutorialUnitDetailStepData)),
        ("wait", typeof(TutorialWaitStepData)),
    ];

    /// Enumerations whose values can be written where a number is expected: "ClassEnum.Attacker".
    static readonly Dictionary<string, Type> enumerations = new[]
    {
        typeof(ClassEnum),
        typeof(RaceEnum),
        typeof(ItemType),
        typeof(CurrencyEnum),
        typeof(Rarity),
        typeof(BattleModeEnum),
        typeof(BlessingRarity),
        typeof(SkillEffectType),
        typeof(SkillEffectCategory),
        typeof(SkillEffectUnitCountRule),
        typeof(SkillType),
        typeof(Stats),
        typeof(UnitActionTargetSide),
        typeof(CastleData.CastleMissionTag),
        typeof(TimeUnit.Type),
    }.ToDictionary(t => t == typeof(TimeUnit.Type) ? "TimeUnit" : t.Name);

    /// <summary>
    /// Upper and lower case matter. An unknown word gives null, but a kind that comes from Split is
    /// always in the table, so callers can rely on a class there.
    /// </summary>
    internal static Type? Record(string kind) => records.GetValueOrDefault(kind);

    /// <summary>
    /// The first entry with the word and a class that fits the asked type wins. "dialog" stands in
    /// the table twice: where a TutorialDialogStepData is asked, FtueDialogStepData does not fit
    /// and is passed over. Within the classes that fit one field a word must therefore be unique,
    /// or the later entry is never reached. If nothing fits, Find gives an empty pair, whose Type
    /// is null.
    /// </summary>
    internal static Type? Part(string kind, Type asked) => Array.Find(parts, p => p.Word == kind && asked.IsAssignableFrom(p.Type)).Type;

    /// <summary>
    /// The words that a message offers when a "kind" is wrong, limited to the classes that the
    /// field can hold.
    /// </summary>
    internal static IEnumerable<string> PartsOf(Type asked) => parts.Where(p => asked.IsAssignableFrom(p.Type)).Select(p => p.Word);

    /// <summary>
    /// The part before the dot in "ClassEnum.Attacker". It must match exactly, while
    /// ContentNames.TryNumber ignores case in the part after the dot. A nested enumeration goes by
    /// its own short name, such as "CastleMissionTag"; TimeUnit.Type is entered as "TimeUnit",
    /// since its own name would be just "Type".
    /// </summary>
    internal static Type? Enumeration(string name) => enumerations.GetValueOrDefault(name);

    /// The name of a class in messages: "hero", "press", or "loot group" for a LootGroupData.
    public static string Of(Type type) =>
        records.FirstOrDefault(p => p.Value == type).Key
        ?? Array.Find(parts, p => p.Type == type).Word
        ?? Regex.Replace(Regex.Replace(type.Name, "(?<=[a-z])(Data|Config)", ""), "(?<=[a-z])(?=[A-Z])", " ").ToLowerInvariant();

    /// The same with its article.
    public static string One(Type type) =>
        Of(type) is var word && "aeiou".Contains(word[0]) && !word.StartsWith("uni") ? $"an {word}" : $"a {word}";

    /// <summary>
    /// ContentLoader.Create compares the first word of an unknown key with these keys to suggest a
    /// spelling: "hro frostfair" is one letter away from "hero", which is within the limit for a
    /// word of three letters.
    /// </summary>
    public static IReadOnlyDictionary<string, Type> Records => records;

    /// Splits "hero event frostfair" into the kind "hero event" and the name "frostfair". The longest kind that fits is used.
    public static (string Kind, string Name)? Split(string key)
    {
        // Tries the spaces from right to left, so the first hit is the longest kind. "hero frost
        // fair" fails with "hero frost" and then gives "hero" and "frost fair", so names may
        // contain spaces. A hero cannot be called "event frostfair", though, because that key is
        // read as a "hero event". A space at the very start ends the search, as no kind would be
        // left before it.
        for (var end = key.LastIndexOf(' '); end > 0; end = key.LastIndexOf(' ', end - 1))
            if (records.ContainsKey(key[..end]))
                return (key[..end], key[(end + 1)..]);
        // Either the key has no space, and so no name, or no beginning of it is a kind.
        // ContentLoader.Create reports this as an error, and ContentNames takes it to mean that
        // the text names no record.
        return null;
    }

    /// <summary>
    /// Makes new registries at each call, because every ContentLoader fills its own and hands them
    /// to the catalogue. The loader keys them by RecordType, so two for the same type would make
    /// its construction fail. ContentLoader.RegistryOf climbs from a record's class through its
    /// base classes, so one registry can serve several kinds. Ids have to be unique within a
    /// registry, not across all of them. A record that no registry covers raises an exception,
    /// which ends the reading of its file.
    /// </summary>
    internal static RegistryBase[] NewRegistries() =>
        [
            new RegistryBattleConfigData(),
            new RegistryBattleData(),
            new RegistryBlessingData(),
            new RegistryCastleData(),
            new RegistryDailyLoginData(),
            new RegistryEventData(),
            new RegistryGameModeConfigData(),
            new RegistryIapRewardData(),
            new RegistryItemData(),
            new RegistryLeaderboardData(),
            new RegistryLootGroupData(),
            new RegistryMinigameData(),
            new RegistryMissionListData(),
            new RegistryMobUnitData(),
            new RegistryPlayableUnitData(),
            new RegistryProfilePictureData(),
            new RegistryRegionData(),
            new RegistryShopData(),
            new RegistryShopSectionData(),
            new RegistrySkillData(),
            new RegistrySkillEffectData(),
            new RegistryUnitAiData(),
            new RegistryGearSetData(),
            new RegistryGearTierData(),
            new RegistryAdsEvent(),
            new RegistryRefreshItemConfig(),
        ];

    /// <summary>
    /// Keeps the answers of HasSeveral, since each one means a search through both tables. The
    /// asked type itself does not count: a concrete class that is listed without any listed
    /// subclass gives false, and its objects need no "kind". Abstract classes and interfaces are
    /// always true and are not stored.
    /// </summary>
    static readonly ConcurrentDictionary<Type, bool> several = [];

    /// Whether a field of this type can hold several classes and therefore needs a "kind".
    internal static bool HasSeveral(Type type) =>
        type.IsAbstract
        || several.GetOrAdd(type, static t => records.Values.Concat(parts.Select(p => p.Type)).Any(k => k != t && t.IsAssignableFrom(k)));

    /// <summary>
    /// ContentNames asks for the family at each lookup by type, so the climb through the base
    /// classes is done once per class and kept.
    /// </summary>
    static readonly ConcurrentDictionary<Type, Type> families = [];

    /// The base class of a family.
    internal static Type Family(Type type) => families.GetOrAdd(type, static type =>
        {
            // Climbs to the highest class below DataAsset or RegistryDataObject. If A and B both
            // derive from C, and C from RegistryDataObject, the family of all three is C. A
            // generic parent such as DataSingleton<T> also ends the climb, so a singleton is its
            // own family. Take care when changing base classes: a new common parent for two kinds
            // merges their names, and a name used in both is then reported as taken.
            while (
                type.BaseType is { } parent && parent != typeof(DataAsset) && parent != typeof(RegistryDataObject) && !parent.IsGenericType
            )
                type = parent;
            return type;
        });
}
