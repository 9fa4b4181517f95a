/*
 * Drives a player or an address past the limits of a server and checks that the excess is refused
 * or thrown away while other callers are still served. Limits that run by the day or the minute
 * are tested by moving the clock; for unfinished requests the test really waits until the server
 * answers or hangs up. The last test takes FairQueue by itself, without a call to the server.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Tarnwick.Server;
using Xunit;

namespace Tarnwick.Tests.Server;

/// One person who asks for too much.
public sealed class LimitTests() : SmallServer(withLessons)
{
    async Task<HttpStatusCode> Save(string lesson) =>
        (
            await player.Post(
                "/accounts/saveTutorialStep",
                new() { ["tutorialSequenceName"] = lesson, ["tutorialStepName"] = "one" },
                Guid.NewGuid().ToString()
            )
        ).Status;

    [Fact]
    public async Task An_account_does_not_grow_without_end()
    {
        // Fills the account beforehand with 5100 different names of 97 characters, about 495,000
        // in all, so that fewer than 200 lessons reach the limit.
        Change(p => p.tutorialState.finishedSequences.UnionWith(Enumerable.Range(0, 5100).Select(i => $"{i}".PadLeft(97, 'x'))));
        // An unknown lesson is answered with OK but not stored.
        Assert.Equal(HttpStatusCode.OK, await Save("no lesson"));
        Assert.DoesNotContain(
            "no lesson",
            server.Services.LoadAccount(long.Parse(player.Account))!.player.tutorialState.sequenceStates.Keys
        );
        var answers = new List<HttpStatusCode>();
        // TakeWhile looks at the answers again before each lesson, so the loop stops after the
        // first InsufficientStorage.
        foreach (var lesson in lessons.TakeWhile(_ => answers.LastOrDefault() != HttpStatusCode.InsufficientStorage))
            answers.Add(await Save(lesson));
        Assert.InRange(answers.Count, 2, 199);
        // These answers would take ten megabytes.
        for (var i = 0; i < 20; i++)
            await player.Post("/accounts/load", [], $"{i}");
        Assert.InRange((long)server.Services.Store.Scalar("SELECT ifnull(sum(length(body)), 0) FROM answers")!, 0, 200_000);
    }

    [Fact]
    public async Task Large_bodies_are_refused_and_endless_ones_keep_no_other_player_waiting()
    {
        var (status, _) = await player.Send(HttpMethod.Post, "/accounts/load", new byte[100_000]);
        Assert.Equal(HttpStatusCode.BadRequest, status);
        var lines = new List<TcpClient>();
        for (var i = 0; i < 20; i++)
        {
            // Written by hand to a socket, as HttpClient would finish its requests: nine bytes are
            // announced and one is sent, so the server waits for eight more.
            var line = new TcpClient("127.0.0.1", new Uri(server.Address).Port);
            await line.GetStream()
                .WriteAsync(Encoding.ASCII.GetBytes("POST /identity/anonymous HTTP/1.1\r\nHost: x\r\nContent-Length: 9\r\n\r\n{"));
            lines.Add(line);
        }
        Assert.Equal(1000, await player.Gold());
        // They end after a while.
        _ = await lines[0].GetStream().ReadAsync(new byte[1]);
        lines.ForEach(l => l.Dispose());
    }

    [Fact]
    public async Task One_address_can_create_300_players_a_day()
    {
        // Takes 299 places without signing in; the next player is the 300th and passes, the one
        // after that is refused.
        for (var i = 1; i < 300; i++)
            server.Services.NewPlayers.Take("192.168.1.7");
        (await Caller.SignInFrom("192.168.1.7", server.Address)).Dispose();
        var refusal = await Assert.ThrowsAsync<HttpRequestException>(() => Caller.SignInFrom("192.168.1.7", server.Address));
        Assert.Equal(HttpStatusCode.ServiceUnavailable, refusal.StatusCode);
        (await Caller.SignInFrom("192.168.1.8", server.Address)).Dispose();
        server.Services.Clock.Offset += TimeSpan.FromDays(1.1);
        (await Caller.SignInFrom("192.168.1.7", server.Address)).Dispose();
    }

    [Fact]
    public void Whoever_has_forgotten_a_password_never_waits_longer_than_five_minutes()
    {
        // Thirty tries, each 5.01 minutes after the one before, must all be let through, so the
        // wait may not grow with their number.
        for (var attempt = 0; attempt < 30; attempt++)
        {
            Assert.True(server.Services.PasswordTries.Begin("somebody"));
            server.Services.Clock.Offset += TimeSpan.FromMinutes(5.01);
        }
    }

    [Fact]
    public async Task Addresses_take_turns_however_many_calls_they_send()
    {
        var waiting = new FairQueue<string>();
        foreach (var call in new[] { "greedy 1", "greedy 2", "greedy 3", "modest 1", "other 1", "modest 2" })
            waiting.Enqueue(call.Split(' ')[0], call);
        var order = new List<string> { await waiting.Dequeue() };
        while (waiting.TryDequeue(out var next))
            order.Add(next);
        // One call from each address per round: greedy, modest, other, then greedy and modest,
        // then what greedy has left.
        Assert.Equal(["greedy 1", "modest 1", "other 1", "greedy 2", "modest 2", "greedy 3"], order);
    }
}
