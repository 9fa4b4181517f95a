/*
 * Tests the hall of the player's own guild, its chat, its member rows and the history of its
 * leaderboards. The tests of the hall, the chat, the names and the rows begin with Found, which
 * starts the game and founds "The Owls" through a real request to the server. Old results are
 * written straight into the server's store by Score, which needs the id of that guild and so has
 * to run after Found.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Company;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Screens;

/// The hall of an own guild, and the boards on which it has been.
public sealed class GuildTests : ScreenGame
{
    /// <summary>
    /// The fair ties its guild leaderboard to a timetable of one day a week, on Mondays. Score
    /// depends on this to find boards that have already ended.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "guild icons emblems": { "backgrounds": ["emblems/a", "emblems/b"], "fronts": ["emblems/c", "emblems/d"], "colors": ["#C04030"] },
                "event item points": { "isScore": true }, "event item lamp": {}, "refresh energy": { "item": "lamp", "limit": 5 },
                "regional event fair": { "id": 2, "schedulerId": 20, "eventKey": "FAIR", "scoreItem": "points", "energy": { "config": "energy" }, "shared": { "guildLeaderboard": "guilds" } },
                "leaderboard guilds": { "id": 3, "eventInternalId": "regional event fair", "leaderboardType": "GUILD" },
            }
            """,
            "\"regional event fair\": \"every Monday for 1 day\"",
            Game: "\"guildIcons\": \"emblems\""
        );

    /// <summary>
    /// Asks UserInfo anew at each use, so it does not hold on to a manager from before the guild
    /// was founded.
    /// </summary>
    static GuildManager Mine => UserInfo.Get().GuildManager;

    void Found()
    {
        Begin();
        // The money is in the server's account before the request goes out, so the server finds it
        // there when it handles the founding.
        AtServer(() => Give(1000, "hard"));
        var emblem = new GuildInfo.Icon();
        Calls.CreateGuild.Send(new() { name = "The Owls", icon = emblem.Serialize() }, _ => Mine.Refresh());
        // The answer only starts a refresh; the guild is there when the client has heard of it.
        Until(() => Mine.HasGuild);
    }

    [Fact]
    public void The_hall_of_an_own_guild_reads_as_in_its_book()
    {
        Found();
        Read(() => At(ScreenType.GUILD_HALL_MENU), without: ["[OK]"]);
        AtServer(Score);
        Read(() => new LeaderboardHistoryNavigationData(Mine.Guild!));
        Compare("guild");
    }

    [Fact]
    public void A_line_in_the_chat_is_shown_once_and_can_be_reported()
    {
        const string line = "Is anybody there?";
        Found();
        Open(At(ScreenType.GUILD_HALL_MENU));
        robot.Press("GUILD_CHAT").Wait(0.5f);
        // Single also checks the screen: it throws unless exactly one field is active.
        var field = Shown.GetAllBelow<InputField>().Single(f => f.IsActiveAndEnabled);
        field.text = line;
        // Holds up the answer to this one request, so that there is time to look at the line
        // before the server has confirmed it.
        Fault("Slow", "/chat/say");
        robot.Press(Shown.GetAllBelow<Piece>().Single(p => p.Name == "sign-send").owner);
        // It is pale until it has arrived.
        Frames(2);
        Assert.True(field.text.Length == 0 && robot.Sees(line));
        // Full opacity marks the line as delivered.
        Until(() => Shown.GetAllBelow<Piece>().Exists(p => p.Name == "chat-bubble-mine" && p.color.A == 1));
        Frames(30);
        // The line shown in advance and the one from the server must have become one. The 30
        // frames before give a second copy time to show up.
        Assert.Single(robot.Texts, line);
        Assert.True(robot.Sees(UserInfo.Get().Name));
        robot.Press(line).Wait(0.3f).Press("GUILD_CHAT_REPORT").Wait(0.5f);
        Assert.True(robot.Sees("GUILD_CHAT_FLAG_CONFIRM_TITLE"));
    }

    [Fact]
    public void A_notice_and_a_new_name_are_seen_in_the_hall_at_once()
    {
        Found();
        Open(At(ScreenType.GUILD_HALL_MENU));
        Mine.Announce("Fair tonight!");
        Mine.Rename("The Bats");
        // Only five frames and no waiting for the network: the hall has to follow the client's own
        // state.
        Frames(5);
        Assert.True(robot.Sees("Fair tonight!") && robot.Sees("The Bats") && !robot.Sees("The Owls"));
    }

    /// <summary>
    /// Role and time change together. The officer, seen 5 minutes ago, has the star and the green
    /// mark; the member, seen 180 minutes ago, has neither, and the time is told in other words.
    /// </summary>
    [Theory]
    [InlineData(GuildInfo.Role.OFFICER, 5, "[Wick, <items/DayStar>, GUILD_ROLE_OFFICER_TEXT, <stats/Power>, 0, <green>, ONLINE_TIME_TEXT]")]
    [InlineData(
        GuildInfo.Role.MEMBER,
        180,
        "[Wick, GUILD_ROLE_MEMBER_TEXT, <stats/Power>, 0, ONLINE_TIME_RIGHT_TEXT SCHEDULER_HOURS_LEFT_TEXT 2]"
    )]
    public void A_member_is_shown_with_role_and_last_visit(GuildInfo.Role role, int minutes, string words)
    {
        Found();
        var row = GuildMemberPanel.Create(900);
        // The row is put below the open menu before Init, so that it belongs to the scene while
        // the frames run and its words are read.
        Navigation.CurrentMenu!.owner.Add(row.owner);
        row.Init(role, new() { friendlyName = "Wick", lastOnline = server.Services.Clock.Now.AddMinutes(-minutes) }, Mine.Guild!);
        Frames(30);
        Assert.Equal(words, row.owner.Read());
    }

    /// The last two Mondays have results, and only the newer ones still tell who has contributed.
    void Score()
    {
        // Looks two weeks back and leaves out a board that is still running. Index counts from 0,
        // so the first board found gets 1000 points and the second 2000. Each row is stored under
        // the run of its board, which is found by the board's key.
        var (services, now) = (server.Services, server.Services.Clock.Now);
        foreach (
            var (i, board) in services
                .World.Timetable.Between(now.AddDays(-14), now, new HashSet<ScheduleKind> { ScheduleKind.Leaderboard })
                .Where(e => e.End <= now && e.Record is LeaderboardData)
                .Index()
        )
            services.Store.Execute(
                "INSERT INTO scores VALUES ($1, $2, $3, $4, 0)",
                services.Boards.Find(Boards.KeyOf(board))!.Run,
                900_000_000,
                Mine.Guild!.id,
                1000 * (i + 1)
            );
    }
}
