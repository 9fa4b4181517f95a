namespace Tarnwick.Records.Wire;

public static partial class Calls
{
    /// Turns items into others: gear into dust, potions into energy.
    public static readonly Call<CrushMachineRequest, ShopResponse> ExchangeItem = new(
        NetworkMethod.POST,
        ApiEndpoint.CRUSH_ITEM,
        "/accounts/item/exchange"
    );
}

public sealed class CrushMachineRequest(int itemId, long quantity) : PurchaseRequest
{
    public int itemId = itemId;
    public long quantity = quantity;

    public CrushMachineRequest()
        : this(0, 0) { }
}
