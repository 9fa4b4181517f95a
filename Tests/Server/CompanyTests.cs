/*
 * Checks the world that the server fills with made-up readers and guilds: their progress, their
 * places on leaderboards, their talk, and the calendar of events. One server is started for the
 * whole class, and its clock is put back before each test, but accounts and scores that a test
 * leaves behind stay on it. Some tests ask the services directly and move the clock themselves,
 * while others sign in with a Caller and go through the server's calls. Where two tests would
 * disturb each other on a leaderboard, they use fairs of different months.
 */
using System.Text.Json.Nodes;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Tarnwick.Server.Accounts;
using Tarnwick.Server.Company;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

/// The published world with its calendar and its made-up readers.
public sealed class CompanyTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>
{
    /// <summary>
    /// The fixture that xUnit creates once for the class and hands to each test. It owns the folder
    /// and the server, which live until the last test is done.
    /// </summary>
    public sealed class Everything : IAsyncLifetime
    {
        readonly string folder = Directory.CreateTempSubdirectory("tarnwick-company").FullName;

        public GameServer Server { get; private set; } = null!;

        public async Task InitializeAsync()
        {
            // The world is written first, as the server is started on the same folder and needs it
            // there.
            RealWorld.Publish(Path.Combine(folder, "published"));
            Server = await TestServer.Start(folder, isDeveloper: true);
        }

        /// Each test begins at the same time, whatever the tests before it have done to the clock.
        public Services Begin()
        {
            Server.Services.Clock.Now = TestServer.Tuesday;
            return Server.Services;
        }

        public async Task DisposeAsync()
        {
            // The server has to stop before its folder goes, because it may still hold files in
            // it.
            await Server.DisposeAsync();
            Directory.Delete(folder, true);
        }
    }

    /// <summary>
    /// xUnit makes a new instance of this class for each test, so this initializer is what sets the
    /// clock back before each of them.
    /// </summary>
    readonly Services services = everything.Begin();

    /// <summary>
    /// The day on which the Lantern Fair opens. The tests count their days from here, and the fair
    /// returns every 28 days.
    /// </summary>
    static readonly DateTime monday = new(2027, 1, 4, 0, 0, 0, DateTimeKind.Utc);

    /// A leaderboard of the Lantern Fair, at this time after its opening.
    List<Boards.Standing> Fair(TimeSpan after, Func<Boards, EventData, string?> board)
    {
        // The clock is set before the board is chosen and stays at this time after the return. The
        // later steps of a test rely on that, for example when they note a score or collect
        // rewards.
        services.Clock.Now = monday + after;
        return services
            .WithContent()
            .Boards.Standings(board(services.Boards, services.World.Catalogue.names.Find<EventData>("lantern-fair")!)!);
    }

    [Fact]
    public void Readers_and_guilds_are_complete()
    {
        Assert.Equal((300, 14, 28), (services.Company.Readers.Count, services.Company.Guilds.Count, services.Company.Free.Count));
        Assert.Equal(300, services.Company.Readers.DistinctBy(r => r.Name).Count());
        // A guild's icon holds positions in these two lists, while its text names the same pieces
        // by key. Both are turned into keys below, so that they can be compared.
        var (backs, fronts) = (services.World.Catalogue.guildIcons.backgrounds, services.World.Catalogue.guildIcons.fronts);
        foreach (var guild in services.Company.Guilds)
        {
            Assert.Equal(guild.Text.members, guild.Members.Count);
            Assert.All(guild.Members, m => Assert.True(m.Level(monday) >= guild.Text.minLvl));
            var (icon, wanted) = (services.Guilds.Find(guild.Id, "en")!.icon, guild.Text.emblem);
            Assert.Equal((wanted.background, wanted.front), (backs[icon.bg].Key, fronts[icon.front].Key));
        }
    }

