namespace Tarnwick.Records;

/// An item that refills by itself and can be refilled for a price that rises within a window of time.
public sealed class RefreshItemConfig : RegistryDataObject
{
    public ItemData item = null!;

    /// The price of the first, second, third … refill. After the last it stays.
    public List<Cost.List> costs = [];
    public int limit = 10;

    /// Minutes after which the price begins anew.
    public int refresh = 10;

    public ItemData Item => item;
    public int Limit => limit;
    public long Refresh => unchecked(refresh * 60_000);

    public List<Cost> GetCosts(int attempt) => costs[Math.Min(costs.Count - 1, attempt)].costs;
}
