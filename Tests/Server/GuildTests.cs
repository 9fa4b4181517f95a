/*
 * These tests lead guilds through their life: founding, joining, ranks, letters, chat, search and
 * the end. Before each test two new players sign in and get 600 gems, and most tests let the
 * master found a guild with Found, send requests with Do and read the outcome with Status. Made-up
 * readers, whom the server runs itself, join, apply and talk as time goes by, so many tests move
 * the server's clock instead of waiting. Server, database and clock are shared by the tests of the
 * class, hence the new names, the made-up number ranges and the blocks that set the clock back.
 */
using System.Net;
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Server;
using Tarnwick.Server.Company;
using Tarnwick.Server.Guilds;
using Xunit;
using Role = Tarnwick.Records.Guilds.GuildInfo.Role;

namespace Tarnwick.Tests.Server;

/// Two players and made-up readers, who found and join guilds.
public sealed class GuildTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>, IAsyncLifetime
{
    readonly Services services = everything.Begin();
    /// <summary>
    /// Both are set in InitializeAsync, which xUnit awaits before the test runs. It makes a new
    /// instance for each test, so no test meets the players of another.
    /// </summary>
    Caller master = null!;
    Caller other = null!;

    public async Task InitializeAsync()
    {
        // Readers whom another test has brought into a guild would not come.
        services.Store.Execute("DELETE FROM guild_members WHERE player BETWEEN $1 AND $2", Reader.FirstId, Reader.LastId);
        (master, other) = (await Caller.SignIn(everything.Server.Address), await Caller.SignIn(everything.Server.Address));
        // Founding costs 500 gems, so 600 pay for one guild and leave 100, too little for a second
        // or for a new name. The account is saved at once, as the requests work with the saved
        // one.
        foreach (var player in new[] { master, other })
        {
            var account = services.LoadAccount(long.Parse(player.Account))!;
            account.player.currencies[(int)CurrencyEnum.HARD].currentValue = 600;
            services.SaveAccount(account);
        }
    }

    /// <summary>
    /// This ends the clients but not what they have left on the server: guilds, members and letters
    /// stay for the tests that follow.
    /// </summary>
    public Task DisposeAsync()
    {
        master.Dispose();
        other.Dispose();
        return Task.CompletedTask;
    }

    /// <summary>
    /// Sends a request and checks its outcome twice: without a refusal the answer must have no
    /// error and the status OK, with one it must name just that error and the status must differ
    /// from OK. The answer is returned either way, so callers can read on in it.
    /// </summary>
    static async Task<JsonObject> Do(Caller who, string path, JsonObject body, string? refusal = null)
    {
        var (status, answer) = await who.Post(path, body);
        Assert.Equal(refusal, (string?)answer["error"]);
        Assert.Equal(refusal == null, status == HttpStatusCode.OK);
        return answer;
    }

    /// <summary>
    /// The spaces and the extra field are there to be dropped: a guild keeps the three known
    /// fields, written without spaces.
    /// </summary>
    const string emblem = """{ "bg": 1, "front": 2, "color": "#C04030", "more": "<size=900>" }""";

    /// <summary>
    /// Founds a guild by request, which makes the caller its master and takes 500 gems. With
    /// verification 0 players join at once, with 1 they apply, and 2 closes the guild. It works
    /// once for each master, as a player can't found a second guild while in one.
    /// </summary>
    async Task<long> Found(int verification = 0)
    {
        var name = Caller.NewGuild("Owls");
        JsonObject wish = new()
        {
            ["name"] = name,
            ["icon"] = emblem,
            ["settings"] = new JsonObject { ["verification"] = verification },
        };
        return (long)(await Do(master, "/accounts/guilds/create", wish))["guild"]!["id"]!;
    }

    /// <summary>
    /// Players ask about themselves here, and so also see their open application, which the same
    /// request hides from others.
    /// </summary>
    static Task<JsonObject> Status(Caller who) => Do(who, "/api/guilds/player/status", new() { ["playerId"] = who.User });

    /// <summary>
    /// Ranks are numbers that fall as the rank rises: 1 is the master, 500 an officer and 1000 a
    /// member. The number 0 sends the member away.
    /// </summary>
    static JsonObject Member(long guild, Caller who, int role) =>
        new()
        {
            ["guildId"] = guild,
            ["member"] = new JsonObject { ["id"] = who.User, ["role"] = role },
        };

    /// <summary>
    /// Two refused attempts come first. They must cost nothing, or the 100 gems expected afterwards
    /// would not be left of 600.
    /// </summary>
    [Fact]
    public async Task Founding_costs_once_and_keeps_only_the_emblem()
    {
        await Do(master, "/accounts/guilds/create", new() { ["name"] = "ab", ["icon"] = emblem }, "ERR_NAME_IS_BAD");
        await Do(master, "/accounts/guilds/create", new() { ["name"] = "The Owls", ["icon"] = "{ broken" }, "BAD_REQUEST");
        await Found();
        Assert.Equal(100, (long)(await master.Load())["currencies"]![(int)CurrencyEnum.HARD]!["currentValue"]!);
        var status = await Status(master);
        Assert.Equal(1, (int)status["role"]!);
        Assert.Equal("""{"bg":1,"front":2,"color":"#C04030"}""", (string)status["guild"]!["icon"]!);
        // The 100 gems left would not pay for another guild, so this answer also shows that
        // membership is checked before the price.
        await Do(master, "/accounts/guilds/create", new() { ["name"] = "The Owls", ["icon"] = emblem }, "ERR_PLAYER_HAS_GUILD");
    }

