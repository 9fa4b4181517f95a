using Tarnwick.Server;

namespace Tarnwick.Tests.Client;

/// The servers of all tests. They start on the same Tuesday at noon, whatever the date is: no day, week or season ends during a test that
/// does not want it.
public static class TestServer
{
    public static readonly DateTime Tuesday = new(2027, 1, 5, 12, 0, 0, DateTimeKind.Utc);

    /// <param name="folder">contains the content in "published" and gets the accounts in "data"</param>
    public static Task<GameServer> Start(string folder, bool isDeveloper = false, TimeSpan? day = null) =>
        GameServer.StartAsync(
            new()
            {
                DataFolder = Path.Combine(folder, "data"),
                ContentFolder = Path.Combine(folder, "published"),
                Developer = isDeveloper,
                Machine = new Machine(),
                Day = day ?? TimeSpan.FromDays(1),
            }
        );

    sealed class Machine : TimeProvider
    {
        readonly long start = System.GetTimestamp();

        public override DateTimeOffset GetUtcNow() => Tuesday + GetElapsedTime(start);
    }
}
