using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

/// A server with a small world for one subject, and one player, who owns Dorabel.
public abstract class SmallServer : IAsyncLifetime
{
    /// Names of lessons, each of which takes a hundred bytes in an account, also in a packed one.
    private protected static readonly List<string> lessons =
    [
        .. Enumerable.Range(0, 200).Select(_ => string.Concat(Enumerable.Range(0, 3).Select(_ => Guid.NewGuid().ToString("N")))),
    ];

    /// The record with these lessons.
    private protected static readonly string withLessons = $$"""
        "lessons later": { "sequences": [{{string.Join(", ", lessons.Select(l => $$"""{ "name": "{{l}}" }"""))}}] },
        """;

    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-small").FullName;
    readonly string world;
    readonly TimeSpan day;

    private protected GameServer server = null!;
    private protected Caller player = null!;

    /// <param name="records">the records that the tests need</param>
    /// <param name="items">the items of a new account</param>
    /// <param name="levels">the levels that a player can reach</param>
    /// <param name="idle">what the towers produce, in their order</param>
    /// <param name="game">further fields of the record of the game itself</param>
    /// <param name="minutes">the length of a day</param>
    protected SmallServer(
        string records,
        string items = "\"1000 gold\"",
        string levels = "{ \"id\": 1 }",
        string idle = "",
        string game = "",
        int minutes = 24 * 60
    )
    {
        day = TimeSpan.FromMinutes(minutes);
        world = $$"""
            {
                "game tarnwick": {
                    {{game}} {{(records.Contains("\"lessons later\"") ? "\"lessons\": \"later\"," : "")}}
                    "playerLevelJson": { "list": [{{levels}}] }, "idleModeJson": { "list": [{{idle}}] },
                    "unitLevelingCostJson": { "list": [["1 gold"]{{string.Concat(Enumerable.Repeat(", [\"100 gold\"]", 24))}}] },
                    "unitUpgradingCostJson": { "list": [{ "quantity": 1 }, { "quantity": 10 }{{string.Concat(
                Enumerable.Repeat(", { \"quantity\": 1 }", 8)
            )}}] },
                    "starts": ["guest"],
                },
                "start guest": { "heroes": [{ "unitData": "dorabel" }], "items": [{{items}}] },
                {{records}}
            }
            """;
    }

    public async Task InitializeAsync()
    {
        // Revisions are identified by their names, so each world needs its own.
        var revision = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(world)))[..12];
        SmallWorld.Publish(Path.Combine(folder, "published"), revision, SmallWorld.Heroes, world);
        server = await TestServer.Start(folder, day: day);
        player = await Caller.SignIn(server.Address);
    }

    public async Task DisposeAsync()
    {
        player.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    /// Also checks that the answer tells what the player has gained and paid, as the game does not ask for it again.
    async Task<(string? Refusal, JsonObject Answer)> Post(string path, string body)
    {
        var before = Holdings();
        var (_, answer) = await player.Post(path[0] == '/' ? path : "/accounts/" + path, JsonNode.Parse(body)!.AsObject());
        var told = answer["changes"] ?? answer["iapChanges"]?["baseLoot"]?["changes"];
        foreach (var change in Json.Read<List<ChangeTracer>>(told?.ToJsonString() ?? "[]")!.OfType<QuantityChangeTracer>())
            if (NameOf(change) is { } name)
                before[name] = before.GetValueOrDefault(name) + change.newValue - change.oldValue;
        Assert.Equal((path, List(Holdings())), (path, List(before)));
        return ((string?)answer["error"], answer);

        static string List(Dictionary<string, long> things) =>
            string.Join(", ", things.Where(t => t.Value != 0).Select(t => $"{t.Value} {t.Key}").Order());
    }

    static string? NameOf(QuantityChangeTracer change) =>
        change switch
        {
            ItemChangeTracer item => $"{(ItemType)item.itemType} {item.itemId}",
            PlayerLevelChangeTracer => "levels",
            MaxCurrencyChangeTracer purse => $"{(purse.isBaseValue ? "room" : "more room")} for {(CurrencyEnum)purse.currencyType}",
            // A new level uses up the experience.
            { changeType: (int)ChangeEnum.CURRENCY } and CurrencyChangeTracer { currencyType: not (int)CurrencyEnum.PLAYER_XP } purse =>
                $"{(CurrencyEnum)purse.currencyType}",
            _ => null,
        };

    Dictionary<string, long> Holdings()
    {
        var owner = server.Services.LoadAccount(long.Parse(player.Account))!.player;
        var things = Enum.GetValues<CurrencyEnum>()
            .Except([CurrencyEnum.PLAYER_XP])
            .ToDictionary(c => $"{c}", c => owner.currencies[(int)c].currentValue);
        foreach (var (type, bag) in owner.inventoryManager.itemInventories)
        foreach (var stack in bag.content)
            things[$"{(ItemType)type} {stack.itemId}"] = stack.quantity;
        things["levels"] = owner.level;
        foreach (var currency in Enum.GetValues<CurrencyEnum>())
        {
            things[$"room for {currency}"] = owner.currencies[(int)currency].currentMaxValue;
            things[$"more room for {currency}"] = owner.currencies[(int)currency].extendedMaxValue;
        }
        return things;
    }

    /// A call that must succeed.
    protected async Task<JsonObject> Ask(string path, string body = "{}")
    {
        var (refusal, answer) = await Post(path, body);
        Assert.True(refusal == null, $"{path} {body}: {refusal}");
        return answer;
    }

    /// The code with which the server refuses a call, or null.
    protected async Task<string?> Refusal(string path, string body = "{}") => (await Post(path, body)).Refusal;

    /// Makes several calls in their order, and compares the codes with which they are refused.
    protected static async Task Live(params (string What, Func<Task<string?>> Call, string? Refusal)[] day)
    {
        foreach (var (what, call, refusal) in day)
            Assert.Equal((what, refusal), (what, await call()));
    }

    /// The player comes back after some hours.
    protected async Task<string?> Later(double hours)
    {
        server.Services.Clock.Offset += TimeSpan.FromHours(hours);
        await player.Renew();
        return null;
    }

    protected async Task<long> Purse(CurrencyEnum currency) => (long)(await player.Load())["currencies"]![(int)currency]!["currentValue"]!;

    /// Changes the account directly, instead of earning something for a long time.
    protected void Change(Action<AccountPlayer> change)
    {
        var account = server.Services.LoadAccount(long.Parse(player.Account))!;
        change(account.player);
        server.Services.SaveAccount(account);
    }

    /// Dorabel fights alone.
    protected async Task<string?> Fight(int battle, bool wins = true, bool stands = true)
    {
        var (refusal, begun) = await Post("startBattle", $$"""{ "battleId": {{battle}}, "unitIds": [7] }""");
        if (refusal != null)
            return refusal;
        await Ask(
            "endBattle",
            $$"""{ "isVictory": {{(wins ? "true" : "false")}}, "battleId": {{battle}}, "battleToken": {{begun["battleToken"]}}, "unitIds": [7], "aliveUnitIds": [{{(stands ? "7" : "")}}] }"""
        );
        return null;
    }
}
