/*
 * Draws an item from a tree of weighted groups, and works out the chances of the items in it.
 * GetLootGroup follows one branch per level down to a leaf, while GetDetailledGachaRates descends
 * into the branches and multiplies their shares. CombineDetailledRates merges the lines that come
 * back from below.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// A weighted choice between groups. Weights are whole numbers: their sum is truncated.
public sealed class MetaLootGroupData : LootGroupData
{
    [Key("groups")]
    public List<LootGroupDataPair> lootGroupDataPairs = [];

    public static int WeightOfAllLootGroup(IEnumerable<LootGroupDataPair> pairs)
    {
        var sum = 0f;
        foreach (var pair in pairs)
            sum += pair.weight;
        return (int)sum;
    }

    /// Draws one item with the deterministic generator; each level of the tree uses one random number.
    public NormalLootGroupData? GetLootGroup(IReadOnlyList<LootGroupData>? bannedLootGroups = null)
    {
        // Banned groups go before the weights are summed, so the rest share the full chance. They
        // are matched by reference, at each level.
        var pairs = lootGroupDataPairs.FindAll(p =>
            bannedLootGroups == null || !bannedLootGroups.Any(b => ReferenceEquals(b, p.lootGroupData))
        );
        // With weights 70 and 30, a random 0.8 gives 80: the first sum, 70, is below it, and the
        // second, 100, picks the second pair.
        var threshold = RandomHelper.GetNextDeterministicDouble() * WeightOfAllLootGroup(pairs);
        var sum = 0f;
        foreach (var pair in pairs)
        {
            sum += pair.weight;
            if (sum < threshold)
                continue;
            if (pair.lootGroupData is NormalLootGroupData leaf)
                return leaf;
            // The branch's answer is final, even if it is null because its groups are all banned.
            if (pair.lootGroupData is MetaLootGroupData branch)
                return branch.GetLootGroup(bannedLootGroups);
        }
        return null;
    }

    /// All possible items with their chances. The first layer only lists branches with a title; the others still count.
    public List<GachaDetailledRate> GetDetailledGachaRates(float parentRate, bool firstLayer)
    {
        // Includes the pairs skipped below, so listed rates can add up to less than 1.
        var total = WeightOfAllLootGroup(lootGroupDataPairs);
        var rates = new List<GachaDetailledRate>();
        foreach (var pair in lootGroupDataPairs)
        {
            if (firstLayer && pair.title == "")
                continue;
            // A branch with 40 of 100 passes on 0.4; a leaf with 1 of 4 inside it ends at 0.1.
            var rate = pair.weight / total * parentRate;
            if (pair.lootGroupData is MetaLootGroupData branch)
                CombineDetailledRates(rates, branch.GetDetailledGachaRates(rate, false));
            else if (pair.lootGroupData is NormalLootGroupData leaf)
                CombineDetailledRates(
                    rates,
                    new GachaDetailledRate
                    {
                        itemId = leaf.itemData.internalId,
                        quantity = leaf.quantity,
                        rate = rate,
                    }
                );
        }
        return rates;
    }

    public static void CombineDetailledRates(List<GachaDetailledRate> baseList, List<GachaDetailledRate> newList)
    {
        // Runs backwards, so new lines are appended in reverse order: A, B arrives as B, A.
        for (var i = newList.Count - 1; i >= 0; i--)
            CombineDetailledRates(baseList, newList[i]);
    }

    public static void CombineDetailledRates(List<GachaDetailledRate> baseList, GachaDetailledRate newRate)
    {
        // 5 gold at 0.1 and 5 gold at 0.2 become one line at 0.3, while 10 gold stays separate.
        // The existing object is changed in place.
        if (baseList.FindLast(r => r.itemId == newRate.itemId && r.quantity == newRate.quantity) is { } same)
            same.rate += newRate.rate;
        else
            baseList.Add(newRate);
    }
}
