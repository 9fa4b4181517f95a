using Tarnwick.Engine;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Player;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// How a hero stands at the moment: its shards, and whether it can be freed, get a star or a level. Whoever changes something asks again.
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
            shardsRequired = unitConfig?.GetStarLevelingCost() ?? InitialRequiredShards(unitData);
            shardCountText = $"{availableShards}/{shardsRequired}";
            upgradeAvailable = shardsRequired > 0 && availableShards >= shardsRequired;
            unlockAvailable = upgradeAvailable && unitConfig == null;
        }
        UpdateLevelUp();
    }

    /// The last star, a row of stars that a battle has yet to open, or a star that has no price: what has none cannot be had.
    static bool IsAtTheTop(PlayableUnitConfig config, BattleHistoryManager history)
    {
        if (config.star >= GameConstants.maxStarLevel || config.GetStarLevelingCost() < 0)
            return true;
        var row = config.star / GameConstants.starRange;
        var lessons = TutorialManager.instance;
        return row >= GameConstants.starsBattleId.Count
            || GameConstants.starsBattleId[row] is not -1 and var gate
                && lessons?.StopForceMaxedOutUnits != true
                && (lessons?.ForceMaxedOutUnits == true || !history.IsBattleCompleted(gate));
    }

    public void UpdateLevelUp() => canLevelUp = unitConfig is { IsLinkedLvl: false } && unitConfig.CanIncreaseLevelWithCurrentResources();

    /// What it takes to free a hero: the price of every star that it brings along.
    public static int InitialRequiredShards(PlayableUnitData data)
    {
        var table = GameDataManager.Current?.GetJsonGameData<UnitUpgradingCostData>(JsonGameDataType.UNIT_UPGRADING_COST);
        var sum = 0;
        for (var star = 1; star <= data.initialStarLevel; star++)
            if (table?.GetUnitUpgradingCost(star) is { } cost)
                sum += cost.quantity;
            else
                Log.Error($"Upgrading cost missing in data for star level: {star}");
        return sum;
    }
}
