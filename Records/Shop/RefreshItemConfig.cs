namespace Tarnwick.Records;

/// An item that refills over time. It can also be refilled for a price, which rises with each refill until it is reset.
public sealed class RefreshItemConfig : RegistryDataObject
{
    public ItemData item = null!;

    /// The price of the first, second, third … refill. The last one applies to all further refills.
    public List<Cost.List> costs = [];
    public int limit = 10;

    /// Minutes until the price is reset.
    public int refresh = 10;
    public long Refresh => unchecked(refresh * 60_000);

    public List<Cost> GetCosts(int attempt) => costs[Math.Min(costs.Count - 1, attempt)].costs;
}