    /// <summary>
    /// LastSeen answers for the time that it is given, and an answer equal to that time means that
    /// the reader is there at that moment. So the count below is of readers present, at least 1 and
    /// at most 60 of the 300.
    /// </summary>
    [Fact]
    public void Readers_make_progress_and_were_never_seen_in_the_future()
    {
        var founded = services.Clock.Now;
        foreach (var hours in Enumerable.Range(0, 48))
            Assert.All(services.Company.Readers, r => Assert.True(r.LastSeen(founded.AddHours(hours)) <= founded.AddHours(hours)));
        // At noon, most are elsewhere.
        Assert.InRange(services.Company.Readers.Count(r => r.LastSeen(founded) == founded), 1, 60);
        // The average level of all readers after so many days. It must rise by more than one level
        // in the first 30 days and go on rising until the 90th.
        double Levels(int days) => services.Company.Readers.Average(r => r.Level(founded.AddDays(days)));
        Assert.True(Levels(0) + 1 < Levels(30) && Levels(30) < Levels(90));
    }

    /// Nothing about readers is stored, so that a changed rule would make others of them.
    [Fact]
    public void Readers_stay_who_they_are()
    {
        // A second company, made from this date alone, so the expected texts below do not depend
        // on the server or on its clock.
        var company = new ReadersCompany(monday);
        // Puts into one line what follows from a reader's id: name, guild, level now and after 60
        // days, and the visits of four days. A change to any of these shows up as a different
        // text.
        string About(long id)
        {
            var reader = company.Find(id)!;
            var visits = reader.Visits(monday, monday.AddDays(4)).Select(v => $"{v.Start.DayOfWeek} at {v.Start.Hour}");
            return $"{reader.Name} of guild {company.GuildOf(id)?.Id}, level {reader.Level(monday)}, later {reader.Level(monday.AddDays(60))}: "
                + string.Join(", ", visits);
        }
        // Few of them come to a new guild each day.
        Assert.InRange(company.Knocks(1000, monday, monday.AddDays(2)).Count(k => k.Time > monday), 3, 9);
        // The three samples differ in kind: one stays at level 24 for 60 days, one climbs from 35
        // to 37, and the last rises from 14 to 31 and has no guild, which leaves a gap before the
        // comma.
        Assert.Equal("Captain Jam of guild 13, level 24, later 24: Tuesday at 11, Tuesday at 20", About(50_000_000));
        Assert.Equal("Half a Wave of guild 2, level 35, later 37: Wednesday at 9, Wednesday at 18", About(50_010_007));
        Assert.Equal("Snow Letter of guild , level 14, later 31: Monday at 16, Wednesday at 16, Thursday at 16", About(50_030_020));
    }

    [Fact]
    public void Ranks_on_a_leaderboard_change_over_time()
    {
        // The standings of the second day by player, to be compared with those shortly before the
        // end. Whoever is here must still be on the later board, as Single throws for a missing
        // player, and no score may fall.
        var second = Fair(TimeSpan.FromDays(2), (b, e) => b.PlayersKey(e)).ToDictionary(s => s.Player);
        var last = Fair(TimeSpan.FromDays(6.5), (b, e) => b.PlayersKey(e));
        Assert.True(last.Count > 150);
        Assert.All(second.Values, s => Assert.True(last.Single(l => l.Player == s.Player).Score >= s.Score));
        // A player who was not on the board on the second day gets rank 0 here and does not count.
        // Only a climb from below rank 20 into the first 20 does, and there must be at least
        // three.
        Assert.True(last.Take(20).Count(s => second.GetValueOrDefault(s.Player).Rank > 20) > 2, "Nobody comes from behind");
        // Only readers who have come far enough in the story take part.
        var fair = services.World.Catalogue.names.Find<EventData>("lantern-fair")!;
        var story = services.World.Catalogue.GetRegionList(BattleModeEnum.NORMAL)!.regionList.SelectMany(r => r.GetBattleDatas()).ToList();
        // IndexOf counts from 0 and finished battles from 1. If the battle that unlocks the fair
        // is at index 4, a reader needs 5 battles.
        var gate = 1 + story.IndexOf(fair.eventSharedData.unlockCondtion!.battleToUnlock!);
        // Accounts of players may stand on the same board; Find gives null for them and they are
        // passed over. A reader's progress is taken at the opening, not at the time of the board.
        Assert.All(last, s => Assert.True(services.Company.Find(s.Player) is not { } reader || reader.Growth(monday).battles >= gate));
        // Neighbours share a rank exactly when they share a score.
        foreach (var (higher, lower) in last.Zip(last.Skip(1)))
            Assert.Equal(higher.Score == lower.Score, higher.Rank == lower.Rank);
    }