    [Fact]
    public async Task The_master_admits_and_promotes_members_who_can_become_master()
    {
        var guild = await Found(verification: 1);
        var joined = await Do(other, "/accounts/guilds/join", new() { ["guildId"] = guild });
        Assert.Equal(other.User, (string)joined["application"]!["player"]!);
        Assert.Equal(guild, (long)(await Status(other))["app"]!["guildId"]!);
        // Player 7 has not applied. One bad number must not spoil the request: it is reported
        // among the issues, while the other player is let in.
        JsonObject asked = new() { ["guildId"] = guild, ["playerIds"] = new JsonArray(other.User, "7") };
        // The body is needed again for the master, so the applicant's attempt gets a copy of its
        // own.
        await Do(other, "/api/guilds/application/accept", (JsonObject)asked.DeepClone(), "ERR_FORBIDDEN_BY_ROLE");
        var answer = await Do(master, "/api/guilds/application/accept", asked);
        Assert.Equal("7", (string)Assert.Single(answer["issues"]!.AsArray())!["playerId"]!);
        Assert.Equal(2, (int)answer["guild"]!["memberCount"]!);
        // Checks the newest letter, which is the last in the list. Its payload is JSON written as
        // a text and has to be parsed again to get at the guild's name and the new rank.
        async Task Reads(string title, Role role)
        {
            var letter = (await other.Letters())[^1]!;
            var about = JsonNode.Parse((string)letter["payload"]!)!;
            Assert.Equal(
                (title, (string)answer["guild"]!["name"]!, (int)role),
                ((string)letter["title"]!, (string)about["name"]!, (int)about["role"]!)
            );
        }
        await Reads("GUILD_ACCEPTED_TITLE", Role.MEMBER);

        // From member to officer and back: the same request promotes or demotes, depending on the
        // rank held before, and the letter says which.
        await Do(master, "/api/guilds/role", Member(guild, other, 500));
        await Reads("GUILD_PROMOTED_TITLE", Role.OFFICER);
        await Do(master, "/api/guilds/role", Member(guild, other, 1000));
        await Reads("GUILD_DEMOTED_TITLE", Role.MEMBER);
        await Do(master, "/api/guilds/role", Member(guild, other, 500));
        // Asking for the rank a member already has is an error, not a silent success.
        await Do(master, "/api/guilds/role", Member(guild, other, 500), "ERR_ROLE_EQ_CURRENT");
        await Do(other, "/api/guilds/role", Member(guild, master, 0), "ERR_FORBIDDEN_BY_ROLE");
        // Making another the master hands over the guild. There is one master, so the old one
        // drops to member, from 1 to 1000.
        await Do(master, "/api/guilds/role", Member(guild, other, 1));
        Assert.Equal((1000, 1), ((int)(await Status(master))["role"]!, (int)(await Status(other))["role"]!));
        await Reads("GUILD_PROMOTED_TITLE", Role.MASTER);

        // The new master leaves, and the old one, the only member left, inherits. The one who left
        // must then wait, even for the same guild.
        await Do(other, "/api/guilds/leave", []);
        Assert.Equal(1, (int)(await Status(master))["role"]!);
        await Do(other, "/accounts/guilds/join", new() { ["guildId"] = guild }, "ERR_JOIN_ON_COOLDOWN");
        Assert.True((long)(await Status(other))["joinTime"]! > services.Clock.Milliseconds);
    }

    /// <summary>
    /// Each row names the lowest rank that may do it. A row without a body is a GET request, whose
    /// path takes the guild's number in place of {0}.
    /// </summary>
    [Theory]
    [InlineData("/api/guilds/announcement", """{ "ann": "Soup at nine" }""", Role.OFFICER)]
    [InlineData("/api/guilds/mail/all", """{ "title": "Dear all", "body": "Soup at nine" }""", Role.OFFICER)]
    [InlineData("/api/guilds/{0}/application", null, Role.OFFICER)]
    [InlineData("/api/guilds/application/accept", """{ "playerIds": ["1"] }""", Role.OFFICER)]
    [InlineData("/api/guilds/application/reject", """{ "playerIds": ["1"] }""", Role.OFFICER)]
    [InlineData("/api/guilds/icon", """{ "icon": "{ \"bg\": 2, \"front\": 1 }" }""", Role.MASTER)]
    [InlineData("/api/guilds/settings", """{ "settings": { "verification": 2 } }""", Role.MASTER)]
    [InlineData("/accounts/guilds/rename", """{ "name": "Stolen" }""", Role.MASTER)]
    public async Task A_guild_is_led_by_those_who_have_the_rank(string path, string? body, Role least)
    {
        var guild = await Found();
        // The same player climbs from stranger to master. Adding a player who is already a member
        // just changes the rank, so the guild need not be founded anew.
        foreach (var rank in new Role?[] { null, Role.MEMBER, Role.OFFICER, Role.MASTER })
        {
            if (rank is { } role)
                services.Guilds.Add(guild, long.Parse(other.User), role, 0);
            JsonObject? request = body == null ? null : JsonNode.Parse(body)!.AsObject();
            // A new body is parsed for each rank and gets the guild's number here. Without a body
            // nothing is assigned.
            request?["guildId"] = guild;
            var (_, answer) =
                request == null ? await other.Send(HttpMethod.Get, string.Format(path, guild), []) : await other.Post(path, request);
            // Higher ranks have lower numbers, so an officer (500) passes where an officer is
            // needed and a member (1000) does not. For the stranger the comparison with null is
            // false, which means a refusal. The rank stands on both sides so that a failure shows
            // whose turn it was.
            Assert.Equal((rank, rank <= least ? null : "ERR_FORBIDDEN_BY_ROLE"), (rank, (string?)answer["error"]));
        }
    }

    /// <summary>
    /// A masked word keeps its length: five letters become five stars, and punctuation stays. Words
    /// that merely contain a rude one pass. Null in a row means that the text comes back unchanged
    /// and is not reported.
    /// </summary>
    [Theory]
    [InlineData("What a Merde!", "What a *****!")]
    [InlineData("Fuck Shit", "**** ****")]
    [InlineData("Crapauds and scraps", null)]
    public async Task Rude_words_are_masked_but_not_similar_ones(string text, string? shown)
    {
        var answer = await Do(master, "/api/profanity/query", new() { ["text"] = text });
        Assert.Equal((shown != null, shown ?? text), ((bool)answer["isProfane"]!, (string)answer["censoredText"]!));
    }

