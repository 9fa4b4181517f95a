using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public enum BlessingRarity
{
    Rare,
    Epic,
    Legendary,
}

/// "0.5 castle-coin" gives 50 % more of that item.
[Short(nameof(multiplier), nameof(itemData))]
public sealed class BlessingBoost
{
    [Key("item")]
    public ItemData itemData = null!;
    public float multiplier;
}

/// A bonus for a team: a skill that is active from the start of each battle, and more of some rewards.
public sealed class BlessingData : RegistryDataObject
{
    public enum TargetType
    {
        All,
        Self,
        Ennemies,
        SpecificRace,
        SpecificClass,
        SpecificUnit,
    }

    public BlessingRarity rarity;

    [Key("skill")]
    public SkillData? skillData;
    public TargetType targetType;
    public ClassEnum targetClass = ClassEnum.Attacker;
    public RaceEnum targetRace = RaceEnum.Monster;

    /// The `unitNameReference` of the unit.
    public string targetUnit = "";

    /// In percent of the base power.
    public float powerValue;
    public int blessingId;
    public bool isStackable = true;
    public bool cantTargetOwnedUnit;
    public bool cantTargetMercenary;
    public string scoreLoca = "";
    public string customName = "";
    public string customDescription = "";
    public AssetReference? customIcon;
    public List<BlessingBoost> lootBoosts = [];

    public int GetIntValue() =>
        targetType switch
        {
            TargetType.SpecificRace => (int)targetRace,
            TargetType.SpecificClass => (int)targetClass,
            _ => -1,
        };

    /// The key of its name. A description of its own is given as text.
    public string GetNameLoca() => customName != "" ? customName : skillData?.nameLoca ?? "";

    public string GetCustomDescriptionLoca() => TextProvider.GetText(customDescription);

    public AssetReference? GetIcon() => Assets.IsKnown(customIcon) ? customIcon : skillData?.iconRef;

    public int GetPower(int basePower) => (int)(powerValue / 100 * basePower);

    public bool IsBoostedByBlessing(UnitData unit) =>
        targetType switch
        {
            TargetType.All or TargetType.Self => true,
            TargetType.SpecificRace => BoostData.UnitHasValideRace(unit, targetRace),
            TargetType.SpecificClass => BoostData.UnitHasValideClass(unit, targetClass),
            TargetType.SpecificUnit => unit.unitNameReference == targetUnit,
            _ => false,
        };

    /// Adds the blessing's bonuses to the lines of a team screen. Coins and points only count in their own event or castle.
    public void GetBoostOfBlessing(Dictionary<string, BoostData> boostDatas, EventData? eventData)
    {
        foreach (var boost in lootBoosts)
        {
            var earnedHere =
                eventData == null
                    ? ReferenceEquals(boost.itemData, GameDataManager.Current?.castleItem)
                    : eventData is RulesEventData rules && rules.IsItemRelative(boost.itemData);
            if (boost.itemData.itemType == ItemType.EVENT && !earnedHere)
                continue;
            EventScore.AddInDictionnary(boostDatas, boost.itemData, boost.multiplier);
        }
        foreach (var effect in skillData?.skillEffectDatas ?? [])
            if (SkillEffectData.boostLoca.TryGetValue(effect.skillEffectData.type, out var key))
                EventScore.AddInDictionnary(boostDatas, key, effect.skillEffectData.dynamicValue);
    }

    /// Raises the rewards that the blessings multiply. Each blessing counts once, if it fits at least one unit of the team.
    public static IEnumerable<Loot> Enrich(
        IEnumerable<Loot> loots,
        IReadOnlyCollection<BlessingData> blessings,
        IReadOnlyCollection<UnitData> team
    )
    {
        foreach (var loot in loots)
        {
            var more =
                loot.dropCalculationType == LootDropEnum.SIMPLE
                    ? blessings
                        .Where(b => team.Any(b.IsBoostedByBlessing))
                        .SelectMany(b => b.lootBoosts)
                        .Where(b => ReferenceEquals(b.itemData, loot.simpleLootDataV2!.itemData))
                        .Sum(b => b.multiplier)
                    : 0;
            yield return more > 0 ? new(loot, more) : loot;
        }
    }

    /// The sum of the multipliers for an item.
    public float GetShareOf(ItemData? item) => lootBoosts.Where(b => ReferenceEquals(b.itemData, item)).Sum(b => b.multiplier);

    public (float, string)? GetBoostBlessingStr(ItemData? scoreItem) =>
        GetShareOf(scoreItem) is > 0 and var share ? (share, TextProvider.GetText(scoreLoca)) : null;
}

[Short(nameof(rateOnBattle))]
public sealed class BlessingRateOnBattleData
{
    public int[] rateOnBattle = [];
}
