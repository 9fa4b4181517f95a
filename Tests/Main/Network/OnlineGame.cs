using System.Runtime.CompilerServices;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Http;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Play;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// The whole game without a window, with a real server, on which tests cause errors and set the clock.
public abstract class OnlineGame : IDisposable
{
    protected readonly string folder = Directory.CreateTempSubdirectory("tarnwick-test").FullName;
    protected readonly GameServer server;

    /// Reads the screen and taps, like a player.
    protected readonly Robot robot = new() { Rest = Pace.Keep };

    readonly List<string> log = [];
    readonly SortedSet<string> unusualCalls = [];
    Announcements announcements = new();

    protected OnlineGame()
    {
        Publish("0123456789ab");
        server = TestServer.Start(folder, isDeveloper: true).GetAwaiter().GetResult();
        Log.Written += Listen;
        Start();
    }

    /// Starts the program, or restarts it.
    protected void Start()
    {
        World.Reset();
        // The last test may have ended while some were loading, for which each screen would wait.
        Pieces.Clear();
        UserGeneratedContentHelper.Reset();
        AssetCache.Folder = Path.Combine(folder, "cache");
        Game.Start(new() { RegistryUrl = server.Address, DataFolder = folder });
        Scenes.Persistent.Add(new SceneObject("Witnesses", announcements = new(), new CallHabits(unusualCalls)));
    }

    void Listen(LogLevel level, string text) => log.Add($"{level}: {text}");

    protected IReadOnlyList<string> Logged => log;

    /// Additions to the small world.
    protected virtual SmallWorld.More? More => null;

    protected virtual void Publish(string revision)
    {
        var target = Path.Combine(folder, "published");
        if (More is { } more)
            SmallWorld.Publish(target, revision, more);
        else
            SmallWorld.Publish(target, revision);
    }

    /// Runs game and server until the condition is true. It gives up when a minute has passed for the game and for the server, so that a
    /// busy machine gets the same results.
    protected void Until(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string name = "")
    {
        var end = DateTime.UtcNow.AddMinutes(1);
        for (var passed = 0f; !condition(); passed += 0.02f)
        {
            if (passed > 60 && DateTime.UtcNow > end)
                throw new InvalidOperationException(
                    $"Waited in vain for {name}\nOn the screen: {string.Join(" | ", robot.Texts)}\nRequests:\n{string.Join("\n", Requests())}\nLog:\n{string.Join("\n", log.TakeLast(30))}"
                );
            World.Frame(0.02f);
            Pace.Keep();
        }
    }

