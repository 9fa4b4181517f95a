/*
 * Runs the client's own managers against a server that is started for each test. The constructor
 * goes through the launch in order: publish content, start the server, start the client, ask the
 * registry, fetch the records, then load the account. Nothing on the client moves by itself, so
 * Until plays frames until an awaited state is reached. The client's state is static and outlives
 * a test, which is why the constructor resets it and Dispose clears it again.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Xunit;

namespace Tarnwick.Tests.Client;

/// A player's program with a real server, but without any screen.
public sealed class OnlineTests : IDisposable
{
    /// <summary>
    /// Holds the published content, the cache and the client's data. Each test has a folder of its
    /// own, so no files pass from one to the next.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-test").FullName;
    readonly GameServer server;

    public OnlineTests()
    {
        SmallWorld.Publish(Path.Combine(folder, "published"), "0123456789ab");
        // A constructor cannot await, so it blocks until the server runs. Its address is needed
        // for the client's start below.
        server = TestServer.Start(folder, isDeveloper: true).GetAwaiter().GetResult();
        World.Reset();
        // Another test may have left its records.
        GameDataManager.Current = null;
        AssetCache.Folder = Path.Combine(folder, "cache");
        GameClient.Start(new() { RegistryUrl = server.Address, DataFolder = folder });
        // The answer is used in a fixed order: first the environment, then the active revision,
        // and only then the search for updates, which builds on both.
        NetworkHelper.instance.GetCurrentServerFromRegistry(result =>
        {
            Assert.True(result.Succeeded(out DefaultServerResponse? answer), result.error);
            NetworkHelper.instance.UpdateEnvironment(answer.app);
            DLCManager.instance.GetActiveRevisionFromAppEnvInfo(answer.app);
            DLCManager.instance.CheckForUpdates(false);
        });
        // The records count as loaded once Current is set, so a leftover from another test would
        // end this wait at once.
        Until(() => GameDataManager.Current != null);
        User.instance.CheckAccount();
        Until(User.instance.IsAccountLoaded);
    }

    /// <summary>
    /// Tests the condition before each frame, so nothing is played if it already holds. The limit
    /// of one minute is real time, while each frame advances the game by 0.02 seconds, whatever the
    /// real delay.
    /// </summary>
    static void Until(Func<bool> condition)
    {
        for (var end = DateTime.UtcNow.AddMinutes(1); !condition(); Thread.Sleep(1))
        {
            // Without this limit an answer that never comes would hang the whole run instead of
            // failing one test.
            Assert.True(DateTime.UtcNow < end, "Waited in vain");
            World.Frame(0.02f);
        }
    }

    static long Gold => UserInfo.Get().CurrencyManager.GetCurrency(CurrencyEnum.GOLD);

    [Fact]
    public void A_battle_can_be_fought_without_a_screen()
    {
        var battle = GameDataManager.Current!.GetBattleDataList()[3];
        NetworkResult? end = null;
        // The end is sent from the callback of the start, so the server has dealt with the start
        // before it hears of the end. The result of the start is not looked at here.
        BattleNetworkHelper.StartBattle(new() { battleId = 3, unitIds = [7] }, battle, _ => BattleNetworkHelper.EndBattle(
                new()
                {
                    battleId = 3,
                    isVictory = true,
                    unitIds = [7],
                    aliveUnitIds = [7],
                },
                battle,
                result => end = result
            ));
        Until(() => end != null);
        Assert.Equal((null, 1040), (end!.error, Gold));
        // Only a new tower is celebrated.
        Assert.Null(NotificationManager.instance!.GetLastNotification(Notification.Type.TOWER_TAKEN));
    }

    [Fact]
    public void A_defeat_on_the_map_brings_nothing()
    {
        // Describes a change of gold from the true amount to 77777. With two dollar signs single
        // braces are plain JSON, and only doubled ones insert a value.
        var gold =
            $$"""{ "changeType": {{(int)ChangeEnum.CURRENCY}}, "currencyType": {{(int)CurrencyEnum.GOLD}}, "oldValue": {{Gold}}, "newValue": 77777 }""";
        server.Services.Faults.Plan(
            new()
            {
                ["kind"] = "stranger",
                ["path"] = "endBattle",
                ["code"] = $$"""{ "changes": [{{gold}}] }""",
            }
        );
        // The amount is read before the call, since Gold looks at the account afresh each time.
        var (before, battle) = (Gold, GameDataManager.Current!.GetBattleDataList()[3]);
        // Set beforehand so that its removal can be seen: after a defeat there must be no last
        // beaten battle to celebrate.
        UserInfo.Get().BattleHistoryManager.lastBeatenBattle = battle;
        NetworkResult? end = null;
        // isVictory is left out and thus false. If the planned changes were applied, the gold
        // would become 77777 instead of staying as it was.
        BattleNetworkHelper.EndBattle(new() { battleId = 3 }, battle, result => end = result);
        Until(() => end != null);
        Assert.Equal((null, before), (end!.error, Gold));
        Assert.Null(UserInfo.Get().BattleHistoryManager.lastBeatenBattle);
    }

    [Fact]
    public void A_question_that_nobody_sees_counts_as_cancelled()
    {
        server.Services.Faults.Plan(
            new()
            {
                ["kind"] = "error",
                ["path"] = "unitLevelUp",
                ["code"] = "INTERNAL_ERROR",
            }
        );
        List<string?> ends = [];
        // Both calls are sent before a single frame is played. The first meets the planned error
        // and must end with it, and the second must still get through rather than wait for an
        // answer to the question.
        for (var i = 0; i < 2; i++)
            Calls.LevelUpUnit.Send(new(7, 2), result => ends.Add(result.error));
        Until(() => ends.Count == 2);
        Assert.Equal(["INTERNAL_ERROR", null], ends);
    }

    [Fact]
    public void Whoever_asks_for_the_guild_while_it_is_being_asked_for_is_told_too()
    {
        // No frame runs between the two requests, so the second is made while the first is still
        // under way. Each callback must be called once.
        var told = 0;
        for (var i = 0; i < 2; i++)
            UserInfo.Get().GuildManager.Refresh(() => told++);
        Until(() => told == 2);
        var isOver = false;
        // A request after the first has finished must be answered as well. That told remains 2
        // shows that the earlier callbacks were not kept and called again.
        UserInfo.Get().GuildManager.Refresh(() => isOver = true);
        Until(() => isOver);
        Assert.Equal(2, told);
    }

    /// <summary>
    /// The order matters: the client is reset first so that it stops working, then the static
    /// references are cleared for the next test, and the folder goes last, after the preferences
    /// are closed and the server has stopped, because open files can prevent its deletion.
    /// </summary>
    public void Dispose()
    {
        World.Reset();
        Assets.Use(null);
        (GameDataManager.Current, TextProvider.instance) = (null, null);
        (PlayerFacts.Current, ShopFacts.Current) = (null, null);
        Preferences.Close();
        server.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, true);
    }
}
