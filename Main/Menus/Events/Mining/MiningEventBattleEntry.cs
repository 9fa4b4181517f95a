/*
 * Fills the card of one level from its battle: number, picture, lock, best stars, restrictions and
 * loot. Init does all of it and keeps the index, which the frame update and the press handler
 * compare with the carousel. The index of the drawn picture stays readable, so that the next entry
 * can avoid it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// A level of a mine with its stars and rewards. A press moves it to the middle.
public sealed partial class MiningEventBattleEntry : Component, IPointerClick
{
    int levelBannerIndex = -1;
    int levelIndex = -1;

    public int BannerIndex => levelBannerIndex;
    public BattleData? BatteleData { get; private set; }

    public void Init(int index, BattleData battle, int lastBannerIndex, List<FilterData> restrictions, bool isLocked)
    {
        (levelIndex, BatteleData) = (index, battle);
        levelBannerIndex = DrawBannerIndex(lastBannerIndex);
        levelTitle.text = TextProvider.GetText("MINING_EVENT_ENTRY_LEVEL_TITLE", $"{index + 1}");
        levelBanner.Name = banners[levelBannerIndex];
        ShowLock(isLocked);
        starContainer.Init();
        starContainer.SetStarLevel(UserInfo.Get().BattleHistoryManager.GetBattleHistorySummary(battle)?.GetBestBattleStarCount() ?? 0);
        classTraitList.Set(restrictions);
        InitRewards(battle);
    }

    /// Neighbours never have the same picture.
    int DrawBannerIndex(int valueToExclude)
    {
        // With two pictures and 0 excluded, only 1 is left, so they alternate; -1 excludes none.
        // Once an index is excluded there must be a second picture, as the draw needs one to
        // choose from.
        var others = Enumerable.Range(0, banners.Count).Where(i => i != valueToExclude).ToList();
        return others[Dice.Any.Below(others.Count)];
    }

    /// Shows each item once, without the rewards of the first victory.
    void InitRewards(BattleData battle)
    {
        // TryAdd keeps the first entry of an item and drops later ones, so the first amounts count
        // and the cells follow the order of the loots.
        var items = new OrderedDictionary<ItemData, (int Least, int Most)>();
        foreach (var loot in battle.loots.Where(l => !l.isFirstLoot))
            switch (loot.GetLootData())
            {
                case AverageLootData average:
                    items.TryAdd(average.itemData, (average.min, average.max));
                    break;
                case SimpleLootData simple:
                    items.TryAdd(simple.itemData, (simple.quantity, simple.quantity));
                    break;
                case NestedLootData { lootGroupData: { } group }:
                    // Looks just one step into the group: direct children of another type are
                    // passed over.
                    foreach (var leaf in group.lootGroupDataPairs.Select(p => p.lootGroupData).OfType<NormalLootGroupData>())
                        items.TryAdd(leaf.itemData, (leaf.quantity, leaf.quantity));
                    break;
            }
        foreach (var (place, (item, (least, most))) in items.Index())
        {
            var cell = RewardUtils.Create(false, item, most, rewards.content.owner, () => UIReward.Create(116), true, false)!;
            // The row already holds the class traits. Moving each cell to its own index from 0 on
            // puts the rewards before them.
            cell.owner.SiblingIndex = place;
            // The cell was created with the larger amount, which stays if both are equal. A loot
            // of 2 to 5 shows "2–5" instead.
            if (least < most)
                cell.amountText!.text = $"{TextProvider.BigNumbers(least)}–{TextProvider.BigNumbers(most)}";
        }
    }

    public void OnPointerClick(PointerEvent e)
    {
        // The level in the middle needs no move, so a press on it does nothing here.
        if (view.CurrentId != levelIndex)
            view.GoToSmooth(levelIndex);
    }
}
