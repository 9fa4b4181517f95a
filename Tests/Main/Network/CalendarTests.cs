/*
 * Fills the event calendar with 210 additional events, so that one search answer cannot hold them
 * all, and watches how the game reads it. The tests combine injected server errors, counted
 * requests and passing time. They check that reading gets through all pages, repeats about once a
 * minute and replaces events that are over.
 */
using Tarnwick.Client;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// More open events than an answer can contain.
public sealed class CalendarTests : OnlineGame
{
    /// <summary>
    /// Both strings use the same names, b1 to b210, so that an entry finds its schedule; the ids
    /// run from 101 to 310.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            "{"
                + string.Concat(
                    Enumerable.Range(1, 210).Select(i => $"\"blessing b{i}\": {{ \"id\": {i + 100}, \"skill\": \"thick-skin\" }}, ")
                )
                + "}",
            string.Join(", ", Enumerable.Range(1, 210).Select(i => $"\"blessing b{i}\": \"every Monday\""))
        );

    [Fact]
    public void All_pages_of_the_calendar_are_read_despite_errors()
    {
        Fault("Error", "/api/scheduler/search", 2);
        EnterGame();
        Until(() => ScheduleManager.instance.runningEvents.Count >= 210);
    }

    [Fact]
    public void The_calendar_is_read_again_every_minute()
    {
        EnterGame();
        int Read() => Requests().Count(r => r.Contains("/api/scheduler/search"));
        robot.Wait(5);
        var before = Read();
        robot.Wait(61);
        Assert.NotEqual(before, Read());

        // Not more often while the server fails.
        Fault("Error", "/api/scheduler/search", 100);
        before = Read();
        robot.Wait(121);
        // A one-minute rhythm gives two reads in 121 seconds; one more or less is tolerated.
        Assert.InRange(Read() - before, 1, 3);
    }

    [Fact]
    public void After_days_of_sleep_the_calendar_is_read_despite_errors()
    {
        EnterGame();
        var calendar = ScheduleManager.instance;
        Until(() => calendar.Initialized);
        var old = calendar.eventList.Keys.ToHashSet();
        Fault("Error", "/api/scheduler/search", 2);
        Later(TimeSpan.FromDays(8));
        robot.Wait(10);
        Assert.DoesNotContain(calendar.runningEvents, e => old.Contains(e.id));
        Assert.NotEmpty(calendar.runningEvents);
    }
}
