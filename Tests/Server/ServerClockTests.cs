using Tarnwick.Server;
using Xunit;

namespace Tarnwick.Tests.Server;

public sealed class ServerClockTests : IDisposable
{
    static readonly DateTimeOffset evening = new(2026, 12, 23, 20, 0, 0, TimeSpan.Zero);

    readonly string file = Path.GetTempFileName();

    public void Dispose()
    {
        foreach (var left in Directory.GetFiles(Path.GetDirectoryName(file)!, Path.GetFileName(file) + "*"))
            File.Delete(left);
    }

    /// In days from the first start: the machine's clock at each start, and the server's.
    [Theory]
    [InlineData(new double[] { 0, 0.5, 3 }, new double[] { 0, 0.5, 3 })] // the clock is right
    [InlineData(new double[] { 0, -0.1, 0.1 }, new double[] { 0, 0, 0.1 })] // an hour or two back for a while
    [InlineData(new double[] { 0, -0.1, -0.05, 0.1 }, new double[] { 0, 0, 0.049, 0.1 })] // meanwhile the server's clock is a little slower
    [InlineData(new double[] { 0, -10.02, -9.02, -8.02 }, new double[] { 0, 0, 0.98, 1.98 })] // … until whole days are left
    [InlineData(new double[] { 0, -1, -0.75, 2 }, new double[] { 0, 0, 0.25, 2 })] // a day back for a while; the days continue meanwhile
    [InlineData(new double[] { 365, 0, 1, 4.25 }, new double[] { 365, 365, 366, 367.25 })] // a year ahead; days off make it less
    [InlineData(new double[] { 0, -2500, -2499, 1 }, new double[] { 0, 0, 1, 1 })] // the machine has lost the date
    [InlineData(new double[] { 1, 0, -2500, 0.1, 3 }, new double[] { 1, 1, 1, 2.1, 3 })] // … and its clock was a day ahead before
    public void The_servers_clock_continues_when_the_machines_clock_was_set_back(double[] machine, double[] server)
    {
        var told = machine.Select(days =>
        {
            using var store = new Store(file);
            var clock = new ServerClock(store, new StoppedClock(evening.AddDays(days)));
            clock.Keep();
            return (clock.Now - evening.UtcDateTime).TotalDays;
        });
        Assert.Equal(server, told.Select(days => Math.Round(days, 3)));
    }

    /// The same, while the server runs.
    [Theory]
    [InlineData(new double[] { 0, 1, -1, 0 }, new double[] { 0, 1, 1, 1 })]
    [InlineData(new double[] { 0, -0.2, 0 }, new double[] { 0, 0, 0 })]
    [InlineData(new double[] { 0, -1, -0.7 }, new double[] { 0, 0, 0.3 })] // the machine was asleep for a night
    public void Setting_the_machines_clock_right_again_does_not_put_the_servers_clock_forward(double[] machine, double[] server)
    {
        using var store = new Store(file);
        var time = new StoppedClock(evening);
        var clock = new ServerClock(store, time);
        var told = machine.Select(days =>
        {
            time.Now = evening.AddDays(days);
            return (clock.Now - evening.UtcDateTime).TotalDays;
        });
        Assert.Equal(server, told.Select(days => Math.Round(days, 2)));
    }

    [Fact]
    public void What_developers_have_shifted_stays_so_after_a_restart()
    {
        foreach (var days in new[] { 3, 6 })
        {
            using var store = new Store(file);
            var clock = new ServerClock(store, new StoppedClock(evening));
            clock.Offset += TimeSpan.FromDays(3);
            Assert.Equal(evening.UtcDateTime.AddDays(days), clock.Now);
        }
    }
}
