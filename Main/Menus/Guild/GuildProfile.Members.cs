/*
 * Loads the member list of the shown guild and keeps its rows sorted. RefreshMembers asks for the
 * list, then for the online times, and posts both as a GuildMembersNotification. OnMembers takes
 * it up in the views of that guild and calls DisplayMembers, which shows the rows at once and
 * fills and sorts them as profiles arrive. The request time ties the steps together: a list no
 * newer than lastRefresh is dropped, and a profile counts only while its list is the shown one.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

public sealed partial class GuildProfile
{
    /// In display order. Hidden rows are reused.
    readonly List<GuildMemberPanel> memberPanels = [];
    List<string> memberIds = [];

    /// When the shown list was asked for, in server milliseconds.
    long lastRefresh;

    public void ClearMembers()
    {
        foreach (var row in memberPanels)
        {
            row.ReleaseAssets();
            row.owner.Active = false;
        }
        // A new list instead of Clear, because memberIds may be the list from a notification,
        // which other views hold too.
        memberIds = [];
    }

    /// The answer is shown by all open views of this guild.
    public void RefreshMembers()
    {
        // The server's clock may have been set back since the last list.
        var (asked, shown) = (Math.Max(TimeSyncManager.GetCurrentServerTime(), lastRefresh + 1), guild!);
        ClearMembers();
        // The loading overlay appears only for the first list, and only while the list is visible.
        GuildNetworkHelper.GetMembers(shown.id, displayLoading: lastRefresh == 0 && membersContainer.ActiveInHierarchy, result =>
        {
            // Answers can arrive out of order. If lists were asked for at 1000 and 1500 and the
            // later one is shown first, lastRefresh is 1500 and the answer for 1000 ends here.
            if (!this.IsAlive() || lastRefresh >= asked || !result.Succeeded(out GuildMembersResponse? answer))
                return;
            var (me, found) = (UserHelper.GetUserId(), false);
            var members = new SortedDictionary<GuildInfo.Role, List<GuildInfo.Member>>();
            var ids = new List<string>();
            foreach (var member in answer.list)
            {
                // The player's own entry is checked before the KICK filter, so that a KICK of the
                // player reaches CheckIfChanged too. If that reports a change, this list is
                // dropped and the manager refreshed.
                if (member.id == me)
                {
                    if (Manager.CheckIfChanged(shown, member.role))
                    {
                        Manager.Refresh();
                        return;
                    }
                    found = true;
                }
                if (member.role == GuildInfo.Role.KICK)
                    continue;
                ids.Add(member.id);
                members.AddInKey(member.role, member);
            }
            if (!found && Manager.Guild?.id == shown.id)
                Manager.Refresh();
            OnlineTimeHelper.GetOnlineTime(ids, times =>
            {
                // A newer list may have been shown while the times were loading. Without times the
                // profiles keep their own lastOnline.
                if (this.IsAlive() && lastRefresh < asked)
                    NotificationManager.Post(new GuildMembersNotification(shown.id, asked, members, times ?? [], ids));
            });
        });
    }

    void OnMembers(Notification notification)
    {
        var news = (GuildMembersNotification)notification;
        if (news.guildId != guild!.id || lastRefresh >= news.requestTime)
            return;
        // Must be set before DisplayMembers, whose callbacks compare their time with it.
        lastRefresh = news.requestTime;
        ClearMembers();
        memberIds = news.ids;
        DisplayMembers(news.members, news.onlineTimes, news.requestTime);
    }

    /// Sorts by role, then by power, which is known once the profiles have arrived.
    public void DisplayMembers(
        SortedDictionary<GuildInfo.Role, List<GuildInfo.Member>> members,
        Dictionary<string, DateTime> onlineTimes,
        long time
    )
    {
        var (shown, waiting, total, index) = (guild!, members.TotalCount(), 0L, 0);
        gTotalPower.text = "-";
        // The list wins over the stored count: with 30 stored and 29 listed, the guild gets 29 and
        // GUILD_COUNT tells the views to redraw it.
        if (shown.memberCount != waiting)
        {
            shown.memberCount = waiting;
            NotificationManager.Post(new OtherGuildNotification(Notification.Type.GUILD_COUNT, shown.id));
        }
        foreach (var (role, list) in members)
        {
            // first is where the role's block of rows begins; placed holds the powers already
            // sorted into it, highest first.
            var (first, placed) = (index, new List<long>());
            foreach (var member in list)
            {
                var row = GetFreeMemberPanel(index++);
                row.Init();
                UserGeneratedContentHelper.DownloadPublicProfile(member.id, profile =>
                {
                    if (!this.IsAlive() || profile == null || time != lastRefresh)
                        return;
                    if (onlineTimes.TryGetValue(profile.UserId, out var seen))
                        profile.lastOnline = seen;
                    row.Init(role, profile, shown);
                    total += row.Power;
                    // Counts the rows that stay above. With 900 and 500 placed, a power of 700
                    // gets rank 1 and goes between them; an equal power goes below the earlier
                    // one.
                    var rank = placed.Count(p => p >= row.Power);
                    placed.Insert(rank, row.Power);
                    MoveTo(row, first + rank);
                    // No partial sum is shown: the label keeps "-" until the last profile is in.
                    if (--waiting == 0)
                        gTotalPower.text = TextProvider.BigNumbers(total);
                });
            }
        }
    }

    /// <summary>
    /// Keeps memberPanels in the same order as the rows on screen, since GetFreeMemberPanel takes
    /// rows by index.
    /// </summary>
    void MoveTo(GuildMemberPanel row, int place)
    {
        if (row.owner.SiblingIndex == place)
            return;
        row.owner.SiblingIndex = place;
        memberPanels.Remove(row);
        memberPanels.Insert(place, row);
    }

    /// <summary>
    /// Needs rising indices from 0: an index equal to Count adds a row, and a greater one throws.
    /// </summary>
    public GuildMemberPanel GetFreeMemberPanel(int index)
    {
        if (index == memberPanels.Count)
        {
            memberPanels.Add(memberPrefab());
            membersContainer.Add(memberPanels[index].owner);
        }
        memberPanels[index].owner.Active = true;
        return memberPanels[index];
    }
}
