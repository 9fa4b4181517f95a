namespace Tarnwick.Records;

/// The price of each level of a hero; the first entry is for level 1.
public sealed class UnitLevelingCostData() : JsonGameData(JsonGameDataType.UNIT_LEVELING_COST, 1)
{
    [Short(nameof(costs))]
    public sealed class UnitLevelingCost
    {
        public int id;
        public BaseCost[] costs = [];
    }

    public UnitLevelingCost[] list = [];

    public UnitLevelingCost? GetUnitLevelingCostsForLevel(int level) => level <= 0 ? null : list.ElementAtOrDefault(level - 1);
}