    /// <summary>
    /// Null stands for a text of 10,000 letters, which would be unwieldy in an attribute. Invisible
    /// characters are taken out without a refusal, and an empty notice is allowed.
    /// </summary>
    [Theory]
    [InlineData("<size=900>Hello</size>", "ERR_NAME_HAS_TAG")]
    [InlineData("what a merde", "ERR_NAME_IS_BAD")]
    [InlineData(null, "ERR_NAME_IS_BAD")]
    [InlineData("Soup\u0000\u202E at nine", null)]
    [InlineData("", null)]
    public async Task Notices_show_or_are_refused(string? text, string? refusal)
    {
        var guild = await Found();
        await Do(master, "/api/guilds/announcement", new() { ["guildId"] = guild, ["ann"] = text ?? new string('x', 10_000) }, refusal);
        // A new guild has no notice, so after a refusal it must still be empty.
        Assert.Equal(refusal == null && text != "" ? "Soup at nine" : "", (string)(await Status(master))["guild"]!["announcement"]!);
    }

    [Fact]
    public async Task Sending_a_reader_away_does_not_change_what_was_said()
    {
        var guild = await Found();
        var before = services.Clock.Offset;
        try
        {
            // On some afternoons nobody speaks.
            services.Clock.Offset += TimeSpan.FromDays(1);
            // The session is renewed after the jump of a day, before the chat is read and the
            // request is sent.
            await master.Renew();
            // Lines with a content are notes about events and are left out, so that the note about
            // the removal does not count as a change. What remains is compared by author and text.
            List<string> Said() =>
                [
                    .. services
                        .Store.Change(() => services.Chat.Before(guild, long.MaxValue, 100, long.Parse(master.User)))
                        .lines.Where(l => l.content == null)
                        .Select(l => $"{l.author}: {l.text}"),
                ];
            var said = Said();
            // The author is a number without a colon, so the part before the first one names the
            // reader to be sent away.
            var speaker = said[0].Split(':')[0];
            await Do(
                master,
                "/api/guilds/role",
                new()
                {
                    ["guildId"] = guild,
                    ["member"] = new JsonObject { ["id"] = speaker, ["role"] = (int)Role.KICK },
                }
            );
            // The lines of a reader who is gone must neither vanish nor change, nor may new ones
            // appear among them.
            Assert.Equal(said, Said());
        }
        finally
        {
            services.Clock.Offset = before;
        }
    }

    /// The programs of all members read the guild again at each note.
    [Fact]
    public async Task The_chat_tells_each_thing_that_happens_in_a_guild_once()
    {
        var guild = await Found(verification: 1);
        JsonObject asked = new() { ["guildId"] = guild, ["playerIds"] = new JsonArray(other.User) };
        JsonObject icon = new() { ["guildId"] = guild, ["icon"] = """{ "bg": 2, "front": 1 }""" };
        JsonObject settings = new()
        {
            ["guildId"] = guild,
            ["settings"] = new JsonObject { ["verification"] = 2 },
        };
        (Caller Who, string Path, JsonObject Body, string Notes)[] day =
        [
            (other, "/accounts/guilds/join", new() { ["guildId"] = guild }, "KNOCK;other"),
            (other, "/accounts/guilds/join", new() { ["guildId"] = guild }, ""),
            (other, "/api/guilds/application/cancel", [], ""),
            (other, "/accounts/guilds/join", new() { ["guildId"] = guild }, ""),
            (master, "/api/guilds/application/accept", asked, "JOIN;other"),
            (master, "/api/guilds/icon", icon, "EMBLEM;master"),
            (master, "/api/guilds/icon", icon, ""),
            (master, "/api/guilds/settings", settings, "SETTINGS;master"),
            (master, "/api/guilds/settings", settings, ""),
            (master, "/api/guilds/announcement", new() { ["guildId"] = guild, ["ann"] = "Soup at nine" }, "ANNOUNCEMENT"),
            (master, "/api/guilds/role", Member(guild, other, (int)Role.OFFICER), "PROMOTE;other;OFFICER"),
            (master, "/api/guilds/role", Member(guild, other, (int)Role.MEMBER), "DEMOTE;other;MEMBER"),
            (master, "/api/guilds/role", Member(guild, other, (int)Role.MASTER), "LEAD;other"),
            (other, "/api/guilds/leave", [], "LEAVE;other, LEAD;master"),
        ];
        // The chat already holds one note after the founding, which is skipped.
        var told = 1;
        foreach (var (who, path, body, notes) in day)
        {
            // The bell is taken before the request, as it has to ring for whoever was already
            // listening by then. A new one is needed for each step, since a completed one stays
            // completed.
            var bell = services.Chat.Bell;
            await Do(who, path, (JsonObject)body.DeepClone());
            Assert.True(notes == "" || bell.IsCompleted, $"Who listens learns late of {notes}");
            var chat = services.Store.Change(() => services.Chat.Before(guild, long.MaxValue, 100, long.Parse(master.User))).lines;
            // The chat lists older lines first, so skipping those already told leaves the notes of
            // this step.
            var news = string.Join(", ", chat.Select(l => l.content).OfType<string>().Skip(told));
            Assert.Equal((path, notes), (path, news.Replace(other.User, "other").Replace(master.User, "master")));
            // One step can tell two things: when the master leaves, the notes are the leaving and
            // the new master, and both are counted.
            told += notes == "" ? 0 : notes.Split(", ").Length;
        }
    }

