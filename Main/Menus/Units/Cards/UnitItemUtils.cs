/*
 * Works out from the player's inventory, unit config and battle history what a hero's shards
 * allow. The constructor runs UpdateStatus once and the results are stored, so they stay as they
 * were until UpdateStatus or, for the level alone, UpdateLevelUp runs again. ShardProgressBar and
 * the hero cards read them for counts, stars and badges.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// A hero's shards, and whether it can be unlocked or get a star or a level. Call <see cref="UpdateStatus"/> after a change.
public sealed class UnitItemUtils
{
    public readonly PlayableUnitData unitData;
    public PlayableUnitConfig? unitConfig { get; private set; }
    public bool maxedOut { get; private set; }
    public bool upgradeAvailable { get; private set; }
    public bool unlockAvailable { get; private set; }
    public bool canLevelUp { get; private set; }
    public string shardCountText { get; private set; } = "";
    public int stars { get; private set; }
    /// <summary>
    /// Not refreshed while the hero is maxed out: it is then 0 in a new instance, or keeps the last
    /// price.
    /// </summary>
    public int shardsRequired { get; private set; }
    public long availableShards { get; private set; }

    public UnitItemUtils(PlayableUnitData data, PlayableUnitConfig? config)
    {
        (unitData, unitConfig) = (data, config);
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        var player = UserInfo.Get();
        maxedOut = false;
        upgradeAvailable = false;
        unlockAvailable = false;
        availableShards = player.InventoryManager.GetShardQuantityForUnit(unitData.internalId);
        // Looks the config up as long as there is none, so a hero unlocked after construction is
        // noticed at the next update.
        unitConfig ??= player.UnitManager.GetUnitConfig(unitData.internalId);
        if (unitConfig != null)
        {
            stars = unitConfig.star;
            maxedOut = IsAtTheTop(unitConfig, player.BattleHistoryManager);
        }
        if (maxedOut)
            shardCountText = TextProvider.GetText("UNIT_MAXED");
        else
        {
            // An owned hero pays for its next star, one without a config for its initial stars. A
            // negative price does not get here, since IsAtTheTop counts it as maxed out.
            shardsRequired = unitConfig?.GetStarLevelingCost() ?? InitialRequiredShards(unitData);
            shardCountText = $"{availableShards}/{shardsRequired}";
            // The test against 0 keeps a missing cost table, which gives a sum of 0, from making a
            // hero free.
            upgradeAvailable = shardsRequired > 0 && availableShards >= shardsRequired;
            unlockAvailable = upgradeAvailable && unitConfig == null;
        }
        UpdateLevelUp();
    }

    /// True at the last star, before a rank that a battle still locks, and when the next star has no price.
    bool IsAtTheTop(PlayableUnitConfig config, BattleHistoryManager history)
    {
        if (config.star >= GameConstants.maxStarLevel || config.GetStarLevelingCost() < 0)
            return true;
        // Each row of starRange stars has one battle as its gate: with a range of 5, stars 5 to 9
        // give row 1.
        var row = config.star / GameConstants.starRange;
        if (row >= GameConstants.starsBattleId.Count)
            return true;
        var gate = GameConstants.starsBattleId[row];
        var lessons = UserInfo.Get().Guidance;
        // A gate of -1 needs no battle. StopForceMaxedOutUnits is tested before the checks below,
        // so it opens even a gate whose battle is not completed.
        if (gate == -1 || lessons.StopForceMaxedOutUnits)
            return false;
        return lessons.ForceMaxedOutUnits || !history.IsBattleCompleted(gate);
    }

    public void UpdateLevelUp() => canLevelUp = unitConfig is { IsLinkedLvl: false } && unitConfig.CanIncreaseLevelWithCurrentResources();

    /// Shards that unlock a hero: the sum of the prices of its initial stars.
    public static int InitialRequiredShards(PlayableUnitData data)
    {
        var table = GameDataManager.Current?.GetJsonGameData<UnitUpgradingCostData>(JsonGameDataType.UNIT_UPGRADING_COST);
        var sum = 0;
        // Three initial stars with prices of 10, 20 and 50 give 80. A missing price is logged and
        // adds nothing.
        for (var star = 1; star <= data.initialStarLevel; star++)
            if (table?.GetUnitUpgradingCost(star) is { } cost)
                sum += cost.quantity;
            else
                Log.Error($"Upgrading cost missing in data for star level: {star}");
        return sum;
    }
}
