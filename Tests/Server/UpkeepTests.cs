/*
 * Checks how the server limits what it stores. One test puts rows on both sides of each limit,
 * runs Upkeep.Tidy once and counts what is left. The other lets RequestLog add one entry to a
 * small file and then to a large one. Both take store and clock from the services that Begin
 * returns.
 */
using Microsoft.AspNetCore.Http;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Server;
using Tarnwick.Server.Company;
using Xunit;

namespace Tarnwick.Tests.Server;

public sealed class UpkeepTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>
{
    readonly Services services = everything.Begin();

    long Count(string table) => (long)services.Store.Scalar($"SELECT COUNT(*) FROM {table}")!;

    [Fact]
    public void Old_data_goes_and_the_rest_stays()
    {
        var (store, now) = (services.Store, services.Clock.Milliseconds);
        for (var i = 0; i < 1500; i++)
            services.Chat.Note(1000, now + i, $"Line {i}");
        store.Execute("INSERT INTO chat_reports VALUES ('1', 100000002, $1), ('1500', 100000002, $1)", now);
        foreach (var days in new[] { 0, 6, 8 })
            store.Execute("INSERT INTO answers VALUES (1, $1, 200, '', $2)", $"call {days}", now - days * TimeUnit.DAY_IN_MS);
        // The fair opens every four weeks. Prizes of the last half year may still be collected.
        var fair = services.World.Catalogue.names.Find<EventData>("lantern-fair")!;
        var openings = services
            .World.Timetable.Between(
                services.Clock.Now.AddDays(-300),
                services.Clock.Now,
                new HashSet<ScheduleKind> { ScheduleKind.Leaderboard }
            )
            .Where(o => o.Record == fair.eventSharedData.leaderBoardData)
            .ToList();
        foreach (var opening in openings)
            store.Execute(
                "INSERT INTO scores VALUES ($1, 100000001, 0, 10, 0)",
                new Boards.Board((RulesEventData)fair, (LeaderboardData)opening.Record, opening, 0).Run
            );

        Upkeep.Tidy(services);

        Assert.Equal((1, 2), (Count("chat_reports"), Count("answers")));
        // At least one of the 1500 lines must go, and at least a thousand must stay.
        Assert.InRange(Count("chat_lines"), 1000, 1499);
        Assert.Equal("Line 1499", store.Scalar("SELECT content FROM chat_lines WHERE guild = 1000 ORDER BY id DESC"));
        Assert.Equal(openings.Count(o => o.End > services.Clock.Now.AddDays(-183)), Count("scores"));
        // One score or more has to stay and one or more has to go, so the comparison above cannot
        // pass with nothing deleted.
        Assert.InRange(Count("scores"), 1, openings.Count - 1);
    }

    [Fact]
    public async Task A_long_list_of_requests_is_put_aside_and_a_new_one_begun()
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-log").FullName;
        var path = Path.Combine(folder, "requests.log");
        foreach (var (before, lines, old) in new[] { (1 << 20, 2, false), (5 << 20, 1, true) })
        {
            // Two lines afterwards mean that the entry was appended. One line and an .old file
            // mean that the 5 MiB were moved away first. The small size comes first, while there
            // is no .old file yet.
            File.WriteAllText(path, new string('x', before) + "\n");
            using (var log = new RequestLog(folder, services.Clock))
                await log.Note(new DefaultHttpContext(), _ => Task.CompletedTask);
            Assert.Equal((lines, old), (File.ReadLines(path).Count(), File.Exists(path + ".old")));
        }
        Directory.Delete(folder, true);
    }
}
