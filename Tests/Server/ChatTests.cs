/*
 * Lets several clients talk in a guild's chat over HTTP and checks who may write, what arrives and
 * how readers answer. A test signs players in, puts them into a guild directly through the
 * services and gives them a Talker, which fetches a chat token and then writes, reads or listens.
 * A listener names a cursor, the place from which the lines go on. Tests move the server's clock,
 * so that limits, bans and answers need no real waiting.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Text;
using System.Text.Json.Nodes;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Tarnwick.Server.Company;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Several programs in a guild's chat.
public sealed class ChatTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>
{
    readonly Services services = everything.Begin();

    /// A program's connection to the chat.
    sealed class Talker : IDisposable
    {
        /// Long, because the machine may be busy or suspended.
        readonly HttpClient http = new() { Timeout = TimeSpan.FromMinutes(5) };
        public required long Guild { get; init; }

        /// <summary>
        /// The token stands for the player and not for membership: a stranger gets one too, and is
        /// refused when using the chat.
        /// </summary>
        public static async Task<Talker> Enter(Caller player, string address, long guild)
        {
            var (_, token) = await player.Send(HttpMethod.Get, $"/api/chat/get_token?user={player.User}", []);
            var talker = new Talker { Guild = guild };
            talker.http.BaseAddress = new(address);
            talker.http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", (string)token["token"]!);
            talker.http.DefaultRequestHeaders.Add("x-chat-key", "local");
            return talker;
        }

        /// <summary>
        /// The id is the sender's own mark for a line. The same line sent again under the same id
        /// is not added twice, so a program can repeat itself when it is unsure. Without an id a
        /// new one is made.
        /// </summary>
        public async Task<(HttpStatusCode Status, JsonObject Answer)> Say(string text, string? id = null)
        {
            var speech = new JsonObject
            {
                ["guild"] = Guild,
                ["text"] = text,
                ["id"] = id ?? Guid.NewGuid().ToString(),
            };
            using var answer = await http.PostAsync("/chat/say", new StringContent(speech.ToJsonString(), Encoding.UTF8));
            return (answer.StatusCode, JsonNode.Parse(await answer.Content.ReadAsStringAsync())!.AsObject());
        }

        public async Task<HttpStatusCode> Post(string path, string body)
        {
            using var answer = await http.PostAsync(path, new StringContent(body, Encoding.UTF8));
            return answer.StatusCode;
        }

        public Task<HttpStatusCode> TakeBack(string line) =>
            Post("/chat/delete", new JsonObject { ["guild"] = Guild, ["id"] = line }.ToJsonString());

        /// <summary>
        /// Gives at most count lines from before a time; the defaults reach back from the newest.
        /// GetStringAsync throws when the server refuses.
        /// </summary>
        public async Task<JsonObject> Lines(int count = 100, long before = long.MaxValue) =>
            JsonNode.Parse(await http.GetStringAsync($"/chat/lines?guild={Guild}&count={count}&before={before}"))!.AsObject();

        public async Task<StreamReader> Listen(string cursor) =>
            new(await http.GetStreamAsync($"/chat/live?guild={Guild}&cursor={cursor}"));

        /// Reads players' lines until there are so many.
        public async Task<List<string>> Hear(string cursor, int count)
        {
            // Each text line of the stream is a JSON object whose list of lines may be empty. The
            // count is checked between objects, so more lines than asked for can come back, or
            // fewer if the server ends the stream. Authors whose id does not start with 1000 are
            // passed over.
            var heard = new List<string>();
            using var stream = await Listen(cursor);
            while (heard.Count < count && await stream.ReadLineAsync() is { } news)
                foreach (var line in JsonNode.Parse(news)!["lines"]!.AsArray())
                    if (((string)line!["author"]!).StartsWith("1000"))
                        heard.Add((string)line["text"]!);
            return heard;
        }

        public void Dispose() => http.Dispose();
    }

    async Task<long> Guild(params Caller[] players)
    {
        var id = services.Guilds.Found("Talkers", "{}", new());
        foreach (var player in players)
            services.Guilds.Add(id, long.Parse(player.User), Tarnwick.Records.Guilds.GuildInfo.Role.MEMBER, services.Clock.Milliseconds);
        return await Task.FromResult(id);
    }

    [Fact]
    public async Task Fifty_players_write_at_once_and_no_line_is_lost()
    {
        var players = await Task.WhenAll(Enumerable.Range(0, 50).Select(_ => Caller.SignIn(everything.Server.Address)));
        var guild = await Guild(players);
        var talkers = await Task.WhenAll(players.Select(p => Talker.Enter(p, everything.Server.Address, guild)));
        // Taken before the first line, so that listening from here later brings everything the
        // test has written.
        var cursor = (string)(await talkers[0].Lines())["cursor"]!;

        // Left running while the line is written. The pause lets the connection come up first, so
        // that the line meets a waiting listener.
        var hearing = talkers[0].Hear(cursor, 1);
        await Task.Delay(300);
        await talkers[1].Say("Who is awake?");
        Assert.Equal(["Who is awake?"], await hearing);

        // After an interruption the lines continue where they stopped.
        await Task.WhenAll(talkers.Select((t, i) => t.Say($"Me {i}", "once")));
        // The fifty lines share the id "once" and none is lost, so ids are compared per player.
        // This repetition must vanish: 50 lines and the first one make 51.
        await talkers[7].Say("Me 7", "once");
        var heard = await talkers[0].Hear(cursor, 51);
        Assert.Equal(Enumerable.Range(0, 50).Select(i => $"Me {i}").Append("Who is awake?").Order(), heard.Order());
        Assert.Equal(10, (await talkers[0].Lines(10))["lines"]!.AsArray().Count);
        // Who is no longer a member hears nothing more.
        using (var stream = await talkers[0].Listen(cursor))
        {
            // Each line comes once.
            Assert.Equal(51, JsonNode.Parse((await stream.ReadLineAsync())!)!["lines"]!.AsArray().Count);
            // An empty second message shows that the stream has moved past what it sent. After the
            // removal the server must end the stream, because the loop below stops only when
            // ReadLineAsync returns null.
            Assert.Empty(JsonNode.Parse((await stream.ReadLineAsync())!)!["lines"]!.AsArray());
            services.Guilds.Remove(services.Guilds.Of(long.Parse(players[0].User))!.Value);
            await talkers[1].Say("Is she gone?");
            while (await stream.ReadLineAsync() is { } signOfLife)
                Assert.Empty(JsonNode.Parse(signOfLife)!["lines"]!.AsArray());
        }
        foreach (var each in talkers)
            each.Dispose();
    }

    [Fact]
    public async Task Only_members_can_read_and_write_and_never_in_the_name_of_the_guild()
    {
        using Caller member = await Caller.SignIn(everything.Server.Address),
            stranger = await Caller.SignIn(everything.Server.Address);
        var guild = await Guild(member);
        using Talker inside = await Talker.Enter(member, everything.Server.Address, guild),
            outside = await Talker.Enter(stranger, everything.Server.Address, guild);
        var (status, refusal) = await outside.Say("Let me in!");
        Assert.Equal((HttpStatusCode.Forbidden, 70), (status, (int)refusal["code"]!));
        await Assert.ThrowsAsync<HttpRequestException>(() => outside.Lines());
        Assert.Equal(HttpStatusCode.Forbidden, (await stranger.Send(HttpMethod.Get, $"/api/chat/get_token?user={member.User}", [])).Status);

        // The two control characters are taken out, and the markup stays as text. The request
        // names no author; the server fills in the player who is signed in.
        var (_, said) = await inside.Say("<size=900>Hi</size>\u0000\u202E");
        Assert.Equal(("<size=900>Hi</size>", member.User), ((string)said["text"]!, (string)said["author"]!));
        // Refused are an empty line, one with nothing left after cleaning, one that is a letter
        // over the limit of 300, and a forbidden word.
        foreach (var wrong in new[] { "", "\u0000", new string('x', 301), "merde" })
            Assert.Equal(2, (int)(await inside.Say(wrong)).Answer["type"]!);
        Assert.Equal(0, (int?)(await inside.Say(new string('x', 300))).Answer["type"] ?? 0);
        // Text that is no JSON, JSON that is no object, and an object whose id has 61 characters
        // must end as a bad request at all three addresses.
        foreach (var odd in new[] { "hello", "[]", $$"""{ "guild": {{guild}}, "id": "{{new string('x', 61)}}" }""" })
        foreach (var path in new[] { "/chat/say", "/chat/flag", "/chat/delete" })
            Assert.Equal(HttpStatusCode.BadRequest, await inside.Post(path, odd));

        // A ban of 60 seconds forbids writing but not reading, and is over 61 seconds later. The
        // -1 below lies before the present and still forbids writing, so it is not compared like a
        // time.
        services.Chat.Ban(long.Parse(member.User), services.Clock.Milliseconds + 60_000);
        Assert.Equal(HttpStatusCode.BadRequest, (await inside.Say("Hello?")).Status);
        Assert.True((long)(await inside.Lines())["bannedUntil"]! > services.Clock.Milliseconds);
        services.Clock.Offset += TimeSpan.FromSeconds(61);
        Assert.Equal(HttpStatusCode.OK, (await inside.Say("Hello?")).Status);
        services.Chat.Ban(long.Parse(member.User), -1);
        Assert.Equal(HttpStatusCode.BadRequest, (await inside.Say("Hello?")).Status);
        using var news = await inside.Listen("0:0");
        Assert.Equal(-1, (int)JsonNode.Parse((await news.ReadLineAsync())!)!["bannedUntil"]!);
    }

    [Fact]
    public async Task Fast_writers_have_to_wait_and_players_can_delete_only_their_own_lines()
    {
        using Caller one = await Caller.SignIn(everything.Server.Address),
            other = await Caller.SignIn(everything.Server.Address);
        var guild = await Guild(one, other);
        using Talker speaker = await Talker.Enter(one, everything.Server.Address, guild),
            listener = await Talker.Enter(other, everything.Server.Address, guild);
        var said = new List<JsonObject>();
        for (var i = 0; i < 31; i++)
            said.Add((await speaker.Say($"Line {i}")).Answer);
        Assert.Equal("GUILD_CHAT_TOO_FAST", (string?)said[30]["text"]);
        services.Clock.Offset += TimeSpan.FromSeconds(61);
        // Fetched before the line is written, because this very task must be completed by it;
        // asked for afterwards, Bell could already be another one.
        var bell = services.Chat.Bell;
        Assert.Equal(one.User, (string?)(await speaker.Say("Line 30")).Answer["author"]);
        Assert.True(bell.IsCompleted, "Who listens has to wait");

        Assert.Contains("Line 30", (await listener.Lines(5)).ToJsonString());
        var line = (string)said[7]["id"]!;
        Assert.Equal(HttpStatusCode.NotFound, await listener.TakeBack(line));
        // Reported lines are kept for moderation. Other reports take no room.
        foreach (var reported in new[] { line, "123456789", "50000001-1" })
            services.Chat.Flag(long.Parse(other.User), guild, reported);
        // The line is real, but it is not in that guild. With the two unknown ids above, one
        // report out of four is kept.
        services.Chat.Flag(long.Parse(other.User), guild + 1, (string)said[9]["id"]!);
        Assert.Equal(1L, services.Store.Scalar("SELECT COUNT(*) FROM chat_reports WHERE player = $1", other.User));
        var (last, now) = ((long)services.Store.Scalar("SELECT MAX(id) FROM chat_lines")!, services.Clock.Milliseconds);
        bell = services.Chat.Bell;
        Assert.Equal(HttpStatusCode.OK, await speaker.TakeBack(line));
        Assert.True(bell.IsCompleted, "Who listens still sees the line");
        Assert.Equal([(GuildLine.Kind.Deleted, line)], services.Chat.Since(guild, (last, now), "en").Lines.Select(l => (l.type, l.id)));
        Assert.Equal(HttpStatusCode.OK, await speaker.TakeBack((string)said[8]["id"]!));
        Assert.Null(services.Store.Scalar("SELECT text FROM chat_lines WHERE id = $1", (string)said[8]["id"]!));
        Assert.Equal("Line 7", services.Store.Scalar("SELECT text FROM chat_lines WHERE id = $1", line));
        var heard = (await listener.Lines())["lines"]!.AsArray().Where(l => (string?)l!["author"] == one.User).ToList();
        Assert.Equal(
            Enumerable.Range(0, 31).Where(i => i is not (7 or 8)).Select(i => $"Line {i}").Order(),
            heard.Select(l => (string?)l!["text"]).Order()
        );
    }

    [Theory]
    [InlineData("Hello!", "hello")]
    [InlineData("Salut les amis", "hello")]
    [InlineData("Hello, who is awake?", "asked")]
    [InlineData("Hello is a word that I have read", "answer")]
    [InlineData("I have read it", "answer")]
    [InlineData(null, "join")]
    [InlineData(null, "promote")]
    [InlineData(null, "leave")]
    [InlineData("I have read it", "found")] // which the reader says of the guild itself
    public async Task Readers_answer_what_was_said(string? text, string occasion)
    {
        using var player = await Caller.SignIn(everything.Server.Address);
        var (guild, reader) = (await Guild(player), services.Company.Free[1]);
        // The reader joins a millisecond early, so that it is already a member when something is
        // said or happens.
        services.Guilds.Add(guild, reader.Id, Tarnwick.Records.Guilds.GuildInfo.Role.MEMBER, services.Clock.Milliseconds - 1);
        services.Guilds.Set(guild, new() { verification = Tarnwick.Records.Guilds.GuildInfo.VerificationMode.LOCKED });
        using var talker = await Talker.Enter(player, everything.Server.Address, guild);
        // Occasions with a text arise from what the player says, the others from an event noted
        // under the occasion's name in capitals.
        if (text != null)
            await talker.Say(text);
        else
            services.Guilds.Note(guild, services.Clock.Milliseconds, occasion.ToUpperInvariant(), long.Parse(player.User));
        services.Clock.Offset += TimeSpan.FromMinutes(10);
        var said = (await talker.Lines())["lines"]!
            .AsArray()
            .Where(l => (string?)l!["author"] == $"{reader.Id}")
            .Select(l => (string?)l!["text"]);
        // Several wordings can fit, so one match is enough. The placeholder is filled with the
        // player's name, but stays empty in what is said of the guild itself.
        var words = CompanyBook
            .Current.Lines(occasion, reader.Voice)
            .Select(w => w.In("en").Replace("{0}", occasion == "found" ? "" : "Somebody"));
        Assert.NotEmpty(said.Intersect(words));
    }

    [Fact]
    public async Task Readers_answer_a_player_who_talks_but_not_every_line()
    {
        using var player = await Caller.SignIn(everything.Server.Address);
        var guild = await Guild(player);
        services.Guilds.Add(guild, services.Company.Free[0].Id, Tarnwick.Records.Guilds.GuildInfo.Role.MEMBER, services.Clock.Milliseconds);
        services.Guilds.Set(guild, new() { verification = Tarnwick.Records.Guilds.GuildInfo.VerificationMode.LOCKED });
        using var talker = await Talker.Enter(player, everything.Server.Address, guild);
        for (var i = 0; i < 10; i++)
        {
            // A second between the lines gives them different times, by which the paging below
            // tells them apart.
            services.Clock.Offset += TimeSpan.FromSeconds(1);
            await talker.Say($"I have read {i} pages today");
        }
        services.Clock.Offset += TimeSpan.FromMinutes(30);
        var answers = (await talker.Lines())["lines"]!.AsArray().Count(l => (string?)l!["author"] == $"{services.Company.Free[0].Id}");
        Assert.InRange(answers, 1, 4);

        // Who scrolls back reads page by page.
        var (pages, before) = (new List<string>(), long.MaxValue);
        // A page runs from old to new, so it goes in front of those already read, and the time of
        // its first line is the limit for the next. That line itself must not come again, or the
        // loop would not reach the empty page that ends it.
        while ((await talker.Lines(4, before))["lines"]!.AsArray() is { Count: > 0 } page)
        {
            pages.InsertRange(0, page.Select(l => (string)l!["id"]!));
            before = (long)page[0]!["time"]!;
        }
        Assert.Equal((await talker.Lines())["lines"]!.AsArray().Select(l => (string)l!["id"]!), pages);
    }
}
