using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Player;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Makes reward cells. Hours of idle rewards also tell what they are worth to this player.
public static class RewardUtils
{
    public static string GetIdleHoursKey(long quantity) => "IDLE_HOURS_INDICATOR_" + (quantity > 1 ? "PLURIAL" : "SINGLE");

    /// Nothing for a hidden item, if it is to be checked. <paramref name="cell"/> builds an empty cell: one of the common size if none is given.
    public static UIReward? Create(
        bool checkHidden,
        ItemData itemData,
        long quantity,
        SceneObject container,
        Func<UIReward>? cell,
        bool preview,
        bool popupAnim
    )
    {
        if (checkHidden && itemData.IsHidden)
            return null;
        var reward = cell?.Invoke() ?? UIReward.Create();
        container.Add(reward.owner);
        var isHours = itemData.itemType == ItemType.IDLE_HOURS;
        reward.Init(
            itemData,
            quantity,
            popupAnim,
            isHours && !preview ? GetIdleYield(itemData as IdleHoursItem, quantity) : -1,
            isHours ? GetIdleHoursKey(quantity) : null
        );
        return reward;
    }

    /// What so many hours bring with the player's present towers.
    static long GetIdleYield(IdleHoursItem? item, long hours)
    {
        var towers = UserInfo.Get().IdleManager.GetCurrentTowerCount();
        if (towers <= 0 || item?.resources is not { } resource)
            return 0;
        var loot = GameDataManager
            .Current?.GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE)
            ?.GetIdleModeLoot(towers)
            ?.GetLoot((int)ItemType.CURRENCY, resource.internalId);
        return loot == null ? 0 : (long)(TimeUnit.GetNumCycles(hours * TimeUnit.HOUR_IN_MS, loot.timeUnit) * loot.quantity);
    }
}
