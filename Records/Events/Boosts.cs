using System.Runtime.InteropServices;

namespace Tarnwick.Records;

/// How a boost chooses its heroes.
public enum UnitSelecterEnum
{
    CLASS,
    RACE,
    UNIT,
}

/// Something that favours some heroes: an event or a castle.
public interface IBoostConfig
{
    bool IsUnitBoosted(UnitData unit);

    /// Adds the hero's bonuses to the lines that the team screen shows, by their text keys.
    void GetStartingBoost(UnitData unitData, Dictionary<string, BoostData> boostDatas);
}

/// One line of bonus.
public sealed class BoostData
{
    public enum ValueType
    {
        MUTLIPLIER,
        ADD,
    }

    public ValueType valueType;

    /// A share of 1, shown as percent.
    public bool percent;
    public float value;

    public static bool UnitHasValideRace(UnitData unit, RaceEnum race) => (unit.raceMask & race) != 0;

    public static bool UnitHasValideClass(UnitData unit, ClassEnum unitClass) => (unit.classMask & unitClass) != 0;

    public static bool UnitValidate(EventBoostScore boost, UnitData unit) =>
        boost.modificatorType switch
        {
            UnitSelecterEnum.CLASS => UnitHasValideClass(unit, boost.classType),
            UnitSelecterEnum.RACE => UnitHasValideRace(unit, boost.raceType),
            UnitSelecterEnum.UNIT => boost.unitNameReference == unit.unitNameReference,
            _ => false,
        };
}

/// More of an item for some heroes.
public sealed class EventBoostScore
{
    [Key("by")]
    public UnitSelecterEnum modificatorType;

    [Key("class")]
    public ClassEnum classType;

    [Key("race")]
    public RaceEnum raceType;

    [Key("unit")]
    public string unitNameReference = "";
    public float multiplier;

    [Key("item")]
    public ItemData itemData = null!;
}

[Short(nameof(eventBoost))]
public sealed class EventScore
{
    public List<EventBoostScore> eventBoost = [];

    IEnumerable<EventBoostScore> Of(UnitData unit) => eventBoost.Where(b => BoostData.UnitValidate(b, unit));

    public bool IsUnitBoosted(UnitData unit) => Of(unit).Any();

    /// Several boosts of one item are shown as their sum …
    public void GetEventBoost(UnitData unitData, Dictionary<string, BoostData> boostDatas)
    {
        foreach (var boost in Of(unitData))
            AddInDictionnary(boostDatas, boost.itemData, boost.multiplier);
    }

    /// … and count as their product.
    public Dictionary<ItemData, float> GetEventBoostPerItem(UnitData unitData)
    {
        var boosts = new Dictionary<ItemData, float>();
        foreach (var boost in Of(unitData))
            if (!boosts.TryAdd(boost.itemData, boost.multiplier))
                boosts[boost.itemData] *= boost.multiplier;
        return boosts;
    }

    public static void AddInDictionnary(Dictionary<string, BoostData> boostDatas, ItemData itemData, float multiplier) =>
        AddInDictionnary(boostDatas, "EFFECT_BONUS_" + itemData.nameLoca, multiplier);

    public static void AddInDictionnary(Dictionary<string, BoostData> boostDatas, string key, float multiplier)
    {
        ref var line = ref CollectionsMarshal.GetValueRefOrAddDefault(boostDatas, key, out _);
        line ??= new() { valueType = BoostData.ValueType.ADD, percent = true };
        line.value += multiplier;
    }
}
