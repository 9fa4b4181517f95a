/*
 * Checks what is recorded about the game: delays of the network, frame rate, spendings, crash
 * reports and the log of events. It also checks how profiles are read and which rewards one press
 * collects. The tests work without a server and build their input by hand. Several of the classes
 * keep their state in static members, so a test has to set it at the beginning or put it back at
 * the end.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// What reports and statistics contain.
public sealed class MeasurementTests : WidgetFixture
{
    [Fact]
    public void The_quality_of_the_connection_is_the_average_of_usual_calls()
    {
        (NetworkDebugLog.AverageCount, NetworkDebugLog.AverageSum, NetworkDebugLog.Worst) = (0, 0, null);
        // Without any call the average must be 0 and not a division by zero.
        Assert.Equal(0, NetworkDebugLog.AverageDelta);
        Pass(20);
        // The call of 12 seconds is left out of the average, so 1, 3 and 2 give 2. It is still
        // remembered as the worst.
        foreach (var seconds in new[] { 1, 3, 12, 2 })
            NetworkDebugLog.Process(new(ApiEndpoint.API_STATUS) { SendTime = Clock.FixedNow - seconds });
        Assert.Equal((2, 12), (NetworkDebugLog.AverageDelta, NetworkDebugLog.Worst!.Delta));
    }

    [Fact]
    public void The_frame_rate_is_measured_once_a_second()
    {
        var periods = 0;
        void Count() => periods++;
        root.Add(new Framerate());
        // Lets the widget run before anyone listens, so that what happens at its start is not
        // counted.
        Pass(0.05f);
        Framerate.OnFPSUpdate += Count;
        Pass(10, 0.04f);
        // The event is static and would keep calling this test's counter during later tests.
        Framerate.OnFPSUpdate -= Count;
        // Ten seconds in steps of 0.04 are 250 frames. The first or last second may be incomplete,
        // so 9 is right as well.
        Assert.InRange(periods, 9, 10);
    }

    /// <summary>
    /// Makes the products that the base class has worked out from the changes readable for the
    /// test.
    /// </summary>
    sealed class Purchase(List<ChangeTracer> changes)
        : BaseTransactionData("purchase", new() { changes = changes, baseSource = ReceivableSourceEnum.SHOP })
    {
        public object? Spent => gameEvent["productsSpent"];
    }

    [Fact]
    public void The_statistics_name_the_costs_but_not_the_experience_of_a_new_level()
    {
        // The gold falls from 50 to 20, a cost of 30. The second currency rises, so it is no cost.
        // The experience falls from 90 to 5, yet is not spent: it begins anew with a level.
        List<ChangeTracer> changes =
        [
            new CurrencyChangeTracer
            {
                currencyType = (int)CurrencyEnum.GOLD,
                oldValue = 50,
                newValue = 20,
            },
            new CurrencyChangeTracer
            {
                currencyType = (int)CurrencyEnum.HARD,
                oldValue = 20,
                newValue = 50,
            },
            new CurrencyChangeTracer
            {
                currencyType = (int)CurrencyEnum.PLAYER_XP,
                oldValue = 90,
                newValue = 5,
            },
        ];
        Assert.Equal([new("CURRENCY", "GOLD", 30)], Assert.IsType<List<TrackedProduct>>(new Purchase(changes).Spent));
    }

    [Fact]
    public void A_crash_report_tells_what_the_player_did_last()
    {
        CrashReportManager.Folder = Directory.CreateTempSubdirectory("tarnwick-crash").FullName;
        CrashReportManager.AddKey("scene", "MENU");
        // The same key again replaces the older value, so the report names the last scene.
        CrashReportManager.AddKey("scene", "BATTLE");
        CrashReportManager.Write(new InvalidOperationException("broken"));
        // Assert.Single also shows that one crash writes one file.
        var report = Json.Read<Dictionary<string, string>>(File.ReadAllText(Assert.Single(Directory.GetFiles(CrashReportManager.Folder))))!;
        Assert.Equal("BATTLE", report["scene"]);
        Assert.Contains("broken", report["error"]);
        Directory.Delete(CrashReportManager.Folder, true);
    }

    [Fact]
    public void Profiles_of_older_versions_are_read_and_each_hero_is_listed_once()
    {
        // Version 1 has just a list of ids. Each becomes a unit, and the second 7 is dropped.
        var old = Json.Read<PlayerData>("""{ "version": 1, "friendlyName": "Ada", "unitList": [7, 8, 7] }""")!;
        Assert.Equal(("Ada", "7 8"), (old.friendlyName, string.Join(' ', old.units.Select(u => u.id))));
        var twice = Json.Read<PlayerData>(
            """{ "version": 2, "units": [{ "id": 7, "lvl": 5, "star": 1, "tier": 2, "equippedSlots": [1] }, { "id": 7, "lvl": 3, "star": 4, "tier": 1, "equippedSlots": [2, 3] }] }"""
        )!;
        var hero = Assert.Single(twice.units);
        // Two entries of one hero become one with the best of each value: level 5 of 5 and 3, star
        // 4 of 1 and 4, tier 2 of 2 and 1. The slots are not joined; the one slot of the first
        // entry is kept.
        Assert.Equal((5, 4, 2, 1), (hero.lvl, hero.star, hero.tier, hero.equippedSlots.Count));
    }

    sealed record Reward(int Id, bool CanCollect, bool ShowResultScreen, bool SceneObjectActive = true) : IAutoCollectable;

    /// One press can collect all ready rewards of a list.
    [Theory]
    [InlineData(false, MissionListData.ResultType.NONE, "2", false)]
    [InlineData(true, MissionListData.ResultType.SCREEN_BY_MISSION, "1 2", true)]
    [InlineData(false, MissionListData.ResultType.SCREEN_BY_MISSION, "2", false)]
    [InlineData(false, MissionListData.ResultType.SCREEN, "2", true)]
    public void Rewards_are_collected_alone_or_together(bool together, MissionListData.ResultType result, string ids, bool hasScreen)
    {
        // The second reward is the one pressed. The first is ready too, the third is not ready,
        // and the fourth is ready but not active in the scene, so together means 1 and 2. With
        // SCREEN_BY_MISSION a screen is shown if a collected reward wants one, which here is just
        // the first.
        Reward[] all = [new(1, true, true), new(2, true, false), new(3, false, true), new(4, true, true, false)];
        var infos = new CollectInfos<Reward, MissionCollectRequest>(together, result, all, all[1], 9);
        Assert.Equal((ids, hasScreen), (string.Join(' ', infos.request.Ids), infos.resultScreen));
    }

    [Fact]
    public void The_statistics_do_not_fill_the_disk()
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-events").FullName;
        EventLog.Path = Path.Combine(folder, "events");
        EventLog.Write("one", []);
        EventLog.Write("two", []);
        Assert.Equal(2, File.ReadLines(EventLog.Path).Count());
        // One byte more than 4 MiB, which is 4,194,304 bytes. The next write must begin a new
        // file.
        File.WriteAllBytes(EventLog.Path, new byte[(4 << 20) + 1]);
        EventLog.Write("three", []);
        Assert.Single(File.ReadLines(EventLog.Path));
        // The full file is kept beside the new one, and Clear has to remove both.
        Assert.Equal(2, Directory.GetFiles(folder).Length);
        EventLog.Clear();
        Assert.Empty(Directory.GetFiles(folder));
        // The path is static and must not go on pointing into the folder that is deleted next.
        EventLog.Path = "";
        Directory.Delete(folder, true);
    }
}