    [Fact]
    public async Task Readers_accept_requests_and_join_guilds()
    {
        // A new player must be able to apply here: the guild answers applications, asks for no
        // more than level 1 and has a free place.
        var strict = services.Company.Guilds.First(g => g is { Text: { verification: "VERIFICATION", minLvl: <= 1 }, Members.Count: < 30 });
        await Do(other, "/accounts/guilds/join", new() { ["guildId"] = strict.Id });
        var guild = await Found();
        var before = services.Clock.Offset;
        try
        {
            // Two hours give readers time to join the new guild, and the strict one time to
            // answer.
            services.Clock.Offset += TimeSpan.FromHours(2);
            // The first look into the chat already shows who has joined.
            var chat = services.Store.Change(() => services.Chat.Before(guild, long.MaxValue, 100, long.Parse(master.User)));
            Assert.Contains(chat.lines, l => l.content?.StartsWith("JOIN;") == true);
            // Nobody has said anything before coming in.
            var since = services.Guilds.Members(guild).ToDictionary(m => m.Player.ToString(), m => m.Since);
            Assert.All(chat.lines.Where(l => l.content == null), l => Assert.True(l.time > since[l.author]));
            foreach (var member in services.Guilds.Members(guild).Where(m => GuildRegister.IsReader(m.Player)))
            {
                // The list of who was online must fit the rest of the story: a reader who came in
                // during these two hours was there within them, and not before the last line he or
                // she has said.
                var request = new JsonObject { ["entry"] = new JsonArray(new JsonObject { ["player"] = member.Player.ToString() }) };
                var seen = (string)(await Do(master, "/api/online/list", request))["entry"]![0]!["time"]!;
                Assert.True(
                    TimeSyncManager.ParseServerTimeString(seen) >= services.Clock.Now.AddHours(-2),
                    "has joined, but was not there"
                );
                // For a reader who has said nothing, DefaultIfEmpty gives 0, a time that is
                // earlier than whatever was seen.
                var words = chat.lines.Where(l => l.author == $"{member.Player}").Select(l => l.time).DefaultIfEmpty().Max();
                Assert.True(
                    new DateTimeOffset(TimeSyncManager.ParseServerTimeString(seen)).ToUnixTimeMilliseconds() >= words,
                    "has spoken, but was not there"
                );
            }
            // The count is that of the made-up members and the player whom they have let in.
            Assert.Equal(strict.Members.Count + 1, (int)(await Status(other))["guild"]!["memberCount"]!);
            // The number in the guild's status and the list of its members are worked out for
            // different requests and must agree, readers included.
            var (_, members) = await master.Send(HttpMethod.Get, $"/api/guilds/{guild}/members", []);
            var mine = (int)(await Status(master))["guild"]!["memberCount"]!;
            Assert.Equal(mine, members["list"]!.AsArray().Count);
            Assert.True(mine > 1);
            // The company of readers has its own view of who lives where, and must know about the
            // new guild as long as a player is in it.
            Assert.Contains(guild, services.Company.Settled().Values.Select(s => s.Guild));
            // A new member does not bring earlier victories into the guild.
            var (_, history) = await master.Send(HttpMethod.Get, $"/api/guilds/{guild}/leaderboards/history", []);
            Assert.Empty(history["list"]!.AsArray());
            // When the last player has left, the readers leave, too.
            await Do(master, "/api/guilds/leave", []);
            Assert.DoesNotContain(guild, services.Company.Settled().Values.Select(s => s.Guild));
        }
        finally
        {
            services.Clock.Offset = before;
        }
    }

    [Fact]
    public async Task Guilds_that_can_be_joined_are_offered_first()
    {
        // Reversed, the list starts with the guild founded last, the order expected of the search.
        // The oldest of the seven stands at index 6.
        var newest = Enumerable.Range(0, 7).Select(_ => services.Guilds.Found(Caller.NewGuild("New"), "{}", new())).Reverse().ToList();
        // Thirty members fill the guild, so it must fall behind although it is as new as its
        // neighbours.
        for (var i = 0; i < 30; i++)
            services.Guilds.Add(newest[6], 400_000_000 + i, Role.MEMBER, 0);
        // This guild is the newest of them but closed, so it must not come first either.
        var guild = await Found(verification: 2);
        var list = (await Do(other, "/api/guilds/search", new() { ["name"] = "" }))["list"]!.AsArray();
        Assert.Equal(20, list.Count);
        // The oldest of them is full.
        Assert.Equal(newest[..6], list.Take(6).Select(g => (long)g!["id"]!));
        Assert.NotEqual(newest[6], (long)list[6]!["id"]!);
        // True marks a guild that can't be joined, because it is closed or full. False sorts
        // before true, so a list that is already in order has those that can be joined in front.
        var offered = list.Select(g => (int)g!["settings"]!["verification"]! == 2 || (int)g["memberCount"]! >= 30).ToList();
        Assert.Equal(offered.Order(), offered);
        // If no guild could be joined, the list would be in order, too. This rules it out.
        Assert.False(offered[0]);
        // Readers' guilds speak the player's language.
        await Do(other, "/accounts/load", new() { ["langKey"] = "fr" });
        var (_, french) = await other.Send(HttpMethod.Get, "/api/guilds/1", []);
        Assert.Equal(services.Guilds.Find(1, "fr")!.announcement, (string?)french["guild"]!["announcement"]);
        Assert.NotEqual(services.Guilds.Find(1, "en")!.announcement, (string?)french["guild"]!["announcement"]);
        // A closed guild can be found when asked for, by its number or by its name in capitals,
        // and it is the one match.
        foreach (var text in new[] { $"{guild}", services.Guilds.Find(guild, "en")!.name.ToUpperInvariant() })
        {
            var closed = (await Do(other, "/api/guilds/search", new() { ["name"] = text }))["list"]!.AsArray();
            Assert.Equal(guild, (long)Assert.Single(closed)!["id"]!);
        }
    }

    /// <summary>
    /// A percent sign must not stand for whatever text, nor a quotation mark end the search text,
    /// so both find nothing. A straight apostrophe, however, finds a curly one.
    /// </summary>
    [Theory]
    [InlineData("1", true)]
    [InlineData("%", false)]
    [InlineData("' OR 1=1 --", false)]
    [InlineData("granny's", true)] // the name has a curly apostrophe
    public async Task Search_treats_special_characters_as_text(string text, bool isFound) =>
        Assert.Equal(isFound, (await Do(other, "/api/guilds/search", new() { ["name"] = text }))["list"]!.AsArray().Count > 0);

    /// The player who wants to join has level 1.
    [Theory]
    [InlineData(0, 1, 28, null)]
    [InlineData(0, 1, 29, "ERR_GUILD_IS_FULL")]
    [InlineData(0, 99, 0, "ERR_MIN_LVL")]
    [InlineData(2, 1, 0, "ERR_GUILD_IS_CLOSED_TO_JOIN")]
    public async Task A_guild_admits_players_by_its_settings(int verification, int level, int others, string? refusal)
    {
        // The master is a member, too: with 28 others there are 29 and the player gets the
        // thirtieth place, with 29 others the guild is full.
        var guild = await Found();
        JsonObject settings = new() { ["verification"] = verification, ["minLvl"] = level };
        await Do(master, "/api/guilds/settings", new() { ["guildId"] = guild, ["settings"] = settings });
        // The guild's number times a hundred keeps the made-up members of different guilds apart,
        // since there are fewer than a hundred in each.
        for (var i = 0; i < others; i++)
            services.Guilds.Add(guild, 500_000_000 + guild * 100 + i, Role.MEMBER, 0);
        await Do(other, "/accounts/guilds/join", new() { ["guildId"] = guild }, refusal);
    }

