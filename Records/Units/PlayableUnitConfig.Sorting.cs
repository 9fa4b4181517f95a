/*
 * Orders lists of heroes by one or several criteria. Sort gets a comparer for each order from
 * GetComparer and chains them. PowerComparer ranks by availability, mercenary status and power,
 * and UnitComparer by one number from Measure. Both compare as if ascending and leave the
 * direction to ApplyAscending, so a new rule must be written in ascending terms.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records;

public sealed partial class PlayableUnitConfig
{
    /// Null for the default order, which leaves a list as it is.
    public static Comparer<PlayableUnitConfig>? GetComparer(UnitSortingOrders order) =>
        order switch
        {
            UnitSortingOrders.ORDER_BY_POWER_ASCENDING => new PowerComparer(true),
            UnitSortingOrders.ORDER_BY_POWER_DESCENDING => new PowerComparer(false),
            UnitSortingOrders.ORDER_BY_INITIAL_STAR_ASCENDING
            or UnitSortingOrders.ORDER_BY_SHARDS_AVAILABLE_ASCENDING
            or UnitSortingOrders.ORDER_BY_LVL_ASCENDING => new UnitComparer(true, order),
            > UnitSortingOrders.ORDER_DEFAULT and <= UnitSortingOrders.ORDER_BY_BATTLE_COUNT => new UnitComparer(false, order),
            _ => null,
        };

    /// Sorts by several orders at once; each one decides between heroes that are equal in the orders before.
    public static List<T> Sort<T>(IEnumerable<T> list, List<UnitSortingOrders> orders, Func<T, PlayableUnitConfig?> hero)
    {
        IOrderedEnumerable<T>? sorted = null;
        // OfType drops the null of the default order, so such an order has no effect. LINQ sorts
        // are stable: heroes that tie in all orders keep their place.
        foreach (var comparer in orders.Select(GetComparer).OfType<IComparer<PlayableUnitConfig?>>())
            sorted = sorted == null ? list.OrderBy(hero, comparer) : sorted.ThenBy(hero, comparer);
        // Without any comparer this is a new list in the given order.
        return [.. sorted ?? list];
    }

    /// <summary>
    /// Compared before power, so the size of the number does not matter, only that it is above 0.
    /// </summary>
    public static int GetPriority(PlayableUnitConfig config) => config.castleUnitType == CastleUnitType.MERCENARY ? 8 : 0;

    /// Mercenaries come before everyone else, then the strongest. Missing heroes and those that are not allowed sort last in descending
    /// order.
    public sealed class PowerComparer(bool ascending) : Comparer<PlayableUnitConfig>(ascending)
    {
        public override int Compare(PlayableUnitConfig? a, PlayableUnitConfig? b)
        {
            // A missing hero gives null, which is also not false, so it counts as out. Past the
            // next check both heroes exist.
            var (aOut, bOut) = (a?.Locked != false, b?.Locked != false);
            // If only a is out the result is −1, which puts it first when ascending and last when
            // descending.
            if (aOut || bOut)
                return ApplyAscending(
                    aOut && bOut ? 0
                    : aOut ? -1
                    : 1
                );
            var priority = GetPriority(a!).CompareTo(GetPriority(b!));
            return ApplyAscending(priority != 0 ? priority : a!.GetPower().CompareTo(b!.GetPower()));
        }
    }

    public sealed class UnitComparer(bool ascending, UnitSortingOrders sortingOrder) : Comparer<PlayableUnitConfig>(ascending)
    {
        /// <summary>
        /// Measure runs only for pairs that BasicCompare leaves open.
        /// </summary>
        public override int Compare(PlayableUnitConfig? a, PlayableUnitConfig? b) =>
            ApplyAscending(BasicCompare(a, b) is (true, var settled) ? settled : Measure(a!).CompareTo(Measure(b!)));

        long Measure(PlayableUnitConfig unit)
        {
            switch (sortingOrder)
            {
                case UnitSortingOrders.ORDER_BY_INITIAL_STAR_ASCENDING or UnitSortingOrders.ORDER_BY_INITIAL_STAR_DESCENDING:
                    return unit.unitData!.initialStarLevel;
                case UnitSortingOrders.ORDER_BY_SHARDS_AVAILABLE_ASCENDING or UnitSortingOrders.ORDER_BY_SHARDS_AVAILABLE_DESCENDING:
                    // A hero without a shard item counts as having 0.
                    return unit.unitData!.shard?.GetQuantity() ?? 0;
                case UnitSortingOrders.ORDER_BY_LVL_ASCENDING or UnitSortingOrders.ORDER_BY_LVL_DESCENDING:
                    // The hero's own level, not the one lent by the temple that GetLevel would
                    // return.
                    return unit.level;
                case UnitSortingOrders.ORDER_BY_BATTLE_COUNT:
                    return unit.battleCount;
                default:
                    // GetComparer lets through any value up to ORDER_BY_BATTLE_COUNT, so a new
                    // order in that range needs a case above. Without one, heroes tie at 0 and
                    // comparisons log this error.
                    Log.Error($"Sorting with unknown order {sortingOrder}");
                    return 0;
            }
        }
    }
}
