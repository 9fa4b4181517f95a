/*
 * Sends many calls for one account at the same time and compares the lessons whose calls were
 * accepted with those stored in the account. Both must be the same set, whether some calls are
 * refused for their content or fail because the database cannot grow.
 */
using System.Net;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Calls that come at the same time share a transaction.
public sealed class TurnsTests() : SmallServer(withLessons)
{
    /// Saves steps of many lessons at once. Answers with the lessons whose calls were accepted.
    async Task<HashSet<string>> Save(IEnumerable<string> lessons, string step, HttpStatusCode otherwise)
    {
        // Select is lazy; WhenAll below starts all the calls before any is awaited.
        var calls = lessons.Select(async lesson =>
        {
            var (status, _) = await player.Post(
                "/accounts/saveTutorialStep",
                new() { ["tutorialSequenceName"] = lesson, ["tutorialStepName"] = step },
                lesson[..32]
            );
            Assert.Contains(status, new[] { HttpStatusCode.OK, otherwise });
            return status == HttpStatusCode.OK ? lesson : null;
        });
        return [.. (await Task.WhenAll(calls)).OfType<string>()];
    }

    HashSet<string> Stored() => [.. server.Services.LoadAccount(long.Parse(player.Account))!.player.tutorialState.sequenceStates.Keys];

    [Fact]
    public async Task A_refused_call_undoes_no_other_one()
    {
        var (good, bad) = (lessons[..40], lessons[40..80]);
        // An empty step is refused. The good calls may get no other answer than OK, so one that
        // falls with a bad neighbour fails the test.
        var saved = await Task.WhenAll(Save(good, "one", HttpStatusCode.OK), Save(bad, "", HttpStatusCode.BadRequest));
        Assert.Empty(saved[1]);
        Assert.Equal(good.Order(), Stored().Order());
    }

    [Fact]
    public async Task A_full_disk_loses_nothing_that_was_answered()
    {
        var store = server.Services.Store;
        // The database may not grow beyond its present pages, though some lessons may still fit
        // into these.
        store.Execute($"PRAGMA max_page_count = {store.Scalar("PRAGMA page_count")}");
        var saved = await Save(lessons, "one", HttpStatusCode.ServiceUnavailable);
        Assert.True(saved.Count < lessons.Count);
        Assert.Equal(saved.Order(), Stored().Order());

        store.Execute("PRAGMA max_page_count = 1000000");
        Assert.Equal(lessons.Count, (await Save(lessons, "one", HttpStatusCode.OK)).Count);
        Assert.Equal(lessons.Order(), Stored().Order());
    }
}
