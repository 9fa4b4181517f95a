using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The rewards to show, with one entry for each item.
public class ResultRewardsData : NavigationLayerData
{
    public readonly List<LongReward> shownLoots = [];

    /// Includes hidden items.
    public readonly List<LongReward> allLoots = [];

    public ResultRewardsData(ScreenType screenType)
        : base(SceneType.MENU, screenType) { }

    /// Only rewards of one source, because another screen may show the others.
    public ResultRewardsData(ScreenType screenType, IEnumerable<Receivable>? loots, ReceivableSourceEnum sourceEnum)
        : this(screenType)
    {
        foreach (var loot in loots ?? [])
            if (loot.source == (int)sourceEnum)
                AddLoot(loot.instanceId, loot.quantity);
    }

    protected void AddLoot(int id, long quantity)
    {
        if (quantity == 0 || GameDataManager.Current?.GetItemDataList().GetValueOrDefault(id) is not { } item)
            return;
        Add(allLoots);
        if (!item.IsHidden)
            Add(shownLoots);

        void Add(List<LongReward> list)
        {
            if (list.Find(r => r.ID == id) is { } known)
                known.Add(quantity);
            else
                list.Add(new(item, quantity));
        }
    }
}
