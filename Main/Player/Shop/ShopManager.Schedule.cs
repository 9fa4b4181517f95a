using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Player;

/// The windows in which some sections and offers are open.
public sealed partial class ShopManager
{
    readonly Dictionary<int, ShopScheduler> scheduledShops = [];

    /// The window of a scheduled section, or of a scheduled offer by its scheduler's number.
    public ShopScheduler? GetShopScheduled(int sectionId) => scheduledShops.GetValueOrDefault(sectionId);

    public bool IsActive(int sectionId) => GetShopScheduled(sectionId)?.IsActiveAndRunning() == true;

    void StartScheduleListening()
    {
        this.Listen(OnScheduleEvent, Notification.Type.SCHEDULEDEVENT_UPDATED);
        // What the schedule has told before anybody listened.
        foreach (var known in ScheduleManager.instance?.eventList.Values.ToList() ?? [])
            if (ListOf(known) is { } listId)
                UpdateShopScheduler(listId, known);
    }

    static int? ListOf(ScheduleEvent scheduled) =>
        scheduled.GetDataAsIfKindMatch<SectionSecheduleEventData>(ScheduleKind.ShopRefresh) is { listId: not -1 and var id } ? id : null;

    void OnScheduleEvent(Notification notification)
    {
        if (notification is not SchedulerNotification news)
            return;
        var changed = false;
        foreach (var removed in news.removedEvents ?? [])
            if (ListOf(removed) is { } listId)
                changed |= RemoveShopScheduler(listId, removed);
        foreach (var updated in news.updatedEvents ?? [])
            if (ListOf(updated) is { } listId)
                changed |= UpdateShopScheduler(listId, updated);
        CheckIf(changed);
    }

    /// A window keeps its event until that is over; then it takes one that runs.
    bool UpdateShopScheduler(int listId, ScheduleEvent scheduled)
    {
        if (!scheduledShops.TryGetValue(listId, out var window))
            scheduledShops[listId] = window = new(listId);
        else if (window.eventId != 0 && window.eventId != scheduled.id && (window.IsActiveAndRunning() || !scheduled.IsActiveAndRunning()))
            return promoManager.UpdateScheduled(window);
        Move(window, scheduled.IsFinished() ? Running(listId) ?? scheduled : scheduled);
        return promoManager.UpdateScheduled(window);
    }

    /// Where several run, the one that ends last.
    static ScheduleEvent? Running(int listId) =>
        ScheduleManager.instance?.runningEvents.Where(e => ListOf(e) == listId).MaxBy(e => e.endTimeTicks);

    /// When its event is withdrawn, a window takes another that runs, or closes.
    bool RemoveShopScheduler(int listId, ScheduleEvent removed)
    {
        if (!scheduledShops.TryGetValue(listId, out var window) || window.eventId != removed.id)
            return false;
        Move(window, Running(listId));
        return promoManager.OnScheduledEventRemoved(window, removed.id);
    }

    static void Move(ShopScheduler window, ScheduleEvent? scheduled)
    {
        var before = (window.eventId, window.startTime, window.endTime);
        window.UpdateFromScheduler(scheduled);
        if (scheduled == null)
            NotificationManager.Post(new ShopRemoveNotification(window.sectionId), true);
        else if (before != (window.eventId, window.startTime, window.endTime))
            NotificationManager.Post(new ShopUpdateNotification(window.sectionId), true);
    }
}
