/*
 * Keeps the player's heroes in one list and derives sorted and filtered views from it. Init
 * refills the list from a loaded account and hands the previous objects to AddPlayerUnits, which
 * reuses those with the same id. Heroes from rewards enter through AddPlayerUnits too, but without
 * old objects. SortUnits remembers an order, which DoSortUnits can apply again after heroes were
 * added. GetFilteredUnits keeps a separate list between its calls.
 */
using BattleLib;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's heroes.
public sealed class UnitManager
{
    readonly List<PlayableUnitConfig> unitList = [];
    List<PlayableUnitConfig> filteredUnits = [];
    UnitSortingOrders order = UnitSortingOrders.ORDER_DEFAULT;

    /// Existing objects are updated, not replaced, because screens can hold them while the account is loaded again.
    public void Init(Inventory<AccountPlayerUnit> playerUnits, IReadOnlyDictionary<int, PlayableUnitData> unitDataMap)
    {
        // The copy must be made before Clear empties the list, or no old object would be left to
        // reuse.
        var known = unitList.ToList();
        unitList.Clear();
        // An empty list makes the next GetFilteredUnits filter again, even if its caller reports
        // no change of the mask.
        filteredUnits = [];
        AddPlayerUnits(playerUnits.content, unitDataMap, known);
    }

    public void AddPlayerUnits(
        List<AccountPlayerUnit> playerUnits,
        IReadOnlyDictionary<int, PlayableUnitData> unitDataMap,
        List<PlayableUnitConfig>? known = null
    )
    {
        foreach (var unit in playerUnits)
        {
            // Heroes in gifts are added when the gift is opened, and the account may have been loaded with them before.
            if (!unitDataMap.TryGetValue(unit.id, out var data) || HasUnit(unit.id))
                continue;
            // Heroes in known must have unitData, since the search reads its id. Without a match,
            // a new object is made.
            var config = known?.Find(u => u.unitData!.internalId == unit.id) ?? new();
            // A reused object can still carry the linked level of the earlier load.
            config.LinkedLvl = null;
            config.Init(data, unit.starLevel, unit.level, unit.tier, unit.equippedSlots, unit.battleCount);
            unitList.Add(config);
            NotificationManager.Post(new UnitConfigUpdateNotification(Notification.Type.UNIT_INVENTORY_UPDATE, data.internalId), true);
        }
    }

    public bool HasUnit(int unitId) => GetUnitConfig(unitId) != null;

    /// <summary>
    /// Does nothing for a hero who is not in the list.
    /// </summary>
    public void UpdateUnit(AccountPlayerUnit unit) =>
        GetUnitConfig(unit.id)?.UpdateStats(unit.starLevel, unit.level, unit.tier, unit.equippedSlots, unit.battleCount);

    /// <summary>
    /// This is the live list, which later additions and sorting change. Callers that want to
    /// reorder it take GetUnitListCopy.
    /// </summary>
    public IReadOnlyList<PlayableUnitConfig> GetUnitList() => unitList;

    public List<PlayableUnitConfig> GetUnitListCopy() => [.. unitList];

    public PlayableUnitConfig? GetUnitConfig(int unitId) => unitList.Find(u => u.unitData?.internalId == unitId);

    public PlayableUnitConfig? GetUnitConfig(PlayableUnitData data) => GetUnitConfig(data.internalId);

    /// Whether a hero's skill has exactly this level.
    public bool UnitHaveReachSkillLevel(SkillType skillType, int level) => unitList.Exists(u => u.GetSkillLevel(skillType) == level);

    /// <summary>
    /// Unlike AddPlayerUnits, this neither looks for an existing entry nor posts a notification.
    /// </summary>
    public PlayableUnitConfig CreateUnitConfig(PlayableUnitData data)
    {
        var config = new PlayableUnitConfig
        {
            unitData = data,
            level = 1,
            star = data.initialStarLevel,
        };
        config.Init();
        unitList.Add(config);
        return config;
    }

    public void RemoveUnitConfig(PlayableUnitConfig config)
    {
        unitList.Remove(config);
        NotificationManager.Post(
            new UnitConfigUpdateNotification(Notification.Type.UNIT_INVENTORY_UPDATE, config.unitData!.internalId),
            true
        );
    }

    /// The filtered heroes in a new order. The filters are only applied again if they have changed.
    public IReadOnlyList<PlayableUnitConfig> GetFilteredUnits(List<UnitSortingOrders>? orders, FilterList? filters, bool maskChange)
    {
        // An empty result counts as not yet built, so filters that matched nobody are tried again
        // on the next call.
        if (maskChange || filteredUnits.Count == 0)
            filteredUnits =
                filters == null ? [.. unitList] : unitList.FindAll(u => filters.ValidateFilter(u.unitData!.classMask, u.unitData.raceMask));
        // The sorted list is stored, so a later call without orders keeps this order.
        if (orders != null)
            filteredUnits = Sort(orders, filteredUnits);
        return filteredUnits;
    }

    public List<PlayableUnitConfig> SortUnits(UnitSortingOrders orderType)
    {
        order = orderType;
        return DoSortUnits();
    }

    /// Sorts by the last requested order.
    public List<PlayableUnitConfig> DoSortUnits()
    {
        // Sorts the live list in place. An order without a comparer leaves it as it is.
        if (PlayableUnitConfig.GetComparer(order) is { } comparer)
            unitList.Sort(comparer);
        return unitList;
    }

    public static List<PlayableUnitConfig> Sort(List<UnitSortingOrders> orders, List<PlayableUnitConfig> list) =>
        PlayableUnitConfig.Sort(list, orders, u => u);
}
