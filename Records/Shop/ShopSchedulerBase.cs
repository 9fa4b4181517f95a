using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// When an offer, a section of the shop or a popup is open.
public class ShopSchedulerBase : ScheduledWindow;
