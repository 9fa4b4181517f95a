namespace Tarnwick.Records;

/// A line of a price or a reward by numbers. The content's text may say "100 gold" instead.
[Short(nameof(quantity), nameof(item))]
public sealed class BaseCost : IReward, ILongReward, IAfterRead
{
    public int costType;
    public int costId;
    public int quantity;

    [Key("item")]
    ItemData? item;

    public int Quantity => quantity;
    public int Type => costType;
    public int ID => costId;
    public long LQuantity => quantity;

    public void AfterRead()
    {
        if (item != null)
        {
            costType = (int)item.itemType;
            costId = item.internalId;
            item = null;
        }
    }
}
