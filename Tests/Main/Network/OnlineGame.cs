using System.Text.Json.Nodes;
using Tarnwick.Engine;
using Tarnwick.Main;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Tarnwick.Tests.Play;
using Xunit;
using World = Tarnwick.Engine.World;

namespace Tarnwick.Tests.Main.Network;

/// The whole game without a window, and the real server behind it: what goes wrong is made to go wrong at the server.
public abstract class OnlineGame : IDisposable
{
    protected readonly string folder = Directory.CreateTempSubdirectory("tarnwick-test").FullName;
    protected readonly GameServer server;

    /// The player's eyes and fingers.
    protected readonly Robot robot = new() { Rest = Pace.Keep };

    readonly List<string> log = [];

    protected OnlineGame()
    {
        Publish("0123456789ab");
        server = GameServer
            .StartAsync(
                new()
                {
                    DataFolder = Path.Combine(folder, "server"),
                    ContentFolder = Path.Combine(folder, "published"),
                    Developer = true,
                }
            )
            .GetAwaiter()
            .GetResult();
        Log.Written += Listen;
        Start();
    }

    /// Starts the program, a second time too.
    protected void Start()
    {
        World.Reset();
        UserGeneratedContentHelper.Reset();
        AssetCache.Folder = Path.Combine(folder, "cache");
        Game.Start(new() { RegistryUrl = server.Address, DataFolder = folder });
    }

    void Listen(LogLevel level, string text) => log.Add($"{level}: {text}");

    protected IReadOnlyList<string> Logged => log;

    /// What the small world has besides.
    protected virtual SmallWorld.More? More => null;

    protected virtual void Publish(string revision)
    {
        var target = Path.Combine(folder, "published");
        if (More is { } more)
            SmallWorld.Publish(target, revision, more);
        else
            SmallWorld.Publish(target, revision);
    }

    /// Lets game and server run until something holds true. The game's time passes faster than the real one; a busy machine may take a while.
    protected void Until(Func<bool> condition, float seconds = 60)
    {
        for (var end = DateTime.UtcNow.AddSeconds(seconds); !condition(); )
        {
            if (DateTime.UtcNow > end)
                throw new InvalidOperationException(
                    $"Waited in vain. On the screen: {string.Join(" | ", robot.Texts)}\nRequests:\n{string.Join("\n", Requests())}\nLog:\n{string.Join("\n", log.TakeLast(30))}"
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

    /// The start screen is there and waits for a tap.
    protected static bool CanStart =>
        !SceneFieldManager.IsSceneLoading
        && ServerListManager.instance is { } gate
        && gate.IsAlive()
        && gate.objectsToDisplayWhenServerIsReady.Exists(o => o.ActiveInHierarchy);

    /// From the start screen to home: the tap, the terms, the account.
    protected void EnterGame()
    {
        // The test runner has a context of its own, which would wait for an open line to the chat and end the test on another thread.
        MainThread.Install();
        Until(() => CanStart);
        ServerListManager.instance!.GoToServer();
        Until(() => User.instance!.IsAccountLoaded() || Popup<TermsPopup>() != null);
        if (Popup<TermsPopup>() is { } terms)
        {
            foreach (var toggle in terms.toggles)
                toggle.isOn = true;
            terms.TryAccept();
        }
        Until(() => User.instance!.IsAccountLoaded());
        Until(() => !SceneFieldManager.IsSceneLoading && MenuManager.instance?.CurrentMenu is Homepage && NetworkHelper.instance!.IsIdle);
    }

    protected static T? Popup<T>()
        where T : BasePopup => MenuManager.instance?.ActivePopup as T;

    /// The error that the player reads, once it is there.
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
            }
        );

    /// What the server was asked, one line for each request.
    protected string[] Requests()
    {
        using var file = new StreamReader(
            new FileStream(server.Services.Log.Path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.ReadWrite)
        );
        return file.ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
    }

    /// The requests to some paths, as "path attempt status". The log is written a moment after the answer.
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
        Until(() => Found().Length >= count, 3);
        return Found();
    }

    protected static long Gold => UserInfo.Get().CurrencyManager.GetCurrency(CurrencyEnum.GOLD);

    /// What the server holds for the player.
    protected JsonNode Account => JsonNode.Parse(Json.WriteBytes(server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))))!;

    protected long GoldOnServer => Account["player"]!["currencies"]![(int)CurrencyEnum.GOLD]!["currentValue"]!.GetValue<long>();

    /// As a victory does.
    protected void Give(int amount, string item) => InOneCall(c => c.Give(Item(item), amount, (int)ReceivableSourceEnum.GIFT));

    protected static ItemData Item(string name) => GameDataManager.Current!.names.Find<ItemData>(name)!;

    /// The server gives and takes, and the game hears of it.
    protected void InOneCall(Action<Changes> deed)
    {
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

    /// Dorabel wins a battle, from its first call to its last.
    protected void Beat(int id)
    {
        NetworkResult? end = null;
        var battle = GameDataManager.Current!.GetBattleDataList()[id];
        BattleNetworkHelper.StartBattle(new() { battleId = id, unitIds = [7] }, battle, _ => BattleNetworkHelper.EndBattle(
                new()
                {
                    battleId = id,
                    isVictory = true,
                    unitIds = [7],
                    aliveUnitIds = [7],
                },
                r => end = r,
                new(battle, [], 0, () => false)
            ));
        Until(() => end != null);
        Assert.True(end!.Succeeded(out EndBattleResponse? answer), end.error);
        // As the field does before it closes.
        UserInfo.Get().BattleHistoryManager.UpdateBattleHistorySummary(answer!.battleHistorySummary!, battle, true);
    }

    /// What the game believes of the account, and the server does not.
    protected List<string> BookDifferences =>
        Ledger.Differences(server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!.player);

    /// A test that changes the account only in the game, or only on the server, says so.
    protected bool isOneSided;

    /// Whatever has happened to a player: in the end, game and server know the same.
    List<string> Disagreements() =>
        !isOneSided && MenuManager.instance != null && User.instance?.IsAccountLoaded() == true && NetworkHelper.instance!.IsIdle
            ? BookDifferences
            : [];

    public void Dispose()
    {
        var disagreements = Disagreements();
        Log.Written -= Listen;
        World.Reset();
        GameDataManager.Current = null;
        (PlayerFacts.Current, ShopFacts.Current) = (null, null);
        Preferences.Close();
        server.DisposeAsync().AsTask().Wait();
        Directory.Delete(folder, true);
        GC.SuppressFinalize(this);
        Assert.Empty(disagreements);
    }
}
