namespace Tarnwick.Records;

/// What the store takes for its products. It takes no money, only a coin of this world, of which everybody finds some each Monday.
public sealed class StoreData : DataAsset
{
    /// How a price is written, as in "{0} chestnuts".
    public string priceLoca = "";

    /// What there is to spend from Monday to Sunday.
    public int weekly;

    /// By the products' names in the store. What has no price is not sold.
    public Dictionary<string, float> prices = [];
}
