/*
 * Provides two counting rules, for claimable missions and unread messages, and a badge that adds
 * up several rules. When enabled, ConciergerieBadge prepares its rules, starts listening and shows
 * a full count; later notifications go through each available rule's UpdateValue instead.
 */
using Tarnwick.Client;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Counts the errands that can be collected.
public sealed class MissionBadgeUpdater : BadgeUpdaterBase
{
    public static readonly Notification.Type[] News = [Notification.Type.MISSION_LIST_UPDATE, Notification.Type.ACCOUNT_LOADED];

    /// Also counts those of side quests.
    public bool sideQuest;

    public override int ComputeValue() => UserInfo.Get().MissionsStatusManager.GetNumberOfClaimableMissions(sideQuest);
}

/// Counts unread letters.
public sealed class InboxBadgeUpdater : BadgeUpdaterBase
{
    public override int ComputeValue() => User.instance.Inbox.numUnRead;

    public override void OnEnable() => User.instance.Inbox.UpdateStatRegularly();
}

/// The sum of all badges in the gatehouse.
public sealed class ConciergerieBadge : Component
{
    public required Badge badge;
    public required List<DynamicBadge> tracked;
    public required Notification.Type[] notifs;

    protected override void OnEnable()
    {
        // Rules whose battle is not yet won are prepared too, but Show leaves them out of the sum.
        foreach (var rule in tracked)
            rule.updater.OnEnable();
        this.ListenWhileEnabled(Count, notifs);
        Show(rule => rule.ComputeValue());
    }

    void Count(Notification notification) => Show(rule => rule.UpdateValue(notification));

    /// <summary>
    /// Available rules with 2 and 3 give 5; with none available the sum is 0, which hides the
    /// badge.
    /// </summary>
    void Show(Func<BadgeUpdaterBase, int> count) => badge.UpdateText(tracked.Where(t => t.IsAvaible()).Sum(t => count(t.updater)));
}
