using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// Shows the reminders that the player has not switched off. They are planned anew every few seconds, so changes need not be reported.
public sealed class LocalNotificationsManager : Manager<LocalNotificationsManager>
{
    const float secondsBetweenPlans = 5;

    /// Times without an end are larger than this.
    const long tooFar = 366 * TimeUnit.DAY_IN_MS;

    /// Reminds players who have not played for this many hours.
    readonly List<int> inactiveNotificationTimers = [24, 72];
    public required string folder;

    /// Makes a day of absence a minute, and adds its time to each reminder.
    public bool debugNotifications;

    List<LocalNotification> planned = [];
    bool isLookedAt = true;

    /// The reminders saved by the last session. They are kept if the player does not log in.
    List<LocalNotification>? before;

    /// Shows a message outside the game's window.
    public Func<string, string, bool> showOutside = DesktopMessage.Show;

    protected override void OnStart()
    {
        before = LeftReminders.Read(folder)?.notifications;
        LeftReminders.TakeAway(folder);
        StartRoutine(Remind());
    }

    protected override void OnFocus(bool focused) => isLookedAt = focused;

    IEnumerator Remind()
    {
        while (true)
        {
            // Several are due at once when the computer was asleep. Each must be seen.
            foreach (var due in planned.Where(n => n.fireTime <= Now && !(n.until <= Now)))
            {
                Show(due);
                yield return Wait.RealSeconds(secondsBetweenPlans);
            }
            planned = IsReady ? WithTimes(Plan()) : [];
            yield return Wait.RealSeconds(secondsBetweenPlans);
        }
    }

    void Show(LocalNotification due)
    {
        if (isLookedAt || !showOutside(due.title, due.text))
            Screens.Current.Notify($"{due.title}. {due.text}");
    }

    /// Saves the reminders to be shown after the game is closed. Null if there are none or the player does not want them.
    public LeftReminders? Leave()
    {
        if ((IsReady ? PlanForLater() : before) is not { } notifications)
            return null;
        var left = new LeftReminders
        {
            notifications = [.. notifications.Where(n => n.fireTime > DateTime.UtcNow).OrderBy(n => n.fireTime)],
        };
        try
        {
            left.Write(folder);
            return left;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Nobody will remind: {error.Message}");
            return null;
        }
    }

    List<LocalNotification>? PlanForLater()
    {
        if (!UserHelper.IsReminded(Reminder.WhenClosed))
            return null;
        var comeBack = inactiveNotificationTimers.Select(hours =>
            In(
                debugNotifications ? TimeSpan.FromMinutes(hours / 24) : TimeSpan.FromHours(hours),
                "NOTIFICATION_INACTIVE_TITLE",
                "NOTIFICATION_INACTIVE_TEXT"
            )
        );
        var later = Plan().Concat(comeBack).ToList();
        // The server's clock stops with the game, so times are converted to the local clock.
        var shift = DateTime.UtcNow - Now;
        later.ForEach(n => (n.fireTime, n.until) = (n.fireTime + shift, n.until + shift));
        return WithTimes(later);
    }

    List<LocalNotification> WithTimes(List<LocalNotification> plan)
    {
        if (debugNotifications)
            plan.ForEach(n => n.title += $" {n.fireTime}");
        return plan;
    }

    static bool IsReady => GameDataManager.Current != null && TimeSyncManager.IsInitialized() && User.instance.IsAccountLoaded();

    static DateTime Now => TimeSyncManager.GetCurrentServerTimeAsUTCDateTime();

    static LocalNotification In(TimeSpan time, string title, string text) =>
        new()
        {
            title = TextProvider.GetText(title),
            text = TextProvider.GetText(text),
            fireTime = Now + time,
        };

    static List<LocalNotification> Plan()
    {
        var plan = new List<LocalNotification>();
        var player = UserInfo.Get();
        if (player.IdleManager.IsStarted() && !player.IdleManager.IsFinished())
            Add(
                Reminder.IdleFull,
                player.IdleManager.endTime - TimeSyncManager.GetCurrentServerTime(),
                "NOTIFICATION_IDLE_FULL_TITLE",
                "NOTIFICATION_IDLE_FULL_TEXT"
            );
        if (FreeOffer is { } offer)
            Add(
                Reminder.FreeWish,
                ShopManager.instance.GetActiveRefreshTime(offer) - TimeSyncManager.GetCurrentServerTime(),
                "NOTIFICATION_FREE_FROG_TITLE",
                "NOTIFICATION_FREE_FROG_TEXT"
            );
        if (player.CastleHistoryManager.GetAccountCastle(GameDataManager.Current!.castleId) is { } castle && castle.IsActiveAndRunning())
            Add(Reminder.CastleReset, castle.MillisecondsBeforeEnd, "NOTIFICATION_RESET_CASTLE_TITLE", "NOTIFICATION_RESET_CASTLE_TEXT");
        // All mission lists share one reminder: that of the last one in the catalogue that has an end.
        if (
            GameDataManager
                .Current.GetMissionListDataList()
                .Values.Where(l => l.NeedToBeNotify())
                .Select(l => (List: l, Time: UntilReminder(l)))
                .LastOrDefault(l => l.Time is > 0 and < tooFar) is
            { List: { } list, Time: var time }
        )
            Add(
                Reminder.Missions,
                time,
                list.titleLocalNotification,
                list.descriptionLocalNotification,
                list.minuteBeforeNotification * TimeUnit.MIN_IN_MS
            );
        return plan;

        // Ignores times that have passed or are not limited. The reminder is true for another <paramref name="holds"/> milliseconds.
        void Add(Reminder reminder, long milliseconds, string title, string text, long? holds = null)
        {
            if (milliseconds is not (> 0 and < tooFar) || !UserHelper.IsReminded(reminder))
                return;
            var notification = In(TimeSpan.FromMilliseconds(milliseconds), title, text);
            notification.until = holds is { } valid ? notification.fireTime.AddMilliseconds(valid) : null;
            plan.Add(notification);
        }
    }

    static ShopData? FreeOffer =>
        ShopManager.instance.GetShopSections().SelectMany(s => s.shopDatas).FirstOrDefault(o => o.IsFree() && o.IsNotLocked());

    static long UntilReminder(MissionListData list) =>
        UserInfo.Get().MissionsStatusManager.GetMissionListStatus(list.internalId) is { } status && status.IsActiveAndRunning()
            ? status.MillisecondsBeforeEnd - list.minuteBeforeNotification * TimeUnit.MIN_IN_MS
            : 0;
}
