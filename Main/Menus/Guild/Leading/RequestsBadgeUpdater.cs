using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

/// Counts the players who want to join the guild, for those who may let them in.
public sealed class RequestsBadgeUpdater : BadgeUpdaterBase
{
    static GuildManager Manager => UserInfo.Get().GuildManager;

    public override int ComputeValue() => Manager.Requests;

    public override void OnEnable() => Manager.CountRequestsRegularly();

    /// In the upper right corner of a button.
    internal static SceneObject Create() =>
        Badge.Create(
            RectTransform.At(Anchor.UpperRight, 10, 10, 0, 0),
            new ButtonBadge
            {
                badge = new() { updater = new RequestsBadgeUpdater() },
                notifs = [Notification.Type.GUILD_REQUESTS],
            }
        );
}