    /// <summary>
    /// Two things are compared with the rank of the one who asks: the rank the other has and the
    /// rank the other is to get. Both must be lower, so an officer may remove a member but not make
    /// one an officer or master.
    /// </summary>
    [Theory]
    [InlineData(Role.MASTER, Role.OFFICER, Role.KICK, true)]
    [InlineData(Role.OFFICER, Role.MEMBER, Role.KICK, true)]
    [InlineData(Role.OFFICER, Role.OFFICER, Role.KICK, false)]
    [InlineData(Role.OFFICER, Role.MASTER, Role.KICK, false)]
    [InlineData(Role.MEMBER, Role.MEMBER, Role.KICK, false)]
    [InlineData(Role.OFFICER, Role.MEMBER, Role.OFFICER, false)]
    [InlineData(Role.OFFICER, Role.MEMBER, Role.MASTER, false)]
    public async Task Members_manage_only_those_of_a_lower_rank(Role mine, Role theirs, Role wanted, bool isAllowed)
    {
        // Founded through the services, the guild starts empty, so the player called master can be
        // given a lesser rank here.
        var guild = services.Guilds.Found(Caller.NewGuild("Rank"), "{}", new());
        services.Guilds.Add(guild, long.Parse(master.User), mine, 0);
        services.Guilds.Add(guild, long.Parse(other.User), theirs, 0);
        await Do(master, "/api/guilds/role", Member(guild, other, (int)wanted), isAllowed ? null : "ERR_FORBIDDEN_BY_ROLE");
    }

    [Fact]
    public void Members_are_listed_by_rank_and_then_by_time_and_the_first_player_inherits()
    {
        var guild = services.Guilds.Found(Caller.NewGuild("Heirs"), "{}", new());
        // Adds a member and returns the same values as a record, since Remove takes the whole
        // membership and not just a number.
        Membership Join(int player, Role role, long since)
        {
            services.Guilds.Add(guild, 700_000_000 + player, role, since);
            return new(700_000_000 + player, guild, role, since);
        }
        var master = Join(1, Role.MASTER, 50);
        foreach (
            var (player, role, since) in new[] { (2, Role.MEMBER, 10), (3, Role.OFFICER, 40), (4, Role.MEMBER, 5), (5, Role.OFFICER, 30) }
        )
            Join(player, role, since);
        // The master comes first, then the officers 5 and 3, who joined at 30 and 40, then the
        // members 4 and 2, who joined at 5 and 10.
        Assert.Equal([1, 5, 3, 4, 2], services.Guilds.Members(guild).Select(m => m.Player - 700_000_000));
        // Remove returns the heir. Rank goes before time: officer 5 inherits, although member 4
        // has been there longer.
        Assert.Equal(700_000_005, services.Guilds.Remove(master)?.Player);
        // Null means that nobody had to inherit, as the one who left was not the master.
        Assert.Null(services.Guilds.Remove(new(700_000_003, guild, Role.OFFICER, 40)));
        Assert.Equal(
            [(5, Role.MASTER), (4, Role.MEMBER), (2, Role.MEMBER)],
            services.Guilds.Members(guild).Select(m => (m.Player - 700_000_000, m.Role))
        );
    }

    /// <summary>
    /// The third player applies first and waits through the whole test, which shows that an
    /// application ends without touching those of others.
    /// </summary>
    [Fact]
    public async Task An_application_ends_when_it_is_withdrawn_refused_or_no_longer_needed()
    {
        using var third = await Caller.SignIn(everything.Server.Address);
        var guild = await Found(verification: 1);
        JsonObject Ask(long where) => new() { ["guildId"] = where };
        await Do(third, "/accounts/guilds/join", Ask(guild));
        var open = services.Company.Guilds.First(g => g is { Text: { verification: "AUTO", minLvl: <= 1 }, Members.Count: < 30 });
        (Caller Who, string Path, JsonObject Body)[] ends =
        [
            (other, "/api/guilds/application/cancel", []),
            (master, "/api/guilds/application/reject", new() { ["guildId"] = guild, ["playerIds"] = new JsonArray(other.User) }),
            (other, "/accounts/guilds/join", Ask(open.Id)),
        ];
        foreach (var (who, path, body) in ends)
        {
            // A second passes so that this application is surely later than the third player's.
            services.Clock.Offset += TimeSpan.FromSeconds(1);
            await Do(other, "/accounts/guilds/join", Ask(guild));
            // Who has come first is the first to get an answer.
            Assert.Equal(
                [long.Parse(third.User), long.Parse(other.User)],
                services.Guilds.Applicants(guild).Where(p => !GuildRegister.IsReader(p))
            );
            await Do(who, path, body);
            // Readers may apply to the guild as well, so they are left out before comparing.
            Assert.Equal([long.Parse(third.User)], services.Guilds.Applicants(guild).Where(p => !GuildRegister.IsReader(p)));
        }
        Assert.Contains("GUILD_REJECTED_TITLE", (await other.Letters()).ToJsonString());
    }

    /// <summary>
    /// Nobody plays the master of a readers' guild, so the server itself answers, after some time.
    /// If the guild is full by then, it stays silent: no letter comes and the player stays outside.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_guild_of_readers_answers_after_a_while_if_it_has_room(bool isFull)
    {
        var strict = services.Company.Guilds.First(g => g is { Text: { verification: "VERIFICATION", minLvl: <= 1 }, Members.Count: < 30 });
        await Do(other, "/accounts/guilds/join", new() { ["guildId"] = strict.Id });
        Assert.Equal(strict.Id, (int)(await Status(other))["app"]!["guildId"]!);
        var before = services.Clock.Offset;
        try
        {
            // If the guild is to be full, members are added until it is, however many it had.
            // Otherwise the loop ends before its first round.
            for (var i = 0; isFull && !services.Guilds.IsFull(strict.Id); i++)
                services.Guilds.Add(strict.Id, 800_000_000 + i, Role.MEMBER, 0);
            services.Clock.Offset += TimeSpan.FromMinutes(2);
            // Who only looks into the letters reads it there.
            var letters = await other.Letters();
            // Whoever is let in gets two letters, the answer and the one for new members.
            Assert.Equal(isFull ? [] : ["GUILD_ACCEPTED_TITLE", "LETTER_GUILD_TITLE"], letters.Select(l => (string?)l!["title"]));
            Assert.Equal(isFull ? null : strict.Id, (int?)(await Status(other))["guild"]?["id"]);
        }
        finally
        {
            services.Clock.Offset = before;
            // The readers' guild is used by other tests, which need a free place in it, so the
            // added members are removed along with the player.
            services.Store.Execute("DELETE FROM guild_members WHERE guild = $1", strict.Id);
        }
    }