    [Fact]
    public void Players_appear_on_the_leaderboard_and_count_for_their_guild()
    {
        var fair = services.World.Catalogue.names.Find<SeasonalEventData>("lantern-fair")!;
        // Taken before the player scores, so that the growth of guild 5 can be measured against
        // it.
        var before = Fair(TimeSpan.FromDays(3), (b, e) => b.GuildsKey(e));
        // An account made by hand instead of by signing in. The leaderboard lists account 1 as
        // player 100000001, that is 100,000,000 plus its id.
        var account = new StoredAccount { id = 1 };
        account.player.accountEventManager.enteredEvents[fair.internalId] = new() { guildId = 5, leaderboardKey = "players" };
        account.player.inventoryManager.Get(fair.ScoreItem!).quantity = 100_000;
        // The score is the amount of the fair's item that the account holds. Note answers with the
        // key under which the account has entered the fair, or with null for an item that does not
        // count there, as the moon-mark below.
        Assert.Equal("players", services.WithContent().Boards.Note(account, fair.ScoreItem!));
        Assert.Null(services.WithContent().Boards.Note(account, services.World.Catalogue.names.Find<ItemData>("moon-mark")!));

        Assert.Equal(new("100000001", 100_000, 1), Fair(TimeSpan.FromDays(3), (b, e) => b.PlayersKey(e))[0]);
        var guilds = Fair(TimeSpan.FromDays(3), (b, e) => b.GuildsKey(e));
        Assert.Equal(before.Single(g => g.Player == "5").Score + 100_000, guilds.Single(g => g.Player == "5").Score);
        // The key of the board of all guilds, with "out" replaced by a guild's id, leads to the
        // board of that guild's members. Their scores must add up to the score of the guild.
        var members = services.WithContent().Boards.Standings(services.Boards.GuildsKey(fair)!.Replace("out", "5"));
        Assert.Equal(guilds.Single(g => g.Player == "5").Score, members.Sum(m => m.Score));
        // On the third day the fair is still open, so nothing is due.
        Assert.Empty(services.WithContent().Boards.Rewards(100_000_001));

        // The next fair begins at 0. The rewards of the last one, for the player's and the guild's rank, are paid once.
        Assert.DoesNotContain(Fair(TimeSpan.FromDays(28 + 3), (b, e) => b.PlayersKey(e)), s => s.Player == "100000001");
        // The call above has moved the clock to day 31, into the next fair, and this makes the
        // rewards of the last one due. Each pair is a rank and the id of its reward, here first
        // place for the player and for guild 5.
        Assert.Equal([(1, 1), (1, 1)], services.WithContent().Boards.Rewards(100_000_001).Select(r => (r.Rank, r.Reward.id)));
        Assert.Empty(services.WithContent().Boards.Rewards(100_000_001));
    }

