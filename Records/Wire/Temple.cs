using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// The temple's niches, where weak heroes borrow the level of strong ones.
public sealed class AccountLinkedLvlManager
{
    /// Those that the player has bought.
    public Dictionary<int, AccountLinkedLvlSlot> slots = [];

    /// Heroes that borrow a level.
    public IEnumerable<int> LinkedIds => slots.Values.Select(s => s.unitId).Where(id => id > 0);

    /// That of the weakest of the four strongest who borrow none.
    public int GetLinkedLvl(IEnumerable<AccountPlayerUnit> heroes) =>
        heroes
            .Where(u => !LinkedIds.Contains(u.id))
            .Select(u => u.level)
            .OrderDescending()
            .Skip(GameConstants.linkedLvlCount - 1)
            .FirstOrDefault(-1);
}

public sealed class AccountLinkedLvlSlot
{
    public int unitId = -1;

    /// Until then nobody can go in, in milliseconds of the server's clock. −1 for none.
    public long refreshEndTime = -1;
}

public class LinkedLvlRequest : BaseRequest
{
    public int slotId = -1;
}

public sealed class UseSlotRequest : LinkedLvlRequest
{
    public int unitId = -1;
}

public class SlotCostRequest : PurchaseRequest
{
    public int slotId = -1;
}

public sealed class UnlockSlotRequest : SlotCostRequest
{
    /// Pays the other price.
    public bool useGems;
}

public sealed class LinkedLvlResponse : BaseResponse
{
    /// The whole temple, as after the call.
    public AccountLinkedLvlManager temple = new();
}

public sealed class LinkedLvlCostResponse : BaseLootResponse
{
    public AccountLinkedLvlManager temple = new();

    public LinkedLvlCostResponse() => baseSource = ReceivableSourceEnum.LINKED_LVL;
}
