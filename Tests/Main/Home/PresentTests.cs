/*
 * Checks daily presents from the request to the server up to the gold in the header, together with
 * the popups for calendars and new levels. Most tests enter the game, wait for the popup, collect
 * with OnCollect and then compare the gold in the game with GoldOnServer or a known sum. Days pass
 * either with Later, while the game runs, or through the offset of the server's clock between two
 * visits. A present has usually been received before its popup is collected, so the tests also
 * cover what happens in between.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Home;

/// A daily present of 100 gold on two days, and nothing on the third. After a victory there are presents of 7 gold, too.
public sealed class PresentTests : OnlineGame
{
    /// <summary>
    /// Only two of the calendars have a schedule. The one of the guest has none, and its test opens
    /// it by hand. The third day of the week is empty on purpose, for the test of days without a
    /// present.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "calendar week": { "id": 1, "dailyLoginName": "WEEK", "popupPrefabAsset": "popups/daily-login", "days": [{ "loots": ["100 gold"] }, { "loots": ["100 gold"] }, {}] },
                "calendar guest": { "id": 3, "popupPrefabAsset": "popups/hero-calendar", "unit": "dorabel", "unlockConditions": [{ "battle": "second" }], "days": [{ "loots": ["3 gold"] }, { "loots": ["4 gold"] }] },
                "calendar hero": { "id": 2, "popupPrefabAsset": "popups/daily-login", "unlockConditions": [{ "battle": "first" }], "days": [{ "loots": ["7 gold"] }, { "loots": ["7 gold"] }] },
            }
            """,
            "\"calendar week\": \"always\", \"calendar hero\": \"always\""
        );

    /// The game has received the present, and the player has not collected it yet.
    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "")]
    [InlineData(false, "DropAnswer")]
    [InlineData(false, "Drop")]
    public void A_present_is_counted_once(bool isReadAnew, string trouble)
    {
        // The fault is set before the game is entered, because the request for presents goes out
        // on entering.
        if (trouble.Length > 0)
            Fault(trouble, "/updateAccount", 2);
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        if (isReadAnew)
        {
            // Reads the account anew while the popup is open. The present is then part of the
            // loaded gold, and collecting must not add it again.
            User.instance.CatchUp();
            Until(() => NetworkHelper.instance.IsIdle);
        }
        Popup<DailyLoginPopup>()!.OnCollect();
        // Leaves time for the counter in the header to reach its final value.
        Frames(100);
        Assert.Equal(GoldOnServer, Gold);
        // The shown amount is kept apart from the real one, so both must agree, as must the text
        // in the header.
        Assert.Equal(Gold, UserInfo.Get().CurrencyManager.GetVisualCurrency(CurrencyEnum.GOLD));
        var counters = Header.instance!.owner.GetAllBelow<CurrencyComponent>();
        Assert.Equal(TextProvider.BigNumbers(Gold), counters.Find(c => c.currency == CurrencyEnum.GOLD)!.count.text.text);
    }

    [Fact]
    public void A_present_that_could_not_be_fetched_comes_with_the_next_visit()
    {
        Fault("Error", "/updateAccount");
        EnterGame();
        Until(() => Logged.Contains("Error: Error Update Account"));
        // Leaving home and coming back is the next visit, which must ask the server again after
        // the failure.
        Navigation.BasicMenuOpen(ScreenType.UNIT_LIST);
        Frames(60);
        SceneFieldManager.instance.OnReturnButton();
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => Popup<DailyLoginPopup>() == null);
    }

    [Fact]
    public void A_calendar_of_a_hero_tells_about_the_hero()
    {
        EnterGame();
        Write("DAILY_LOGIN_UNIT_AGAIN_TEXT {0} {1}", "DAILY_LOGIN_DAY_TITLE {0}");
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => !Navigation.IsPopupActive);
        var calendar = GameDataManager.Current!.GetDailyLoginList()[3];
        calendar.unit!.firstNameLoca = "DORABEL";
        // Opens the calendar and leaves it open, so the caller has to collect or wait before
        // reading another one.
        string Read()
        {
            Navigation.OpenPopup(new DailyLoginPopupData(3, false), Template.Find("popups/hero-calendar"));
            Frames(60);
            return Popup<DailyLoginUnitPopup>()!.owner.Words();
        }
        // The guest starts with DORABEL, hence the text for a hero whom the player already has.
        Assert.StartsWith("DORABEL | DAILY_LOGIN_UNIT_AGAIN_TEXT DORABEL 2 | ", Read());
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => !Navigation.IsPopupActive);

        // One whom the player does not have yet, and who can be met elsewhere in two hours.
        calendar.unit = new() { internalId = 99, firstNameLoca = "WICK" };
        // The timer is an absolute point in server time, in ticks, and the popup shows what is
        // left until then.
        UserInfo.Get().DailyLoginManager.GetDailyLoginStatus(3)!.additionalTimer =
            TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks() + 2 * TimeSpan.TicksPerHour;
        Assert.StartsWith("WICK | DAILY_LOGIN_UNIT_TEXT | 02:00 | ", Read());
        // Slightly more than the two hours, so the timer has surely run out. The popup stays open
        // and must change its text by itself.
        Later(TimeSpan.FromHours(2.1));
        Frames(60);
        Assert.Contains("DAILY_LOGIN_POPUP_RELEASED_TEXT", Popup<DailyLoginUnitPopup>()!.owner.Words());
    }

    /// <summary>
    /// Counts from 0, and gives -1 if no day is marked.
    /// </summary>
    static int MarkedDay(DailyLoginPopup popup) =>
        popup.owner.GetAllBelow<DailyLoginReward>().FindIndex(d => d.owner.Get<Piece>()!.Name == "day-today");

    [Fact]
    public void At_midnight_the_next_present_appears_after_other_popups()
    {
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        var first = Popup<DailyLoginPopup>()!;
        Later(TimeSpan.FromDays(1));
        Frames(600);
        // Midnight has passed, but the open popup must be neither replaced nor moved on to the
        // next day.
        Assert.Same(first, Popup<DailyLoginPopup>());
        Assert.Equal(0, MarkedDay(first));
        // It cannot be closed without the present.
        SceneFieldManager.instance.OnReturnButton();
        Frames(30);
        Assert.Same(first, Popup<DailyLoginPopup>());
        first.OnCollect();
        // The comparison with the first popup is needed, as that one may still be there for some
        // frames while it closes.
        Until(() => Popup<DailyLoginPopup>() is { } next && next != first);
        Popup<DailyLoginPopup>()!.OnCollect();
        Frames(100);
        Assert.Equal(GoldOnServer, Gold);
    }

    [Fact]
    public void A_day_without_a_present_counts_in_the_game_as_on_the_server()
    {
        EnterGame();
        // Collects the two days that have a present and ends with the clock on the third, empty
        // day.
        for (var day = 1; day < 3; day++)
        {
            Until(() => Popup<DailyLoginPopup>() != null);
            Popup<DailyLoginPopup>()!.OnCollect();
            Until(() => Popup<DailyLoginPopup>() == null);
            Later(TimeSpan.FromDays(1));
        }
        // The third day is counted without any popup being collected.
        Until(() => UserInfo.Get().DailyLoginManager.TotalCollected == 3);
    }

    [Fact]
    public void Presents_that_are_unlocked_during_the_day_begin_at_once()
    {
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => Popup<DailyLoginPopup>() == null);
        Beat(3);
        // Taken after the battle, so that the sums below hold nothing but presents.
        var gold = Gold;
        Navigation.BasicMenuOpen(ScreenType.UNIT_LIST);
        Frames(60);
        SceneFieldManager.instance.OnReturnButton();
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        // The calendar of the hero needed a won battle, and its first day brings 7 gold.
        Until(() => Gold == gold + 7);

        // The next day has a present of each calendar, the more important one first.
        GameDataManager.Current!.GetDailyLoginList()[2].popupPriority = 500;
        // The priority has to be raised before the day changes, as the popups are put in order
        // when they arrive.
        Later(TimeSpan.FromDays(1));
        Until(() => Popup<DailyLoginPopup>() != null);
        var first = Popup<DailyLoginPopup>()!;
        Assert.Equal(2, ((DailyLoginPopupData)first.Data!).dailyLoginRegistryId);
        first.OnCollect();
        Until(() => Popup<DailyLoginPopup>() is { } next && next != first);
        Popup<DailyLoginPopup>()!.OnCollect();
        // 7 from today, then 7 from the hero's calendar and 100 from that of the week make 114.
        Until(() => Gold == gold + 114);
    }

    [Fact]
    public void Who_has_signed_in_anew_gets_presents_like_before()
    {
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => Popup<DailyLoginPopup>() == null);
        User.instance.ClearLoadedAccountAndRedirectToSplashScreen();
        Frames(60);
        // The day passes while nobody is signed in, so the next present must come from the new
        // visit and not from a running game.
        server.Services.Clock.Offset += TimeSpan.FromDays(1);
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => Popup<DailyLoginPopup>() == null);
        Until(() => Gold == GoldOnServer);
    }

    [Fact]
    public void The_next_player_gets_no_present_of_the_last_one()
    {
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        UserHelper.FinishFtue(true);
        // The popup of the first player is still open, with its present not collected, when the
        // account is given up.
        User.instance.ResetGuestAccount();
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        // The new account has its starting gold and nothing else. Its own present then leads to
        // 1100, while one carried over from the last player would make it more.
        Assert.Equal(1000, Gold);
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => Gold == 1100);
    }

    /// The calendar goes on where it stopped.
    [Fact]
    public void After_a_pause_of_some_days_the_next_present_follows()
    {
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => Popup<DailyLoginPopup>() == null);
        // More days pass than the calendar of the week has.
        server.Services.Clock.Offset += TimeSpan.FromDays(4);
        Start();
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        Frames(60);
        // The second day is marked, so the days without a visit were not skipped over.
        Assert.Equal(1, MarkedDay(Popup<DailyLoginPopup>()!));
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => Popup<DailyLoginPopup>() == null);
    }

    [Fact]
    public void A_hero_that_is_already_in_the_account_is_not_added_again()
    {
        isOneSided = true;
        EnterGame();
        var heroes = UserInfo.Get().UnitManager;
        var id = Assert.Single(heroes.GetUnitList()).unitData!.internalId;
        // The loot brings a hero with the id of the one just found. The list must still have a
        // single entry afterwards.
        UserInfo.Get().TakeLoots(new() { changes = [new UnitChangeTracer { playerUnits = [new(id, 1, 1, 0, [])] }] });
        Assert.Single(heroes.GetUnitList());
    }

    [Fact]
    public void A_new_level_and_its_presents_are_told()
    {
        EnterGame();
        Write("DAILY_LOGIN_DAY_TITLE {0}", "LEVEL_UP_SUMMARY {0} {1}");
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        Frames(100);
        // The second one comes before the first has been shown.
        LevelUpPopupManager.instance.Show(1, 2);
        LevelUpPopupManager.instance.Show(2, 3);
        Until(() => Popup<PopupLevelUp>() != null);
        Frames(100);
        // The two steps from 1 to 2 and from 2 to 3 are joined into one popup from 1 to 3.
        Assert.Equal("LEVEL_UP_SUMMARY 1 3 | 500 | Continue", Popup<PopupLevelUp>()!.owner.Words());
        Popup<PopupLevelUp>()!.Close();
        Until(() => !Navigation.IsPopupActive);
        // The next one begins where the last one has ended.
        LevelUpPopupManager.instance.Show(3, 4);
        Until(() => Popup<PopupLevelUp>() != null);
        Assert.StartsWith("LEVEL_UP_SUMMARY 3 4 | ", Popup<PopupLevelUp>()!.owner.Words());
    }

    [Fact]
    public void The_server_is_asked_for_presents_once_a_day()
    {
        isOneSided = true;
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => Popup<DailyLoginPopup>() == null);
        // Waits for the check to end, so a request it has caused is counted by the assertions that
        // follow.
        void Look()
        {
            UserInfo.Get().DailyLoginManager.CheckUpdateAccount();
            Until(() => !UserInfo.Get().DailyLoginManager.Checking);
        }
        Look();
        Look();
        // The single request is the one from entering the game, and the two looks on the same day
        // add none.
        Assert.Single(Requests(1, "/accounts/updateAccount"));
        Later(TimeSpan.FromDays(1));
        Look();
        Look();
        // The new day allows one more, made by the first look or earlier, so the total is two.
        Assert.Equal(2, Requests(2, "/accounts/updateAccount").Length);
    }

    [Fact]
    public void A_calendar_hangs_among_the_events_and_can_be_looked_at()
    {
        EnterGame();
        Until(() => Popup<DailyLoginPopup>() != null);
        Popup<DailyLoginPopup>()!.OnCollect();
        Until(() => !Navigation.IsPopupActive);
        Navigation.BasicMenuOpen(ScreenType.EVENTS_MENU);
        Arrive<MenuEvents>();
        // The calendar hangs under both tabs, and each round must close the popup again before the
        // next tab can be pressed.
        foreach (var tab in (string[])["MENU_EVENT_ACTIVE_TAB", "MENU_EVENT_TAB_DAILY_LOGIN"])
        {
            robot.Wait(0.3f).Press(tab).Wait(0.2f).Press("WEEK");
            Until(() => Popup<DailyLoginPopup>() != null);
            // There is nothing to collect here.
            robot.Wait(1).Press(TextProvider.GetText("BUTTON_COLLECT"));
            // The press on the collect button must not close the popup. Unlike a popup with a
            // present to collect, this one can be left with the return button.
            Assert.True(Navigation.IsPopupActive);
            SceneFieldManager.instance.OnReturnButton();
            Until(() => !Navigation.IsPopupActive);
        }
        robot.Wait(0.3f).Press("MENU_EVENT_INACTIVE_TAB").Wait(0.2f);
        // The calendar is always running, so it has no place among the inactive ones.
        Assert.False(robot.Sees("WEEK"));

        // A featured present at the end has a large place of its own.
        GameDataManager.Current!.GetDailyLoginList()[1].days[^1].loots =
        [
            new()
            {
                featured = true,
                dropCalculationType = LootDropEnum.SIMPLE,
                simpleLootDataV2 = new(Item("gold"), 9),
            },
        ];
        // The records are changed before the popup opens, as it builds its days from them.
        Navigation.OpenPopup(new DailyLoginPopupData(1, false));
        robot.Wait(1);
        // Only the large place is read, so a present shown among the ordinary days would not do.
        Assert.Equal("DAILY_LOGIN_DAY_TITLE | 9 | GOLD", World.Find("Great")!.Words());
    }
}
