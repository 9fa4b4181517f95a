using Tarnwick.Records;

namespace Tarnwick.Client;

/// When an offer or a section of the shop is open.
public sealed class ShopScheduler(int sectionId) : ShopSchedulerBase
{
    /// The id of the section, or the `SchedulerId` of the offer.
    public readonly int sectionId = sectionId;
}
