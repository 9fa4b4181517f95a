/*
 * Turns a loot into items and amounts: Roll goes by the kind of loot data, and weighted groups
 * pass through Choose, directly or branch by branch through Walk, with nothing yielded when no
 * choice comes out.
 */
using Tarnwick.Records;

namespace Tarnwick.Server;

/// Draws what a loot gives. The game shows what it could give; only the server draws.
static class LootDice
{
    public static IEnumerable<(ItemData Item, long Amount)> Roll(Loot loot)
    {
        switch (loot.GetLootData())
        {
            case SimpleLootData simple:
                yield return (simple.itemData, simple.quantity);
                break;
            case AverageLootData average:
                var sum = 0L;
                // The upper bound of NextInt64 is exclusive, hence the + 1. Samples of 2, 5 and 6
                // give 13 / 3 = 4.
                for (var i = 0; i < average.numSamples; i++)
                    sum += Random.Shared.NextInt64(average.min, average.max + 1L);
                yield return (average.itemData, sum / Math.Max(1, average.numSamples));
                break;
            case SpecifiedLootData specified when Choose(specified.lootGroupDatas, g => g.weight) is { } one:
                yield return (one.itemData, one.quantity);
                break;
            case NestedLootData { lootGroupData: { } tree } when Walk(tree) is { } leaf:
                yield return (leaf.itemData, leaf.quantity);
                break;
        }
    }

    static NormalLootGroupData? Walk(LootGroupData? group) =>
        group is MetaLootGroupData branch
            ? Walk(Choose(branch.lootGroupDataPairs, p => p.weight)?.lootGroupData)
            : group as NormalLootGroupData;

    static T? Choose<T>(IReadOnlyList<T> choices, Func<T, float> weight)
        where T : class
    {
        // With weights 1 and 3, a draw of 0.5 starts at 2: the first choice leaves 1, the second
        // -2, so the second is taken.
        var left = Random.Shared.NextSingle() * choices.Sum(weight);
        foreach (var choice in choices)
            if ((left -= weight(choice)) < 0)
                return choice;
        // Reached when rounding or weights of zero keep the rest from falling below zero; null for
        // an empty list.
        return choices.LastOrDefault();
    }
}
