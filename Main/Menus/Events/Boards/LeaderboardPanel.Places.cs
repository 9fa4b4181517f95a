/*
 * Loads the places of the shown board and turns them into rows. Both views ask for score ranges
 * with GetPlayers, Resolve adds the profiles or guilds, and ShowPlayerList passes the result to
 * Show, which computes the ranks and fills pooled rows. ShowFake goes straight to Show with
 * made-up players. Begin must open each new view: it raises the counter views, against which later
 * answers are compared. Loaded lists stay in currentDatas until dataNeedsRefresh asks for new
 * ones.
 */
using System.Collections;
using System.Globalization;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Events;

/// Loads places from the server, and fills the rows.
public sealed partial class LeaderboardPanel
{
    /// A score, and a function that fills its row.
    readonly record struct Place(long Score, Action<LeaderboardItem, int> Fill);

    /// <summary>
    /// Grows when more rows are needed; surplus rows are hidden and used again.
    /// </summary>
    readonly List<LeaderboardItem> itemsCache = [];
    int displayedItemsCount;

    /// The most rows. A board that is made up here keeps this number.
    int shownItemsCap = 20;

    /// <summary>
    /// The index of the row of the player or the player's guild, from which the close view gets its
    /// scroll position.
    /// </summary>
    int selfIndexPosition;

    /// Counts the changes of the view, to ignore answers for an earlier one.
    int views;

    /// <summary>
    /// Read when a row is created, so it has to be set before the first list is shown.
    /// </summary>
    ItemData? ScoreItem { get; set; }

    /// <summary>
    /// Stopping the routines also drops a request that still waits for its frame. Requests already
    /// sent do answer, and the returned number tells whether their view is still shown.
    /// </summary>
    int Begin()
    {
        StopRoutines();
        itemsCache.ForEach(i => i.owner.Active = false);
        loadingIcon.Active = true;
        empty.Active = false;
        return ++views;
    }

    void ShowTopPlayers()
    {
        // The board's data is kept in a local, so a late answer is stored with the board it was
        // asked for, even after a switch.
        var (view, datas) = (Begin(), currentDatas);
        shownItemsCap = currentParams.topPlayersRange;
        if (datas is { topPlayersData: { } known, dataNeedsRefresh: false })
        {
            Show(known);
            return;
        }
        // Cleared before the request, because Fail sets it again.
        datas.dataNeedsRefresh = false;
        GetPlayers(0, int.MaxValue, shownItemsCap, false, found =>
        {
            datas.topPlayersData = found;
            // If the new top contradicts the stored close list, the next view opened on this board
            // loads again.
            datas.dataNeedsRefresh = datas.IsDisparate;
            if (view == views)
                Show(found);
        });

        void Show(List<EntityScore> players)
        {
            ShowPlayerList(players, 1);
            StartRoutine(WaitForScroll(1));
        }
    }

    /// Shows the places above and below the player.
    void ShowClosePlayers(int view)
    {
        // Expects selfScore to be up to date and the view to come from Begin, as DisplayClose
        // ensures. A range of 5 gives at most 11 rows: 5 above, the player and 5 below.
        var (datas, range) = (currentDatas, currentParams.closePlayersRange);
        shownItemsCap = 2 * range + 1;
        if (datas is { closePlayersData: { } known, dataNeedsRefresh: false })
        {
            ShowPlayerList(known, datas.closePlayerTopRankPosition);
            StartRoutine(WaitForScroll(currentTab!.ScrollValue));
            return;
        }
        datas.dataNeedsRefresh = false;
        // Ascending order makes the limit pick the nearest scores above. The second call takes one
        // entry more, since the player's own is among them. The calls run one after another, and a
        // failure ends the chain.
        GetPlayers(selfScore + 1, int.MaxValue, range, true, above => GetPlayers(0, selfScore, range + 1, false, below => AskRank(place =>
                {
                    if (view != views)
                        return;
                    datas.playerRankPosition = place;
                    eventManager!.SetLeaderboardRank(GetCurrentLeaderboardKey(), place, selfScore);
                    datas.closePlayersData = [.. above, .. below];
                    datas.closePlayersData.Sort();
                    // With place 12 and 5 entries above, the list starts at place 7.
                    datas.closePlayerTopRankPosition = datas.playerRankPosition - above.Count;
                    datas.dataNeedsRefresh = datas.IsDisparate;
                    ShowPlayerList(datas.closePlayersData, datas.closePlayerTopRankPosition);
                    // Comes after ShowPlayerList, which sets both numbers. Row index 5 of 11 gives
                    // about 0.55, where 1 is the top; the maximum prevents a division by zero for
                    // an empty list.
                    StartRoutine(WaitForScroll(1 - (float)selfIndexPosition / Math.Max(1, displayedItemsCount)));
                })));
    }

