namespace Tarnwick.Records;

/// The prices of the test store. They are not in money but in a play currency, of which each player gets some every Monday.
public sealed class StoreData : DataAsset
{
    /// The text of a price, such as "{0} chestnuts".
    public string priceLoca = "";

    /// The amount that each player can spend from Monday to Sunday.
    public int weekly;

    /// By the products' names in the store. Products without a price are not sold.
    public Dictionary<string, float> prices = [];
}
