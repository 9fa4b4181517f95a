using Tarnwick.Engine;

namespace Tarnwick.Records;

/// A reward by numbers: the item's type and id, and its source.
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

    /// The caller decides how to round the fraction.
    public Receivable(FloatReceivable other)
    {
        type = other.type;
        instanceId = other.instanceId;
        source = other.source;
    }

    [NotOnWire]
    public int ID => instanceId;

    [NotOnWire]
    public long LQuantity => quantity;

    public override string ToString() => $"Type:{(ItemType)type}, itemId:{instanceId}, quantity:{quantity}";
}

/// A reward that is still accumulating.
public sealed class FloatReceivable : ReceivableBase
{
    public float quantity;

    public override string ToString() => $"Type:{(ItemType)type}, itemId:{instanceId}, quantity:{quantity}";
}
