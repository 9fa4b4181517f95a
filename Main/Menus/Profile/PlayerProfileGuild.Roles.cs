/*
 * Changes the guild role of the profile's player: promoting, demoting, kicking and handing over
 * the lead. Each action goes through ChangeRole, which asks for confirmation, sends the request
 * and announces the result through Tell. The code here does not write the role itself but posts a
 * notification with it. A refusal goes to OnRoleRefused, which fetches again what seems outdated.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Profile;

public sealed partial class PlayerProfileGuild
{
    /// Popups apply tags, so the name must not contain any.
    string PlayerName => playerData!.GetFriendlyName().Replace('<', '‹');

    public void SwitchRole()
    {
        // A member rises to officer; with any other role the player goes down to member. The key
        // also gives the title of a failure, such as "GUILD_PROMOTE_FAILED".
        var rises = role == GuildInfo.Role.MEMBER;
        var newRole = rises ? GuildInfo.Role.OFFICER : GuildInfo.Role.MEMBER;
        var key = rises ? "GUILD_PROMOTE" : "GUILD_DEMOTE";
        ChangeRole(
            ("GUILD_CHANGE_ROLE_CONFIRM", [TextProvider.GetText(key), PlayerName, TextProvider.GetText(GuildInfo.roleLoca[newRole])]),
            key + "_FAILED",
            newRole,
            () => TrackingManager.TrackGuildEvent(rises ? "PROMOTE" : "DEMOTE")
        );
    }

    /// <summary>
    /// Removal is sent as a change to the role KICK, so it shares the confirmation and the error
    /// handling.
    /// </summary>
    public void Kick() =>
        ChangeRole(("GUILD_KICK_CONFIRM", PlayerName), "GUILD_KICK_FAILED", GuildInfo.Role.KICK, () =>
            TrackingManager.TrackGuildEvent("KICK")
        );

    public void GiveLead() => ChangeRole(("GUILD_GIVE_LEAD_CONFIRM", PlayerName), "GUILD_GIVE_LEAD_FAILED", GuildInfo.Role.MASTER, () =>
        {
            // Two roles change, but ChangeRole announces only that of the profile's player. The
            // giver's own step down to member is therefore posted here.
            Tell(UserHelper.GetUserId(), GuildInfo.Role.MEMBER);
            TrackingManager.TrackGuildEvent("LEAD");
        });

    void Tell(string player, GuildInfo.Role newRole) => NotificationManager.Post(new MemberGuildNotification(guild, new(player, newRole)));

    public void ChangeRole(TextProvider.LocaInfo description, string failedTitle, GuildInfo.Role newRole, Action onSuccess)
    {
        // The guild is held in a local, so the request names the one seen when the question was
        // opened, even if the field changes before the player confirms.
        if (guild is not { } where)
        {
            // Without a guild there is nothing to send. The player is told that the member was not
            // found, and the real role is asked for.
            GenericErrorPopup.ShowError(failedTitle, ServerError.ERR_MEMBER_NOT_FOUND, true, null);
            RefreshStatus();
            return;
        }
        // The player alone cannot take these back.
        var isFinal = newRole is GuildInfo.Role.KICK or GuildInfo.Role.MASTER;
        Navigation.OpenPopup(
            new ConfirmPopupData(
                "",
                TextProvider.GetText(description),
                () => Calls.ChangeGuildRole.Send(new() { guildId = where.id, member = new(PlayerId, newRole) }, result =>
                    {
                        if (result.Succeeded(out GuildChangeRoleResponse? answer))
                        {
                            // Runs before the announcement below, so when the lead is given, the
                            // old master's new role is posted before that of the new one.
                            onSuccess();
                            // An answer without a member means that the player has left the guild,
                            // which is posted as KICK.
                            Tell(PlayerId, answer.member?.role ?? GuildInfo.Role.KICK);
                        }
                        else
                            OnRoleRefused(result, failedTitle, newRole);
                    }),
                keepKey: isFinal ? "BUTTON_CANCEL" : ""
            )
        );
    }

    void OnRoleRefused(NetworkResult result, string title, GuildInfo.Role newRole)
    {
        result.Tell(title);
        // The player already has the wanted role and only the view was behind, so the role is
        // announced as after a success.
        if (result.error == ServerError.ERR_ROLE_EQ_CURRENT)
            Tell(PlayerId, newRole);
        if (GuildNetworkHelper.IsStale(result))
            guildManager.Refresh();
        // Guild or membership is gone, so the role known here is no longer reliable and is fetched
        // anew.
        if (result.error is ServerError.ERR_GUILD_NOT_FOUND or ServerError.ERR_MEMBER_NOT_FOUND)
            RefreshStatus();
    }

    public void RefreshStatus() =>
        GuildNetworkHelper.Status(
            PlayerId,
            result =>
            {
                // The answer comes later, when the profile may already be closed. In that case, or
                // after a failure, nothing is posted and the old role stays.
                if (this.IsAlive() && result.Succeeded(out GuildStatusResponse? answer))
                    Tell(PlayerId, answer.role);
            },
            false
        );
}
