using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// What players can do again and again must not make them rich.
static class TradeRules
{
    sealed record Trade(DataAsset Place, List<Cost> Costs, IEnumerable<(ItemData Item, double Count)> Gains);

    public static IEnumerable<(DataAsset, string)> NothingGrowsByTrade(WorldBuilder world) =>
        from trade in TradesOf(world)
        from gain in trade.Gains
        let price = trade.Costs.Find(c => c.item == gain.Item)?.quantity ?? (trade.Costs.Count == 0 && IsGems(gain.Item) ? 0 : int.MaxValue)
        where gain.Count > price
        select (
            trade.Place,
            price == 0
                ? $"it costs nothing and brings {gain.Item.name} each time: add a price, or in a battle \"first\": true"
                : $"it turns {price} {gain.Item.name} into {gain.Count:0.##}, again and again"
        );

    static IEnumerable<Trade> TradesOf(WorldBuilder world)
    {
        // What can be bought only a few times, or once a day, may be a present.
        foreach (var offer in world.All<ShopData>().Where(o => o is { maxPull: < 0, activeRefreshTime: 0 }))
            if (offer.GetConfig<VirtualCurrencyConfig>() is { } price)
                yield return new(
                    offer,
                    price.costs,
                    offer.loots.SelectMany(l => LootRules.AverageOf(l).Select(i => (i.Item, i.Count * l.numDrops)))
                );
        // Mirrors and mines can be played only a few times a day.
        foreach (var battle in world.All<BattleData>().Where(b => b.mode is not (BattleModeEnum.MIRROR or BattleModeEnum.FARMING)))
            yield return new(battle, battle.costs, battle.loots.Where(l => !l.isFirstLoot).SelectMany(LootRules.AverageOf));
        foreach (var item in world.All<ItemData>())
            if (item.conversion.item is { } made)
                yield return new(item, [new(item, 1)], [(made, item.conversion.amount)]);
    }

    static bool IsGems(ItemData item) => item is CurrencyItemData { currencyType: CurrencyEnum.HARD or CurrencyEnum.HARD_PAID };
}
