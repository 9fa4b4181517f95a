/*
 * Sets up the client's managers around a small content, for tests that work on the player's state.
 * The constructor loads the heroes of SmallWorld and the test's own records, sets the static
 * content and player facts, adds the managers to the scene and puts the clock at noon. Tests then
 * reach the state through Info, records through Get and notifications through Hear. Because much
 * of this is static, Dispose has to take it back before the next test.
 */
using System.Text;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Client;

/// The player's state with a small content, but without screens and without a server.
public abstract class PlayerFixture : CoreFixture
{
    protected static readonly DateTime noon = new(2026, 12, 22, 12, 0, 0, DateTimeKind.Utc);

    protected PlayerFixture(string records = "")
    {
        // Ids that the loader asks for begin at 1000, above those that the test records name
        // themselves, such as 420.
        var ids = 1000;
        var loader = new ContentLoader { GiveId = (_, _) => ids++ };
        // Empty text is left out, since it would not be a file of records. The heroes come first
        // and are always there.
        foreach (var (i, file) in new[] { SmallWorld.Heroes, records }.Where(f => f.Length > 0).Index())
            loader.Add($"file {i}", Encoding.UTF8.GetBytes(file));
        GameDataManager.Current = loader.Load();
        // A mistake in a test's records shows here with its message, and not later as a missing
        // record.
        Assert.Empty(loader.Errors);
        PlayerFacts.Current = new LivePlayerFacts();
        root.Add(
            new SceneObject(
                "Managers",
                new NetworkHelper(),
                new User(),
                new ScheduleManager(),
                new EventManager(),
                new ShopManager(),
                new DLCManager()
            )
        );
        SetTime(noon);
    }

    /// A second hero, who is like the first one.
    protected static string Twin(string name, int id)
    {
        // Cuts out the shard and the hero, which stand next to each other, up to the enemy. The
        // piece ends with a comma, so it can be put before other records. Only the lower-case name
        // is replaced: the key DORABEL stays, and both heroes share their displayed name.
        var start = SmallWorld.Heroes.IndexOf("\"shard dorabel-shard\"", StringComparison.Ordinal);
        var end = SmallWorld.Heroes.IndexOf("\"enemy gnaw\"", StringComparison.Ordinal);
        return SmallWorld.Heroes[start..end].Replace("dorabel", name).Replace("\"id\": 7", $"\"id\": {id}");
    }

    protected static UserInfo Info => UserInfo.Get();

    /// <summary>
    /// An unknown name is not reported here, but gives null in spite of the return type.
    /// </summary>
    protected static T Get<T>(string name)
        where T : DataAsset => GameDataManager.Current!.names.Find<T>(name)!;

    /// Sets the server's clock.
    protected static void SetTime(DateTime utc) => TimeSyncManager.Update((long)(utc - DateTime.UnixEpoch).TotalMilliseconds);

    /// Collects the notifications of a type.
    protected List<T> Hear<T>(Notification.Type type)
        where T : Notification
    {
        List<T> heard = [];
        // The list is returned at once and filled later, whenever a notification is posted. T has
        // to fit the type, or the cast fails at that moment.
        bus.AddListener(type, n => heard.Add((T)n), ignorePreviousNotifications: true);
        return heard;
    }

    /// <summary>
    /// The content and the facts are cleared before the base class takes down its own part.
    /// </summary>
    public override void Dispose()
    {
        (PlayerFacts.Current, GameDataManager.Current) = (null, null);
        Preferences.Close();
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
