/*
 * Follows leaderboards from the server's table of scores to the rows on the screen. More adds a
 * fair with one board for players and one for guilds; a test enters the game, notes the boards'
 * keys in enteredEvents, writes rival scores straight into the table and opens a LeaderboardPanel,
 * which finds its board through that entry. The panel loads through the server, so tests wait with
 * Until and compare Rows, a short text of what is visible. Failing requests are staged with Fault.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Events;

/// The leaderboard of a small fair with a few other players.
public sealed class BoardTests : OnlineGame
{
    /// <summary>
    /// The first text holds the records and the second the calendar. The fair runs every day, so no
    /// test here has to set the clock.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "event item points": { "isScore": true }, "event item lamp": {}, "refresh energy": { "item": "lamp", "limit": 5 },
                "regional event fair": { "id": 2, "schedulerId": 20, "eventKey": "FAIR", "scoreItem": "points", "energy": { "config": "energy" }, "shared": { "leaderboard": "players", "guildLeaderboard": "guilds" } },
                "leaderboard guilds": { "id": 4, "eventInternalId": "regional event fair", "leaderboardType": "GUILD" },
                "leaderboard players": { "id": 3, "eventInternalId": "regional event fair", "leaderboardType": "PERSONAL" },
            }
            """,
            "\"regional event fair\": { \"when\": \"every day\", \"stays\": \"1 day\" }"
        );

    static RulesEventData Fair => GameDataManager.Current!.names.Find<RulesEventData>("fair")!;

    /// <summary>
    /// Visible rows as "rank:score" in order, such as "1:100 2:90". Hidden rows are left out, so an
    /// empty text means that no row is shown.
    /// </summary>
    static string Rows =>
        string.Join(
            ' ',
            World.All<LeaderboardItem>().Where(r => r.owner.ActiveInHierarchy).Select(r => $"{r.rankText.text}:{r.scoreText.text}")
        );

    /// Enters the fair with these points, and opens its leaderboard.
    LeaderboardPanel Open(int own, params int[] others)
    {
        EnterGame();
        var (boards, key) = (server.Services.Boards, server.Services.Boards.PlayersKey(Fair)!);
        // The player's own score comes from owning the item "points"; the rivals exist only as
        // rows in the table.
        Give(own, "points");
        // The entry must be there before the panel is set up, because it carries the key of the
        // board to show.
        UserInfo.Get().EventHistoryManager.enteredEvents[Fair.internalId] = new() { leaderboardKey = key };
        // Each rival gets an id of its own, 900000000 and upwards. The 0 after it stands where the
        // test of the guilds' board writes a guild's id.
        foreach (var (i, score) in others.Index())
            server.Services.Store.Execute("INSERT INTO scores VALUES ($1, $2, 0, $3, 0)", boards.Find(key)!.Run, 900_000_000 + i, score);
        Navigation.CurrentMenu!.owner.Add(LeaderboardPanel.Create(out var panel));
        panel.Init(Fair);
        panel.Open(1);
        Until(() => Rows.Length > 0);
        return panel;
    }

    [Fact]
    public void Equal_points_share_a_place_and_the_player_stands_before_the_others()
    {
        var panel = Open(90, 100, 90, 80);
        // Equal scores share a place and use up the next: two players at 90 are both 2nd, and 80
        // is 4th.
        Assert.Equal("1:100 2:90 2:90 4:80", Rows);
        // The other background marks the player's own row, which shows that it comes before the
        // rival with the same 90 points.
        Assert.Equal("panel-ready", World.All<LeaderboardItem>().ElementAt(1).background.Name);
        Assert.Equal(2, UserInfo.Get().EventHistoryManager.GetLeaderboardRank(panel.GetCurrentLeaderboardKey()));
        World.All<LeaderboardItem>().ElementAt(1).OnClick();
        Until(() => Popup<ProfilePopup>() != null);
        Popup<ProfilePopup>()!.Close();
        // Without this wait the popup that is just closing could satisfy the next wait, and the
        // wrong profile would be checked.
        Until(() => Popup<ProfilePopup>() == null);
        World.All<LeaderboardItem>().ElementAt(0).OnClick();
        Until(() => Popup<ProfilePopup>() != null);
        // The profile of another player must show none of the parts meant for the player's own.
        Assert.DoesNotContain(Popup<ProfilePopup>()!.mineOnly, part => part.Active);
        // There is no leaderboard for guilds here, so there is nothing to switch to.
        Assert.False(panel.owner.GetBelow<MultiStateButton>(true)!.owner.Active);
    }

    [Fact]
    public void A_button_leads_to_the_board_of_guilds_and_back()
    {
        EnterGame();
        var boards = server.Services.Boards;
        var players = boards.PlayersKey(Fair)!;
        UserInfo.Get().EventHistoryManager.enteredEvents[Fair.internalId] = new()
        {
            leaderboardKey = players,
            guildLb = boards.GuildsKey(Fair),
        };
        // Only the players' board gets a score; the guilds' board stays empty for the switch
        // below.
        server.Services.Store.Execute("INSERT INTO scores VALUES ($1, $2, 0, $3, 0)", boards.Find(players)!.Run, 900_000_000, 100);
        Navigation.CurrentMenu!.owner.Add(LeaderboardPanel.Create(out var panel));
        panel.Init(Fair);
        panel.Open(1);
        Until(() => Rows.StartsWith("1:100"));
        robot.Wait(0.2f).Press("EVENT_RANKING_TITLE_GUILD");
        // No guild has any points yet.
        Until(() => robot.Sees("CONTRIBUTION_NOBODY") && Rows == "");
        robot.Wait(0.2f).Press("EVENT_RANKING_TITLE_PERSONAL");
        // Both conditions are needed: the rows have to return, and the message of the empty board
        // has to go.
        Until(() => Rows.StartsWith("1:100") && !robot.Sees("CONTRIBUTION_NOBODY"));
    }

    [Fact]
    public void On_the_board_of_guilds_the_players_own_one_is_marked()
    {
        EnterGame();
        var (boards, guilds) = (server.Services.Boards, server.Services.Company.Guilds);
        var key = boards.GuildsKey(Fair)!;
        // The entry's guildId decides which row counts as the player's own. It is the second
        // guild, which gets 300 points below and so stands first.
        UserInfo.Get().EventHistoryManager.enteredEvents[Fair.internalId] = new()
        {
            leaderboardKey = boards.PlayersKey(Fair),
            guildLb = key,
            guildId = guilds[1].Id,
        };
        // The scores go to the guilds by index, so the first and third tie at 200 and share the
        // second place.
        foreach (var (i, score) in new[] { 200, 300, 200 }.Index())
            server.Services.Store.Execute(
                "INSERT INTO scores VALUES ($1, $2, $3, $4, 0)",
                boards.Find(key)!.Run,
                900_000_000 + i,
                guilds[i].Id,
                score
            );
        Navigation.CurrentMenu!.owner.Add(LeaderboardPanel.Create(out var panel));
        panel.Init(Fair);
        panel.Open(1);
        robot.Wait(0.2f).Press("EVENT_RANKING_TITLE_GUILD");
        Until(() => Rows == "1:300 2:200 2:200");
        var rows = World.All<LeaderboardItem>().Where(r => r.owner.ActiveInHierarchy).ToList();
        Assert.Equal(["panel-ready", "panel-paper", "panel-paper"], rows.Select(r => r.background.Name));
        // Of equals the first by name stands above.
        Assert.True(string.Compare(rows[1].nameText.text, rows[2].nameText.text, StringComparison.CurrentCulture) < 0);
    }

    [Fact]
    public void Near_the_player_are_five_above_and_five_below_with_their_true_places()
    {
        // Seven rivals stand above 50: four at 90, then 80, 70 and 65. That makes the player 8th.
        // The twelve below run from 49 down to 38, and the view ends at 45, the fifth of them.
        var panel = Open(50, [.. Enumerable.Repeat(90, 4), 80, 70, 65, .. Enumerable.Range(0, 12).Select(i => 49 - i)]);
        panel.closeTab!.button.Click();
        Until(() => Rows.Contains("8:50"));
        // Four share the first place; two of them are scrolled out of view.
        const string near = "1:90 1:90 5:80 6:70 7:65 8:50 9:49 10:48 11:47 12:46 13:45";
        Assert.Equal(near, Rows);
        // Both views are the same at the second look.
        robot.Wait(0.2f).Press("LEADERBOARD_TOP");
        // The view near the player holds only two of the four rows at 90, so this longer beginning
        // cannot match it by mistake.
        Until(() => Rows.StartsWith("1:90 1:90 1:90 1:90 5:80"));
        robot.Wait(0.2f).Press("LEADERBOARD_CLOSE");
        Until(() => Rows == near);
    }

    [Fact]
    public void A_view_that_was_left_while_it_was_loading_is_complete_when_the_player_returns()
    {
        var panel = Open(50, 90, 40);
        panel.closeTab!.button.Click();
        // The panel closes right after the click, with no frame between, so the view is still
        // loading. The half second then lets the answer arrive while nobody looks.
        panel.Close();
        robot.Wait(0.5f);
        panel.Open(1);
        Until(() => Rows == "1:90 2:50 3:40");
    }

    [Fact]
    public void A_purchase_for_the_fair_boosts_its_points_at_once()
    {
        Open(0);
        Assert.Equal(0, Fair.GetBoostDuration());
        UserInfo.Get().EventHistoryManager.Purchase(new IAPPurchasedNotification(new() { eventData = Fair }));
        // There is no wait after the purchase: the value must change within the call itself, from
        // 0 to -1.
        Assert.Equal(-1, Fair.GetBoostDuration());
    }

    [Fact]
    public void A_leaderboard_that_cannot_be_loaded_leaves_the_known_place()
    {
        var panel = Open(90, 100);
        // Set only after the panel has opened, so the first load succeeded and brought the 2nd
        // place, behind the 100 points.
        Fault("Error", "/api/leaderboards", 9);
        panel.closeTab!.button.Click();
        Until(() => robot.Texts.Contains("INTERNAL_ERROR"));
        // The failed view shows no rows instead of old ones, but the rank learnt before is kept.
        Assert.Equal("", Rows);
        Assert.Equal(2, UserInfo.Get().EventHistoryManager.GetLeaderboardRank(panel.GetCurrentLeaderboardKey()));
    }

    [Fact]
    public void Whoever_asks_for_a_place_learns_why_it_is_not_known()
    {
        EnterGame();
        Fault("Error", "/ranks");
        string? reason = null;
        UserInfo
            .Get()
            .EventHistoryManager.RefreshLeaderboardRank(Fair, LeaderboardTypeEnum.PERSONAL, "players", (_, _, error) => reason = error);
        Until(() => reason != null);
        Assert.Equal("INTERNAL_ERROR", reason);
        // Without a guild there is no place to wait for.
        UserInfo.Get().EventHistoryManager.RefreshLeaderboardRank(Fair, LeaderboardTypeEnum.GUILD, "guilds");
        // Both keys read 0, the one whose request failed and the one that had no guild to ask for.
        Assert.Equal([0, 0], new[] { "players", "guilds" }.Select(UserInfo.Get().EventHistoryManager.GetLeaderboardRank));
    }

    [Fact]
    public void A_row_that_was_filled_while_hidden_is_visible_later()
    {
        EnterGame();
        var row = LeaderboardItem.Create(null);
        var page = new SceneObject("Page") { row.owner };
        Navigation.CurrentMenu!.owner.Add(page);
        row.Init();
        // The row is filled while its page is inactive and gets no frames. It must still reach
        // full alpha once the page is back.
        page.Active = false;
        row.InitMy(1, 10, null);
        page.Active = true;
        Frames(5);
        Assert.Equal(1, row.infosHolder!.alpha);
    }

    [Fact]
    public void Among_made_up_players_the_player_stands_where_the_points_say()
    {
        EnterGame();
        Give(50, "points");
        // The scores are 93, 86, 79 and so on in steps of 7 down to -5. Seven of them, 93 to 51,
        // are above the player's 50.
        Fair.fakeLeaderboard = new()
        {
            players = [.. Enumerable.Range(1, 15).Select(i => new FakeLeaderboardData.PlayerData { score = 100 - 7 * i })],
        };
        UserInfo.Get().EventHistoryManager.enteredEvents[Fair.internalId] = new() { leaderboardKey = "made-up" };
        Navigation.CurrentMenu!.owner.Add(LeaderboardPanel.Create(out var panel));
        panel.Init(Fair);
        panel.Open(1);
        // 15 made-up players and the player make 16 rows.
        bool ShowsAll() => Rows.StartsWith("1:93 2:86") && Rows.Split(' ').Length == 16;
        Until(ShowsAll);
        panel.closeTab!.button.Click();
        // Five rows on either side of the 8th place, so the list begins at 3 and ends at 13.
        Until(() => Rows == "3:79 4:72 5:65 6:58 7:51 8:50 9:44 10:37 11:30 12:23 13:16");
        Assert.Equal(8, Fair.GetFakeRank());
        panel.DisplayTop(null);
        Until(ShowsAll);
    }

    [Fact]
    public void The_history_of_a_guild_begins_with_the_running_fair_once_its_place_can_be_read()
    {
        EnterGame();
        // The guild whose history is opened is not the player's own: no test step joins it.
        var (guild, key) = (server.Services.Company.Guilds[0].Id, server.Services.Boards.GuildsKey(Fair)!);
        server.Services.Store.Execute(
            "INSERT INTO scores VALUES ($1, $2, $3, $4, 0)",
            server.Services.Boards.Find(key)!.Run,
            900_000_000,
            guild,
            100
        );
        void Look() => Navigation.OpenMenu(new LeaderboardHistoryNavigationData(server.Services.Guilds.Find(guild, "en")!));
        Fault("Error", "/ranks", 9);
        Look();
        Assert.Equal("INTERNAL_ERROR", Question().description.text);
        Question().OnOk();
        // After the error the page stays open and shows an empty history, not a half-filled one.
        Until(() => robot.Sees("LEADERBOARD_HISTORY_EMPTY"));
        server.Services.Faults.Clear();
        Navigation.NavigationGoBack();
        // The old page must be gone before the second look, which has to load the ranks again now
        // that the fault is cleared.
        Until(() => Navigation.CurrentMenu is Homepage);
        Look();
        Until(() => robot.Sees("REGIONAL_FAIR_NAME") && robot.Sees("RUNNING_TEXT") && robot.Sees("100"));
        robot.Wait(0.2f).Press("REGIONAL_FAIR_NAME");
        // Rows now reads the popup, which lists the one contribution to the guild's 100 points.
        Until(() => Popup<LeaderboardContributionPopup>() != null && Rows == "1:100");
        Popup<LeaderboardContributionPopup>()!.Close();
        // It is not the place of the player's own guild.
        Assert.Equal(-1, UserInfo.Get().EventHistoryManager.GetLeaderboardRank(key));
    }
}
