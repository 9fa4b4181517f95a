/*
 * Starts a whole server on a database built from an SQL script and checks that its players lose
 * nothing. InitializeAsync runs before each test: it publishes the world, fills accounts.db, keeps
 * the packed account states as they are at that moment, and then lets the server open the same
 * file. One test compares those states with what the server loads; the other signs in as a player
 * and goes through fight, purchase, guild, chat and fair.
 */
using System.IO.Compression;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Tarnwick.Engine;
using Tarnwick.Server;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

/// A store of the first generation, as its server left it: Maren is the master of a guild, has a fight open, has paid for an offer that did
/// not arrive yet, and has points in a fair that is still open. Wick is the other member.
public sealed class OlderStoreTests : IAsyncLifetime
{
    /// <summary>
    /// The token of the fight that is open in the stored account; endBattle has to send the same
    /// one back.
    /// </summary>
    const int fight = 1225179419;

    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-store").FullName;
    /// <summary>
    /// The packed states in the order of their ids, read before the server has touched the
    /// database.
    /// </summary>
    readonly List<byte[]> states = [];
    GameServer server = null!;

    public async Task InitializeAsync()
    {
        RealWorld.Publish(Path.Combine(folder, "published"));
        var data = Directory.CreateDirectory(Path.Combine(folder, "data")).FullName;
        // Without pooling, closing the connection really releases the file, which the server opens
        // next and DisposeAsync deletes in the end.
        using (var store = new SqliteConnection($"Data Source={Path.Combine(data, "accounts.db")};Pooling=false"))
        {
            store.Open();
            using var command = store.CreateCommand();
            command.CommandText = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "older-store.sql"));
            command.ExecuteNonQuery();
            command.CommandText = "SELECT state FROM accounts ORDER BY id";
            using var rows = command.ExecuteReader();
            while (rows.Read())
                states.Add((byte[])rows[0]);
        }
        server = await TestServer.Start(folder);
        // Set after the start and before any test asks for something, so that the open fair and
        // its end don't depend on the day the tests run.
        server.Services.Clock.Now = new DateTime(2027, 1, 4, 13, 0, 0, DateTimeKind.Utc);
    }

    public async Task DisposeAsync()
    {
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    static JsonNode Unpack(byte[] state)
    {
        // Undoes the packing of an account row: Brotli around JSON.
        using var json = new BrotliStream(new MemoryStream(state), CompressionMode.Decompress);
        return JsonNode.Parse(json)!;
    }

    [Fact]
    public void Accounts_keep_all_their_values()
    {
        // The rows were read in the order of their ids, so pairing them with 1 and 2 sets each old
        // state beside the account loaded under the same id.
        foreach (var (before, id) in states.Select(Unpack).Zip([1L, 2L]))
        {
            var now = JsonNode.Parse(Json.WriteBytes(server.Services.LoadAccount(id)))!;
            // These are carried over, which has tests of its own.
            before.AsObject().Remove("ver");
            foreach (var part in new[] { "accountBattleHistoryManager", "accountMissionsManager" })
                before["player"]!.AsObject().Remove(part);
            // A missing date has become one in UTC.
            Assert.All(StoredAccountTests.Lost(before, now, ""), lost => Assert.EndsWith("became 0001-01-01T00:00:00.0000000Z", lost));
        }
    }

    [Fact]
    public async Task Players_go_on_where_they_were()
    {
        // The password from the old store must still open the account. The rounds are read
        // afterwards, so they are those that hold once she has signed in.
        using var maren = await Caller.SignIn(server.Address, "maren", "lamp oil and soup");
        Assert.Equal("100000001", maren.User);
        Assert.Equal(600_000L, server.Services.Store.Scalar("SELECT rounds FROM passwords"));
        JsonObject Heroes() =>
            new()
            {
                ["battleId"] = 19,
                ["battleToken"] = fight,
                ["isVictory"] = true,
            };
        Assert.Null((await maren.Post("/accounts/endBattle", Heroes())).Answer["error"]);

        var waiting = (await maren.Post("/store/products", [])).Answer["purchases"]!.AsArray();
        // Single also fails if the purchase is listed twice.
        Assert.Equal("tarnwick.gems.1", (string?)waiting.Single()!["IAPId"]);

        var guild = server.Services.Guilds.Find(1000, "en")!;
        Assert.Equal("Night Readers", guild.name);
        // The filter leaves out members with numbers up to 100000000 and keeps the two players in
        // their expected order.
        Assert.Equal([100000001L, 100000002L], server.Services.Guilds.Members(1000).Select(m => m.Player).Where(p => p > 100000000));
        var said = server.Services.Chat.Before(1000, long.MaxValue, 100, 100000001).lines.Select(l => l.text);
        Assert.Contains("Who has read the last page?", said);

        // Eight days carry the clock past the end of the fair, which pays its points by letter.
        // The caller renews after the jump and before asking for letters.
        server.Services.Clock.Offset += TimeSpan.FromDays(8);
        await maren.Renew();
        var letters = await maren.Letters();
        Assert.Contains(letters, l => (string?)l!["kind"] == "LEADERBOARD_REWARD");
    }
}
