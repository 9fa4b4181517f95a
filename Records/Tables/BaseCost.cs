namespace Tarnwick.Records;

/// One line of a price or reward, by numbers. Can also be written as "100 gold".
[Short(nameof(quantity), nameof(item))]
public sealed class BaseCost : ILongReward, IAfterRead
{
    public int costType;
    public int costId;
    public int quantity;

    [Key("item")]
    ItemData? item;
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
