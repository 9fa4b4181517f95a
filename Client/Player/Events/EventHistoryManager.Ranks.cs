/*
 * Keeps, by leaderboard name, the last known rank and score, and asks the server for those that
 * are missing. The names come from the runs in enteredEvents, so an event has none until it is
 * entered. A refresh first marks the rank as −1, then obtains a score (the player's from the
 * record, a guild's with a call) and exchanges it for a rank with another call. Results are stored
 * through SetLeaderboardRank, which also posts RANK_UPDATE.
 */
using System.Globalization;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The ranks of the player and of the guild on the leaderboards of events.
public sealed partial class EventHistoryManager
{
    /// A rank of −1 is being requested; 0 means that there is none.
    public sealed class LeaderboardScoreRank
    {
        public long score;
        public int rank;
    }

    /// By the leaderboard's name.
    public readonly Dictionary<string, LeaderboardScoreRank> leaderboardRanks = [];

    /// <summary>
    /// The event must have been entered, or the lookup throws. The guild's variant returns null in
    /// that case.
    /// </summary>
    public string? GetCurrentLeaderboardPersonalKey(int eventId) => enteredEvents[eventId].leaderboardKey;

    public string? GetCurrentLeaderboardGuildKey(int eventId) => enteredEvents.GetValueOrDefault(eventId)?.guildLb;

    public string? GetCurrentLeaderboardKey(LeaderboardData board) =>
        board.leaderboardType == LeaderboardTypeEnum.GUILD
            ? GetCurrentLeaderboardGuildKey(board.eventInternalId)
            : GetCurrentLeaderboardPersonalKey(board.eventInternalId);

    /// The player's guild when entering the event; 0 for none.
    public long GetGuildId(int eventId) => enteredEvents.GetValueOrDefault(eventId)?.guildId ?? 0;

    /// The leaderboards of an event on which the player is ranked.
    public List<LeaderboardData> GetRelatedLeaderboards(EventData record)
    {
        var boards = new List<LeaderboardData>();
        if (!enteredEvents.TryGetValue(record.internalId, out var run))
            return boards;
        // A board is listed only if the run has a key for it and the event's shared data describes
        // it.
        if (run.leaderboardKey != null && record.eventSharedData.leaderBoardData is { } players)
            boards.Add(players);
        if (run.guildLb != null && record.eventSharedData.guildLeaderBoardData is { } guilds)
            boards.Add(guilds);
        return boards;
    }

    /// <summary>
    /// A null key and an unknown name both give −1, the same value as a rank that is still being
    /// requested.
    /// </summary>
    public int GetLeaderboardRank(string? key) => key == null ? -1 : leaderboardRanks.GetValueOrDefault(key)?.rank ?? -1;

    public void SetLeaderboardRank(string? key, int rank, long score)
    {
        // A null key stores nothing, but the notification below is still posted.
        if (key != null)
        {
            if (!leaderboardRanks.TryGetValue(key, out var known))
                leaderboardRanks[key] = known = new();
            (known.rank, known.score) = (rank, score);
        }
        NotificationManager.Post(new Notification(Notification.Type.RANK_UPDATE), true);
    }

    public void SetLeaderboardRanks(IEnumerable<NetworkLeaderboardStateData> states)
    {
        // States without leaderboardData leave the stored rank as it is.
        foreach (var state in states)
            if (state.leaderboardData is { } place)
                SetLeaderboardRank(state.leaderboardKey, place.rank, place.score);
    }

    /// The response contains some of the ranks; the others are requested.
    public void OnBattleComplete(List<NetworkLeaderboardStateData>? states)
    {
        // Without any states, nothing is stored and nothing is requested.
        if (states is not { Count: > 0 })
            return;
        SetLeaderboardRanks(states);
        // The names in the response are excepted, because a refresh would set their ranks back to
        // −1 and request them again. If only the personal board was in the response, only the
        // guild's is requested.
        RefreshEventCurrentRanks(null, states.ConvertAll(s => s.leaderboardKey));
    }

