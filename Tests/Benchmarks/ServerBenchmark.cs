/*
 * Starts game servers inside this process, on temporary folders, and measures them through callers
 * that sign in and send requests. RunAsync uses a small test world for the start, the level-ups of
 * 50 players and the growth of the database; LookAround and Crowd then start servers of their own
 * with the published content. Ask turns a refused call into an exception, and Fight sends the two
 * calls of a battle. The limits are printed beside the results but not enforced. Each server is
 * disposed of before its folder is deleted.
 */
using System.Diagnostics;
using System.Net;
using System.Text.Json.Nodes;
using Tarnwick.Gallery;
using Tarnwick.Records;
using Tarnwick.Server;
using Tarnwick.Server.Company;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Server;

namespace Tarnwick.Benchmarks;

/// Fifty players at once, each upgrading heroes and fighting without a pause.
static class ServerBenchmark
{
    const int players = 50;
    /// <summary>
    /// Level-ups per player, so 50 × 40 = 2,000 times are collected. PlacesToGrow derives the
    /// number of prices from it.
    /// </summary>
    const int calls = 40;
    const int battles = 1000;

    public static void Run() => RunAsync().GetAwaiter().GetResult();

    static async Task RunAsync()
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-bench").FullName;
        SmallWorld.Publish(Path.Combine(folder, "published"), "0123456789ab", SmallWorld.Heroes, PlacesToGrow());
        // Starts after the content is published, so it covers the start of the server and the
        // first sign-in.
        var watch = Stopwatch.StartNew();
        await using (
            var server = await GameServer.StartAsync(
                new() { DataFolder = Path.Combine(folder, "data"), ContentFolder = Path.Combine(folder, "published") }
            )
        )
        {
            using var first = await Caller.SignIn(server.Address);
            Console.WriteLine($"  from the start to the first account: {watch.Elapsed.TotalMilliseconds:0} ms (ready within 500)");
            var clients = new List<Caller>();
            for (var i = 0; i < players; i++)
                clients.Add(await Caller.SignIn(server.Address));
            var times = new List<double>();
            for (var i = 0; i < 20; i++)
                await Fight(first);
            // The players run side by side, but each one waits for an answer before the next call,
            // so their levels rise one by one from 2 to 41.
            await Task.WhenAll(
                clients.Select(async client =>
                {
                    for (var level = 2; level < 2 + calls; level++)
                    {
                        // Players look at the result for a moment.
                        await Task.Delay(Random.Shared.Next(20, 60));
                        // Started after the pause, which therefore does not count as answering
                        // time.
                        var call = Stopwatch.StartNew();
                        await Ask(client, "/accounts/unitLevelUp", new() { ["unitId"] = 7, ["targetLevel"] = level });
                        // Players finish on different threads, and a List must not be changed by
                        // two of them at once.
                        lock (times)
                            times.Add(call.Elapsed.TotalMilliseconds);
                    }
                })
            );
            times.Sort();
            // With 2,000 sorted times these are the entries at 1000 and 1980.
            Console.WriteLine(
                $"  a level-up at {players} players: {times[times.Count / 2]:0.0} ms in the middle (under 3), {times[times.Count * 99 / 100]:0.0} ms for the slowest in a hundred"
            );
            // Taken after the level-ups and the first twenty battles, so the difference below
            // comes from the 1,000 battles of one account.
            var size = Size(server);
            for (var i = 0; i < battles; i++)
                await Fight(first);
            Console.WriteLine($"  an account after {battles} battles: {(Size(server) - size) / 1024} KB more on disk (under 200)");
        }
        Directory.Delete(folder, true);
        await LookAround();
        await Crowd(200);
        await Crowd(1000);
    }

    /// The small world, with a hero who can rise by as many levels as are measured.
    static string PlacesToGrow() =>
        SmallWorld
            .Places.Replace("[\"1 gold\"]", string.Join(", ", Enumerable.Repeat("[\"1 gold\"]", calls + 1)))
            .Replace("{ \"unitData\": \"dorabel\" }", "{ \"unitData\": \"dorabel\", \"star\": 3 }");

    /// The published world with its calendar and its made-up players, on the first day and after a month without calls.
    static async Task LookAround()
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-bench").FullName;
        await using (
            var server = await GameServer.StartAsync(
                new()
                {
                    DataFolder = folder,
                    ContentFolder = Published.Folder,
                    Developer = true,
                }
            )
        )
        {
            using var player = await Caller.SignIn(server.Address);
            var today = DateTime.UtcNow.Date;
            // The date is in UTC, so the "O" format ends in Z. An offset with a plus sign would be
            // read as a space in a query.
            string Search(int days) => $"/api/scheduler/search?start={today:O}&end={today.AddDays(days):O}";
            await Tell("the calendar of two days", 5, () => player.Send(HttpMethod.Get, Search(2), []));
            await Tell("the calendar of a year, a page", 5, () => player.Send(HttpMethod.Get, Search(365), []));
            // Throws if no leaderboard begins or runs in the 28 days searched, as the next
            // measurement needs one.
            var moonrise = server.Services.World.Timetable.Between(today, today.AddDays(28)).First(e => e.Record is LeaderboardData);
            var board = new JsonObject
            {
                ["leaderboard"] = new JsonObject { ["name"] = Boards.KeyOf(moonrise) },
                ["query"] = new JsonObject { ["limit"] = 20 },
                ["range"] = new JsonObject { ["maxValue"] = int.MaxValue },
            };
            await Tell("a board", 5, () => player.Post("/api/leaderboards/rooms/scores/range", board));
            // Moves the server's clock by 43,200 minutes, which are 30 days.
            await player.Post("/developer/clock", new() { ["minutes"] = 30 * 24 * 60 });
            await player.Renew();
            // Measured once and not through Tell, because a second call would no longer follow a
            // month of absence. Renewing the session comes before the watch and is not counted.
            var watch = Stopwatch.StartNew();
            await player.Load();
            Console.WriteLine($"  the first call after a month away: {watch.Elapsed.TotalMilliseconds:0.0} ms (under 50)");
        }
        Directory.Delete(folder, true);
    }

    /// Players who call without a pause, each from another machine. Calls that change an account take turns with calls that do nothing.
    static async Task Crowd(int size)
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-bench").FullName;
        await using (var server = await GameServer.StartAsync(new() { DataFolder = folder, ContentFolder = Published.Folder }))
        {
            var crowd = new List<Caller>();
            // Keeps the last number between 1 and 250 and carries the rest over: player 249 ends
            // in 0 and 250, player 250 in 1 and 1, player 999 in 3 and 250. No two players share a
            // combination.
            for (var i = 0; i < size; i++)
                crowd.Add(await Caller.SignInFrom($"10.0.{i / 250}.{1 + i % 250}", server.Address));
            var (changes, empty) = (new List<double>(), new List<double>());
            for (var round = 0; round < 36; round++)
            {
                // Makes a new body for each call, since many are under way at once. The step is
                // named after the round, so it changes from round to round but is the same for the
                // five calls of a player within one.
                JsonObject Step() => new() { ["tutorialSequenceName"] = "munch", ["tutorialStepName"] = $"{round}" };
                changes.Add(await Rate(player => Ask(player, "/accounts/saveTutorialStep", Step())));
                // Both kinds are measured in the same round, so that they meet the server at a
                // similar stage of its warm-up.
                empty.Add(await Rate(player => player.Send(HttpMethod.Get, "/api/status/app", [])));
            }
            // During the first rounds the runtime still optimises the code.
            var (change, nothing) = (Middle(changes[25..]), Middle(empty[25..]));
            Console.WriteLine(
                $"  {crowd.Count} players: {change:N0} changes in a second of processor time, {change / nothing:0.00} of the speed of empty calls (0.3)"
            );
            crowd.ForEach(player => player.Dispose());

            async Task<double> Rate(Func<Caller, Task> ask)
            {
                const int each = 5;
                // Processor time hardly depends on what else the machine does.
                var began = Environment.CpuUsage.TotalTime;
                // All players call at the same time, each with one call open at a time.
                await Task.WhenAll(
                    crowd.Select(async player =>
                    {
                        for (var i = 0; i < each; i++)
                            await ask(player);
                    })
                );
                // For 1,000 players this is 5,000 calls divided by the processor seconds of the
                // whole process. Server and callers share it, so the cost of sending is included,
                // which is why the result is compared with empty calls.
                return crowd.Count * each / (Environment.CpuUsage.TotalTime - began).TotalSeconds;
            }
        }
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Sorts a copy and leaves the list as it is. Of the 11 rounds kept it takes the sixth; an
    /// empty list would throw.
    /// </summary>
    static double Middle(List<double> values) => values.Order().ElementAt(values.Count / 2);

    static async Task Tell(string what, int limit, Func<Task> ask)
    {
        // The first call is not timed, so that one-time work does not fall into the 200 measured
        // ones.
        await ask();
        var times = new List<double>();
        for (var i = 0; i < 200; i++)
        {
            var watch = Stopwatch.StartNew();
            await ask();
            times.Add(watch.Elapsed.TotalMilliseconds);
        }
        times.Sort();
        Console.WriteLine($"  {what}: {times[times.Count / 2]:0.0} ms (under {limit})");
    }

    static async Task Fight(Caller client)
    {
        // The token in this answer has to be sent back when the battle ends, so the two calls
        // cannot be swapped or run at once.
        var begun = await Ask(client, "/accounts/startBattle", new() { ["battleId"] = 3, ["unitIds"] = new JsonArray(7) });
        await Ask(
            client,
            "/accounts/endBattle",
            new()
            {
                ["isVictory"] = true,
                ["battleId"] = 3,
                ["battleToken"] = (int)begun["battleToken"]!,
                ["unitIds"] = new JsonArray(7),
                ["aliveUnitIds"] = new JsonArray(7),
            }
        );
    }

    /// A refusal would be measured as if it were an answer.
    static async Task<JsonObject> Ask(Caller client, string path, JsonObject body)
    {
        // Each call gets a GUID of its own, so that no two calls carry the same one.
        var (status, answer) = await client.Post(path, body, Guid.NewGuid().ToString());
        return status == HttpStatusCode.OK ? answer : throw new InvalidOperationException($"{path}: {answer}");
    }

    static long Size(GameServer server)
    {
        // SQLite keeps recent writes in a separate log. This moves them into the database file and
        // empties the log; otherwise the length below would miss them.
        server.Services.Store.Execute("PRAGMA wal_checkpoint(TRUNCATE)");
        return new FileInfo(Path.Combine(server.Services.Options.DataFolder, "accounts.db")).Length;
    }
}
