using Tarnwick.Records;

namespace Tarnwick.Content.Builder.World;

static class LootRules
{
    /// Other rules, and the game, would never stop counting its odds.
    public static IEnumerable<(DataAsset, string)> GroupsEnd(WorldBuilder world) =>
        from g in world.All<MetaLootGroupData>()
        where Leads(g, g, [])
        select ((DataAsset)g, "it leads back to itself");

    public static IEnumerable<(DataAsset, string)> DrawsAreFair(WorldBuilder world)
    {
        foreach (var group in world.All<MetaLootGroupData>())
        {
            if (group.lootGroupDataPairs.Count == 0)
                yield return (group, "there is nothing to draw");
            if (group.lootGroupDataPairs.Exists(p => p.weight < 1 || p.weight % 1 != 0))
                yield return (group, "weights are whole numbers above 0");
            if (group.lootGroupDataPairs.DistinctBy(p => p.lootGroupData).Count() != group.lootGroupDataPairs.Count)
                yield return (group, "a group stands here twice");
        }
        foreach (var record in world.Records)
        foreach (var loot in Walk.Within<Loot>(record))
            if (Fault(loot) is { } fault)
                yield return (record, fault);
    }

    /// A price below 0 would pay the buyer.
    public static IEnumerable<(DataAsset, string)> PricesAreAboveZero(WorldBuilder world) =>
        from record in world.Records
        from cost in Walk.Within<Cost>(record)
        where cost.quantity < (record is ShopData or BattleData ? 1 : 0)
        select (record, $"a price of {cost.quantity} {cost.item.name}: it must be above 0");

    static bool Leads(MetaLootGroupData from, MetaLootGroupData to, HashSet<MetaLootGroupData> seen) =>
        from
            .lootGroupDataPairs.Select(p => p.lootGroupData)
            .OfType<MetaLootGroupData>()
            .Any(next => next == to || seen.Add(next) && Leads(next, to, seen));

    static string? Fault(Loot loot) =>
        loot.GetLootData() switch
        {
            null => "a loot is empty",
            SimpleLootData { quantity: <= 0 } => "a loot gives nothing",
            AverageLootData average when average.min > average.max => "a loot's min is above its max",
            SpecifiedLootData some when some.lootGroupDatas.Exists(g => g.weight < 1 || g.weight % 1 != 0) =>
                "weights are whole numbers above 0",
            _ => null,
        };

    public static IEnumerable<(DataAsset, string)> CurrenciesAreThere(WorldBuilder world)
    {
        foreach (var currency in Enum.GetValues<CurrencyEnum>())
            if (world.All<CurrencyItemData>().Count(c => c.itemType == ItemType.CURRENCY && c.currencyType == currency) != 1)
                yield return (world.Catalogue, $"there must be one currency for {currency}");
        foreach (var item in world.All<ItemData>().Where(i => !i.IsHidden))
        {
            if (item.txtSprite == "" || !world.Pictures.IsInlineKnown(item.txtSprite))
                yield return (item, $"there is no little picture \"{item.txtSprite}\" for prices");
            if (item.conversion.type != ItemData.Conversion.Type.NONE && item.conversion.item == null)
                yield return (item, "into what is it converted?");
        }
    }
}
