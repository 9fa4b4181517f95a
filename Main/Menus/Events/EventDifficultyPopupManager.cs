/*
 * Queues an unlock popup for each path of the current event that has opened but was not announced
 * yet. OnMenuLoaded rebuilds the queue when an event screen has loaded, IsWaiting reports it, and
 * each Run shows one popup from it. A path is marked as seen only when its popup closes, so one
 * whose popup could not open is queued again at the next load.
 */
using Tarnwick.Client;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// Shows a popup for each newly opened path of an event, once in each run.
public sealed class EventDifficultyPopupManager : ScreenInterruption<EventDifficultyPopupManager>
{
    /// The paths to show, counted from 1.
    readonly List<int> difficulties = [];
    EventData? eventData;

    /// Not after the last battle, when no path can be chosen any more.
    public override bool IsWaiting => difficulties.Count > 0 && eventData?.IsGameplayRunning() == true;

    protected override void OnStart() => this.Listen(OnMenuLoaded, Notification.Type.MENU_LOADED);

    void OnMenuLoaded(Notification notification)
    {
        if (notification is not MenuLoadedNotification { screenType: ScreenType.HERO_EVENT_MENU or ScreenType.SPECIAL_EVENT_MENU })
            return;
        // Cleared before the check for paths, or entries of an earlier event would outlive a
        // change to one without paths.
        difficulties.Clear();
        eventData = UserInfo.Get().EventHistoryManager.GetCurrentEventData();
        if (eventData is not IDifficultyEvent paths)
            return;
        // Index counts from 0 and the queue from 1: path 2 is queued as 3, and Run marks it with
        // number - 1.
        foreach (var (i, path) in paths.Difficulties.Index())
            if (path is { HasUnlockCondition: true, Available: true } && !IDifficultyEvent.Difficulty.HasPopupBeenSeen(eventData, i))
                difficulties.Add(i + 1);
    }

    public override void Run()
    {
        IsRunning = difficulties.Count > 0;
        if (!IsRunning)
            return;
        // The callback needs its own copy, since OnMenuLoaded may replace eventData while the
        // popup is open.
        var (number, told) = (difficulties[0], eventData!);
        difficulties.RemoveAt(0);
        var popup = Navigation.OpenPopup(
            new UnlockPopupNavigationData(new($"unlocks/difficulty-{number}"), ("EVENT_DIFFICULTY_POPUP", number.ToString()))
        );
        if (popup == null)
            IsRunning = false;
        else
            popup.AddOnCloseCallback(() =>
            {
                // The mark belongs to one run, named by its schedulerEventId; without an entered
                // run nothing is marked.
                if (UserInfo.Get().EventHistoryManager.enteredEvents.TryGetValue(told.internalId, out var run))
                    UserHelper.SetEventDifficultyPopupSeen(told.internalId, run.schedulerEventId, number - 1);
                IsRunning = false;
            });
    }

    public override void Reset()
    {
        difficulties.Clear();
        IsRunning = false;
    }
}
