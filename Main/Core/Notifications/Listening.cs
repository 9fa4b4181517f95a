using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Lets a component hear notifications. Nobody has to take the listener off again: it ends with the component.
public static class Listening
{
    /// Hears what is told from now on, until the component is destroyed.
    public static void Listen(this Component component, Action<Notification> listener, params ReadOnlySpan<Notification.Type> types) =>
        Listen(listener, types, component.WhenDestroyed);

    /// The same, after hearing at once what was told last.
    public static void ListenFromLast(
        this Component component,
        Action<Notification> listener,
        params ReadOnlySpan<Notification.Type> types
    ) => Listen(listener, types, component.WhenDestroyed, fromLast: true);

    /// Hears what is told until the component is disabled. Its place is `OnEnable`.
    public static void ListenWhileEnabled(
        this Component component,
        Action<Notification> listener,
        params ReadOnlySpan<Notification.Type> types
    ) => Listen(listener, types, component.WhenDisabled);

    static void Listen(Action<Notification> listener, ReadOnlySpan<Notification.Type> types, Action<Action> atTheEnd, bool fromLast = false)
    {
        // Single screens are tested without a bus.
        if (NotificationManager.instance is not { } bus)
            return;
        foreach (var type in types)
        {
            atTheEnd(() => bus.RemoveListener(type, listener));
            bus.AddListener(type, listener, ignorePreviousNotifications: !fromLast);
        }
    }
}
