using Tarnwick.Records;

namespace Tarnwick.Main.Player;

/// When a section of the shop is open, or an offer.
public sealed class ShopScheduler(int sectionId) : ShopSchedulerBase
{
    /// The section, or the `SchedulerId` of the offer.
    public readonly int sectionId = sectionId;
}