    public void RefreshEventCurrentRanks(RulesEventData? record = null, ICollection<string>? except = null)
    {
        // Without an argument the event on screen is used. If there is none, or it is not a
        // RulesEventData, nothing happens.
        record ??= GetCurrentEventData() as RulesEventData;
        if (record == null)
            return;
        // A tutorial event needs no call: the player is put in first place with a score of 0.
        if (record.eventSharedData.isTutorial)
        {
            SetLeaderboardRank(enteredEvents.GetValueOrDefault(record.internalId)?.leaderboardKey, 1, 0);
            return;
        }
        foreach (var board in GetRelatedLeaderboards(record))
            if (GetCurrentLeaderboardKey(board) is { } key && except?.Contains(key) != true)
                RefreshLeaderboardRank(record, board.leaderboardType, key);
    }

    /// The player's score is known, a guild's is requested. −1 if it is unavailable.
    public void GetSelfLeaderboardScore(
        RulesEventData record,
        LeaderboardTypeEnum type,
        string key,
        Action<long, string?>? callback,
        long customId = -1
    )
    {
        if (type == LeaderboardTypeEnum.PERSONAL)
        {
            // For a personal board the callback runs before this method returns; for a guild it
            // can run after a call.
            callback?.Invoke(record.Score, null);
            return;
        }
        // A customId of −1 stands for the player's own guild as recorded in the run. GetGuildId
        // gives 0 without a guild, and then the answer is −1 without a call.
        var id = customId != -1 ? customId : GetGuildId(record.internalId);
        if (id == 0)
        {
            callback?.Invoke(-1, null);
            return;
        }
        Calls.GetScores.Send(
            new(key, id.ToString(CultureInfo.InvariantCulture)),
            result =>
            {
                // One id was sent, so only the first entry matters. A successful response without
                // entries also counts as unavailable.
                if (result.Succeeded(out LeaderboardRangeResponse? answer) && answer.entries is [var own, ..])
                    callback?.Invoke(own.score, null);
                else
                    callback?.Invoke(-1, result.error);
            },
            displayLoading: false,
            canRetry: false
        );
    }

    /// Requests a rank again. The callback receives the rank, the score and the error. Ranks of other guilds are not stored.
    public void RefreshLeaderboardRank(
        RulesEventData record,
        LeaderboardTypeEnum type,
        string key,
        Action<int, long, string?>? callback = null,
        long customId = -1
    )
    {
        // This must come before the score is asked for: with a personal board, or without a guild,
        // Ask runs inside that call, and a later −1 would overwrite its result.
        Remember(-1, -1);
        GetSelfLeaderboardScore(record, type, key, Ask, customId);

        void Remember(int rank, long score)
        {
            if (customId == -1)
                SetLeaderboardRank(key, rank, score);
        }

        void Ask(long score, string? error)
        {
            // Without a score no rank can be requested. The stored rank becomes 0, so that it does
            // not stay at "being requested", while the callback receives −1 for both values.
            if (score == -1)
            {
                Remember(0, 0);
                callback?.Invoke(-1, -1, error);
                return;
            }
            var call = type == LeaderboardTypeEnum.PERSONAL ? Calls.GetPlayersRanks : Calls.GetGuildsRanks;
            call.Send(
                new(key) { scores = [score] },
                result =>
                {
                    // One score is sent, so the first rank belongs to it. A failure or an empty
                    // list becomes −1.
                    var rank = result.Succeeded(out LeaderboardRanksResponse? answer) && answer.ranks is [var first, ..] ? first : -1;
                    // A rank of 12 for a score of 340 is stored as it is. After a failure 0 and 0
                    // are stored, but the callback still receives −1 and 340.
                    Remember(Math.Max(0, rank), rank == -1 ? 0 : score);
                    callback?.Invoke(rank, score, result.error);
                },
                displayLoading: false,
                canRetry: false
            );
        }
    }

    /// The name of a guild leaderboard of a past event; empty if there was none.
    public static string GenerateGuildLeaderboardKey(ScheduleEvent opening, int eventSchedulerId, int leaderboardId) =>
        ScheduleManager.instance.eventList.Values.FirstOrDefault(e =>
            e.GetDataAsIfKindMatch<LeaderboardScheduleEventData>(ScheduleKind.Leaderboard) is { } data
            && data.EventId == eventSchedulerId
            && data.Id == leaderboardId
            && e.startTimeTicks >= opening.startTimeTicks
            && e.endTimeTicks <= opening.endTimeTicks
        )
            is { } entry
            ? $"guild_{entry.id}_out"
            : "";
}
