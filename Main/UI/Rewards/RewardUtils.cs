using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Makes reward cells. Hours of idle rewards also show their value for this player.
public static class RewardUtils
{
    public static string GetIdleHoursKey(long quantity) => "IDLE_HOURS_INDICATOR_" + (quantity > 1 ? "PLURIAL" : "SINGLE");

    /// Null for hidden items, if that is checked. <paramref name="cell"/> makes an empty cell, by default one of the common size.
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
            isHours && !preview
                ? (itemData as IdleHoursItem)?.GetYield(UserInfo.Get().IdleManager.GetCurrentTowerCount(), quantity) ?? -1
                : -1,
            isHours ? GetIdleHoursKey(quantity) : null
        );
        return reward;
    }
}