    [Fact]
    public async Task Who_has_left_a_guild_waits_an_hour_before_the_next()
    {
        var guild = await Found();
        await Do(other, "/accounts/guilds/join", new() { ["guildId"] = guild });
        await Do(other, "/api/guilds/leave", []);
        var before = services.Clock.Offset;
        try
        {
            // The minutes add up: the tries come after 0, 59 and 61 minutes, just before and just
            // after the hour is over.
            foreach (var (minutes, refusal) in new[] { (0, "ERR_JOIN_ON_COOLDOWN"), (59, "ERR_JOIN_ON_COOLDOWN"), (2, null) })
            {
                services.Clock.Offset += TimeSpan.FromMinutes(minutes);
                await Do(other, "/accounts/guilds/create", new() { ["name"] = "New Owls", ["icon"] = emblem }, refusal);
                // While the wait lasts, joining is refused for the same reason as founding. Once
                // founding has succeeded, the player has a guild, and that becomes the reason.
                await Do(other, "/accounts/guilds/join", new() { ["guildId"] = guild }, refusal ?? "ERR_PLAYER_HAS_GUILD");
            }
        }
        finally
        {
            services.Clock.Offset = before;
        }
    }

    /// Readers come to open guilds by themselves, and ask to join others.
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public async Task Readers_who_were_sent_away_do_not_come_back_and_beginners_stay_out(int verification)
    {
        // With verification 0 the readers come in as members, with 1 they wait as applicants. The
        // test is the same for both, apart from the way in which the first of them is turned away.
        var guild = await Found(verification);
        JsonObject settings = new() { ["verification"] = verification, ["minLvl"] = 12 };
        await Do(master, "/api/guilds/settings", new() { ["guildId"] = guild, ["settings"] = settings });
        var before = services.Clock.Offset;
        try
        {
            services.Clock.Offset += TimeSpan.FromHours(20);
            var came = Readers();
            Assert.NotEmpty(came);
            // The guild asks for level 12, and readers must keep to it as players do. Their level
            // depends on the time, so it is taken at the moved clock.
            Assert.All(came, r => Assert.True(services.Company.Find(r)!.Level(services.Clock.Now) >= 12));
            if (verification == 0)
                await Do(
                    master,
                    "/api/guilds/role",
                    new()
                    {
                        ["guildId"] = guild,
                        ["member"] = new JsonObject { ["id"] = $"{came[0]}", ["role"] = 0 },
                    }
                );
            else
                await Do(
                    master,
                    "/api/guilds/application/reject",
                    new() { ["guildId"] = guild, ["playerIds"] = new JsonArray($"{came[0]}") }
                );
            services.Clock.Offset += TimeSpan.FromMinutes(1);
            // A minute later the others must be there in the same order, without the one sent away
            // and without anybody new.
            Assert.Equal(came.Skip(1), Readers());
        }
        finally
        {
            services.Clock.Offset = before;
        }
        // Reads the guild anew at each call, so the two lists can be compared. The player who
        // founded it is filtered out.
        List<long> Readers() =>
            (verification == 0 ? services.Guilds.Members(guild).ConvertAll(m => m.Player) : services.Guilds.Applicants(guild)).FindAll(
                GuildRegister.IsReader
            );
    }

    [Fact]
    public async Task Letters_of_a_guild_reach_one_member_or_all_others()
    {
        using var third = await Caller.SignIn(everything.Server.Address);
        var guild = await Found();
        foreach (var member in new[] { other, third })
            await Do(member, "/accounts/guilds/join", new() { ["guildId"] = guild });
        Assert.Contains("LETTER_GUILD_TITLE", (await other.Letters()).ToJsonString());
        // Now the two who get the letter read different languages, which shows in the name given
        // to a sender without one.
        await Do(other, "/accounts/load", new() { ["langKey"] = "fr" });
        // The thirty line breaks shrink to a single empty line.
        await Do(
            master,
            "/api/guilds/mail/all",
            new()
            {
                ["guildId"] = guild,
                ["title"] = "To all",
                ["body"] = "Soup at nine" + new string('\n', 30) + "The Post Office",
            }
        );
        // With a playerId the letter goes to that member alone. Of its ten lines the last three
        // are joined by spaces into the eighth, as "8 9 10", so the text is kept.
        await Do(
            master,
            "/api/guilds/mail/all",
            new()
            {
                ["guildId"] = guild,
                ["title"] = "To you",
                ["body"] = string.Join('\n', Enumerable.Range(1, 10)),
                ["playerId"] = third.User,
            }
        );
        // Lists the letters written by hand, whose titles start with "To", and leaves out those
        // which the guild sends itself.
        async Task<string> Mail(Caller who) =>
            string.Join(
                ", ",
                from letter in await who.Letters()
                let title = (string)letter!["title"]!
                where title.StartsWith("To")
                select $"{title}: {letter["content"]} {letter["from"]}"
            );
        // The master has not chosen a name.
        Assert.Equal(
            (
                "",
                "To all: Soup at nine\n\nThe Post Office Quelqu’un",
                // A letter has up to eight lines.
                "To all: Soup at nine\n\nThe Post Office Somebody, To you: 1\n2\n3\n4\n5\n6\n7\n8 9 10 Somebody"
            ),
            (await Mail(master), await Mail(other), await Mail(third))
        );
        var letter = new JsonObject
        {
            ["guildId"] = guild,
            ["title"] = "Again",
            ["body"] = "And again",
        };
        // A letter without a body is refused, and must not count towards the limit that is tried
        // next.
        await Do(master, "/api/guilds/mail/all", new() { ["guildId"] = guild, ["title"] = "Nothing" }, "BAD_REQUEST");
        // Two letters have been sent before, so eight more make ten. The eleventh is refused until
        // an hour has passed.
        for (var i = 2; i < 10; i++)
            await Do(master, "/api/guilds/mail/all", letter);
        await Do(master, "/api/guilds/mail/all", letter, "ERR_TOO_MANY_LETTERS");
        services.Clock.Offset += TimeSpan.FromHours(1.1);
        await Do(master, "/api/guilds/mail/all", letter);
        // The present for new members comes once.
        await Do(other, "/accounts/completeFtue", []);
        // Loading again and again must not bring the present a second time.
        for (var visit = 0; visit < 3; visit++)
            await other.Load();
        var letters = await other.Letters();
        Assert.Single(letters, l => (string?)l!["title"] == "LETTER_GUILD_TITLE");
        var ids = letters.Select(l => (long)l!["id"]!).ToList();
        // Each letter needs a number of its own, by which it can be marked as read. Reading the
        // inbox returns the same numbers in the same order.
        Assert.Equal(ids.Distinct(), ids);
        Assert.Equal(ids, (await Do(other, "/api/notification/inbox/read", []))["notifications"]!.AsArray().Select(l => (long)l!));
    }

