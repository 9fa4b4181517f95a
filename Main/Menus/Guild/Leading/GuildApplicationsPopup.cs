/*
 * Loads the ids of the players who applied to the guild, shows a row for each profile that
 * arrives, and sends the answers to one or to all of them. Refresh fetches the ids and Display
 * turns them into rows. A profile's buttons and the two buttons for all meet in
 * UpdateApplications, whose callback removes what is settled and displays the rest. Each new list
 * raises version, so that late answers for an older one are dropped. Changes are noted in
 * refreshOnClose, and Close then refreshes the guild.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// The open applications. A row opens the player's profile; two buttons answer all applications at once.
public sealed partial class GuildApplicationsPopup : BasePopup
{
    /// <summary>
    /// Applications beyond this number stay in the list without a row.
    /// </summary>
    const int maxDisplayed = 50;

    /// <summary>
    /// Rows are reused and the list only grows, so hidden ones may still hold an earlier player.
    /// </summary>
    readonly List<GuildApplication> items = [];
    List<string> applications = [];
    GuildInfo? guild;
    bool refreshOnClose;

    /// Tells answers for an older list from those for the current one.
    int version;

    static GuildManager guildManager => UserInfo.Get().GuildManager;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        guild = guildManager.Guild;
        Refresh();
        this.Listen(RefreshCount, Notification.Type.GUILD_COUNT, Notification.Type.GUILD_MEMBERS);
        this.Listen(OnMyNotif, Notification.Type.GUILD_UPDATE);
    }

    void RefreshCount(Notification? _)
    {
        if (guild == null)
            return;
        memberCount.Set(guild.memberCount, GameConstants.guildMemberLimit);
        acceptAll.ChangeState(
            guild.memberCount >= GameConstants.guildMemberLimit ? MultiStateButton.CommonState.LOCKED : MultiStateButton.CommonState.BASIC
        );
    }

    public void Refresh()
    {
        if (guild == null)
            return;
        // A callback that finds a higher version belongs to an older list and stops.
        var mine = ++version;
        applications = [];
        banner.Init(guild.icon);
        RefreshCount(null);
        GuildNetworkHelper.GetApplications(guild.id, result =>
        {
            if (!this.IsAlive() || version != mine)
                return;
            if (result.Succeeded(out GuildApplicationResponse? answer))
                applications.AddRange(answer.playerIds);
            else
                Tell(result, "GUILD_GET_APPLICATION_FAILED");
            // Also runs after a failure, then with an empty list.
            Display(mine);
        });
    }

    /// Also closes this popup, for players who may no longer answer applications.
    void Tell(NetworkResult result, string title)
    {
        var isStale = GuildNetworkHelper.IsStale(result);
        // Keeps a true value that was set earlier.
        refreshOnClose |= isStale;
        result.Tell(title, (result.Reason, guild!.name), isStale ? Close : null);
    }

    public void Display(int shown)
    {
        foreach (var row in items)
            row.owner.Active = false;
        noApp.Active = applications.Count == 0;
        answers.Active = applications.Count > 0;
        foreach (var (i, id) in applications.Take(maxDisplayed).Index())
        {
            if (i == items.Count)
            {
                items.Add(GuildApplication.Create(762));
                items[i].ClickCallback = OpenProfile;
                applicants.content.owner.Add(items[i].owner);
                // A row stays hidden until its profile arrives. If none comes, its ID stays null
                // and UpdateAll leaves that player out.
                items[i].owner.Active = false;
            }
            var row = items[i];
            UserGeneratedContentHelper.DownloadPublicProfile(id, profile =>
            {
                if (!this.IsAlive() || profile == null || version != shown)
                    return;
                row.owner.Active = true;
                row.Init(profile);
            });
        }
        Layout.Rebuild(applicants.content);
    }

    void OpenProfile(IPlayerData player)
    {
        // Declared before it is assigned, because the lambda that closes the profile needs it.
        ProfilePopup? profile = null;
        profile = ProfilePopup.Open(
            new(
                player,
                new ProfilePopupData.Application(
                    accept =>
                    {
                        profile?.OnReturnButton();
                        UpdateApplications([player.UserId!], accept);
                    },
                    guild!.memberCount >= GameConstants.guildMemberLimit
                )
            )
        );
    }

    /// <summary>
    /// Answers only the rows on display: of 70 applications at most 50 are sent.
    /// </summary>
    public void UpdateAll(bool accept) => UpdateApplications([.. items.Select(i => i.ID).OfType<string>()], accept);

    public void UpdateApplications(List<string> ids, bool accept)
    {
        if (ids.Count > 0 && guildManager.Guild is { } mine)
            (accept ? Calls.AcceptApplications : Calls.RefuseApplications).Send(new() { guildId = mine.id, playerIds = ids }, result =>
                UpdateApplicationCallback(ids, result)
            );
    }

    void UpdateApplicationCallback(List<string> ids, NetworkResult<GuildUpdateApplicationResponse> result)
    {
        if (!this.IsAlive() || guild == null)
            return;
        const string title = "GUILD_UPDATE_APPLICATION_FAILED";
        if (!result.Succeeded(out GuildUpdateApplicationResponse? answer))
        {
            if (result.error == ServerError.ERR_GUILD_IS_FULL)
            {
                // The server knows better than the local count, so the count is raised to the
                // limit, which locks the accept button.
                SetFull();
                refreshOnClose = true;
            }
            Tell(result, title);
            return;
        }
        refreshOnClose = true;
        if (answer.guild != null)
            guild.Update(answer.guild);
        RefreshCount(null);
        // Told only for a single answer; in a larger batch such cases are removed without a word.
        if (ids.Count == 1 && answer.issues.Exists(i => i.errMsg == ServerError.ERR_NO_APPLICATION_UPDATE_PERFORMED))
            PopupManager.NotifyUserLoca(ServerError.ERR_NO_APPLICATION_UPDATE_PERFORMED);
        // Applications that were withdrawn or already answered are removed.
        var left = answer
            .issues.Where(i => i.errMsg is not ("" or ServerError.ERR_MEMBER_NOT_FOUND or ServerError.ERR_NO_APPLICATION_UPDATE_PERFORMED))
            .ToList();
        if (left.Exists(i => i.errMsg == ServerError.ERR_GUILD_IS_FULL))
            SetFull();
        var before = applications.Count;
        // Removes the ids that were sent and have no open issue. If a, b and c were sent and b
        // failed because the guild is full, only b stays.
        applications.RemoveAll(id => ids.Contains(id) && !left.Exists(i => i.playerId == id));
        if (applications.Count != before)
        {
            // With 70 applications and 50 answered, 20 are left and the list is fetched again.
            // With 120, the remaining 70 still fill the rows and are displayed from memory.
            if (before >= maxDisplayed && applications.Count < maxDisplayed)
                Refresh();
            else
                Display(++version);
            // If at least one application was settled, the full guild is shown by the locked
            // button alone. The error appears only when nothing could be removed.
            left.RemoveAll(i => i.errMsg == ServerError.ERR_GUILD_IS_FULL);
        }
        // One popup for the whole batch, with the first issue that is left.
        if (left.Count > 0)
            GenericErrorPopup.ShowError(
                title,
                left[0].errMsg == ServerError.ERR_GUILD_IS_FULL
                    ? (ServerError.ERR_GUILD_IS_FULL, guild.name)
                    : ServerError.CodeIn(left[0].errMsg),
                true,
                null
            );
    }

    void SetFull()
    {
        guild!.memberCount = GameConstants.guildMemberLimit;
        RefreshCount(null);
    }

    void OnMyNotif(Notification _)
    {
        if (guildManager.Guild is not { } now)
        {
            Close();
            return;
        }
        // Another guild needs its own applications; for the same one the new count is enough.
        var isOther = now.id != guild?.id;
        guild = now;
        if (isOther)
            Refresh();
        else
            RefreshCount(null);
    }

    public override void Close()
    {
        if (refreshOnClose)
            guildManager.Refresh();
        // Reset so that a second call does not refresh again.
        refreshOnClose = false;
        base.Close();
    }
}