    protected static void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            World.Frame(0.02f);
            Pace.Keep();
        }
    }

    /// The start screen is shown and waits for a tap.
    protected static bool CanStart =>
        !SceneFieldManager.IsSceneLoading
        && ServerListManager.instance is { } gate
        && gate.IsAlive()
        && gate.objectsToDisplayWhenServerIsReady.Exists(o => o.ActiveInHierarchy);

    /// From the start screen to the home screen: tap, terms, account.
    protected void EnterGame()
    {
        // The context of the test runner would wait for the open connection to the chat, and end the test on another thread.
        MainThread.Install();
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        Until(() => User.instance.IsAccountLoaded() || Popup<TermsPopup>() != null);
        if (Popup<TermsPopup>() is { } terms)
        {
            foreach (var toggle in terms.toggles)
                toggle.isOn = true;
            terms.TryAccept();
        }
        Until(() => User.instance.IsAccountLoaded());
        Until(() => !SceneFieldManager.IsSceneLoading && Navigation.CurrentMenu is Homepage && NetworkHelper.instance.IsIdle);
    }

    /// Waits until a screen is open and the curtain before it is gone.
    protected T Arrive<T>()
        where T : BaseMenu
    {
        Until(() => Navigation.CurrentMenu is T && SceneFieldManager.instance.fading!.IsInStandBy());
        return (T)Navigation.CurrentMenu!;
    }

    protected static T? Popup<T>()
        where T : BasePopup => Navigation.ActivePopup as T;

    /// Waits for an error message.
    protected GenericErrorPopup Question()
    {
        Until(() => Popup<GenericErrorPopup>() != null);
        return Popup<GenericErrorPopup>()!;
    }

    protected void Fault(string kind, string path, int count = 1, string code = "INTERNAL_ERROR", int status = 500) =>
        server.Services.Faults.Plan(
            new()
            {
                ["kind"] = kind,
                ["path"] = path,
                ["count"] = count,
                ["code"] = code,
                ["status"] = status,
                // A slow answer comes later than whatever a test does before it, also on a busy machine.
                ["seconds"] = 1.0,
            }
        );

    /// Does something once, after an answer has arrived and before the game handles it.
    protected static void WhenAnswered<T>(Action deed)
        where T : BaseResponse
    {
        var network = NetworkHelper.instance;
        network.genericNetworkCallback += Listen;

        void Listen(NetworkResult result)
        {
            if (result.GetResponse<T>() == null)
                return;
            network.genericNetworkCallback -= Listen;
            deed();
        }
    }

    /// The log of the server, one line for each request that has been answered. Lines are written in the background, one after the other,
    /// so all are there once a last one is.
    protected string[] Requests()
    {
        const string mark = "/mark-";
        var last = mark + Guid.NewGuid().ToString("N");
        server.Services.Log.Note(new DefaultHttpContext { Request = { Path = last } }, static _ => Task.CompletedTask).Wait();
        string[] lines = [];
        SpinWait.SpinUntil(() => Array.Exists(lines = Read(), l => l.Contains(last)), TimeSpan.FromSeconds(1));
        return Array.FindAll(lines, l => !l.Contains(mark));

        string[] Read()
        {
            using var file = new StreamReader(
                new FileStream(server.Services.Log.Path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.ReadWrite)
            );
            return file.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
        }
    }

    /// The requests to these paths as "path attempt status", as soon as there are so many.
    protected string[] Requests(int count, params string[] paths)
    {
        string[] Found() =>
            [
                .. from line in Requests()
                let words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                let path = paths.FirstOrDefault(p => words[3].EndsWith(p, StringComparison.Ordinal))
                where path != null
                select $"{path} {words[6]["attempt=".Length..]} {words[7]}",
            ];
        Until(() => Found().Length >= count);
        return Found();
    }

    /// Small worlds have no texts, so their screens show keys. These keys get texts with gaps, such as "UNIT_TIER {0} {1}".
    protected static void Write(params string[] texts)
    {
        var known = GameDataManager.Current!.loca;
        known.langToIdsFile = """{ "Item1": { "en": "en" }, "Item2": { "en": "English" } }""";
        known.files["Localization_en"] = System.Text.Json.JsonSerializer.Serialize(texts.ToDictionary(t => t.Split(' ')[0]));
        TextProvider.instance!.OnContentUpdated(true);
    }

    protected static long Gold => UserInfo.Get().CurrencyManager.GetCurrency(CurrencyEnum.GOLD);

    /// The counter in the header has reached what the player has.
    protected void UntilHeaderShowsGold()
    {
        var counter = Header.instance!.owner.GetAllBelow<CurrencyComponent>().Find(c => c.currency == CurrencyEnum.GOLD)!;
        Until(() => counter.count.text.text.Split('/')[0] == TextProvider.BigNumbers(Gold));
    }

    /// The player's account as stored on the server.
    protected JsonNode Account => JsonNode.Parse(Json.WriteBytes(server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))))!;

    protected long GoldOnServer => Account["player"]!["currencies"]![(int)CurrencyEnum.GOLD]!["currentValue"]!.GetValue<long>();

    /// Gives items in the same way as a victory.
    protected void Give(int amount, string item) => InOneCall(c => c.Give(Item(item), amount, (int)ReceivableSourceEnum.GIFT));

    protected static ItemData Item(string name) => GameDataManager.Current!.names.Find<ItemData>(name)!;

    /// For tests that write an account themselves: a call that is being answered would overwrite it.
    protected void LetServerFinish() => Until(() => WebRequest.Waiting == 0);

    /// Time passes for game and server.
    protected void Later(TimeSpan time)
    {
        server.Services.Clock.Offset += time;
        // Answers that are still under way would bring the old time.
        LetServerFinish();
        Frames(1);
        TimeSyncManager.Update(server.Services.Clock.Milliseconds);
    }

    /// Changes the account on the server, and sends the changes to the game.
    protected void InOneCall(Action<Changes> deed)
    {
        LetServerFinish();
        var call = new Call
        {
            Services = server.Services,
            Path = "",
            AccountId = long.Parse(UserHelper.GetAccountId()),
        };
        deed(call.Changes);
        server.Services.SaveAccount(call.Account);
        UserInfo.Get().TakeLoots(call.Changes.Answer(ReceivableSourceEnum.GIFT));
    }

    /// Dorabel wins a battle, with all its calls.
    protected void Beat(int id)
    {
        NetworkResult<EndBattleResponse>? end = null;
        var battle = GameDataManager.Current!.GetBattleDataList()[id];
        BattleNetworkHelper.StartBattle(new() { battleId = id, unitIds = [7] }, battle, _ => BattleNetworkHelper.EndBattle(
                new()
                {
                    battleId = id,
                    isVictory = true,
                    unitIds = [7],
                    aliveUnitIds = [7],
                },
                battle,
                r => end = r
            ));
        Until(() => end != null);
        Assert.True(end!.Succeeded(out var answer), end.error);
        // As the battle scene does before it closes.
        UserInfo.Get().BattleHistoryManager.UpdateBattleHistorySummary(answer!.battleHistorySummary!, battle, true);
        SceneFieldManager.instance.GetFadingTransition()!.Transition(true, false);
        Until(() => !SceneFieldManager.instance.IsFadingInOrActive);
    }

    /// Differences between the account in the game and on the server.
    protected List<string> BookDifferences =>
        Ledger.Differences(server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!.player);

    /// Set by tests that change the account only in the game, or only on the server.
    protected bool isOneSided;

    /// Checked after each test: game and server must have the same account, and the game must have drawn the right conclusions from it.
    List<string> Disagreements() =>
        !isOneSided && MenuManager.instance != null && User.instance.IsAccountLoaded() && NetworkHelper.instance.IsIdle
            ? [.. BookDifferences, .. Conclusions.Outdated(Json.Read<Account>(Account.ToJsonString())!)]
            : [];

    public void Dispose()
    {
        var disagreements = Disagreements();
        Log.Written -= Listen;
        World.Reset();
        // The next test needs records and texts that this one has not changed, even if its world has the same revision.
        Assets.Use(null);
        (GameDataManager.Current, TextProvider.instance) = (null, null);
        (PlayerFacts.Current, ShopFacts.Current) = (null, null);
        Preferences.Close();
        server.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, true);
        GC.SuppressFinalize(this);
        Assert.Empty(disagreements);
        Assert.Empty(isOneSided ? [] : announcements.Missing);
        Assert.Empty(unusualCalls);
        // The frame goes on after an exception, so a callback can only fail a test here.
        Assert.DoesNotContain(log, l => l.Contains("Xunit.Sdk."));
    }
}
