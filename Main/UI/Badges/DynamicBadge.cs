using Tarnwick.Client;

namespace Tarnwick.Main.UI;

/// The rule by which a badge counts.
public class BadgeUpdaterBase
{
    /// Counts again after a notification. A rule may check only what the notification is about.
    public virtual int UpdateValue(Notification notification) => ComputeValue();

    public virtual int ComputeValue() => 0;

    /// Called when the badge becomes visible.
    public virtual void OnEnable() { }
}

/// A rule that counts only after a battle has been won.
public sealed class DynamicBadge
{
    /// Below 0 it always counts.
    public int battleID = -1;
    public BadgeUpdaterBase updater = new();

    bool? available;

    public bool IsAvaible() => available ??= battleID < 0 || UserInfo.Get().BattleHistoryManager.IsBattleFinished(battleID);
}

/// A badge that counts by a rule after some notifications.
public sealed class ButtonBadge : Badge
{
    public required DynamicBadge badge;
    public required Notification.Type[] notifs;

    protected override void OnEnable()
    {
        if (!badge.IsAvaible())
            return;
        this.ListenWhileEnabled(Count, notifs);
        badge.updater.OnEnable();
        UpdateText(badge.updater.ComputeValue());
    }

    void Count(Notification notification) => UpdateText(badge.updater.UpdateValue(notification));
}
