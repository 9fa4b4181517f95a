namespace Tarnwick.Records.Core;

/// Where subsystems meet without knowing each other. It keeps the last notification of each type for those who start to listen later,
/// and drops one that says what the last one said.
public sealed class NotificationManager : Singleton<NotificationManager>
{
    sealed class Listeners
    {
        public readonly List<Action<Notification>?> list = [];
        public int delivering;
        public bool hasGaps;
    }

    readonly Dictionary<Notification.Type, Notification> notifications = [];
    readonly Listeners[] listeners = [.. Enum.GetValues<Notification.Type>().Select(_ => new Listeners())];

    /// Unless told otherwise, the listener hears the last notification of the type at once.
    public void AddListener(Notification.Type notificationType, Action<Notification> listener, bool ignorePreviousNotifications = false)
    {
        listeners[(int)notificationType].list.Add(listener);
        if (!ignorePreviousNotifications && notifications.TryGetValue(notificationType, out var last))
            listener(last);
    }

    public void RemoveListener(Notification.Type notificationType, Action<Notification> listener)
    {
        var all = listeners[(int)notificationType];
        var index = all.list.IndexOf(listener);
        if (index < 0)
            return;
        // While it is being walked the list keeps its places.
        if (all.delivering > 0)
            (all.list[index], all.hasGaps) = (null, true);
        else
            all.list.RemoveAt(index);
    }

    /// Tells everybody who listened when this call began and still does.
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
            if (--all.delivering == 0 && all.hasGaps)
            {
                all.list.RemoveAll(static l => l == null);
                all.hasGaps = false;
            }
        }
    }

    public Notification? GetLastNotification(Notification.Type notificationType) => notifications.GetValueOrDefault(notificationType);

    /// Forgets what was said; listeners stay.
    public void ClearNotifications() => notifications.Clear();

    /// For posters that may live without the bus, as in tests of a single screen.
    public static void Post(Notification notification, bool forced = false) => instance?.Notify(notification, forced);
}
