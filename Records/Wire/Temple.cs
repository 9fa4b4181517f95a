using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// The celestial temple. Heroes in its slots borrow a level from stronger ones.
public sealed class AccountLinkedLvlManager
{
    /// The slots that the player has bought.
    public Dictionary<int, AccountLinkedLvlSlot> slots = [];

    /// The heroes who borrow a level.
    public IEnumerable<int> LinkedIds => slots.Values.Select(s => s.unitId).Where(id => id > 0);

    /// The level that is lent: that of the fourth strongest hero outside the slots.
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

    /// Until then the slot rests, in server milliseconds; −1 for a slot that is ready.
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
    /// Pays with gems instead of items.
    public bool useGems;
}

public sealed class LinkedLvlResponse : BaseResponse
{
    public AccountLinkedLvlManager temple = new();
}

public sealed class LinkedLvlCostResponse : BaseLootResponse
{
    public AccountLinkedLvlManager temple = new();

    public LinkedLvlCostResponse() => baseSource = ReceivableSourceEnum.LINKED_LVL;
}
