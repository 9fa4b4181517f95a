using Tarnwick.Engine;

namespace Tarnwick.Records;

/// Why something was granted or spent.
public enum ReceivableSourceEnum
{
    BATTLE,
    SHOP,
    PLAYER_LEVEL_REWARD,
    IDLE_MODE_REWARD,
    IAP,
    GIFT,
    UNIT_DETAILS_SPENDING,
    LOADING,
    MINIGAME,
    MISSION,
    MISSION_CHEST,
    CASTLE_CHEST,
    CASTLE_BATTLE,
    DAILY_LOGIN,
    INSTANT_REPLAY,
    CASTLE_POTION,
    CASTLE_COLLECTOR,
    PLAYER_DETAILS_SPENDING,
    SOURCE_PLAYER_EVENT,
    ACHIEVEMENT,
    IDLE_BOOST_REWARD,
    CRUSH_MACHINE,
    LINKED_LVL,
    REFRESH_ITEM,
    ADS,
}

/// A reward by numbers: the item's type and number, and where it came from.
public abstract class ReceivableBase
{
    public int type;
    public int instanceId;
    public int source;
}

public sealed class Receivable : ReceivableBase, ILongReward
{
    public long quantity;

    public Receivable() { }

    /// The caller decides how the fraction is rounded.
    public Receivable(FloatReceivable other)
    {
        type = other.type;
        instanceId = other.instanceId;
        source = other.source;
    }

    [NotOnWire]
    public int Type => type;

    [NotOnWire]
    public int ID => instanceId;

    [NotOnWire]
    public long LQuantity => quantity;

    public override string ToString() => $"Type:{(ItemType)type}, itemId:{instanceId}, quantity:{quantity}";
}

/// A reward that is still in the making.
public sealed class FloatReceivable : ReceivableBase
{
    public float quantity;

    public override string ToString() => $"Type:{(ItemType)type}, itemId:{instanceId}, quantity:{quantity}";
}
