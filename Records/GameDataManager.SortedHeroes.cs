using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// The heroes as the player has sorted and filtered them. Only sorted again with another order or `maskChange`.
public sealed partial class GameDataManager
{
    List<PlayableUnitData> sortedPlayableUnitDataList = [];
    List<UnitSortingOrders> currentSortedPlayableUnitDataListOrders = [];

    public event Action? SortedPlayableUnitDataIsUpdated;

    public IReadOnlyList<PlayableUnitData> GetSortedPlayableUnitDataList() => sortedPlayableUnitDataList;

    public void InvalidateSortedPlayableUnitDataListOrder() => currentSortedPlayableUnitDataListOrders = [];

    public IReadOnlyList<PlayableUnitData> GetSortedPlayableUnitDataList(
        List<UnitSortingOrders>? orders,
        FilterList? filters,
        bool maskChange
    )
    {
        if (maskChange)
            sortedPlayableUnitDataList = [];
        if (sortedPlayableUnitDataList.Count == 0)
            sortedPlayableUnitDataList = [.. GetPlayableUnitDataList().Values];
        Sort(orders, (ClassEnum)Mask(filters, typeof(ClassEnum)), (RaceEnum)Mask(filters, typeof(RaceEnum)), maskChange);
        SortedPlayableUnitDataIsUpdated?.Invoke();
        return sortedPlayableUnitDataList;
    }

    /// A value that is selected twice counts as not selected; nothing selected admits everything.
    static int Mask(FilterList? filters, Type type)
    {
        var mask = 0;
        foreach (var value in filters?[type] ?? [])
            mask ^= Convert.ToInt32(value);
        return mask == 0 ? 255 : mask;
    }

    void Sort(List<UnitSortingOrders>? orders, ClassEnum classes, RaceEnum races, bool maskChange)
    {
        if (orders == null || !maskChange && orders.SequenceEqual(currentSortedPlayableUnitDataListOrders))
            return;
        currentSortedPlayableUnitDataListOrders = orders;
        if (orders.Count == 0)
            return;
        sortedPlayableUnitDataList = PlayableUnitConfig.Sort(
            sortedPlayableUnitDataList.Where(h => (h.classMask & classes) != 0 && (h.raceMask & races) != 0),
            orders,
            h => PlayerFacts.Current.GetUnitConfig(h.internalId)
        );
    }
}