    /// The talk is the same for a player who reads it every minute and for one who reads it in the evening.
    [Fact]
    public void The_talk_of_a_guild_does_not_depend_on_who_reads_it()
    {
        var guild = services.Company.Guilds[0];
        // Somebody who joins at noon on the first day. The name is not one of the members', so
        // that a greeting can be told from other lines by it.
        var arrival = new Happening("join", monday.AddHours(12), "Wren");
        // The talk of the first guild between two times, given in hours after monday, so 0.5 is
        // half past midnight.
        List<ChatLine> Talk(double from, double to) =>
            GuildTalk.Between(guild.Id, guild.Members, [arrival], services.World.Timetable, monday.AddHours(from), monday.AddHours(to));

        var day = Talk(0, 48);
        // The 96 pieces run from 0 to 0.5 up to 47.5 to 48 and together must give the same lines
        // in the same order as one reading of 48 hours. A line at the edge of two pieces has to
        // belong to exactly one of them, or it would be doubled or lost.
        Assert.Equal(day, Enumerable.Range(0, 96).SelectMany(half => Talk(half / 2.0, (half + 1) / 2.0)));
        Assert.InRange(day.Count, 4, 24);
        Assert.Contains(day, l => l.Name == "Wren" && l.Time > arrival.Time && l.Time < arrival.Time.AddMinutes(5));
        Assert.Equal(day.Count, day.DistinctBy(l => l.Text).Count());
        Assert.Contains(day, l => CompanyBook.Current.Lines("fair-begins", l.Speaker.Voice).Contains(l.Text));
        // Who opens the chat reads the last three days.
        var oldest = services.Chat.Before(guild.Id, long.MaxValue, 100, 0).lines[0];
        // The age of the oldest line in days. More than 3 would mean that the chat reaches back
        // too far, less than 2 that lines are missing.
        Assert.InRange((services.Clock.Milliseconds - oldest.time) / (double)TimeUnit.DAY_IN_MS, 2, 3);
        // Who keeps it open hears each line once.
        var (cursor, heard, opened) = ((0L, services.Clock.Milliseconds), new List<string>(), services.Clock.Milliseconds);
        for (var hour = 0; hour < 24; hour++)
        {
            services.Clock.Offset += TimeSpan.FromHours(1);
            (var lines, cursor) = services.Chat.Since(guild.Id, cursor, "en");
            heard.AddRange(lines.Select(l => l.id));
        }
        Assert.NotEmpty(heard);
        // One reading of the whole chat is the measure: its lines after the opening must be those
        // that the 24 hourly calls brought, in the same order and without repeats.
        Assert.Equal(services.Chat.Before(guild.Id, long.MaxValue, 100, 0).lines.Where(l => l.time > opened).Select(l => l.id), heard);
        // Readers do not greet themselves.
        var arrivals = guild.Members.Select(m => new Happening("join", monday.AddHours(12), m.Name));
        Assert.DoesNotContain(
            GuildTalk.Between(guild.Id, guild.Members, arrivals, services.World.Timetable, monday, monday.AddDays(1)),
            l => l.Name == l.Speaker.Name
        );
        // Nor do they answer their own questions, which the next line does.
        var guilds = services
            .Company.Guilds.Select(g => GuildTalk.Between(g.Id, g.Members, [], services.World.Timetable, monday, monday.AddDays(28)))
            .ToList();
        // No guild hears the same words twice on a day.
        Assert.All(guilds.SelectMany(lines => lines.GroupBy(l => l.Time.Date)), d => Assert.Distinct(d.Select(l => l.Text)));
        var talk = guilds.SelectMany(lines => lines);
        // A line does not say what occasion it belongs to. It is recognized by its text, which
        // must be among those that the book holds for this occasion and the speaker's voice.
        static bool Is(string occasion, ChatLine line) => CompanyBook.Current.Lines(occasion, line.Speaker.Voice).Contains(line.Text);
        // They wish a good morning in the morning, and speak of what has happened.
        foreach (var (occasion, first, last) in new[] { ("morning", 0, 10), ("evening", 17, 23) })
        {
            Assert.Contains(talk, l => Is(occasion, l));
            // Hour drops the minutes and both ends are included, so a good morning may come as
            // late as 10:59.
            Assert.All(talk.Where(l => Is(occasion, l)), l => Assert.InRange(l.Time.Hour, first, last));
        }
        var openings = services.World.Timetable.Between(
            monday,
            monday.AddDays(28),
            new HashSet<ScheduleKind> { ScheduleKind.Castle, ScheduleKind.EventGameplay }
        );
        foreach (var occasion in new[] { "fair-begins", "fair-ends", "castle-opens" })
        {
            // The first comparison is done first: for "castle-opens" the castles are kept, and for
            // the two other occasions everything else, which here means the fairs. "fair-ends"
            // looks at the end of an event, the others at its start.
            var times = openings
                .Where(o => o.Kind == ScheduleKind.Castle == (occasion == "castle-opens"))
                .Select(o => occasion == "fair-ends" ? o.End : o.Start)
                .ToList();
            Assert.Contains(talk, l => Is(occasion, l));
            // Talk about an opening or an end must come after it, but on the same date. For a fair
            // that opens on Monday at 0:00 that leaves the rest of Monday.
            Assert.All(talk.Where(l => Is(occasion, l)), l => Assert.Contains(times, t => t < l.Time && t.Date == l.Time.Date));
        }
        // An answer directly follows its question, so each line is paired with the next one and
        // only the pairs of "ask" and "asked" are kept.
        var answers = talk.Zip(talk.Skip(1)).Where(pair => Is("ask", pair.First) && Is("asked", pair.Second)).ToList();
        Assert.NotEmpty(answers);
        Assert.All(answers, pair => Assert.NotEqual(pair.First.Speaker, pair.Second.Speaker));
    }

