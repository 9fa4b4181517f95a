/*
 * Follows identities, names and accounts through signing in, linking, deletion and return. The
 * tests act as players through Caller over HTTP, and use Services directly to move the clock, to
 * prepare rows and to look at what is stored. The server comes from a class fixture and is shared,
 * so each test has names of its own, and the tests that jump by days put the clock back in a
 * finally block. Some sign-ins are checks in themselves: Caller breaks with an exception when the
 * server issues no token.
 */
using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Names that open an account on another device, and deleted accounts.
public sealed class AccountTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>
{
    /// <summary>
    /// xUnit creates the class anew for each test, so Begin runs before every one of them.
    /// </summary>
    readonly Services services = everything.Begin();

    [Fact]
    public async Task A_name_cannot_sign_in_without_its_password()
    {
        // The name is new at this point, so SignIn makes an anonymous identity and links the name
        // and password to it.
        using var player = await Caller.SignIn(everything.Server.Address, "maren", "lamp oil and soup");
        JsonObject Word(string word) =>
            new()
            {
                ["provider"] = "google.com",
                ["name"] = "maren",
                ["word"] = word,
            };
        var (_, first) = await player.Post("/identity/credential", Word("lamp oil and soup"));
        // Neither an empty password nor one that is a single letter off may pass, and two mistakes
        // do not yet lead to a wait.
        foreach (var wrong in new[] { "", "lamp oil and soap" })
            Assert.Equal("WRONG_SECRET", (string?)(await player.Post("/identity/credential", Word(wrong))).Answer["error"]);
        var (status, again) = await player.Post("/identity/credential", Word("lamp oil and soup"));
        Assert.Equal((HttpStatusCode.OK, (string)first["userId"]!), (status, (string)again["userId"]!));

        // After several wrong passwords even the right one has to wait.
        async Task<string?> Try(string word) => (string?)(await player.Post("/identity/credential", Word(word))).Answer["error"];
        // All five are still judged as wrong passwords. The sixth try is turned away although its
        // password is right.
        for (var i = 0; i < 5; i++)
            Assert.Equal("WRONG_SECRET", await Try($"lamp oil {i}"));
        Assert.Equal("TOO_MANY_TRIES", await Try("lamp oil and soup"));
        // The owner on another machine need not.
        using var elsewhere = new HttpClient(new SocketsHttpHandler { ConnectCallback = ConnectFromElsewhere });
        using var body = new StringContent(Word("lamp oil and soup").ToJsonString());
        using var answer = await elsewhere.PostAsync(everything.Server.Address + "/identity/credential", body);
        Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
        // The first wait is over after 11 seconds, so this try is judged again. Being wrong, it
        // starts a longer wait: the right password is still refused 11 seconds later and accepted
        // after 22. The refused try in between must not start the wait afresh.
        services.Clock.Offset += TimeSpan.FromSeconds(11);
        Assert.Equal("WRONG_SECRET", await Try("lamp oil and soap"));
        services.Clock.Offset += TimeSpan.FromSeconds(11);
        Assert.Equal("TOO_MANY_TRIES", await Try("lamp oil and soup"));
        services.Clock.Offset += TimeSpan.FromSeconds(11);
        Assert.Null(await Try("lamp oil and soup"));
        // The success has cleared the count, so a single mistake is followed by no wait.
        Assert.Equal("WRONG_SECRET", await Try("lamp oil and soap"));
        Assert.Null(await Try("lamp oil and soup"));
    }

    [Fact]
    public async Task Signing_in_on_another_machine_signs_nobody_out()
    {
        using Caller first = await Caller.SignIn(everything.Server.Address, "odo", "lamp oil and soup"),
            second = await Caller.SignIn(everything.Server.Address, "odo", "lamp oil and soup");
        // If the second sign-in had made the first one's secret invalid, Renew would get no token
        // here and throw.
        await first.Renew();
        await second.Renew();
        Assert.Equal(first.User, second.User);
        // The newest machine gets in, however many there were before.
        for (var i = 0; i < 10; i++)
        {
            using var next = await Caller.SignIn(everything.Server.Address, "odo", "lamp oil and soup");
            Assert.Equal(first.User, next.User);
        }
    }

