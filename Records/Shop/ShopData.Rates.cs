namespace Tarnwick.Records;

/// The chances of an offer, as shown to the player. Computed once per loaded catalogue.
public sealed partial class ShopData
{
    Dictionary<string, Dictionary<string, float>>? gachaRates;
    Dictionary<string, List<GachaDetailledRate>>? gachaDetailledRates;
    List<ShopVisualLoot>? runtimeVisualLoots;

    /// The chances of the titled branches, by the description of their loot.
    public Dictionary<string, Dictionary<string, float>> GetRates()
    {
        if (gachaRates != null)
            return gachaRates;
        gachaRates = [];
        foreach (var loot in loots)
            if (loot.GetRates() is { Count: > 0 } rates)
                gachaRates[loot.description] = rates;
        return gachaRates;
    }

    public Dictionary<string, List<GachaDetailledRate>> GetDetailledRates()
    {
        if (gachaDetailledRates != null)
            return gachaDetailledRates;
        gachaDetailledRates = [];
        foreach (var loot in loots)
            if (loot.GetDetailledRates() is { } rates)
                gachaDetailledRates[loot.description] = rates;
        return gachaDetailledRates;
    }

    /// The items pictured on the offer: the configured ones, or else the contents of the first purchase.
    public List<ShopVisualLoot> GetVisualLoots()
    {
        if (visualLoots.Count > 0)
            return runtimeVisualLoots = visualLoots;
        if (runtimeVisualLoots is { Count: > 0 })
            return runtimeVisualLoots;
        runtimeVisualLoots = [];
        foreach (var loot in loots)
            if (loot.isFirstLoot && loot.GetLootData() is SimpleLootData simple)
                runtimeVisualLoots.Add(new() { item = simple.itemData, quantity = simple.quantity });
        return runtimeVisualLoots;
    }
}

/// A loot with a title for its chances. Without a title they are not listed.
[Short(nameof(simpleLootDataV2))]
public sealed class ShopLoot : Loot
{
    public int numDrops = 1;
    public string description = "";

    Dictionary<string, float>? gachaRates;
    List<GachaDetailledRate>? gachaDetailledRates;

    public Dictionary<string, float>? GetRates()
    {
        if (
            gachaRates != null
            || description == ""
            || isFirstLoot
            || GetLootData() is not NestedLootData { lootGroupData.lootGroupDataPairs: var pairs }
        )
            return gachaRates;
        var total = MetaLootGroupData.WeightOfAllLootGroup(pairs);
        gachaRates = [];
        foreach (var pair in pairs)
            if (pair.title != "")
                gachaRates[pair.title] = pair.weight / total;
        return gachaRates;
    }

    public List<GachaDetailledRate>? GetDetailledRates() =>
        description == "" || isFirstLoot ? gachaDetailledRates : gachaDetailledRates ??= GetLootData()?.GetDetailledGachaRates();
}