    [Fact]
    public async Task Guild_names_are_unique_and_a_new_one_costs_gems()
    {
        var guild = await Found();
        var (old, name) = ((string)(await Status(master))["guild"]!["name"]!, Caller.NewGuild("New"));
        // Renames the guild and checks the gems left, so that a rename without a price is seen as
        // well as a paid one.
        async Task Rename(string to, int left)
        {
            await Do(master, "/accounts/guilds/rename", new() { ["guildId"] = guild, ["name"] = to });
            Assert.Equal(left, (long)(await master.Load())["currencies"]![(int)CurrencyEnum.HARD]!["currentValue"]!);
        }
        // Capitals and doubled spaces do not make a new name, otherwise two guilds would look
        // alike.
        await Do(
            other,
            "/accounts/guilds/create",
            new() { ["name"] = old.ToUpperInvariant().Replace(" ", "  "), ["icon"] = emblem },
            "ERR_USED_NAME"
        );
        // The guilds of made-up readers have a name in each language.
        foreach (var language in new[] { "en", "fr" })
        {
            var known = services.Company.Guilds.Select(g => g.Text.Name.In(language)).First(n => n.Length <= 20);
            await Do(other, "/accounts/guilds/create", new() { ["name"] = known, ["icon"] = emblem }, "ERR_USED_NAME");
        }
        // The name the guild already has is accepted and costs nothing, so it passes with the 100
        // gems left from founding.
        await Rename(old, 100);
        await Do(master, "/accounts/guilds/rename", new() { ["guildId"] = guild, ["name"] = name }, "NOT_ENOUGH_RESOURCE_HARD");
        var account = services.LoadAccount(long.Parse(master.Account))!;
        account.player.currencies[(int)CurrencyEnum.HARD].currentValue = 1000;
        services.SaveAccount(account);
        // From 1000 gems 800 remain, so a new name costs 200. Asking for it again is free.
        await Rename(name, 800);
        await Rename(name, 800);
        // The programs of other members read the guild again at each note.
        var chat = services.Store.Change(() => services.Chat.Before(guild, long.MaxValue, 100, long.Parse(master.User)));
        // Of the successful renames one changed the name, and so there is one note.
        Assert.Single(chat.lines, l => l.content?.StartsWith("RENAME") == true);
        // The old name is free as soon as the guild has given it up. Once another guild has taken
        // it, the first can't have it back, even with enough gems.
        await Do(other, "/accounts/guilds/create", new() { ["name"] = old, ["icon"] = emblem });
        await Do(master, "/accounts/guilds/rename", new() { ["guildId"] = guild, ["name"] = old }, "ERR_USED_NAME");
    }

    [Fact]
    public async Task A_guild_gets_a_new_master_and_ends_with_its_last_player()
    {
        var guild = await Found();
        await Do(other, "/accounts/guilds/join", new() { ["guildId"] = guild });
        // Made-up readers never become master.
        services.Guilds.Add(guild, services.Company.Free[0].Id, Role.OFFICER, 0);
        // The reader is an officer and would go before the other player by rank, yet the player
        // inherits.
        await Do(master, "/api/guilds/leave", []);
        Assert.Equal((int)Role.MASTER, (int)(await Status(other))["role"]!);
        Assert.Contains("GUILD_PROMOTED_TITLE", (await other.Letters()).ToJsonString());
        // The reader is still a member, but a guild without players ends, and its chat goes with
        // it.
        await Do(other, "/api/guilds/leave", []);
        Assert.Equal(
            "ERR_GUILD_NOT_FOUND",
            (string?)(await other.Send(HttpMethod.Get, $"/api/guilds/{guild}/members", [])).Answer["error"]
        );
        Assert.Equal(0L, services.Store.Scalar("SELECT COUNT(*) FROM chat_lines WHERE guild = $1", guild));
        // The next guild does not get its number, under which others may still know it.
        Assert.True(services.Guilds.Found(Caller.NewGuild("Next"), "{}", new()) > guild);
    }

    [Fact]
    public async Task Guild_and_rank_of_other_players_are_public()
    {
        var guild = await Found();
        // Asks about a player through the eyes of another, and gives the guild and rank, or null
        // for either that is missing.
        async Task<(long?, int?)> Place(string player)
        {
            var status = await Do(other, "/api/guilds/player/status", new() { ["playerId"] = player });
            return ((long?)status["guild"]?["id"], (int?)status["role"]);
        }
        Assert.Equal((guild, (int)Role.MASTER), await Place(master.User));
        Assert.Null((await Place(other.User)).Item1);
        // Where others want to go is not.
        var strict = services.Company.Guilds.First(g => g is { Text: { verification: "VERIFICATION", minLvl: <= 1 }, Members.Count: < 30 });
        await Do(other, "/accounts/guilds/join", new() { ["guildId"] = strict.Id });
        // The same status is asked for twice: the applicant sees the application, the master of
        // another guild does not.
        Assert.NotNull((await Status(other))["app"]);
        Assert.Null((await Do(master, "/api/guilds/player/status", new() { ["playerId"] = other.User }))["app"]);
        var readers = services.Company.Guilds.First(g => g.Officers > 0);
        (int Index, Role Role)[] ranks = [(0, Role.MASTER), (readers.Officers, Role.OFFICER), (readers.Officers + 1, Role.MEMBER)];
        foreach (var (index, role) in ranks)
            Assert.Equal(((long)readers.Id, (int)role), await Place(readers.Members[index].Id.ToString()));
    }