    static async ValueTask<Stream> ConnectFromElsewhere(SocketsHttpConnectionContext context, CancellationToken stop)
    {
        // The wait is kept apart by the caller's address, so this socket is bound to a second
        // loopback address, with port 0 for any free port. It is an IPv4 socket, so the server's
        // host must resolve to an IPv4 address. The stream owns the socket and closes it when
        // disposed.
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
        await socket.ConnectAsync(context.DnsEndPoint, stop);
        return new NetworkStream(socket, ownsSocket: true);
    }

    [Fact]
    public async Task A_deleted_account_can_come_back_for_a_week()
    {
        using Caller hasty = await Caller.SignIn(everything.Server.Address),
            sure = await Caller.SignIn(everything.Server.Address);
        foreach (var player in new[] { hasty, sure })
            await player.Post("/api/delete/user/" + player.User, []);
        var (_, rules) = await sure.Send(new(Calls.GetDeletionRules.Method.ToString()), Calls.GetDeletionRules.Path, []);
        // The delay is given in minutes: seven days are 10080.
        Assert.Equal(7 * 24 * 60, (int)rules["delay"]!);
        await hasty.Send(HttpMethod.Put, "/api/delete/user/cancel/" + hasty.User, []);
        var before = services.Clock.Offset;
        try
        {
            // At 6.9 days the account still loads and is only marked. The further 0.2 days make
            // 7.1, when cancelling comes too late, even before Tidy is called.
            services.Clock.Offset += TimeSpan.FromDays(6.9);
            await sure.Renew();
            Assert.True((bool)(await sure.Post("/accounts/load", [])).Answer["account"]!["toDelete"]!);
            services.Clock.Offset += TimeSpan.FromDays(0.2);
            var (_, late) = await sure.Send(HttpMethod.Put, "/api/delete/user/cancel/" + sure.User, []);
            Assert.Equal("ACCOUNT_DOES_NOT_EXIST", (string?)late["error"]);
            // Also while nobody signs in.
            Upkeep.Tidy(services);
            Assert.False(services.HasState(long.Parse(sure.Account)));
            await hasty.Renew();
            // The identity outlives the account: signing in again still works, while loading finds
            // nothing.
            await sure.Renew();
            Assert.False((bool)(await hasty.Post("/accounts/load", [])).Answer["account"]!["toDelete"]!);
            Assert.Equal("ACCOUNT_DOES_NOT_EXIST", (string?)(await sure.Post("/accounts/load", [])).Answer["error"]);
        }
        finally
        {
            // Other tests use the same clock, and a jump left behind would carry over to them.
            services.Clock.Offset = before;
        }
    }

    [Fact]
    public async Task A_player_has_a_few_names_but_none_of_another_player()
    {
        using var player = await Caller.SignIn(everything.Server.Address);
        async Task<JsonObject> Somebody() => (await player.Post("/identity/anonymous", [])).Answer;
        // Returns the error code, or null when the link was made. The identity proves itself with
        // its secret, not with the session of the player who sends the call.
        async Task<string?> Link(JsonObject who, string name, string word = "lamp oil and soup", bool isWordRepeated = true)
        {
            JsonObject link = new()
            {
                ["userId"] = (string)who["userId"]!,
                ["secret"] = (string)who["secret"]!,
                ["provider"] = "google.com",
                ["name"] = name,
                ["word"] = word,
                ["isWordRepeated"] = isWordRepeated,
            };
            return (string?)(await player.Post("/identity/link", link)).Answer["error"];
        }
        var (first, second) = (await Somebody(), await Somebody());
        Assert.Equal("WORD_NOT_REPEATED", await Link(first, "wick", "lamp oil and soap", isWordRepeated: false));
        Assert.Null(await Link(first, "wick"));
        // Differs from the name of the first identity only in its capital, which is not enough for
        // a name of its own.
        Assert.Equal("CREDENTIAL_ALREADY_IN_USE", await Link(second, "Wick"));
        // Written straight into the table, these nine and "wick" make ten names. The eleventh is
        // refused.
        for (var i = 0; i < 9; i++)
            services.Store.Execute("INSERT INTO credentials VALUES ($1, $2)", $"google.com:wick {i}", (string)first["userId"]!);
        Assert.Equal("SERVICE_UNAVAILABLE", await Link(first, "wick 9"));
        // The owner may choose another password, which needs the same care.
        Assert.Equal("WORD_NOT_REPEATED", await Link(first, "wick", "soup and lamp oik", isWordRepeated: false));
        // Works with ten names already linked, because the name is the identity's own and the
        // number does not grow.
        Assert.Null(await Link(first, "wick", "soup and lamp oil"));
        // This is the check of the new password: with a wrong one SignIn would get no identity and
        // fail in Renew.
        using var elsewhere = await Caller.SignIn(everything.Server.Address, "wick", "soup and lamp oil");
    }