    /// Read page by page, as the game does.
    [Fact]
    public async Task Events_are_open_on_every_day_of_a_year()
    {
        using var client = await Caller.SignIn(everything.Server.Address);
        var year = new List<ScheduleEvent>();
        // The loop ends with the page that the server marks as the last.
        for (var page = 0; page >= 0; page++)
        {
            var (_, answer) = await client.Send(HttpMethod.Get, $"/api/scheduler/search?start=2027-01-01&end=2028-01-01&page={page}", []);
            var events = Json.Read<SchedulerSearchResponse>(answer.ToJsonString())!.events!;
            year.AddRange(events.content!);
            if (events.last)
                break;
        }
        // An event that appeared on two pages would be counted twice here.
        Assert.Equal(year.Count, year.DistinctBy(e => e.id).Count());
        var (_, castles) = await client.Send(HttpMethod.Get, "/api/scheduler/search?start=2027-01-01&end=2027-02-01&kinds=Castle", []);
        Assert.All(Json.Read<SchedulerSearchResponse>(castles.ToJsonString())!.events!.content!, e =>
            Assert.Equal(ScheduleKind.Castle, e.kind)
        );
        // Each event must carry data of its own kind. An end of 0 is allowed and means that the
        // event has no end; a negative one is not.
        Assert.All(year, e => Assert.False(e.data is null or EmptyScheduleEventData || e.endTimeTicks < 0));
        // The game applies each blessing that it knows of.
        Assert.DoesNotContain(year, e => e.kind == ScheduleKind.Blessing && e.startTimeTicks > services.Clock.Now.Ticks);
        for (var noon = monday.AddHours(12); noon.Year == 2027; noon = noon.AddDays(1))
        {
            // An event counts from its start up to, but not including, its end. One that ends at
            // noon is over at noon, and one with the end 0 stays open.
            var open = year.Where(e => e.startTimeTicks <= noon.Ticks && (e.endTimeTicks == 0 || e.endTimeTicks > noon.Ticks))
                .ToLookup(e => e.kind);
            Assert.All(
                [ScheduleKind.Castle, ScheduleKind.Mission, ScheduleKind.DailyLogin, ScheduleKind.ShopRefresh, ScheduleKind.Leaderboard],
                kind => Assert.True(open[kind].Any(), $"No {kind} on {noon}")
            );
            // At least a mine and a fair, or Moonrise.
            Assert.True(open[ScheduleKind.PlayerEvent].Count() >= 2, $"Only one event on {noon}");
        }
    }