    [Fact]
    public async Task A_full_guild_admits_nobody_until_a_member_is_removed()
    {
        var guild = await Found(verification: 1);
        await Do(other, "/accounts/guilds/join", new() { ["guildId"] = guild });
        using var third = await Caller.SignIn(everything.Server.Address);
        // The master, the third player and 28 made-up members are 30, while the other player's
        // application is still open.
        services.Guilds.Add(guild, long.Parse(third.User), Role.MEMBER, 0);
        for (var i = 0; i < 28; i++)
            services.Guilds.Add(guild, 600_000_000 + guild * 100 + i, Role.MEMBER, 0);
        // Accepts the application and returns the reason if the player could not be let in, or
        // null. The request itself succeeds in both cases, as the trouble is told in its list of
        // issues.
        async Task<string?> Accept() =>
            (string?)
                (
                    await Do(
                        master,
                        "/api/guilds/application/accept",
                        new() { ["guildId"] = guild, ["playerIds"] = new JsonArray(other.User) }
                    )
                )["issues"]!
                    .AsArray()
                    .SingleOrDefault()
                    ?["errMsg"];
        // The application must survive this refusal, for it is accepted below without a new one.
        Assert.Equal("ERR_GUILD_IS_FULL", await Accept());
        Assert.DoesNotContain("GUILD_ACCEPTED", (await other.Letters()).ToJsonString());
        // Sending one member away makes 29, and the one let in afterwards makes 30 again.
        await Do(master, "/api/guilds/role", Member(guild, third, (int)Role.KICK));
        Assert.Null((await Status(third))["guild"]);
        Assert.Contains("GUILD_KICKED_TITLE", (await third.Letters()).ToJsonString());
        Assert.Null(await Accept());
        Assert.Equal(30, (int)(await Status(other))["guild"]!["memberCount"]!);
    }

    [Fact]
    public async Task What_the_master_changes_is_seen_by_others()
    {
        var guild = await Found();
        JsonObject settings = new()
        {
            ["verification"] = 1,
            ["minLvl"] = 7,
            // As long as possible.
            ["introduction"] = "We read at night".PadRight(GameConstants.guildTextLimit, '!'),
        };
        await Do(master, "/api/guilds/settings", new() { ["guildId"] = guild, ["settings"] = settings });
        await Do(master, "/api/guilds/icon", new() { ["guildId"] = guild, ["icon"] = """{ "bg": 2, "front": 1, "color": "#102030" }""" });
        var (_, seen) = await other.Send(HttpMethod.Get, $"/api/guilds/{guild}", []);
        Assert.Equal("""{"bg":2,"front":1,"color":"#102030"}""", (string?)seen["guild"]!["icon"]);
        // The values are compared as texts, so numbers and words can share a loop.
        foreach (var (name, value) in settings)
            Assert.Equal($"{value}", $"{seen["guild"]!["settings"]![name]}");
    }

    [Fact]
    public async Task Nobody_answers_for_a_master_and_readers_never_fill_a_guild_beyond_its_limit()
    {
        // The open guild is founded without a master and gets 29 members, which leaves one place
        // for however many readers would like to come.
        var (open, strict) = (services.Guilds.Found(Caller.NewGuild("Open"), "{}", new()), await Found(verification: 1));
        for (var i = 0; i < 29; i++)
            services.Guilds.Add(open, 900_000_000 + i, Role.MEMBER, 0);
        // A new application replaces the last one.
        var readers = services.Company.Guilds.First(g =>
            g is { Text: { verification: "VERIFICATION", minLvl: <= 1 }, Members.Count: < 30 }
        );
        foreach (var guild in new[] { readers.Id, strict })
            await Do(other, "/accounts/guilds/join", new() { ["guildId"] = guild });
        // The newest line of the chat is the knock of this player, whose application to the
        // readers has been replaced by now.
        Assert.Equal(
            $"KNOCK;{other.User}",
            services.Store.Scalar("SELECT content FROM chat_lines WHERE guild = $1 ORDER BY id DESC", strict)
        );
        var before = services.Clock.Offset;
        try
        {
            // Twenty hours are enough for readers to come and for a guild of readers to answer.
            services.Clock.Offset += TimeSpan.FromHours(20);
            Assert.Equal(30, services.Guilds.Members(open).Count);
            // The application still waits for the master, a player. Had the earlier one been
            // answered as well, the player would be in the readers' guild by now.
            Assert.Equal(strict, (long?)(await Status(other))["app"]?["guildId"]);
        }
        finally
        {
            services.Clock.Offset = before;
        }
    }

    [Fact]
    public async Task Others_see_when_a_player_was_there()
    {
        await Do(other, "/api/online/" + other.User, []);
        // The second message comes an hour later and must replace the first: the time seen below
        // may be five minutes old at most.
        services.Clock.Offset += TimeSpan.FromHours(1);
        await Do(other, "/api/online/" + other.User, []);
        // Players can report only themselves as being there.
        await Do(master, "/api/online/" + other.User, [], "FORBIDDEN");
        // A stranger was never there, and a made-up player some time ago.
        var asked = new[] { "123", other.User, $"{services.Company.Free[0].Id}" };
        JsonObject request = new() { ["entry"] = new JsonArray([.. asked.Select(p => new JsonObject { ["player"] = p })]) };
        var seen = (await Do(master, "/api/online/list", request))["entry"]!.AsArray();
        // The unknown number is left out instead of causing an error, and the others keep the
        // order in which they were asked for.
        Assert.Equal(asked[1..], seen.Select(s => (string?)s!["player"]));
        Assert.InRange(
            TimeSyncManager.ParseServerTimeString((string)seen[0]!["time"]!),
            services.Clock.Now.AddMinutes(-5),
            services.Clock.Now
        );
    }
}
