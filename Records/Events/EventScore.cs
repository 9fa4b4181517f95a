/*
 * Picks the boosts that fit a hero through one filter and sums their multipliers in two ways. One
 * adds them to the caller's text lines, the other returns new totals per item for computing
 * rewards. Both therefore agree on which heroes are boosted.
 */
using System.Runtime.InteropServices;

namespace Tarnwick.Records;

/// A multiplier on an item for some heroes.
public sealed class EventBoostScore
{
    /// <summary>
    /// Selects which one of the next three fields is compared with the hero; the others are
    /// ignored.
    /// </summary>
    [Key("by")]
    public UnitSelecterEnum modificatorType;

    [Key("class")]
    public ClassEnum classType;

    [Key("race")]
    public RaceEnum raceType;

    [Key("unit")]
    public string unitNameReference = "";
    /// <summary>
    /// A share on top of 1: 0.2 turns 100 items into 120.
    /// </summary>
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

    public void GetEventBoost(UnitData unitData, Dictionary<string, BoostData> boostDatas)
    {
        foreach (var boost in Of(unitData))
            AddInDictionnary(boostDatas, boost.itemData, boost.multiplier);
    }

    /// Several boosts of one item add up.
    public Dictionary<ItemData, float> GetEventBoostPerItem(UnitData unitData)
    {
        var boosts = new Dictionary<ItemData, float>();
        foreach (var boost in Of(unitData))
            boosts[boost.itemData] = boosts.GetValueOrDefault(boost.itemData) + boost.multiplier;
        return boosts;
    }

    public static void AddInDictionnary(Dictionary<string, BoostData> boostDatas, ItemData itemData, float multiplier) =>
        AddInDictionnary(boostDatas, "EFFECT_BONUS_" + itemData.nameLoca, multiplier);

    public static void AddInDictionnary(Dictionary<string, BoostData> boostDatas, string key, float multiplier)
    {
        // The reference points into the dictionary, so no key may be added or removed before the
        // last write. A new key starts as null.
        ref var line = ref CollectionsMarshal.GetValueRefOrAddDefault(boostDatas, key, out _);
        line ??= new() { valueType = BoostData.ValueType.ADD, percent = true };
        line.value += multiplier;
    }
}
