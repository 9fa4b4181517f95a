using Tarnwick.Engine;

namespace Tarnwick.Client;

/// Connects subsystems that do not know each other. It keeps the last notification of each type for later listeners, and does not send one
/// that repeats the last.
public sealed class NotificationManager : Singleton<NotificationManager>
{
    sealed class Listeners
    {
        public readonly List<Action<Notification>?> list = [];
        public int delivering;

        /// Listeners that were removed during a notification, with their index. If added again during the same notification, they get it
        /// back.
        public readonly Dictionary<Action<Notification>, int> gaps = [];
    }

    readonly Dictionary<Notification.Type, Notification> notifications = [];
    readonly Listeners[] listeners = [.. Enum.GetValues<Notification.Type>().Select(_ => new Listeners())];

    /// By default, the listener immediately receives the last notification of the type.
    public void AddListener(Notification.Type notificationType, Action<Notification> listener, bool ignorePreviousNotifications = false)
    {
        var all = listeners[(int)notificationType];
        if (all.gaps.Remove(listener, out var place))
            all.list[place] = listener;
        else
            all.list.Add(listener);
        if (!ignorePreviousNotifications && notifications.TryGetValue(notificationType, out var last))
            listener(last);
    }

    public void RemoveListener(Notification.Type notificationType, Action<Notification> listener)
    {
        var all = listeners[(int)notificationType];
        var index = all.list.IndexOf(listener);
        if (index < 0)
            return;
        // Indices must not change during a notification.
        if (all.delivering > 0)
            (all.list[index], all.gaps[listener]) = (null, index);
        else
            all.list.RemoveAt(index);
    }

    /// Calls all listeners that were there when this call began and have not been removed since.
    public void Notify(Notification notification, bool forced = false)
    {
        var type = notification.notificationType;
        if (!forced && notifications.TryGetValue(type, out var last) && last.IsEquals(notification))
            return;
        notifications[type] = notification;
        var all = listeners[(int)type];
        var count = all.list.Count;
        all.delivering++;
        try
        {
            for (var i = 0; i < count; i++)
                all.list[i]?.Invoke(notification);
        }
        finally
        {
            if (--all.delivering == 0 && all.gaps.Count > 0)
            {
                all.list.RemoveAll(static l => l == null);
                all.gaps.Clear();
            }
        }
    }

    public Notification? GetLastNotification(Notification.Type notificationType) => notifications.GetValueOrDefault(notificationType);

    /// Forgets the last notifications; listeners stay.
    public void ClearNotifications() => notifications.Clear();

    /// For senders that also work without a notification manager, as in tests of a single screen.
    public static void Post(Notification notification, bool forced = false) => instance?.Notify(notification, forced);
}
