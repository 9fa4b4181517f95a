/*
 * Tests what is left of the players' gold and purchases when the server is killed at a random
 * moment, and whether it withstands a flood of connections. In the crash tests, players work in
 * parallel until Kill breaks their connections; then Start runs the server again on the same data,
 * Recover finishes what was left open, and the balance is compared with what it should be. A
 * Fighter remembers the call that got no answer, while a Shopper remembers nothing and asks the
 * store. Each test has its own folder and process, which Dispose removes.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Runs the server as a process of its own, and kills it during its work.
public sealed class CrashTests : IDisposable
{
    const int players = 4;

    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-crash").FullName;
    Process? process;

    /// <param name="shell">runs the command that follows, by default itself</param>
    string Start(params string[] shell)
    {
        string[] command =
        [
            .. shell,
            "dotnet",
            Path.Combine(AppContext.BaseDirectory, "Server.dll"),
            "--data",
            Path.Combine(folder, "data"),
            "--content",
            Path.Combine(folder, "published"),
        ];
        process = Process.Start(new ProcessStartInfo(command[0], command[1..]) { RedirectStandardOutput = true })!;
        // Waits until the server has written its first line, whose last word is its address.
        return process.StandardOutput.ReadLine()!.Split(' ')[^1];
    }

    /// <summary>
    /// Ends the process without giving it a chance to finish its work. The wait makes sure that it
    /// has let go of its files before the next start or the deletion of the folder.
    /// </summary>
    void Kill()
    {
        process!.Kill();
        process.WaitForExit();
    }

    /// A player who fights until the connection breaks, and then repeats the call that was not answered.
    sealed class Fighter(Caller client, int seed)
    {
        readonly Random dice = new(seed);
        (string Path, JsonObject Body, string Id)? unanswered;
        /// <summary>
        /// Counts the calls of this player. Together with the seed it gives each call an id of its
        /// own, such as "2-3" for the third call of the player with seed 2.
        /// </summary>
        int requests;

        /// <summary>
        /// The gold that the player should own, reckoned from the answers alone. It starts with the
        /// 1000 of a new account.
        /// </summary>
        public long Expected { get; private set; } = 1000;
        public Caller Caller { get; } = client;

        async Task<JsonObject> Ask(string path, JsonObject body)
        {
            // Noted before the call is sent. If the connection breaks, Post throws, Take is not
            // reached and the call stays here for Recover.
            unanswered = (path, body, $"{seed}-{++requests}");
            var (_, answer) = await Caller.Post(path, body, unanswered.Value.Id);
            Take(answer);
            return answer;
        }

        /// <summary>
        /// Adds up the changes in gold that an answer reports: from 1000 to 1050 adds 50. The call
        /// is forgotten only after that, so its changes count once.
        /// </summary>
        void Take(JsonObject answer)
        {
            foreach (var change in answer["changes"]?.AsArray() ?? [])
                if ((int?)change!["currencyType"] == Caller.GoldIndex && (int)change["changeType"]! == 1)
                    Expected += (long)change["newValue"]! - (long)change["oldValue"]!;
            unanswered = null;
        }

        /// <summary>
        /// Starts and ends battles without a pause, so that the kill can strike in either call or
        /// between them. A start that yields no token is simply tried again.
        /// </summary>
        public async Task Fight()
        {
            try
            {
                while (true)
                {
                    var begun = await Ask("/accounts/startBattle", new() { ["battleId"] = 3, ["unitIds"] = new JsonArray(7) });
                    if (begun["battleToken"] is not { } token)
                        continue;
                    // The dice give 0 to 3 and only 0 is a defeat, so about three battles in four
                    // are won.
                    await Ask(
                        "/accounts/endBattle",
                        new()
                        {
                            ["isVictory"] = dice.Next(4) > 0,
                            ["battleId"] = 3,
                            ["battleToken"] = (int)token,
                            ["unitIds"] = new JsonArray(7),
                            ["aliveUnitIds"] = new JsonArray(7),
                        }
                    );
                }
            }
            catch (HttpRequestException) { }
        }

        public async Task Recover(string address)
        {
            Caller.Address = address;
            if (unanswered is not { } call)
                return;
            // Repeats the call with its old id. If the server had already done it before the kill,
            // it must answer with the same changes without paying again; if not, it does it now.
            // Expected is right in both cases.
            var (_, answer) = await Caller.Post(call.Path, (JsonObject)call.Body.DeepClone(), call.Id);
            Take(answer);
        }
    }

    /// A player who buys gems for money until the connection breaks. The program ends together with the server, so only the store remembers
    /// the purchases.
    sealed class Shopper(Caller client)
    {
        public Caller Caller => client;

        /// <summary>
        /// Each round reserves the product, pays in the store and then hands over the receipt. A
        /// kill may fall between any two of these steps.
        /// </summary>
        public async Task Buy()
        {
            try
            {
                while (true)
                {
                    var (_, agreed) = await client.Post("/accounts/iap/reserve", new() { ["shopId"] = 13, ["shopSectionId"] = 1 });
                    JsonObject order = new() { ["productId"] = "gems", ["transactionId"] = Guid.NewGuid().ToString() };
                    await Fetch((await client.Post("/store/buy", order)).Answer, (string?)agreed["reservationId"]);
                }
            }
            catch (HttpRequestException) { }
        }

        /// <summary>
        /// Hands a receipt to the server and then tells the store that the purchase is done. After
        /// a crash there is no reservation, so null is passed and the receipt alone has to be
        /// enough.
        /// </summary>
        async Task Fetch(JsonNode receipt, string? reservation)
        {
            JsonObject signed = new()
            {
                ["payload"] = (string?)receipt["Payload"],
                ["store"] = (string?)receipt["Store"],
                ["transactionId"] = (string?)receipt["TransactionID"],
            };
            var (status, answer) = await client.Post(
                "/accounts/iap/validate",
                new()
                {
                    ["reservationId"] = reservation,
                    ["data"] = new JsonObject { ["productId"] = "gems", ["receipt"] = signed },
                }
            );
            // ERR_CONSUMED is a good answer too: the server had booked the receipt before it was
            // killed, but the store was not told.
            Assert.True(status == HttpStatusCode.OK || (string?)answer["error"] == "ERR_CONSUMED", answer.ToJsonString());
            // Must come last. If the store were told first, a kill before the validation would
            // lose a paid product.
            await client.Post("/store/confirm", new() { ["transactionId"] = (string?)receipt["TransactionID"] });
        }

        public async Task Recover(string address)
        {
            client.Address = address;
            // The store still lists the purchases that were paid but not confirmed, and each of
            // them is now handed in again.
            foreach (var receipt in (await client.Post("/store/products", [])).Answer["purchases"]!.AsArray())
                await Fetch(receipt!, null);
        }
    }

    long CountPurchases(string account)
    {
        // Looks into the database itself, beside the running server, and therefore only reads.
        // Without pooling the file is closed when the method ends.
        using var book = new SqliteConnection($"Data Source={Path.Combine(folder, "data", "accounts.db")};Mode=ReadOnly;Pooling=false");
        book.Open();
        using var count = book.CreateCommand();
        count.CommandText = "SELECT count(*) FROM purchases WHERE account = " + long.Parse(account);
        return (long)count.ExecuteScalar()!;
    }

    [Fact]
    public async Task Paid_products_arrive_exactly_once_when_game_and_server_are_killed()
    {
        SmallWorld.Publish(Path.Combine(folder, "published"), "5a1e5a1e5a1e", SmallWorld.Heroes, SmallWorld.Stalls);
        var address = Start();
        var shoppers = new List<Shopper>();
        for (var i = 0; i < players; i++)
            shoppers.Add(new(await Caller.SignIn(address)));
        var dice = new Random(11);
        // A busy machine needs more time for the first purchase; otherwise the server would be killed before it.
        var patience = 1;
        for (var round = 0; round < Rounds; round++)
        {
            var purchases = shoppers.ConvertAll(s => Task.Run(s.Buy));
            await Task.Delay(dice.Next(10, 80) * patience);
            Kill();
            await Task.WhenAll(purchases);
            address = Start();
            foreach (var shopper in shoppers)
            {
                await shopper.Recover(address);
                var gems = (long)(await shopper.Caller.Load())["currencies"]![(int)CurrencyEnum.HARD_PAID]!["currentValue"]!;
                // Each purchase brings 100 gems, so 3 rows in the table must mean 300. More would
                // be a product delivered twice, less one that was lost.
                Assert.Equal(100 * CountPurchases(shopper.Caller.Account), gems);
            }
            // Without a purchase the factor grows from 1 to 2 to 4, which stretches the wait from
            // 10-79 to 20-158 and 40-316 milliseconds. Once the first shopper has bought something
            // it returns to 1.
            patience = CountPurchases(shoppers[0].Caller.Account) > 0 ? 1 : 2 * patience;
        }
        Assert.True(CountPurchases(shoppers[0].Caller.Account) > 0);
    }

    /// TARNWICK_KILLS sets another number.
    static int Rounds => int.TryParse(Environment.GetEnvironmentVariable("TARNWICK_KILLS"), out var wanted) ? wanted : 8;

    [Fact]
    public async Task A_server_killed_at_any_moment_loses_nothing_and_pays_nothing_twice()
    {
        SmallWorld.Publish(Path.Combine(folder, "published"), "0123456789ab");
        var address = Start();
        var fighters = new List<Fighter>();
        for (var i = 0; i < players; i++)
            fighters.Add(new(await Caller.SignIn(address), i));
        var dice = new Random(3);
        for (var round = 0; round < Rounds; round++)
        {
            var fights = fighters.ConvertAll(f => Task.Run(f.Fight));
            await Task.Delay(dice.Next(20, 200));
            Kill();
            await Task.WhenAll(fights);
            address = Start();
            foreach (var fighter in fighters)
            {
                await fighter.Recover(address);
                Assert.Equal(fighter.Expected, await fighter.Caller.Gold());
            }
        }
        // If nobody had won any gold, the comparisons above would hold without testing anything.
        Assert.Contains(fighters, f => f.Expected > 1000);
    }

    /// <summary>
    /// The server may have 400 files open, and 300 lines from each of two addresses would need
    /// more. The friend must be able to sign in after the first flood and still get an answer after
    /// the second. The exec puts the server in the place of the shell, so that Kill strikes the
    /// server itself.
    /// </summary>
    [Fact]
    public async Task Whoever_opens_more_and_more_lines_neither_keeps_others_out_nor_ends_the_server()
    {
        if (!OperatingSystem.IsLinux())
            return;
        SmallWorld.Publish(Path.Combine(folder, "published"), "0123456789ab");
        // Each line needs one of the files that the system allows.
        var address = Start("sh", "-c", "ulimit -n 400 && exec \"$0\" \"$@\"");
        // Keeps the connections, so that they stay open on this side until they are disposed of.
        var lines = new List<TcpClient>();
        Open("127.0.0.2");
        using var friend = await Caller.SignIn(address);
        // A proxy on this machine may open more than others.
        Open("127.0.0.1");
        Assert.Equal(1000, await friend.Gold());
        lines.ForEach(l => l.Dispose());

        void Open(string from)
        {
            for (var i = 0; i < 300; i++)
            {
                // Binding the client to an address makes the server see the line as coming from
                // there. If the server keeps the line open, the reading gives up after 10
                // milliseconds with an IOException, so 300 lines take a few seconds at most.
                lines.Add(new(new IPEndPoint(IPAddress.Parse(from), 0)) { ReceiveTimeout = 10 });
                lines[^1].Connect(IPAddress.Loopback, new Uri(address).Port);
                try
                {
                    // Returns as soon as the server closes the line.
                    lines[^1].GetStream().ReadByte();
                }
                catch (IOException) { }
            }
        }
    }

    public void Dispose()
    {
        Kill();
        Directory.Delete(folder, true);
    }
}