    [Fact]
    public async Task Two_players_of_a_server_see_each_other_on_the_leaderboard()
    {
        // Called only to move the clock into an open fair, so that the points given below count;
        // the standings are not needed.
        Fair(TimeSpan.FromDays(3), (b, e) => b.PlayersKey(e));
        using var one = await Caller.SignIn(everything.Server.Address);
        using var other = await Caller.SignIn(everything.Server.Address);
        var fair = services.World.Catalogue.names.Find<EventData>("lantern-fair")!;
        foreach (var (client, points) in new[] { (one, 50_000), (other, 40_000) })
            await client.Post(
                "/developer/give",
                new()
                {
                    ["account"] = int.Parse(client.Account),
                    ["item"] = "lantern-spark",
                    ["amount"] = points,
                }
            );
        // Sends a typed request as the second player and reads the answer into its own type, so
        // the names of the fields are tested on the way out and back.
        async Task<T> Ask<T>(string path, BaseRequest request) =>
            Json.Read<T>((await other.Post(path, JsonNode.Parse(Json.Write(request))!.AsObject())).Answer.ToJsonString())!;

        var key = services.Boards.PlayersKey(fair)!;
        // The second player has 40,000 points. Both ranges must begin with the entry nearest to
        // that score: upwards the first player with 50,000, downwards the second player, who is
        // included in the six.
        var above = await Ask<LeaderboardRangeResponse>(
            "/api/leaderboards/rooms/scores/range",
            new LeaderboardRangeRequest(key, 40_001, int.MaxValue, 5, true)
        );
        Assert.Equal(one.User, above.entries[0].player);
        var below = await Ask<LeaderboardRangeResponse>(
            "/api/leaderboards/rooms/scores/range",
            new LeaderboardRangeRequest(key, 0, 40_000, 6, false)
        );
        Assert.Equal((6, other.User), (below.entries.Count, below.entries[0].player));
        var ranks = await Ask<LeaderboardRanksResponse>(
            "/api/leaderboards/rooms/ranks",
            new LeaderboardRanksRequest(key) { scores = [40_000, 50_000] }
        );
        // The ranks come in the order of the scores asked for, 40,000 first. The player with
        // 50,000 is exactly one place ahead, so nobody stands between them.
        Assert.Equal(ranks.ranks[1] + 1, ranks.ranks[0]);
        foreach (var reader in services.Company.Readers.Take(5))
        {
            var profile = await other.Profile($"{reader.Id}");
            // A reader's growth depends on the time, so it is taken at the server's present, for
            // which the profile was made too. The casts bring it to the whole numbers that a
            // profile shows.
            var growth = reader.Growth(services.Clock.Now);
            Assert.Equal(
                (reader.Name, (int)growth.level, (int)growth.heroes),
                ((string?)profile["friendlyName"], (int)profile["level"]!, profile["units"]!.AsArray().Count)
            );
            // The strongest hero comes first, and nobody wears the picture of a hero whom he has not met.
            var heroes = profile["units"]!.AsArray();
            Assert.Equal(heroes.Max(h => (int)h!["lvl"]!), (int)heroes[0]!["lvl"]!);
            var picture = services.World.Catalogue.registryProfilePicture.Find((int)profile["pictureId"]!)!;
            // A picture marked as hidden is allowed only if one of the heroes in the profile has
            // the portrait of that name. The id of a hero is its position in the list of playable
            // units.
            Assert.True(
                !picture.hide
                    || heroes.Any(h =>
                        picture.picture?.Key == $"portrait/{services.World.Catalogue.GetPlayableUnitDataList()[(int)h!["id"]!].name}"
                    )
            );
            var story = services.World.Catalogue.GetRegionList(BattleModeEnum.NORMAL)!.regionList.SelectMany(r => r.battleDataIds);
            // The profile names the last finished battle by its id. Battles count from 1 and the
            // list from 0, so 5 battles lead to index 4; a reader with none would make ElementAt
            // throw.
            Assert.Equal(story.ElementAt((int)growth.battles - 1), (int)profile["progress"]![0]!);
        }
    }

    [Fact]
    public async Task A_player_who_returns_after_a_month_finds_letters_and_rewards()
    {
        // The other players here have entered another fair.
        Fair(TimeSpan.FromDays(56 + 3), (b, e) => b.PlayersKey(e));
        using var player = await Caller.SignIn(everything.Server.Address);
        await player.Post("/accounts/completeFtue", []);
        await player.Post(
            "/developer/give",
            new()
            {
                ["account"] = int.Parse(player.Account),
                ["item"] = "lantern-spark",
                ["amount"] = 50_000,
            }
        );
        await player.Load();
        // The player scored on day 59, the third day of a fair. Thirty days later it is day 89;
        // the next fair began on day 84, so the old one is over and its reward is due.
        await player.Post("/developer/clock", new() { ["minutes"] = 30 * 24 * 60 });
        await player.Renew();
        // The second loading must not bring a letter again, which the exact list of titles below
        // would show.
        await player.Load();
        await player.Load();

        var inbox = Json.Read<NotificationsLoadResponse>(
            (await player.Post("/api/notification/inbox/read/full", [])).Answer.ToJsonString()
        )!;
        // The order matters as well, since the steps below take the reward from position 3 and the
        // gift from position 2.
        Assert.Equal(
            ["LETTER_WELCOME_TITLE", "LETTER_SEASON_TITLE", "LETTER_FOUND_TITLE", "LEADERBOARD_REWARD_TITLE"],
            inbox.notifications.Select(l => l.title)
        );
        var prize = JsonNode.Parse(inbox.notifications[3].payload)!;
        var fair = services.World.Catalogue.names.Find<EventData>("lantern-fair")!;
        Assert.Equal((1, fair.internalId), ((int)prize["top"]!, (int)prize["eventId"]!));
        // Read before the gift is collected, because only the difference of 500 belongs to this
        // letter.
        var gold = await player.Gold();
        await player.Post("/accounts/inbox/collectGift", new() { ["notificationId"] = new JsonArray(inbox.notifications[2].id) });
        Assert.Equal(gold + 500, await player.Gold());
    }
}
