/*
 * Finds the price of a hero's next level and star in the current game data and compares the
 * level's price with what the player has. Tables are asked for the level or star to be reached, so
 * level 9 looks up 10. CanIncreaseLevelWithCurrentResources needs both room below the star's level
 * cap and enough of each item.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// The requirements for a hero's next level and next star.
public sealed partial class PlayableUnitConfig
{
    public BaseCost[]? GetLevelingCosts() =>
        GameDataManager
            .Current?.GetJsonGameData<UnitLevelingCostData>(JsonGameDataType.UNIT_LEVELING_COST)
            ?.GetUnitLevelingCostsForLevel(level + 1)
            ?.costs;

    /// −1 after the last level; 0 if the level does not cost this currency.
    public long GetLevelingCost(CurrencyEnum currency)
    {
        if (GetLevelingCosts() is not { } costs)
            return -1;
        foreach (var cost in costs)
        {
            if (cost.costType != (int)ItemType.CURRENCY)
                continue;
            if (Item(cost) is CurrencyItemData item && item.currencyType == currency)
                return cost.quantity;
        }
        return 0;
    }

    /// <summary>
    /// Null for an unknown item, after logging it; HasEnoughResources then counts that cost as not
    /// payable.
    /// </summary>
    static ItemData? Item(BaseCost cost)
    {
        var item = GameDataManager.Current?.GetItemDataList().GetValueOrDefault(cost.costId);
        if (item == null)
            Log.Error($"Leveling cost item missing {cost.costId}");
        return item;
    }

    /// <summary>
    /// −1 if the table or the entry for the next star is missing.
    /// </summary>
    public int GetStarLevelingCost() =>
        GameDataManager
            .Current?.GetJsonGameData<UnitUpgradingCostData>(JsonGameDataType.UNIT_UPGRADING_COST)
            ?.GetUnitUpgradingCost(star + 1)
            ?.quantity
        ?? -1;

    public bool IsNotMaxLevel() => level < UnitStatsHelpers.GetUnitMaxAllowedLevel(star);

    /// <summary>
    /// No cost entry means false, but an entry with an empty list of costs means true.
    /// </summary>
    public bool HasEnoughResources() =>
        GetLevelingCosts() is { } costs && Array.TrueForAll(costs, c => Item(c) is { } item && item.GetQuantity() >= c.quantity);

    public bool CanIncreaseLevelWithCurrentResources() => IsNotMaxLevel() && HasEnoughResources();
}
