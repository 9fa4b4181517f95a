using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// How much the player has of an item that belongs to a place or an event: a castle's coin, an event's points.
public sealed class EventItemComponent : ResourceComponent
{
    /// Asked each time that the bar is filled.
    public required Func<ItemData?> item;
    public required LoadedImage icon;

    /// Where rewards of this item fly to.
    public required ParticleForceFieldProvider destination;

    protected override ItemData? Counted => item();

    public override void Refresh()
    {
        var counted = item();
        owner.SetActive(counted != null);
        if (counted == null)
            return;
        icon.LoadIcon(counted.GetIcon());
        destination.SetDataId(counted);
        if (count.Increment == null)
            count.DisplayValue(counted.GetQuantity());
    }

    public override void Increment(CurrencyIncrementManager incrementManager)
    {
        if (item() is { } counted && incrementManager.GetIncrement(counted.internalId) is { } increment)
            Run(increment);
    }
}
