using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// Base of popups that join a guild. After leaving one there is a waiting time, which they count down.
public abstract class GuildCDRelatedPopup : BasePopup
{
    GenericErrorPopup? errorPopup;

    protected static GuildManager guildManager => UserInfo.Get().GuildManager;

    protected static bool MustWait => TimeSyncManager.GetCurrentServerTime() < guildManager.JoinTime;

    protected void CDError(string titleKey)
    {
        errorPopup = GenericErrorPopup.ShowError(titleKey, ("ERR_JOIN_ON_COOLDOWN", GetCdText()), true, null);
        errorPopup?.AddOnCloseCallback(() =>
        {
            Cancel(UpdateErrorTimer);
            errorPopup = null;
        });
        Repeat(UpdateErrorTimer, 1, 1);
    }

    void UpdateErrorTimer() => errorPopup?.UpdateDesc(("ERR_JOIN_ON_COOLDOWN", GetCdText()));

    string GetCdText()
    {
        if (TimeSyncManager.GetRemainingTimeString(guildManager.JoinTime) is { Length: > 0 } left)
            return left;
        Cancel(UpdateErrorTimer);
        return "00:00";
    }

    /// The server refused because of the waiting time, and tells how long it lasts.
    protected void RefreshCooldown(string titleKey) =>
        GuildNetworkHelper.Status(
            result =>
            {
                if (!result.Succeeded(out GuildStatusResponse? answer))
                    return;
                guildManager.Set(answer.guild, answer.app, answer.role, answer.joinTime);
                if (this.IsAlive())
                    CDError(titleKey);
            },
            true
        );
}