    void AskRank(Action<int> done)
    {
        var view = views;
        (LeaderboardUsesRooms ? Calls.GetPlayersRanks : Calls.GetGuildsRanks).Send(
            new(GetCurrentLeaderboardKey() ?? "") { scores = [selfScore] },
            result =>
            {
                if (!this.IsAlive())
                    return;
                // One score was sent, so an answer with any other number of ranks counts as a
                // failure.
                if (result.Succeeded(out LeaderboardRanksResponse? answer) && answer.ranks is [var rank])
                    done(rank);
                else
                    Fail(view, result);
            }
        );
    }

    /// Shows the reason in place of the list. The view is loaded again when it is opened the next time.
    void Fail(int view, NetworkResult result)
    {
        currentDatas.dataNeedsRefresh = true;
        if (view == views)
            ShowEmpty(result.Reason);
    }

    void ShowEmpty(string reason)
    {
        loadingIcon.Active = false;
        empty.Active = true;
        empty.Need<TextLocalizer>().UpdateKey(reason);
    }

    /// Gets the players between two scores, both included, the highest first. If the call fails, the callback is not called.
    void GetPlayers(long least, long most, int limit, bool ascending, Action<List<EntityScore>> done) =>
        StartRoutine(AskRange(new(GetCurrentLeaderboardKey() ?? "", least, most, limit, ascending), done));

    IEnumerator AskRange(LeaderboardRangeRequest request, Action<List<EntityScore>> done)
    {
        var view = views;
        // A view that is left within this frame sends no request, because Begin and Close stop the
        // routine.
        yield return null;
        (LeaderboardUsesRooms ? Calls.GetPlayersInRange : Calls.GetGuildsInRange).Send(
            request,
            result =>
            {
                if (!this.IsAlive())
                    return;
                if (result.Succeeded(out LeaderboardRangeResponse? answer))
                    Resolve(answer.entries, done);
                else
                    Fail(view, result);
            },
            canRetry: false
        );
    }

    /// Loads the players or guilds of the entries. The answers come in any order, some of them at once.
    void Resolve(List<LeaderboardScore> entries, Action<List<EntityScore>> done)
    {
        var found = new List<EntityScore>();
        // The extra count is released after the loop, so answers that come at once can't finish
        // too early. Three entries start at 4 and reach 0 with the last Complete at the earliest;
        // an empty list still calls done once.
        var pending = entries.Count + 1;
        foreach (var entry in entries)
            if (shownEntity == EntityType.GUILD)
                FindGuild(entry.player, guild => Complete(new(entry.score, entry.rank) { guildData = guild }));
            else if (entry.player == UserHelper.GetUserId())
            {
                // The player's entry is left out of the result, because Show inserts that row
                // itself. On a board of contributions this is also what makes the player appear,
                // with the score taken from the entry.
                shouldAddSelf = true;
                if (selfScore == -1)
                    selfScore = entry.score;
                Complete(null);
            }
            else
                UserGeneratedContentHelper.DownloadPublicProfile(entry.player, profile =>
                    Complete(new(entry.score, entry.rank) { playerData = profile ?? Unknown(entry.player) })
                );
        Complete(null);

        void Complete(EntityScore? one)
        {
            if (one != null)
                found.Add(one);
            if (--pending > 0 || !this.IsAlive())
                return;
            found.Sort();
            done(found);
        }
    }

    /// <summary>
    /// Each entry gets its own object, since EntityScore.IsSame compares players by reference.
    /// </summary>
    static PlayerData Unknown(string id)
    {
        var somebody = GameDataManager.Current!.GetDefaultUGCPlayerData();
        var made = new PlayerData
        {
            friendlyName = somebody.friendlyName,
            accountUid = "---",
            accountUserid = id,
            pictureId = somebody.pictureId,
            level = somebody.level,
            progress = somebody.progress,
        };
        made.SetUnits(somebody.units);
        return made;
    }

