using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public sealed partial class GameDataManager
{
    /// The heroes that the filters admit. Equal ones keep the sequence of the content.
    public List<PlayableUnitData> GetSortedPlayableUnitDataList(List<UnitSortingOrders> orders, FilterList? filters = null) =>
        PlayableUnitConfig.Sort(
            GetPlayableUnitDataList().Values.Where(h => filters?.ValidateFilter(h.classMask, h.raceMask) != false),
            orders,
            h => PlayerFacts.Current.GetUnitConfig(h.internalId)
        );
}
