using Tarnwick.Engine;

namespace Tarnwick.Client;

/// Subscribes components to notifications. The subscription ends with the component.
public static class Listening
{
    /// Receives notifications from now on, until the component is destroyed.
    public static void Listen(this Component component, Action<Notification> listener, params ReadOnlySpan<Notification.Type> types) =>
        Listen(listener, types, component.WhenDestroyed);

    /// The same, but also immediately receives the last notification of each type.
    public static void ListenFromLast(
        this Component component,
        Action<Notification> listener,
        params ReadOnlySpan<Notification.Type> types
    ) => Listen(listener, types, component.WhenDestroyed, fromLast: true);

    /// Receives notifications until the component is disabled. Call it in `OnEnable`.
    public static void ListenWhileEnabled(
        this Component component,
        Action<Notification> listener,
        params ReadOnlySpan<Notification.Type> types
    ) => Listen(listener, types, component.WhenDisabled);

    static void Listen(Action<Notification> listener, ReadOnlySpan<Notification.Type> types, Action<Action> atTheEnd, bool fromLast = false)
    {
        // Tests of single screens have no notification manager.
        if (NotificationManager.instance is not { } bus)
            return;
        foreach (var type in types)
        {
            atTheEnd(() => bus.RemoveListener(type, listener));
            bus.AddListener(type, listener, ignorePreviousNotifications: !fromLast);
        }
    }
}
