using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Where subsystems meet without knowing each other. It keeps the last notification of each type for those who start to listen later,
/// and drops one that says what the last one said.
public sealed class NotificationManager : Singleton<NotificationManager>
{
    sealed class Listeners
    {
        public readonly List<Action<Notification>?> list = [];
        public int delivering;

        /// Who left while the list was being walked, and from where. Who comes back in the same moment takes the old place.
        public readonly Dictionary<Action<Notification>, int> gaps = [];
    }

    readonly Dictionary<Notification.Type, Notification> notifications = [];
    readonly Listeners[] listeners = [.. Enum.GetValues<Notification.Type>().Select(_ => new Listeners())];

    /// Unless told otherwise, the listener hears the last notification of the type at once.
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
        // While it is being walked the list keeps its places.
        if (all.delivering > 0)
            (all.list[index], all.gaps[listener]) = (null, index);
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
            if (--all.delivering == 0 && all.gaps.Count > 0)
            {
                all.list.RemoveAll(static l => l == null);
                all.gaps.Clear();
            }
        }
    }

    public Notification? GetLastNotification(Notification.Type notificationType) => notifications.GetValueOrDefault(notificationType);

    /// Forgets what was said; listeners stay.
    public void ClearNotifications() => notifications.Clear();

    /// For posters that may live without the bus, as in tests of a single screen.
    public static void Post(Notification notification, bool forced = false) => instance?.Notify(notification, forced);
}
