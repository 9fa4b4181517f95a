using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// When the calendar opens an offer, a section of the shop or a popup.
public class ShopSchedulerBase : ScheduledWindow;
