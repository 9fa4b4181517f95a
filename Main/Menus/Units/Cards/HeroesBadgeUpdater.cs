/*
 * Computes the number on the heroes' badge from one cached state per playable hero. UpdateValue
 * refreshes the states a notification concerns, and ComputeValue adds them all up again.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

/// Counts the heroes that can get a level or a star. After a notification only the heroes concerned are checked again.
public sealed class HeroesBadgeUpdater : BadgeUpdaterBase
{
    Dictionary<int, UnitItemUtils>? unitStates;

    public static readonly Notification.Type[] News =
    [
        Notification.Type.ITEM_UPDATE,
        Notification.Type.CURRENCY_UPDATE,
        Notification.Type.UNIT_INVENTORY_UPDATE,
    ];

    /// <summary>
    /// Built at the first use after the game data is loaded. Until then it stays null, the count is
    /// 0, and the next access tries again.
    /// </summary>
    Dictionary<int, UnitItemUtils>? States =>
        unitStates ??= GameDataManager
            .Current?.GetPlayableUnitDataList()
            .ToDictionary(u => u.Key, u => new UnitItemUtils(u.Value, UserInfo.Get().UnitManager.GetUnitConfig(u.Key)));

    /// <summary>
    /// A hero who can get both a level and a star counts twice.
    /// </summary>
    public override int ComputeValue() => States?.Values.Sum(u => (u.canLevelUp ? 1 : 0) + (u.upgradeAvailable ? 1 : 0)) ?? 0;

    public override void OnEnable()
    {
        // Reads the field and not States, so that enabling does not build the dictionary.
        foreach (var unit in unitStates?.Values ?? Enumerable.Empty<UnitItemUtils>())
            unit.UpdateStatus();
    }

    public override int UpdateValue(Notification notification)
    {
        if (States is not { } states)
            return 0;
        switch (notification)
        {
            case ItemUpdateNotification { itemType: ItemType.SHARD } news:
                if (UserInfo.Get().InventoryManager.GetItemData(ItemType.SHARD, news.itemId) is ShardItemData shard)
                    Look(shard.GetPlayableUnitData()?.internalId ?? -1);
                break;
            // Money is not tied to one hero, so all are checked, but only for levels. A
            // notification without a currency counts as well.
            case CurrencyUpdateNotification { currency: null or CurrencyEnum.MILK or CurrencyEnum.GOLD }:
                foreach (var unit in states.Values)
                    unit.UpdateLevelUp();
                break;
            case UnitConfigUpdateNotification news:
                Look(news.unitId);
                break;
        }
        return News.Contains(notification.notificationType) ? ComputeValue() : 0;

        // An id without an entry, as may come from a shard without a hero, changes nothing.
        void Look(int id) => states.GetValueOrDefault(id)?.UpdateStatus();
    }
}
