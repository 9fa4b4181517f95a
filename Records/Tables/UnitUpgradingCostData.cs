namespace Tarnwick.Records;

/// The number of shards for each star of a hero.
public sealed class UnitUpgradingCostData() : JsonGameData(JsonGameDataType.UNIT_UPGRADING_COST, 0)
{
    [Short(nameof(quantity))]
    public sealed class UnitUpgradingCost
    {
        public int id;
        public int quantity;
    }

    public UnitUpgradingCost[] list = [];

    public UnitUpgradingCost? GetUnitUpgradingCost(int level) => level <= 0 ? null : list.ElementAtOrDefault(level - 1);
}
