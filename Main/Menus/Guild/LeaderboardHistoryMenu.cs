/*
 * Lists a guild's scores and places in events, newest first. Init takes the guild and asks the
 * server for its history. OnHistory then adds scheduled events that the answer lacks, asking for
 * the rank of each through Add. InitList builds the rows once waitingUpdates is back at zero, so
 * the list appears in one go. A click on a row opens the members' scores, as long as the event is
 * not too long over.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

public sealed class LeaderboardHistoryNavigationData(GuildInfo guildInfo)
    : NavigationLayerData(SceneType.MENU, ScreenType.LEADERBOARD_HISTORY_MENU)
{
    public readonly GuildInfo guildInfo = guildInfo;
}

/// The guild's results in all events, past and running.
public sealed class LeaderboardHistoryMenu : BaseMenu
{
    const string errorTitle = "LEADERBOARD_HISTORY_ERROR";

    /// So many days after an event the members' scores can still be seen.
    const int contributionDaysLimit = 7;

    readonly ScrollView boards = Skin.Scroll(
        RectTransform.Fill(24, 24, 92, 24),
        false,
        new Column { spacing = 8, childAlignment = Anchor.UpperCenter }
    );
    readonly SceneObject loadingIcon = Skin.Art("sign-clock", Skin.Middle(90, 90), new SlowTurn());
    readonly SceneObject empty = Skin.Art("notice", Skin.Middle(700, 210))
        .With(Skin.Text(Skin.Print("", 40, smallest: 28), RectTransform.Fill(70, 70, 44, 44), "LEADERBOARD_HISTORY_EMPTY"));
    /// <summary>
    /// The headings line up with LeaderboardHistoryItem, which has the same width. The name starts
    /// at 126 in both, and the place is centred on 784: 704 + 80 here, 716 + 68 in the row.
    /// </summary>
    readonly SceneObject titles = new("Titles", RectTransform.At(Anchor.UpperCenter, 0, -36, LeaderboardHistoryItem.Width, 50))
    {
        Skin.Text(Skin.Print("", 28, align: HorizontalAlignment.Left), Skin.At(126, 0, 330, 50), "LEADERBOARD_HISTORY_EVENT"),
        Skin.Text(Skin.Print("", 28), Skin.At(490, 0, 200, 50), "LEADERBOARD_HISTORY_SCORE"),
        Skin.Text(Skin.Print("", 28), Skin.At(704, 0, 160, 50), "EVENT_RANKING_RANK_TITLE"),
    };
    readonly SceneObject banner;
    readonly UIGuildIcon emblem;
    readonly Label guildName = Skin.Words("", 36, wrap: false, smallest: 20);
    /// <summary>
    /// Holds the server's entries and those added from the schedule, unsorted and possibly with
    /// equal keys until InitList.
    /// </summary>
    readonly List<LeaderboardHistoryData> historyList = [];
    long guildId = -1;
    /// <summary>
    /// Rank requests that have not answered yet.
    /// </summary>
    int waitingUpdates;
    /// <summary>
    /// The last error among the rank requests, kept until InitList shows it.
    /// </summary>
    string? err;

    LeaderboardHistoryMenu()
    {
        banner = UIGuildIcon.CreateBanner(Skin.At(44, 100, 300, 440), out emblem, out _);
        // Tags in other players' text are not applied.
        guildName.richText = false;
        headers = [new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT), new(HeaderEnum.TITLE, HeaderSide.LEFT)];
        musicConfigAsset = new("music/calm");
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var guild = ((LeaderboardHistoryNavigationData)navigationData).guildInfo;
        // Must be set before GetHistory, which sends it.
        guildId = guild.id;
        guildName.text = guild.name;
        emblem.Init(guild.icon);
        GetHistory();
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("LEADERBOARDS"));
    }

    void GetHistory()
    {
        loadingIcon.Active = true;
        empty.Active = false;
        titles.Active = false;
        NetworkHelper.instance.Execute(
            new NetworkConnection<LeaderboardHistoryResponse>(Calls.GetGuildHistory) { getAdditionalData = guildId.ToString() },
            result =>
            {
                if (!this.IsAlive())
                    return;
                if (result.Succeeded(out LeaderboardHistoryResponse? answer))
                {
                    OnHistory(answer);
                    return;
                }
                // Only a failure hides the clock here. After a success it keeps turning until
                // InitList, since ranks may still be on their way.
                loadingIcon.Active = false;
                result.Tell(errorTitle);
            }
        );
    }

    /// For boards that are not settled yet the server tells only the score; the place is worked out from it.
    void OnHistory(LeaderboardHistoryResponse answer)
    {
        historyList.AddRange(answer.list);
        var events = GameDataManager.Current!.registryEventData;
        // Takes a scheduled event only if it is a player event with a guild leaderboard, has a key
        // that is not empty, and is not in the list yet. An entry from the server is therefore not
        // asked for again.
        foreach (var opening in ScheduleManager.instance.eventList.Values)
            if (
                opening.GetDataAsIfKindMatch<EventScheduleEventData>(ScheduleKind.PlayerEvent) is { } data
                && events.GetDataWithSchedulerId(data.eventId)
                    is RulesEventData { eventSharedData.guildLeaderBoardData: { } board } happening
                && EventHistoryManager.GenerateGuildLeaderboardKey(opening, data.eventId, board.internalId) is { Length: > 0 } key
                && historyList.TrueForAll(h => h.key != key)
            )
                Add(happening, board, key, opening.endTimeTicks);
        // Without any request to wait for, Complete would not run and the list would not be built.
        if (waitingUpdates == 0)
            InitList();
    }

    void Add(RulesEventData happening, LeaderboardData board, string key, long endTicks)
    {
        // Counted before the request goes out, so that its callback finds itself in the count.
        waitingUpdates++;
        UserInfo
            .Get()
            .EventHistoryManager.RefreshLeaderboardRank(
                happening,
                LeaderboardTypeEnum.GUILD,
                key,
                (rank, score, error) =>
                {
                    // A board where the guild has no place or no score gets no row. The end time
                    // is turned from ticks since year 1 into milliseconds since 1970, as in the
                    // other entries: 10,000,000 ticks after the epoch become 1000.
                    if (rank > 0 && score > 0)
                        historyList.Add(
                            new()
                            {
                                key = key,
                                endTime = (endTicks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond,
                                infoLb = new() { id = board.internalId, eventId = happening.internalId },
                                rank = rank,
                                score = score,
                            }
                        );
                    // Runs for failures and empty results too, or the count would not get back to
                    // zero.
                    Complete(error);
                },
                guildId
            );
    }

    void Complete(string? error)
    {
        // A later success does not wipe out an earlier error.
        err = error ?? err;
        // The count goes down even if the menu is gone, as it stands first in the condition. With
        // three requests it goes 2, 1, 0, and the third answer builds the list.
        if (--waitingUpdates == 0 && this.IsAlive())
            InitList();
    }

    void InitList()
    {
        // An error does not stop the list, so the entries that did arrive are still shown.
        if (err != null)
            GenericErrorPopup.ShowError(errorTitle, err, true, null);
        err = null;
        loadingIcon.Active = false;
        var list = boards.content.owner;
        // Sorting comes first, so that of two entries with the same key the one with the later end
        // is kept. Entries whose event is unknown or of another kind are left out.
        foreach (var entry in historyList.OrderByDescending(h => h.endTime).DistinctBy(h => h.key))
            if (GameDataManager.Current!.registryEventData.Find(entry.EventId) is RulesEventData happening)
            {
                var row = LeaderboardHistoryItem.Create();
                list.Add(row.owner);
                row.Init(happening, entry, () => OpenContributionPopup(entry.key, guildId, entry.endTime, happening));
            }
        // Counts rows and not entries, because entries may have been left out above.
        empty.Active = list.Children.Count == 0;
        titles.Active = list.Children.Count > 0;
    }

    public void OpenContributionPopup(string key, long guild, long endTime, RulesEventData happening)
    {
        // The limit is 7 days, or 604,800,000 milliseconds, after the end. Running events pass, as
        // their end is still ahead. For the others "out" in the key is replaced by the guild's id,
        // which gives the key of the board to open.
        if (endTime + contributionDaysLimit * TimeUnit.DAY_IN_MS < TimeSyncManager.GetCurrentServerTime())
            PopupManager.NotifyUserLoca("CONTRIBUTION_EXPIRED_NOTIF");
        else
            Navigation.OpenPopup(new LeaderboardContributionLayerData(key.Replace("out", guild.ToString()), happening));
    }

    [Template("menu/LEADERBOARD_HISTORY_MENU")]
    static SceneObject Create()
    {
        var menu = new LeaderboardHistoryMenu();
        return new("Boards of the guild", RectTransform.Fill(), menu)
        {
            GuildHallLook.Home(),
            menu.banner,
            Skin.Art("ribbon-blue", Skin.At(20, 430, 348, 106)),
            new SceneObject("Name", Skin.At(76, 446, 236, 52), menu.guildName),
            GuildHallLook.Page(menu.titles, menu.boards.owner, menu.empty, menu.loadingIcon),
        };
    }
}
