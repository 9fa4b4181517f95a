using System.Net;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Tarnwick.Server;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Calls that the server refuses, and that these change nothing.
public sealed class RuleTests : IAsyncLifetime
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-server").FullName;
    GameServer server = null!;
    Caller player = null!;

    public async Task InitializeAsync()
    {
        SmallWorld.Publish(Path.Combine(folder, "published"), "0123456789ab");
        File.WriteAllText(Path.Combine(folder, "private.txt"), "nobody's business");
        server = await TestServer.Start(folder);
        player = await Caller.SignIn(server.Address);
    }

    public async Task DisposeAsync()
    {
        player.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    static JsonObject Json(string text) => JsonNode.Parse(text)!.AsObject();

    [Theory]
    [InlineData("/accounts/startBattle", """{ "battleId": 99, "unitIds": [7] }""", "BATTLE_NOT_FOUND")]
    [InlineData("/accounts/startBattle", """{ "battleId": 3, "unitIds": [8] }""", "UNIT_NOT_OWNED")]
    [InlineData("/accounts/startBattle", """{ "battleId": 3, "unitIds": [7, 7] }""", "BAD_TEAM")]
    [InlineData("/accounts/startBattle", """{ "battleId": 3, "unitIds": [] }""", "BAD_TEAM")]
    [InlineData("/accounts/startBattle", """{ "battleId": "three" }""", "BAD_REQUEST")]
    [InlineData("/accounts/startBattle", """{ "battleId": 3, "unitIds": [null] }""", "BAD_REQUEST")]
    [InlineData("/accounts/castle/startBattle", """{ "listUnitHp": [null] }""", "BAD_REQUEST")]
    [InlineData(
        "/accounts/endBattle",
        """{ "isVictory": true, "battleId": 3, "battleToken": 1, "unitIds": [7], "aliveUnitIds": [7] }""",
        "BATTLE_TOKEN_INVALID"
    )]
    [InlineData("/accounts/unitLevelUp", """{ "unitId": 7, "targetLevel": 20000 }""", "BAD_LEVEL")]
    [InlineData("/accounts/unitLevelUp", """{ "unitId": 7, "targetLevel": 0 }""", "BAD_LEVEL")]
    [InlineData("/accounts/unitUpgrade", """{ "unitId": 7, "targetStarLevel": 5 }""", "BAD_STAR")]
    [InlineData("/accounts/unitUpgrade", """{ "unitId": 7, "targetStarLevel": 2 }""", "ERROR_NOT_ENOUGH_")]
    [InlineData(
        "/accounts/unit/update/batch",
        """{ "units": [{ "id": 7, "starLevel": 1, "level": 2 }, { "id": 8, "starLevel": 1, "level": 2 }] }""",
        "UNIT_NOT_OWNED"
    )]
    [InlineData("/accounts/unit/update/batch", """{ "units": [{ "id": 7, "starLevel": 50, "level": 2 }] }""", "ERROR_NOT_ENOUGH_")]
    [InlineData("/accounts/unitUnlock", """{ "unitId": 7 }""", "UNIT_ALREADY_OWNED")]
    [InlineData("/accounts/craftGear", """{ "itemId": 1 }""", "GEAR_NOT_ALLOWED")]
    [InlineData("/accounts/changeProfilePicture", """{ "pictureId": 12 }""", "FORBIDDEN")]
    [InlineData("/api/delete/user/100000999", "{}", "FORBIDDEN")]
    [InlineData("/accounts/shop/buy", "{}", "NOT_FOUND")]
    [InlineData("/developer/give", """{ "account": 1, "item": "gold", "amount": 1000000 }""", "NOT_FOUND")]
    public async Task Refused_calls_change_nothing(string path, string body, string code)
    {
        var before = (await player.Load()).ToJsonString();
        var (status, answer) = await player.Post(path, Json(body));
        Assert.Equal(code, (string?)answer["error"]);
        Assert.True((int)status is >= 400 and < 500);
        Assert.Equal(before, (await player.Load()).ToJsonString());
    }

    [Fact]
    public async Task A_battle_is_paid_once_and_only_to_its_player()
    {
        using var other = await Caller.SignIn(server.Address);
        var (_, begun) = await player.Post("/accounts/startBattle", Json("""{ "battleId": 3, "unitIds": [7] }"""));
        var end = Json(
            $$"""{ "isVictory": true, "star": 3, "battleId": 3, "battleToken": {{begun["battleToken"]}}, "unitIds": [7], "aliveUnitIds": [7] }"""
        );
        Assert.Equal("BATTLE_TOKEN_INVALID", (string?)(await other.Post("/accounts/endBattle", end)).Answer["error"]);
        Assert.Equal(HttpStatusCode.OK, (await player.Post("/accounts/endBattle", end)).Status);
        Assert.Equal("BATTLE_TOKEN_INVALID", (string?)(await player.Post("/accounts/endBattle", end)).Answer["error"]);
        Assert.Equal((1040, 1000), (await player.Gold(), await other.Gold()));
        // A lost one is over, too.
        (_, begun) = await player.Post("/accounts/startBattle", Json("""{ "battleId": 3, "unitIds": [7] }"""));
        (end["battleToken"], end["isVictory"]) = ((int)begun["battleToken"]!, false);
        Assert.Equal(HttpStatusCode.OK, (await player.Post("/accounts/endBattle", end)).Status);
        end["isVictory"] = true;
        Assert.Equal("BATTLE_TOKEN_INVALID", (string?)(await player.Post("/accounts/endBattle", end)).Answer["error"]);
    }

    [Fact]
    public async Task A_little_game_is_rewarded_once_and_only_when_it_is_unlocked()
    {
        async Task<(bool, long)> Play(int id) =>
            (
                (bool?)(await player.Post("/accounts/endMinigame", new() { ["minigameId"] = id })).Answer["success"] == true,
                await player.Gold()
            );
        Assert.Equal((false, 1000), await Play(8));
        await player.Post("/accounts/craftGear", Json("""{ "itemId": 421 }"""));
        Assert.Equal((true, 625), await Play(8));
        Assert.Equal((true, 625), await Play(8));
        Assert.Equal((false, 625), await Play(99));
    }

    /// Enough gold for two ladles each. A thread must not remember the player of its last call.
    [Fact]
    public async Task Players_pay_from_their_own_purse_during_simultaneous_calls()
    {
        using var other = await Caller.SignIn(server.Address);
        var craft = Json("""{ "itemId": 421 }""");
        var made = 0;
        for (var round = 0; round < 10; round++)
            made += (
                await Task.WhenAll(
                    Enumerable
                        .Range(0, 16)
                        .Select(async i =>
                            i % 2 == 0 ? (await player.Post("/accounts/craftGear", craft)).Status
                            : (await other.Post("/accounts/load", [])).Status == HttpStatusCode.OK ? default
                            : throw new InvalidOperationException()
                        )
                )
            ).Count(s => s == HttpStatusCode.OK);
        Assert.Equal((2, 200, 1000), (made, await player.Gold(), await other.Gold()));
        // A player is not refused because another one's purse is empty.
        foreach (var _ in Enumerable.Range(0, 2))
        {
            Assert.Equal("NOT_ENOUGH_RESOURCE_GOLD", (string?)(await player.Post("/accounts/craftGear", craft)).Answer["error"]);
            Assert.Equal(HttpStatusCode.OK, (await other.Post("/accounts/craftGear", craft)).Status);
        }
    }

    [Fact]
    public async Task Only_the_newest_session_can_use_the_account()
    {
        var old = player.Session;
        await player.Renew();
        var current = player.Session;
        player.Session = old;
        Assert.Equal("LOCK_ERROR", (string?)(await player.Post("/accounts/load", [])).Answer["error"]);
        player.Session = current + "x";
        Assert.Equal(HttpStatusCode.Unauthorized, (await player.Post("/accounts/load", [])).Status);
        player.Session = current;
        Assert.Equal(HttpStatusCode.OK, (await player.Post("/accounts/load", [])).Status);
        server.Services.Clock.Offset += TimeSpan.FromDays(60);
        Assert.Equal("TTL_ERROR", (string?)(await player.Post("/accounts/load", [])).Answer["error"]);
    }

    [Theory]
    [InlineData("[7]", "[7]", 3)]
    [InlineData("[7]", "[]", 2)]
    [InlineData("[]", "[]", 3)] // a summoned unit has taken the dead hero's place
    public async Task Stars_count_the_heroes_who_are_on_the_field_at_the_end(string standing, string alive, int stars)
    {
        var (_, begun) = await player.Post("/accounts/startBattle", Json("""{ "battleId": 3, "unitIds": [7] }"""));
        var (_, answer) = await player.Post(
            "/accounts/endBattle",
            Json(
                $$"""{ "isVictory": true, "battleId": 3, "battleToken": {{begun["battleToken"]}}, "unitIds": {{standing}}, "aliveUnitIds": {{alive}} }"""
            )
        );
        Assert.Equal(stars, (int?)answer["battleHistorySummary"]?["bestBattle"]?["star"]);
    }

    [Fact]
    public async Task Players_cannot_choose_a_starting_template()
    {
        using var newcomer = await Caller.SignIn(server.Address, "generous");
        Assert.Equal(1000, await newcomer.Gold());
    }

    /// A calendar over many years would block the server for all players.
    [Theory]
    [InlineData("start=2026-12-01&end=2027-12-02", HttpStatusCode.OK)]
    [InlineData("start=2026-12-01&end=2027-12-03", HttpStatusCode.BadRequest)]
    [InlineData("start=2026-01-01&end=9000-01-01", HttpStatusCode.BadRequest)]
    [InlineData("start=9999-12-30&end=9999-12-31", HttpStatusCode.BadRequest)]
    [InlineData("start=2026-12-01&end=2026-11-30", HttpStatusCode.BadRequest)]
    public async Task The_calendar_can_be_read_for_one_year_at_a_time(string search, HttpStatusCode status) =>
        Assert.Equal(status, (await player.Send(HttpMethod.Get, "/api/scheduler/search?" + search, [])).Status);

    [Fact]
    public async Task Invalid_requests_cause_no_error_and_read_no_private_files()
    {
        var dice = new Random(5);
        string[] paths =
        [
            "/accounts/startBattle",
            "/accounts/endBattle",
            "/accounts/unitLevelUp",
            "/accounts/editTeam",
            "/accounts/castle/startBattle",
            "/accounts/equipGear",
            "/accounts/collectIdleRewards",
            "/api/profile/update",
            "/identity/credential",
            "/identity/token",
            "/api/notification/inbox/delete",
            "/accounts/saveTutorialStep",
            "/api/scheduler/search?start=%00&end=x",
            "/content-2021329a1212/../private.txt",
            "/content-2021329a1212/..%2fprivate.txt",
            "/content-2021329a1212/%2e%2e/private.txt",
            // An absolute path would replace the folder to which it is joined.
            "/content-2021329a1212/" + Path.Combine(folder, "private.txt"),
            "/",
            "/%ff%fe",
            "/accounts/" + new string('a', 3000),
        ];
        string[] words =
        [
            "\"battleId\"",
            "\"unitIds\"",
            "\"teamConfig\"",
            "\"units\"",
            "\"name\"",
            "\"provider\"",
            "3",
            "-1",
            "1e300",
            "[7]",
            "[[[",
            "null",
            "{}",
            "\"' OR 1=1 --\"",
            "\"\\u0000\"",
            "99999999999999999999",
            ":",
            ",",
            "true",
            "\"7\"",
        ];
        for (var i = 0; i < 2000; i++)
        {
            var body =
                dice.Next(3) == 0
                    ? RandomBytes(dice)
                    : Encoding.UTF8.GetBytes(
                        "{"
                            + string.Concat(
                                    Enumerable
                                        .Range(0, dice.Next(1, 8))
                                        .Select(n => words[dice.Next(words.Length)] + (n % 2 == 0 ? ":" : ","))
                                )
                                .TrimEnd(',', ':')
                            + "}"
                    );
            var (status, answer) = await player.Send(
                dice.Next(5) == 0 ? HttpMethod.Get : HttpMethod.Post,
                paths[dice.Next(paths.Length)],
                body,
                dice.Next(2) == 0 ? dice.Next(20).ToString() : null
            );
            Assert.False((int)status >= 500, $"{status} {answer.ToJsonString()} to {Encoding.UTF8.GetString(body)}");
            Assert.DoesNotContain("business", answer.ToJsonString());
        }
        Assert.Equal(1000, await player.Gold());
    }

    [Fact]
    public async Task A_battle_log_is_sent_once_to_an_address_that_nobody_can_guess()
    {
        var (_, answer) = await player.Post("/accounts/logging/generateUploadURL", []);
        var place = new Uri((string)answer["url"]!).AbsolutePath;
        async Task<HttpStatusCode> Send(string path) => (await player.Send(HttpMethod.Put, path, "{}"u8.ToArray())).Status;
        Assert.Equal(
            (HttpStatusCode.NotFound, HttpStatusCode.OK, HttpStatusCode.NotFound),
            (await Send(place[..^1] + "x"), await Send(place), await Send(place))
        );
        // The oldest of many addresses that were not used is forgotten.
        var addresses = new List<string>();
        for (var i = 0; i < 52; i++)
            addresses.Add((string)(await player.Post("/accounts/logging/generateUploadURL", [])).Answer["url"]!);
        Assert.Equal(HttpStatusCode.NotFound, await Send(new Uri(addresses[0]).AbsolutePath));
        Assert.Equal(HttpStatusCode.OK, await Send(new Uri(addresses[^1]).AbsolutePath));
        // Those of long battles are larger than any other call.
        Assert.Equal(HttpStatusCode.OK, (await player.Send(HttpMethod.Put, new Uri(addresses[^2]).AbsolutePath, new byte[200_000])).Status);
    }

    [Fact]
    public async Task New_content_is_used_as_soon_as_it_is_published()
    {
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "ba9876543210",
            SmallWorld.Heroes,
            SmallWorld.Places.Replace("400 gold", "300 gold")
        );
        await player.Post("/accounts/craftGear", Json("""{ "itemId": 421 }"""));
        Assert.Equal(700, await player.Gold());
    }

    [Fact]
    public async Task A_download_goes_on_where_it_was_interrupted()
    {
        var file = Directory.GetFiles(Path.Combine(folder, "published"), "catalog_*.json").Single();
        using var http = new HttpClient();
        var whole = File.ReadAllBytes(file);
        // Whoever asks for what comes after the end gets everything.
        foreach (var (from, sent) in new[] { (7, whole[7..]), (whole.Length - 1, whole[^1..]), (whole.Length, whole) })
        {
            using var rest = new HttpRequestMessage(HttpMethod.Get, $"{server.Address}/content-2021329a1212/{Path.GetFileName(file)}");
            rest.Headers.Range = new(from, null);
            using var answer = await http.SendAsync(rest);
            Assert.Equal(sent == whole ? HttpStatusCode.OK : HttpStatusCode.PartialContent, answer.StatusCode);
            Assert.Equal(sent == whole ? null : from, answer.Content.Headers.ContentRange?.From);
            Assert.Equal(sent, await answer.Content.ReadAsByteArrayAsync());
        }
    }

    /// A program counts its calls anew after each start.
    [Fact]
    public async Task A_repeated_call_gets_its_first_answer_but_another_one_its_own()
    {
        var craft = Json("""{ "itemId": 421 }""");
        var (_, first) = await player.Post("/accounts/craftGear", craft, "1");
        Assert.Equal(first.ToJsonString(), (await player.Post("/accounts/craftGear", craft, "1")).Answer.ToJsonString());
        Assert.NotNull((await player.Post("/accounts/load", [], "1")).Answer["account"]);
        Assert.Equal(600, await player.Gold());
        // Another program counts the same way.
        using var other = await Caller.SignIn(server.Address);
        await other.Post("/accounts/craftGear", craft, "1");
        Assert.Equal(600, await other.Gold());
    }

    /// Two servers may use the same folder, for instance when a player's game also serves friends. Enough gold for two ladles.
    [Fact]
    public async Task Two_servers_can_share_a_folder()
    {
        await using var other = await GameServer.StartAsync(server.Services.Options);
        var made = new List<HttpStatusCode>();
        foreach (var address in new[] { server.Address, other.Address, server.Address, other.Address })
        {
            player.Address = address;
            made.Add((await player.Post("/accounts/craftGear", Json("""{ "itemId": 421 }"""))).Status);
        }
        Assert.Equal((2, 200), (made.Count(s => s == HttpStatusCode.OK), await player.Gold()));
    }

    [Fact]
    public async Task A_public_profile_shows_the_account_and_not_what_its_player_claims()
    {
        using var friend = await Caller.SignIn(server.Address);
        string PlaceOf(Caller client) => $"/api/ugc/file/100110/{client.User}/ugcdata.json";
        var lie = Encoding.UTF8.GetBytes(
            $$"""{ "data": { "version": 2, "level": 99, "friendlyName": "The king", "accountUserid": "{{friend.User}}", "units": [{ "id": 8 }] } }"""
        );
        Assert.Equal(HttpStatusCode.OK, (await player.Send(HttpMethod.Put, PlaceOf(player), lie)).Status);
        Assert.Equal(HttpStatusCode.Forbidden, (await player.Send(HttpMethod.Put, PlaceOf(friend), lie)).Status);

        var (seen, own) = ((await friend.Send(HttpMethod.Get, PlaceOf(player), [])).Answer["data"]!, await player.Load());
        Assert.Equal(
            (player.User, (string?)own["name"], (int)own["level"]!, 7),
            (
                (string?)seen["accountUserid"],
                (string?)seen["friendlyName"],
                (int)seen["level"]!,
                (int)seen["units"]!.AsArray().Single()!["id"]!
            )
        );
    }

    /// A server that listens to all addresses does not know under which one it is reached.
    [Theory]
    [InlineData("http")]
    [InlineData("https")] // through a proxy that adds encryption
    public async Task The_endpoints_have_the_address_of_the_request(string scheme)
    {
        using var http = new HttpClient();
        using var question = new HttpRequestMessage(HttpMethod.Get, server.Address + "/api/status/app/100110");
        question.Headers.Host = "tales.home:5000";
        question.Headers.Add("X-Forwarded-Proto", scheme);
        using var answer = await http.SendAsync(question);
        var endpoints = Json(await answer.Content.ReadAsStringAsync())["app"]!["endpoints"]!;
        Assert.Equal(scheme + "://tales.home:5000", (string?)endpoints[0]!["urlPrefix"]);
    }

    static byte[] RandomBytes(Random dice)
    {
        var bytes = new byte[dice.Next(300)];
        dice.NextBytes(bytes);
        return bytes;
    }

    [Theory]
    [InlineData(300)]
    [InlineData(0)]
    [InlineData(null)]
    public async Task Lost_accounts_are_restored_from_their_copy(int? bytesLeft)
    {
        await player.Post("/accounts/craftGear", Json("""{ "itemId": 421 }"""));
        await server.DisposeAsync();
        var accounts = Path.Combine(folder, "data", "accounts.db");
        if (bytesLeft is { } length)
            File.WriteAllBytes(accounts, new byte[length]);
        else
            File.Delete(accounts);
        server = await GameServer.StartAsync(server.Services.Options);
        player.Address = server.Address;
        Assert.Equal(600, await player.Gold());
        Assert.Equal(bytesLeft != null, File.Exists(accounts + ".damaged"));
        // Who came after the copy may still have a session, which must not open the account of somebody else.
        using var newcomer = await Caller.SignIn(server.Address);
        Assert.True(long.Parse(newcomer.Account) > long.Parse(player.Account) + 1000);
    }

    /// Also if the player only comes after the next copy.
    [Theory]
    [InlineData("x''", false)]
    [InlineData("x''", true)]
    [InlineData("x'FFFFFFFF'", true)]
    [InlineData("substr(state, 1, length(state) / 2)", true)]
    public async Task An_account_damaged_within_the_file_goes_on_as_in_the_copy(string state, bool isCopiedBefore)
    {
        await server.DisposeAsync();
        using (var file = new SqliteConnection($"Data Source={Path.Combine(folder, "data", "accounts.db")};Pooling=False"))
        {
            file.Open();
            using var damage = file.CreateCommand();
            // The copy does not have the second account, which must not keep it from the first.
            damage.CommandText = $"UPDATE accounts SET state = {state}; INSERT INTO accounts (state) VALUES (x'FFFFFFFF')";
            damage.ExecuteNonQuery();
        }
        if (isCopiedBefore)
            await (await GameServer.StartAsync(server.Services.Options)).DisposeAsync();
        server = await GameServer.StartAsync(server.Services.Options);
        player.Address = server.Address;
        Assert.Equal(1000, await player.Gold());
    }

    [Theory]
    [InlineData(70_000)]
    [InlineData(0)]
    public async Task If_the_copy_is_damaged_as_well_everybody_begins_anew_and_all_remains_are_kept(int bytesLeft)
    {
        await server.DisposeAsync();
        var accounts = Path.Combine(folder, "data", "accounts.db");
        foreach (var (path, length) in new[] { (accounts, 90_000), (accounts + ".copy", bytesLeft) })
            using (var file = File.OpenWrite(path))
                file.SetLength(length);
        for (var starts = 0; starts < 2; starts++)
        {
            server = await GameServer.StartAsync(server.Services.Options);
            using var newcomer = await Caller.SignIn(server.Address);
            Assert.NotEqual(player.Account, newcomer.Account);
            await server.DisposeAsync();
        }
        Assert.Equal((90_000, bytesLeft), (new FileInfo(accounts + ".damaged").Length, new FileInfo(accounts + ".copy.damaged").Length));
    }

    [Fact]
    public async Task No_day_comes_twice_when_the_server_starts_with_a_wrong_clock()
    {
        // The store keeps whole milliseconds, and a call can take less than one.
        var before = server.Services.Clock.Milliseconds;
        await player.Post("/accounts/craftGear", Json("""{ "itemId": 421 }"""));
        await server.DisposeAsync();
        server = await GameServer.StartAsync(server.Services.Options with { Machine = new StoppedClock(TestServer.Tuesday.AddDays(-1.2)) });
        Assert.True(server.Services.Clock.Milliseconds >= before);
    }

    [Theory]
    [InlineData("")]
    [InlineData("A-000000000000")]
    [InlineData(null)]
    public void A_running_server_keeps_its_world_when_the_published_one_is_damaged(string? current)
    {
        var world = server.Services.World;
        var (revision, battles) = (world.Newest, world.Catalogue.GetBattleDataList().Count);
        var file = Path.Combine(folder, "published", "current");
        if (current == null)
            File.Delete(file);
        else
            File.WriteAllText(file, current);
        world.Renew();
        Assert.Equal((revision, battles), (world.Newest, world.Catalogue.GetBattleDataList().Count));
        Assert.NotEqual(0, battles);
    }

    [Fact]
    public void A_running_server_can_copy_its_accounts()
    {
        server.Services.Store.Copy();
        using var copy = new Store(Path.Combine(folder, "data", "accounts.db.copy"));
        const string accounts = "SELECT group_concat(hex(state)) FROM accounts";
        Assert.Equal(server.Services.Store.Scalar(accounts), copy.Scalar(accounts));
    }

    [Fact]
    public async Task Accounts_of_a_newer_version_are_not_changed()
    {
        await server.DisposeAsync();
        var accounts = Path.Combine(folder, "data", "accounts.db");
        var settings = new SqliteConnectionStringBuilder { DataSource = accounts, Pooling = false };
        using (var book = new SqliteConnection(settings.ToString()))
        {
            book.Open();
            using var grow = book.CreateCommand();
            grow.CommandText = "PRAGMA user_version = 1000000";
            grow.ExecuteNonQuery();
        }
        var before = File.ReadAllBytes(accounts);
        await Assert.ThrowsAsync<NewerStoreException>(() => GameServer.StartAsync(server.Services.Options));
        Assert.Equal(before, File.ReadAllBytes(accounts));
    }

    [Fact]
    public async Task Secrets_are_sent_only_to_their_owner_and_never_logged()
    {
        await player.Renew();
        Assert.Null((await player.Post("/accounts/load", [])).Answer["account"]!["server"]);
        var key = Path.Combine(folder, "data", "signing.key");
        if (!OperatingSystem.IsWindows())
            foreach (var secret in new[] { key, Path.Combine(folder, "data", "accounts.db") })
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(secret));
        Assert.StartsWith("http://127.0.0.1:", server.Address);
        var session = player.Session;
        await server.DisposeAsync();
        foreach (var file in Directory.GetFiles(Path.Combine(folder, "data")).Where(f => f != key))
            Assert.DoesNotContain(session, Encoding.Latin1.GetString(await File.ReadAllBytesAsync(file)));
    }
}
