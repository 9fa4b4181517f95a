/*
 * Gives players points at a fair and checks the boards that follow: ranks with ties, paging,
 * prizes, guild totals and past results. Each test first sets the clock, because the board keys
 * depend on the time, then hands out points through Give and reads the boards, partly over HTTP
 * with Ask and partly from the services. Both tests share one server through the class fixture, so
 * they compare with the whole board or with a total read beforehand.
 */
using System.Text.Json.Nodes;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Players on the boards of a fair, far before the made-up readers.
public sealed class LeaderboardTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>
{
    readonly Services services = everything.Begin();

    Task Give(Caller player, long points) =>
        player.Post(
            "/developer/give",
            new()
            {
                ["account"] = int.Parse(player.Account),
                ["item"] = "lantern-spark",
                ["amount"] = points,
            }
        );

    /// <summary>
    /// Turns the typed request into text and parses it again, since Post takes a JsonObject; the
    /// answer goes back through text so that Json.Read can build a T.
    /// </summary>
    static async Task<T> Ask<T>(Caller player, string path, BaseRequest request) =>
        Json.Read<T>(
            (await player.Post("/api/leaderboards/" + path, JsonNode.Parse(Json.Write(request))!.AsObject())).Answer.ToJsonString()
        )!;

    [Fact]
    public async Task Equal_points_share_a_rank_which_is_the_same_wherever_it_is_shown()
    {
        services.Clock.Now = new DateTime(2027, 1, 7, 0, 0, 0, DateTimeKind.Utc);
        var key = services.Boards.PlayersKey(services.World.Catalogue.names.Find<EventData>("lantern-fair")!)!;
        var players = await Task.WhenAll(Enumerable.Range(0, 4).Select(_ => Caller.SignIn(everything.Server.Address)));
        foreach (var (player, points) in players.Zip([4_000_000, 3_000_000, 3_000_000, 2_000_000]))
            await Give(player, points);
        // A limit of 0 brings the whole board, with which the later checks compare.
        Task<LeaderboardRangeResponse> Page(int offset, int limit) =>
            Ask<LeaderboardRangeResponse>(
                players[0],
                "rooms/scores/range",
                new LeaderboardRangeRequest(key, 0, long.MaxValue, limit, false) { query = { offset = offset } }
            );
        var board = (await Page(0, 0)).entries;
        // Two players with 3,000,000 share rank 2; the one with 2,000,000 has three ahead and gets
        // 4, so rank 3 is left out.
        Assert.Equal([1, 2, 2, 4, 5], board.Take(5).Select(e => e.rank));
        Assert.Equal(board.OrderByDescending(e => e.score).Select(e => e.score), board.Select(e => e.score));

        var ranks = await Ask<LeaderboardRanksResponse>(
            players[0],
            "rooms/ranks",
            new LeaderboardRanksRequest(key) { scores = board.ConvertAll(e => e.score) }
        );
        Assert.Equal(board.Select(e => e.rank), ranks.ranks);
        foreach (var player in players)
            Assert.Equal(
                board.Find(e => e.player == player.User)!.rank,
                services.WithContent().Boards.StateOf(key, player.User).leaderboardData!.rank
            );
        // Asked for in the order last, first, but answered by rank.
        var some = await Ask<LeaderboardRangeResponse>(
            players[0],
            "scores/players",
            new LeaderboardPlayersScoreRequest(key, [players[3].User, players[0].User])
        );
        Assert.Equal([1, 4], some.entries.Select(e => e.rank));
        // Both bounds count, and the last argument turns the order round: 2,000,000 comes first,
        // then the two with 3,000,000.
        var between = await Ask<LeaderboardRangeResponse>(
            players[0],
            "rooms/scores/range",
            new LeaderboardRangeRequest(key, 2_000_000, 3_000_000, 0, true)
        );
        Assert.Equal([4, 2, 2], between.entries.Select(e => e.rank));
        Assert.Equal(board.Count + 1, services.WithContent().Boards.StateOf(key, "somebody without points").leaderboardData!.rank);
        // Pages of seven must join without a gap or a repeat, which also needs a fixed order among
        // players of equal points.
        var pages = new List<LeaderboardScore>();
        for (var page = 0; 7 * page < board.Count; page++)
            pages.AddRange((await Page(7 * page, 7)).entries);
        Assert.Equal(board.Select(e => e.player), pages.Select(e => e.player));

        // There are prizes up to the first, the third and the tenth place.
        services.Clock.Offset += TimeSpan.FromDays(7);
        var final = services.WithContent().Boards.Standings(key);
        // Prizes go by rank, not by position: both players at rank 2 get prize 2, and rank 4 falls
        // to the prize up to the tenth place. Single also fails if a player has a second reward.
        Assert.Equal([1, 2, 2, 3], players.Select(p => services.WithContent().Boards.Rewards(long.Parse(p.User)).Single().Reward.id));
        services.Clock.Offset += TimeSpan.FromDays(3);
        Assert.Equal(final, services.WithContent().Boards.Standings(key));
    }

    [Fact]
    public async Task Points_count_for_the_guild_with_which_a_player_has_entered()
    {
        // Four weeks after the date in the other test, so the points given there lie on another
        // board.
        services.Clock.Now = new DateTime(2027, 2, 4, 0, 0, 0, DateTimeKind.Utc);
        var fair = services.World.Catalogue.names.Find<EventData>("lantern-fair")!;
        using var player = await Caller.SignIn(everything.Server.Address, "demo");
        // A guild that lets a new player in at once, without approval.
        var guild = services.Company.Guilds.First(g => g is { Text: { verification: "AUTO", minLvl: <= 1 }, Members.Count: < 30 }).Id;
        long Points() => services.WithContent().Boards.Standings(services.Boards.GuildsKey(fair)!).Find(g => g.Player == $"{guild}").Score;
        var before = Points();
        await player.Post("/accounts/guilds/join", new() { ["guildId"] = guild });
        // Joining has to come before startEvent: the guild at that moment receives the points, so
        // the 500 given after leaving still count and the total grows by 1500.
        await player.Post("/accounts/startEvent", new() { ["playerEventId"] = fair.internalId });
        await Give(player, 1000);
        await player.Post("/api/guilds/leave", []);
        await Give(player, 500);
        Assert.Equal(before + 1500, Points());
        Assert.DoesNotContain(services.WithContent().Boards.Standings(services.Boards.GuildsKey(fair)!), g => g.Player == "0");
        // Kept before the clock moves, because GuildsKey then answers for the next fair.
        var board = services.Boards.GuildsKey(fair)!;
        // Points of the last fair do not count for the next, which the player has not entered yet.
        services.Clock.Offset += TimeSpan.FromDays(28);
        await player.Renew();
        var (_, history) = await player.Send(HttpMethod.Get, $"/api/guilds/{guild}/leaderboards/history", []);
        var results = Json.Read<LeaderboardHistoryResponse>(history.ToJsonString())!.list;
        Assert.Equal(results.OrderByDescending(r => r.endTime), results);
        Assert.All(results, r => Assert.True(r.endTime <= services.Clock.Milliseconds));
        var last = results.Find(r => r.key == board)!;
        Assert.Equal(fair.internalId, last.infoLb.eventId);
        Assert.Equal(
            services.WithContent().Boards.Standings(board).Find(g => g.Player == $"{guild}"),
            new($"{guild}", last.score, last.rank)
        );
        await Give(player, 10);
        Assert.DoesNotContain(services.WithContent().Boards.Standings(services.Boards.PlayersKey(fair)!), s => s.Player == player.User);
    }
}
