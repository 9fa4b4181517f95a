namespace Tarnwick.Records;

/// What the store takes for its products. There is only a test store, which takes nothing.
public sealed class StoreData : DataAsset
{
    public string currency = "EUR";

    /// By the products' names in the store. What has no price is not sold.
    public Dictionary<string, float> prices = [];
}
