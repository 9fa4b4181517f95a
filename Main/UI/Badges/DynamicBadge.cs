using Tarnwick.Main.Core;
using Tarnwick.Main.Player;

namespace Tarnwick.Main.UI;

/// What a badge counts.
public class BadgeUpdaterBase
{
    /// Counts again after news; a rule may look only at what the news are about.
    public virtual int UpdateValue(Notification notification) => ComputeValue();

    public virtual int ComputeValue() => 0;

    /// The badge has become visible.
    public virtual void OnEnable() { }
}

/// A rule that begins to count once a battle has been won.
public sealed class DynamicBadge
{
    /// Below 0 it counts from the beginning.
    public int battleID = -1;
    public BadgeUpdaterBase updater = new();

    bool? available;

    public bool IsAvaible() => available ??= battleID < 0 || UserInfo.Get().BattleHistoryManager.IsBattleFinished(battleID);
}

/// A badge that counts by a rule, whenever there are news of some kinds.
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
