using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

/// What players can do again and again must not make them rich.
static class TradeRules
{
    /// What comes with time anyway.
    static readonly CurrencyEnum[] plain = [CurrencyEnum.GOLD, CurrencyEnum.MILK, CurrencyEnum.PLAYER_XP];

    public static IEnumerable<(DataAsset, string)> TreasuresAreNotFree(WorldBuilder world) =>
        from battle in world.All<BattleData>()
        where battle.costs.Count == 0
        from gain in GainsOf(battle)
        where gain.Item is not CurrencyItemData currency || !plain.Contains(currency.currencyType)
        select ((DataAsset)battle, $"it costs nothing and brings {gain.Item.name} each time: add \"first\": true, or \"costs\"");

    /// An offer that can be bought only a few times may be a present.
    public static IEnumerable<(DataAsset, string)> NothingGrowsByTrade(WorldBuilder world) =>
        world
            .All<ShopData>()
            .Where(o => o.maxPull < 0)
            .SelectMany(o =>
                Growth(
                    o,
                    (o.costConfig as VirtualCurrencyConfig)?.costs ?? [],
                    o.loots.SelectMany(l => LootRules.AverageOf(l).Select(i => (i.Item, i.Count * l.numDrops)))
                )
            )
            .Concat(world.All<BattleData>().SelectMany(b => Growth(b, b.costs, GainsOf(b))))
            .Concat(
                world
                    .All<ItemData>()
                    .Where(i => i.conversion.item == i && i.conversion.amount > 1)
                    .Select(i => ((DataAsset)i, $"1 {i.name} becomes {i.conversion.amount}, again and again"))
            );

    static IEnumerable<(DataAsset, string)> Growth(DataAsset place, List<Cost> costs, IEnumerable<(ItemData Item, double Count)> gains) =>
        from cost in costs
        from gain in gains
        where gain.Item == cost.item && gain.Count > cost.quantity
        select (place, $"{cost.quantity} {cost.item.name} become {gain.Count:0.##}, again and again");

    static IEnumerable<(ItemData Item, double Count)> GainsOf(BattleData battle) =>
        battle.loots.Where(l => !l.isFirstLoot).SelectMany(LootRules.AverageOf);
}
