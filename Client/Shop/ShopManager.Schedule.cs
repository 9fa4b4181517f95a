/*
 * Keeps one window per section id, which a refresh fills from the calendar before it posts the
 * change and updates the promotions. The queries only read these windows, so a section never
 * refreshed counts as closed.
 */
namespace Tarnwick.Client;

/// When scheduled sections and offers are open.
public sealed partial class ShopManager
{
    readonly Dictionary<int, ShopScheduler> scheduledShops = [];
    readonly ScheduleFollower calendar;

    /// For an offer, pass its `SchedulerId`.
    public ShopScheduler? GetShopScheduled(int sectionId) => scheduledShops.GetValueOrDefault(sectionId);

    public bool IsActive(int sectionId) => GetShopScheduled(sectionId)?.IsActiveAndRunning() == true;

    void RefreshScheduledEvent(int sectionId)
    {
        if (!scheduledShops.TryGetValue(sectionId, out var window))
            scheduledShops[sectionId] = window = new(sectionId);
        // Copied first because Follow changes the window in place.
        var before = (window.schedulerEventId, window.startTimeTicks, window.endTimeTicks);
        window.Follow(calendar.GetEntries(sectionId));
        // Id 0 posts a removal at each refresh, even if it was 0 before; otherwise an unchanged
        // window posts nothing.
        if (window.schedulerEventId == 0)
            NotificationManager.Post(new ShopRemoveNotification(sectionId), true);
        else if (before != (window.schedulerEventId, window.startTimeTicks, window.endTimeTicks))
            NotificationManager.Post(new ShopUpdateNotification(sectionId), true);
        CheckIf(promoManager.UpdateScheduled(window, before.schedulerEventId));
    }
}
