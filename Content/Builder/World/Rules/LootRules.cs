/*
 * Checks loot groups, single loots, currencies and items, and works out what a loot brings on
 * average. AverageOf also serves the rules for heroes and for play, which use it to learn which
 * items a loot can bring. It relies on groups that do not contain themselves, which GroupsEnd
 * checks by following the groups with Leads.
 */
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
            // The remainder finds fractions: 2.5 % 1 is 0.5 and is reported, while 3 passes. Zero
            // and negative weights fail the first test.
            if (group.lootGroupDataPairs.Exists(p => p.weight < 1 || p.weight % 1 != 0))
                yield return (group, "weights are whole numbers above 0");
            if (group.lootGroupDataPairs.DistinctBy(p => p.lootGroupData).Count() != group.lootGroupDataPairs.Count)
                yield return (group, "a group stands here twice");
        }
        // Loots are looked for at any depth of a record, and each gives at most one fault.
        foreach (var record in world.Records)
        foreach (var loot in Walk.Within<Loot>(record))
            if (Fault(loot) is { } fault)
                yield return (record, fault);
    }

    /// How much of each item a loot brings on average.
    internal static IEnumerable<(ItemData Item, double Count)> AverageOf(Loot loot) =>
        loot.GetLootData() switch
        {
            AverageLootData some => [(some.itemData, (some.min + some.max) / 2.0)],
            NestedLootData { lootGroupData: { } groups } => Of(groups.GetDetailledGachaRates(1, false)),
            var data => Of(data?.GetDetailledGachaRates() ?? []),
        };

    /// <summary>
    /// Items are found through GameDataManager.Current, which must be set before this is
    /// enumerated. A quantity of 10 at a rate of 0.25 counts as 2.5.
    /// </summary>
    static IEnumerable<(ItemData, double)> Of(List<GachaDetailledRate> rates) =>
        rates.Select(r => (GameDataManager.Current!.registryItemData.Find(r.itemId)!, (double)r.quantity * r.rate));

    /// <summary>
    /// With A to B to A, B is new and is followed, and its next group is A, so the answer is true.
    /// The set stops the search in a circle that does not pass through the group asked about; the
    /// groups of that circle are reported for themselves.
    /// </summary>
    static bool Leads(MetaLootGroupData from, MetaLootGroupData to, HashSet<MetaLootGroupData> seen) =>
        from
            .lootGroupDataPairs.Select(p => p.lootGroupData)
            .OfType<MetaLootGroupData>()
            .Any(next => next == to || seen.Add(next) && Leads(next, to, seen));

    /// <summary>
    /// The first arm that fits wins, so a loot whose min is above its max is not also told about
    /// its limits.
    /// </summary>
    static string? Fault(Loot loot) =>
        loot.GetLootData() switch
        {
            null => "a loot is empty",
            AverageLootData average when average.min > average.max => "a loot's min is above its max",
            AverageLootData { numSamples: > AverageLootData.MAX_SAMPLES } or AverageLootData { max: > AverageLootData.RANGE_MAX } =>
                $"a loot has at most {AverageLootData.MAX_SAMPLES} samples, of at most {AverageLootData.RANGE_MAX}",
            SpecifiedLootData some when some.lootGroupDatas.Exists(g => g.weight < 1 || g.weight % 1 != 0) =>
                "weights are whole numbers above 0",
            _ => null,
        };

    public static IEnumerable<(DataAsset, string)> CurrenciesAreThere(WorldBuilder world)
    {
        // None and two are both wrong. The catalogue is reported, since a missing currency has no
        // record to point at.
        foreach (var currency in Enum.GetValues<CurrencyEnum>())
            if (world.All<CurrencyItemData>().Count(c => c.itemType == ItemType.CURRENCY && c.currencyType == currency) != 1)
                yield return (world.Catalogue, $"there must be one currency for {currency}");
        foreach (var refill in world.All<RefreshItemConfig>().Where(r => r.costs.Count == 0))
            yield return (refill, "it needs the price of the first refill");
        foreach (var item in world.All<ItemData>().Where(i => !i.IsHidden))
        {
            // The empty name is tested by itself, because Pictures accepts any name when it has
            // read no icons.
            if (item.txtSprite == "" || !world.Pictures.IsInlineKnown(item.txtSprite))
                yield return (item, $"there is no little picture \"{item.txtSprite}\" for prices");
            if (item.conversion.type != ItemData.Conversion.Type.NONE && item.conversion.item == null)
                yield return (item, "into what is it converted?");
        }
    }
}