    [Fact]
    public async Task Capitals_in_a_name_only_matter_where_two_names_differ_in_them()
    {
        async Task<string> Enter(string name)
        {
            using var player = await Caller.SignIn(everything.Server.Address, name, "lamp oil and soup");
            return player.User;
        }
        // The accented letter matters, because SQLite's built-in comparison without case covers
        // only ASCII letters.
        var first = await Enter("Élodie");
        Assert.Equal(first, await Enter("élodie"));
        // Earlier servers told them apart.
        var other = await Enter("somebody");
        // Linking can no longer produce two such names, so the second is made by renaming rows.
        // Both tables go by provider and name, and have to change together for the password to
        // keep belonging to the name.
        foreach (var table in new[] { "credentials", "passwords" })
            services.Store.Execute($"UPDATE {table} SET name = 'google.com:élodie' WHERE name = 'google.com:somebody'");
        // An exact match must win over one that ignores capitals, or both spellings would open the
        // same account.
        Assert.Equal((first, other), (await Enter("Élodie"), await Enter("élodie")));
    }

    [Fact]
    public async Task A_name_needs_a_long_password_and_is_free_again_after_its_identity()
    {
        using var player = await Caller.SignIn(everything.Server.Address);
        var (_, me) = await player.Post("/identity/anonymous", []);
        // Sends the same fields to every path, with the identity made above, and returns the error
        // code or null.
        async Task<string?> Ask(string path, string word) =>
            (string?)
                (
                    await player.Post(
                        path,
                        new()
                        {
                            ["provider"] = "google.com",
                            ["name"] = "tilda",
                            ["word"] = word,
                            ["isWordRepeated"] = true,
                            ["userId"] = (string)me["userId"]!,
                            ["secret"] = (string)me["secret"]!,
                        }
                    )
                ).Answer["error"];
        // Seven characters are too few and eight are enough. The refused link must leave nothing
        // behind, so the name is still unknown in the next step.
        Assert.Equal("BAD_REQUEST", await Ask("/identity/link", "1234567"));
        Assert.Equal("NAME_UNKNOWN", await Ask("/identity/credential", "12345678"));
        Assert.Null(await Ask("/identity/link", "12345678"));
        Assert.Null(await Ask("/identity/credential", "12345678"));
        Assert.Null(await Ask("/identity/delete", ""));
        Assert.Equal("USER_NOT_FOUND", await Ask("/identity/token", ""));
        // The name went with its identity. An answer of WRONG_SECRET would mean that its row was
        // still there.
        Assert.Equal("NAME_UNKNOWN", await Ask("/identity/credential", "12345678"));
    }