    /// An id that is not a number is the name of a guild.
    static void FindGuild(string id, Action<GuildInfo> callback)
    {
        // Just digits count as an id, so a sign or a space makes it a name. A failed request still
        // calls back, as Resolve waits for each entry.
        if (!long.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out _))
            callback(new() { name = id });
        else
            GuildNetworkHelper.GetGuild(id, result =>
                callback(
                    result.Succeeded(out GuildGetResponse? answer) && UserInfo.Get().GuildManager.UpdateGuild(answer.guild) is { } guild
                        ? guild
                        : new() { name = "---" }
                )
            );
    }

    /// The first entry may share its place with others that are not in the list.
    void ShowPlayerList(List<EntityScore> list, int first)
    {
        // If the list starts at place 7 but its first entry shares place 6 with one further up,
        // that row shows 6 while the following ones count on from 7. When the player's score is at
        // least as high as the first entry's, the player leads the list and the given place holds.
        var firstRank = list.Count > 0 && list[0].score > selfScore ? Math.Min(first, list[0].rank) : first;
        if (shownEntity == EntityType.PLAYER)
        {
            Show(
                list.ConvertAll(e => new Place(e.score, (row, rank) =>
                    row.Init(e.playerData!, rank, e.score, () => OpenProfile(e), false)
                )),
                shouldAddSelf,
                first,
                firstRank
            );
            return;
        }
        var own = eventManager!.GetGuildId(eventData!.internalId);
        // A guild is already among the entries and isn't inserted; if it is absent, the position
        // falls back to the first row.
        selfIndexPosition = Math.Max(0, list.FindIndex(e => e.guildData!.id == own));
        Show(
            list.ConvertAll(e => new Place(e.score, (row, rank) =>
                row.Init(e.guildData!, rank, e.score, OpenGuild(e.guildData!), e.guildData!.id == own)
            )),
            false,
            first,
            firstRank
        );
    }

    /// Places of made-up players are never shared.
    void ShowFake(int start, int count)
    {
        Begin();
        Show(
            fake!
                .players.GetRange(start, count)
                .ConvertAll(p => new Place(p.score, (row, rank) => row.Init(p, rank, p.score, () => ProfilePopup.Open(new(p)), false))),
            true,
            start + 1,
            start + 1,
            false
        );
    }

    /// Adds the player before others with the same score. Equal scores share a place, and the next place counts all of them.
    void Show(List<Place> places, bool withSelf, int first, int firstRank, bool ties = true)
    {
        if (withSelf)
        {
            // With a score of 70 among 90, 70, 70 and 50 the index is 1. If all others are higher,
            // the player goes to the end.
            var at = places.FindIndex(p => selfScore >= p.Score);
            selfIndexPosition = at < 0 ? places.Count : at;
            places.Insert(selfIndexPosition, new(selfScore, AddSelf));
        }
        // Applied after the insertion, so a player below 5 loaded entries is cut off when the cap
        // is 5.
        displayedItemsCount = Math.Min(places.Count, shownItemsCap);
        var rank = firstRank;
        for (var i = 0; i < displayedItemsCount; i++)
        {
            // Scores of 90, 70, 70 and 50 from place 1 get the ranks 1, 2, 2 and 4.
            if (i > 0 && (!ties || places[i].Score != places[i - 1].Score))
                rank = first + i;
            if (i == itemsCache.Count)
            {
                itemsCache.Add(LeaderboardItem.Create(ScoreItem));
                scrollRect.content.owner.Add(itemsCache[i].owner);
            }
            itemsCache[i].owner.Active = true;
            places[i].Fill(itemsCache[i], rank);
        }
        foreach (var unused in itemsCache.Skip(displayedItemsCount))
            unused.owner.Active = false;
        loadingIcon.Active = false;
        if (displayedItemsCount == 0)
            ShowEmpty("CONTRIBUTION_NOBODY");
        // Runs after the rows are filled, when AddSelf has already passed on the rank.
        // Contributions have no event to mark.
        if (eventData != null)
            EventPlacesBadge.See(eventData, shownLbType);
    }

    /// <summary>
    /// Runs when the player's row is within the cap. The event manager is null for contributions,
    /// which have no rank to keep.
    /// </summary>
    void AddSelf(LeaderboardItem row, int rank)
    {
        eventManager?.SetLeaderboardRank(GetCurrentLeaderboardKey(), rank, selfScore);
        row.InitMy(rank, selfScore, OpenMyProfile);
    }
}
