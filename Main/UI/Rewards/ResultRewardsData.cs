using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// What somebody has received, each thing once with its sum.
public class ResultRewardsData : NavigationLayerData
{
    public readonly List<LongReward> shownLoots = [];

    /// Hidden things too.
    public readonly List<LongReward> allLoots = [];

    public ResultRewardsData(SceneType sceneType, ScreenType screenType)
        : base(sceneType, screenType) { }

    /// Only what came from one source: the same answer may carry rewards that another screen shows.
    public ResultRewardsData(SceneType sceneType, ScreenType screenType, IEnumerable<Receivable>? loots, ReceivableSourceEnum sourceEnum)
        : this(sceneType, screenType)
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