    /// Checks all tables, including future ones.
    [Fact]
    public async Task Nothing_is_kept_of_a_deleted_player()
    {
        using Caller player = await Caller.SignIn(everything.Server.Address, "nobody", "lamp oil and soup"),
            other = await Caller.SignIn(everything.Server.Address);
        // Signing in with a name makes no account, unlike the anonymous SignIn used for the other
        // player.
        await player.Post("/accounts/create", new() { ["deviceId"] = "test" });
        var guild = services.Guilds.Found(Caller.NewGuild("Gone"), "{}", new());
        foreach (var (who, role) in new[] { (player, GuildInfo.Role.MASTER), (other, GuildInfo.Role.MEMBER) })
            services.Guilds.Add(guild, long.Parse(who.User), role, 0);
        services.Chat.Say(
            long.Parse(player.User),
            new()
            {
                guild = guild,
                id = "1",
                text = "Remember me",
            }
        );
        await player.Send(HttpMethod.Post, "/api/online/" + player.User, []);
        var number = long.Parse(player.User);
        // These calls, with the guild, the chat line and the online mark above, spread the
        // player's number over several tables.
        services.Chat.Ban(number, -1);
        services.Guilds.Rest(number, services.Clock.Milliseconds);
        services.Guilds.Apply(guild + 1, number);
        services.Store.Execute("INSERT INTO scores VALUES (1, $1, 0, 10, 0)", number);
        // Makes sure that the search finds something before the deletion, since otherwise the
        // empty result below would prove nothing.
        Assert.NotEmpty(Traces());
        await player.Post("/api/delete/user/" + player.User, []);
        var before = services.Clock.Offset;
        try
        {
            services.Clock.Offset += TimeSpan.FromDays(8);
            // Tidy is not called in this test. After eight days the sign-in of somebody else has
            // to be enough for the deletion to be carried out.
            await other.Renew();
            Assert.Empty(Traces());
            // Traces looks for the user's number and name, so rows kept under the account number
            // are asked for separately.
            foreach (var table in new[] { "answers", "deletions" })
                Assert.Null(services.Store.Scalar($"SELECT 1 FROM {table} WHERE account = $1", long.Parse(player.Account)));
            // The guild outlives its master: the remaining member moves up, and the chat holds the
            // notice of that in place of the deleted player's line.
            Assert.Equal(GuildInfo.Role.MASTER, services.Guilds.Of(long.Parse(other.User))?.Role);
            Assert.Equal($"LEAD;{other.User}", services.Store.Scalar("SELECT content FROM chat_lines WHERE guild = $1", guild));
        }
        finally
        {
            services.Clock.Offset = before;
        }

        // Takes the table names from SQLite's own catalogue, so a new table is searched without a
        // change here. Values are compared as text, which finds the number in numeric and text
        // columns alike, but only where it is the whole value, not inside a longer text.
        IEnumerable<string> Traces() =>
            from table in services.Store.Rows("SELECT name FROM sqlite_master WHERE type = 'table'").Select(r => (string)r[0]!)
            from row in services.Store.Rows($"SELECT * FROM {table}")
            where row.Any(v => v?.ToString() is var value && (value == player.User || value == "google.com:nobody"))
            select $"{table}: {string.Join(" | ", row)}";
    }

    [Fact]
    public async Task Creating_an_account_again_keeps_the_existing_one()
    {
        using var player = await Caller.SignIn(everything.Server.Address);
        var account = services.LoadAccount(long.Parse(player.Account))!;
        // An amount set by hand, by which the old account can be told from a newly made one.
        account.player.currencies[Caller.GoldIndex].currentValue = 4321;
        services.SaveAccount(account);
        Assert.Null((await player.Post("/accounts/create", new() { ["deviceId"] = "test" })).Answer["error"]);
        Assert.Equal(4321, await player.Gold());
        // The game asks whose account belongs to a name; somebody who has only signed in has none.
        var (_, stranger) = await player.Post("/identity/anonymous", []);
        var mine = (string)services.Store.Scalar("SELECT id FROM identities WHERE account = $1", long.Parse(player.Account))!;
        // An identity without an account gets an empty playerId, not a missing one: null would
        // fail the comparison.
        foreach (var (identity, number) in new[] { (mine, player.Account), ((string)stranger["userId"]!, "") })
        {
            // The path in the contract may carry a query pattern, so it is cut at the question
            // mark and given the real id.
            var (_, mapping) = await player.Send(
                new(Calls.CheckMapping.Method.ToString()),
                $"{Calls.CheckMapping.Path.Split('?')[0]}?id={identity}",
                []
            );
            Assert.Equal(number, (string?)mapping["playerId"]);
        }
    }
}
