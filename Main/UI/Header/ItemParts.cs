using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// How much the player has of an item that belongs to a place or an event: a castle's coin, an event's points.
public sealed class EventItemComponent : HeaderComponent
{
    /// Asked each time that the bar is filled.
    public required Func<ItemData?> item;
    public required LoadedImage icon;
    public required AnimatedCount count;

    /// Where rewards of this item fly to.
    public required ParticleForceFieldProvider destination;

    public override bool IsResource => true;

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
        if (item() is not { } counted || incrementManager.GetIncrement(counted.internalId) is not { } increment)
            return;
        if (count.Increment is { } running)
            running.newValue += increment.newValue - increment.oldValue;
        else
            count.Increment = increment;
        count.StartAnim();
    }
}
