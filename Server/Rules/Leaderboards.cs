/*
 * Answers questions about the standings that Services.Boards keeps under a board's name. Range
 * gives a page of them, Ranks tells which rank a score would have, GetScores picks out certain
 * players, and History looks up one guild on boards that are over. The handlers only read, and
 * they cap how much a single request can ask for. Standings are turned into the wire format by
 * Entry, except in History, which adds the board's own data.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Company;

namespace Tarnwick.Server.Rules;

/// The leaderboards of events. Those of players and of guilds answer alike.
static class Leaderboards
{
    const int mostAsked = 500;
    const int boardsInHistory = 20;

    [Rules]
    static void AddTo(Routes routes)
    {
        // Players and guilds can share a handler because the name in the request alone picks the
        // board.
        foreach (var range in new[] { Calls.GetPlayersInRange, Calls.GetGuildsInRange })
            routes.On(range, Access.Session, Range);
        foreach (var ranks in new[] { Calls.GetPlayersRanks, Calls.GetGuildsRanks })
            routes.On(ranks, Access.Session, Ranks);
        routes.On(Calls.GetScores, Access.Session, (call, request) =>
        {
            // Entries come in the order of the board, not of the request, and players without a
            // standing are missing, so the caller has to match them by player.
            var asked = request.players.Take(mostAsked).ToHashSet();
            return new()
            {
                entries = [.. call.Services.Boards.Standings(request.leaderboard.name).Where(s => asked.Contains(s.Player)).Select(Entry)],
            };
        });
        routes.On(Calls.GetGuildHistory, Access.Session, History);
    }

    static LeaderboardScore Entry(Boards.Standing standing) =>
        new()
        {
            player = standing.Player,
            rank = standing.Rank,
            score = standing.Score,
        };

    static LeaderboardRangeResponse Range(Call call, LeaderboardRangeRequest request)
    {
        var (query, range) = (request.query, request.range);
        // Both bounds belong to the range.
        var found = call
            .Services.Boards.Standings(request.leaderboard.name)
            .Where(s => s.Score >= range.minValue && s.Score <= range.maxValue);
        // Must happen before Skip and Take, so that the offset counts from the other end of the
        // board.
        if (query.ascending)
            found = found.Reverse();
        // A negative offset counts as 0. A limit of 0 or less means the cap of 500, as does one
        // above it.
        return new()
        {
            entries =
            [
                .. found.Skip(Math.Max(0, query.offset)).Take(query.limit > 0 ? Math.Min(query.limit, mostAsked) : mostAsked).Select(Entry),
            ],
        };
    }

    static LeaderboardRanksResponse Ranks(Call call, LeaderboardRanksRequest request)
    {
        var standings = call.Services.Boards.Standings(request.leaderboard.name);
        // Equal scores share a rank, and the score itself need not be on the board. With standings
        // of 90, 80, 80 and 70, a score of 80 gets rank 2 and 70 gets rank 4. Ranks are in the
        // order of the scores asked.
        return new() { ranks = [.. request.scores.Take(mostAsked).Select(score => 1 + standings.Count(s => s.Score > score))] };
    }

    /// A guild's results on the last boards that have ended.
    static LeaderboardHistoryResponse History(Call call, BaseRequest _)
    {
        // Between also finds boards that are still running, so the end is checked again. The cap
        // counts boards before the guild is looked up, so a guild that missed some of them gets
        // fewer than 20 results.
        var ended = call
            .Services.World.Timetable.Between(call.Now.AddDays(-120), call.Now, new HashSet<ScheduleKind> { ScheduleKind.Leaderboard })
            .Where(e => e.End <= call.Now && e.Record is LeaderboardData { leaderboardType: LeaderboardTypeEnum.GUILD })
            .OrderByDescending(e => e.End)
            .Take(boardsInHistory);
        var history = new LeaderboardHistoryResponse();
        foreach (var entry in ended)
        {
            var key = Boards.KeyOf(entry);
            // Without a match, Find gives a default value whose pattern test fails, and the board
            // is left out of the history.
            if (call.Services.Boards.Standings(key).Find(s => s.Player == call.Argument) is { Player: not null } standing)
                history.list.Add(
                    new()
                    {
                        key = key,
                        endTime = new DateTimeOffset(entry.End).ToUnixTimeMilliseconds(),
                        score = standing.Score,
                        rank = standing.Rank,
                        infoLb = new() { id = entry.RecordId, eventId = ((LeaderboardData)entry.Record).eventInternalId },
                    }
                );
        }
        return history;
    }
}
