/*
 * Runs a mission pass from end to end through the game's own menus, popups and network calls:
 * earning points, collecting rewards, buying the ticket that opens the premium half, and what
 * happens as the season ends. The configuration in More is shared by the tests, and their expected
 * numbers follow from its goals and loots. Each test calls EnterGame first, then typically gives
 * points with Earn, opens the pass with Open and waits with Until for the interface to catch up.
 * States reads the panel as text, while Collect goes round the panel and asks the server directly.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Menus.Find;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Events;

/// A season with three steps and a ticket for 100 gold.
public sealed class SeasonTests : OnlineGame
{
    /// <summary>
    /// Missions come in pairs with the same point goal: in list 5, ids 1, 3 and 5 need only points
    /// (10, 20, 30), while 2, 4 and 6 also need the ticket. Loots are 1, 2, 3 against 10, 20, 30
    /// hard, so a sum shows which rewards were paid. List 6 has one such pair and belongs to the
    /// event with id 2. Changing a goal or loot here changes the strings and totals the tests
    /// expect.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "event item point": { "nameLoca": "POINTS" }, "feature ticket": {}, "event item lamp": {}, "refresh energy": { "item": "lamp", "limit": 5 },
                "regional event fair": { "id": 2, "schedulerId": 20, "eventKey": "FAIR", "scoreItem": "point", "energy": { "config": "energy" }, "shared": { "missions": "fair" } },
                "offer ticket-offer": {
                    "id": 10, "prefabs": [{}], "maxPull": 1, "promoType": "SCHEDULED", "promo": { "kind": "scheduled", "schedulerId": 51 },
                    "cost": { "kind": "items", "costs": ["100 gold"] }, "loots": ["1 ticket"],
                },
                "shop section stall": { "id": 1, "offers": ["ticket-offer"] }, "shop tab all": { "sections": ["stall"] }, "shop market": { "tabs": ["all"] },
                "missions season": { "id": 5, "type": "SEASON_PASS", "shopUnlockShortcut": "ticket-offer", "missions": [
                    { "id": 1, "enabled": true, "loots": ["1 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 10, "parameters": ["event item point"] }] },
                    { "id": 2, "enabled": true, "loots": ["10 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 10, "parameters": ["event item point"] }, { "type": "HAS_ITEM", "goal": 1, "parameters": ["feature ticket"] }] },
                    { "id": 3, "enabled": true, "loots": ["2 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 20, "parameters": ["event item point"] }] },
                    { "id": 4, "enabled": true, "loots": ["20 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 20, "parameters": ["event item point"] }, { "type": "HAS_ITEM", "goal": 1, "parameters": ["feature ticket"] }] },
                    { "id": 5, "enabled": true, "loots": ["3 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 30, "parameters": ["event item point"] }] },
                    { "id": 6, "enabled": true, "loots": ["30 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 30, "parameters": ["event item point"] }, { "type": "HAS_ITEM", "goal": 1, "parameters": ["feature ticket"] }] },
                ] },
                "missions fair": { "id": 6, "type": "SIDE_QUEST", "shopUnlockShortcut": "ticket-offer", "missions": [
                    { "id": 1, "enabled": true, "loots": ["1 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 10, "parameters": ["event item point"] }] },
                    { "id": 2, "enabled": true, "loots": ["10 hard"], "objectives": [{ "type": "TOTAL_ITEM", "goal": 10, "parameters": ["event item point"] }, { "type": "HAS_ITEM", "goal": 1, "parameters": ["feature ticket"] }] },
                ] },
            }
            """,
            "\"missions season\": \"every 4 weeks\", \"missions fair\": \"always\", \"offer ticket-offer\": \"every 4 weeks\"",
            "\"shopMenuList\": [\"market\"]"
        );

    /// <summary>
    /// The index is the list's configured id, so 5 is "missions season"; the event's list is 6.
    /// </summary>
    static MissionListData Season => GameDataManager.Current!.GetMissionListDataList()[5];

    /// <summary>
    /// The missions pay out in hard currency, so a difference between two readings measures what
    /// was collected.
    /// </summary>
    static long Gems => UserInfo.Get().CurrencyManager.GetCurrency(CurrencyEnum.HARD);

    static bool HasTicket => PlayerFacts.Current.GetQuantity(GameDataManager.Current!.names.Find<FeatureUnlockItemData>("ticket")!) > 0;

    void Earn(int points) => Give(points, "point");

    /// <summary>
    /// The returned panel belongs to the menu now on screen. Once that menu is replaced, the panel
    /// has to be fetched again.
    /// </summary>
    PassMissionPanel Open()
    {
        Navigation.OpenMenu(new PassNavigation(ScreenType.SEASON_PASS, Season));
        Arrive<MenuSeasonPass>();
        return ((MenuSeasonPass)Navigation.CurrentMenu!).missionPanel;
    }

    /// <summary>
    /// Gives one word per step in strip order, with half choosing the free or the premium side, for
    /// example "COLLECT GO GO" when only the first step can be collected.
    /// </summary>
    static string States(PassMissionPanel panel, Func<SeasonStep, UIMissionBase> half) =>
        string.Join(' ', panel.strip.steps.Select(s => half((SeasonStep)s.Step).MissionState));

    /// <summary>
    /// Sends the claim for list 5 without consulting the panel, so a test can ask for rewards the
    /// interface would not offer. It blocks until the answer arrives and returns its error.
    /// </summary>
    string? Collect(params List<int> missions)
    {
        NetworkResult? answer = null;
        Calls.CollectMissions.Send(new() { missionListId = 5, missionIds = missions }, r => answer = r);
        Until(() => answer != null);
        return answer!.error;
    }

    [Fact]
    public void A_reward_whose_answer_got_lost_is_not_offered_again()
    {
        EnterGame();
        Earn(15);
        var panel = Open();
        Until(() => States(panel, s => s.free) == "COLLECT GO GO");
        Fault("DropAnswer", "/accounts/completeMission", 2);
        // The tap is part of the condition, so it is repeated at each check until the error popup
        // appears.
        Until(() =>
        {
            ((SeasonStep)panel.strip.steps[0].Step).free.Collect();
            return Popup<GenericErrorPopup>() != null;
        });
        Question().OnCancel();
        Question().OnOk();
        // The old panel must be gone and the fade finished before the new menu's panel is read;
        // otherwise the states could come from the stale one.
        Until(() => !panel.IsAlive() && SceneFieldManager.instance.fading!.IsInStandBy());
        panel = ((MenuSeasonPass)Navigation.CurrentMenu!).missionPanel;
        // CLAIMED instead of COLLECT shows that the claim counted on the server although its
        // answer never arrived.
        Until(() => States(panel, s => s.free) == "CLAIMED GO GO");
    }

    [Fact]
    public void An_offer_leads_to_the_pass_of_an_event()
    {
        EnterGame();
        // The second number picks the mission list: 6 opens the event's pass, -1 below names none.
        ContentLinks.OpenMissions(new(-1, 6));
        Until(() => Popup<SeasonPassPurchasePopup>() != null && Navigation.CurrentMenu is EventPassMenu);
        // It has no tab among the errands.
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        Assert.Empty(Arrive<MenuMissions>().owner.GetAllBelow<MissionTab>());
        // Without a list it is the pass of the season.
        ContentLinks.OpenMissions(new(-1, -1));
        // EventPassMenu is itself a MenuSeasonPass, so it has to be excluded to prove that the
        // season's own pass opened.
        Until(() => Popup<SeasonPassPurchasePopup>() != null && Navigation.CurrentMenu is MenuSeasonPass and not EventPassMenu);
    }

    [Fact]
    public void The_bar_continues_from_its_last_shown_value()
    {
        EnterGame();
        Earn(15);
        var panel = Open();
        // The bar counts within the current step: 15 points less the 10 of the first step leaves 5
        // of the next 10.
        Until(() => Shown == "5/10");
        Assert.Equal("COLLECT GO GO", States(panel, s => s.free));
        var saved = UserInfo.Get().MissionsStatusManager.GenerateSaveUIMissionInfo(Season, 0);
        // With 15 points the second step is current, running from the previous goal of 10 to its
        // own goal of 20.
        Assert.Equal((2, 10, 20), (saved.currentLevel, saved.lastGoal, saved.missionInfo!.goal));
        Navigation.CurrentMenu!.Back();
        Until(() => !panel.IsAlive());
        // The total becomes 25, which is 5 into the third step. The bar therefore starts and ends
        // on "5/10", and only the values in between tell the two apart.
        Earn(10);
        Navigation.OpenMenu(new PassNavigation(ScreenType.SEASON_PASS, Season));
        var seen = new List<string?> { null };
        // Records each change of the text. The leading null keeps seen[^1] valid and absorbs the
        // checks before a bar is visible. Waiting for "10/10" first stops the loop from ending on
        // the initial "5/10".
        Until(() =>
        {
            if (seen[^1] != Shown)
                seen.Add(Shown);
            return seen.Contains("10/10") && seen[^1] == "5/10";
        });
        // The bar fills the second step before it shows the third.
        Assert.Equal(("5/10", "0/10"), (seen[1], seen[seen.IndexOf("10/10") + 1]));
    }

    /// The text on the bar.
    static string? Shown => new Robot().Texts.FirstOrDefault(t => t.EndsWith("/10"));

    [Fact]
    public void The_ticket_unlocks_earlier_rewards_and_ends_with_its_season()
    {
        EnterGame();
        Earn(25);
        var panel = Open();
        Assert.Equal("LOCKED LOCKED LOCKED", States(panel, s => s.premium));
        // 25 points are enough for mission 2, so the refusal comes from the missing ticket.
        Assert.Equal("MISSION_NOT_COMPLETE", Collect(2));

        panel.ActivateButton();
        Until(() => Popup<SeasonPassPurchasePopup>() != null);
        var offer = (SeasonPurchaseData)Popup<SeasonPassPurchasePopup>()!.Data!;
        // Steps one and two are already reached, so their premium loots of 10 and 20 would be paid
        // at once; the 30 of step three is still to come.
        Assert.Equal([30], offer.immediate.Select(r => r.quantity));
        Assert.Equal([30], offer.incoming.Select(r => r.quantity));
        Popup<SeasonPassPurchasePopup>()!.OnClick();
        Until(() => Popup<PopupResultRewards>() != null);
        Popup<PopupResultRewards>()!.OnReturnButton();
        Until(() => States(panel, s => s.premium) == "COLLECT COLLECT GO");

        // One tap collects all rewards, each of them once.
        var before = Gems;
        Until(() =>
        {
            ((SeasonStep)panel.strip.steps[0].Step).premium.Collect();
            return Gems > before;
        });
        // Both halves of the two reached steps: 1 + 2 free and 10 + 20 premium.
        Assert.Equal(33, Gems - before);
        // A reward already collected is refused with the same error as one not yet reached.
        Assert.Equal("MISSION_NOT_COMPLETE", Collect(1));

        // 28 days is the full four-week period of the season, so the next one has begun.
        Later(TimeSpan.FromDays(28));
        Assert.Equal("MISSION_NOT_COMPLETE", Collect(2));
        // Starts the client anew and enters again, so the ticket and the steps are read from a
        // fresh session.
        World.Reset();
        Start();
        EnterGame();
        Assert.False(HasTicket);
        Assert.Equal("GO GO GO", States(Open(), s => s.free));
    }

    [Fact]
    public void The_offer_of_a_ticket_divides_its_rewards_into_those_at_once_and_later()
    {
        EnterGame();
        Earn(25);
        // The placeholder receives the name of the point item, which gives "PASS_WITH_POINTS
        // POINTS" in the expected words. Both texts are set before the popup is built.
        Write("PASS_WITH_POINTS {0}");
        GameDataManager.Current!.GetShopDataList()[10].nameLoca = "TICKET";
        var panel = Open();
        panel.ActivateButton();
        Frames(60);
        // The first 30 is the 10 + 20 available at 25 points, the second is the last step's loot,
        // and 100 is the price in gold. Only the start is compared, so words after the price don't
        // matter.
        Assert.StartsWith(
            "TICKET | PASS_AT_ONCE | 30 | PASS_LATER | PASS_WITH_POINTS POINTS | 30 | 100 | ",
            Popup<SeasonPassPurchasePopup>()!.owner.Words()
        );
    }

    [Fact]
    public void A_ticket_that_was_looked_at_too_long_is_not_sold_in_the_last_hour()
    {
        EnterGame();
        Earn(15);
        var panel = Open();
        panel.ActivateButton();
        var clock = server.Services.Clock;
        var left = UserInfo.Get().MissionsStatusManager.GetMissionListStatus(5)!.MillisecondsBeforeEnd;
        // Moves the server to 30 minutes before the end while the popup is still open; the
        // client's clock is then set to match.
        clock.Offset += TimeSpan.FromMilliseconds(left - 30 * TimeUnit.MIN_IN_MS);
        TimeSyncManager.Update(clock.Milliseconds);
        Popup<SeasonPassPurchasePopup>()!.OnClick();
        Frames(30);
        // Lets any request from the click finish, so a sale would already show when the ticket is
        // checked.
        Until(() => NetworkHelper.instance.IsIdle);
        Assert.False(HasTicket);
        Popup<SeasonPassPurchasePopup>()?.Close();
        robot.Wait(2).Press("PASS_UNLOCK").Wait(0.5f);
        // Inside the last hour the unlock button brings a notification instead of the purchase
        // popup.
        Assert.True(World.First<UiNotification>() != null && !Navigation.IsPopupActive);

        // After the end nothing can be collected.
        Later(TimeSpan.FromHours(1));
        robot.Wait(2);
        Assert.True(robot.Sees("SCHEDULED_MISSION_ENDED"));
        ((SeasonStep)panel.strip.steps[0].Step).free.Collect();
        robot.Wait(0.1f);
        // The tap is answered with a message, and the idle network shows no claim is left waiting.
        Assert.True(robot.Sees("SEASON_PASS_ENDED") && NetworkHelper.instance.IsIdle);
    }

    [Fact]
    public void The_road_of_an_event_shows_the_next_step_and_what_can_be_collected()
    {
        EnterGame();
        Earn(5);
        // Selects the event configured with id 2, whose missions are list 6, before the widget is
        // created.
        UserInfo.Get().EventHistoryManager.currentEventId = 2;
        var road = EventPassWidget.Create(new());
        Navigation.CurrentMenu!.owner.Add(road);
        Until(() => road.Words().Contains("5/10"));
        Assert.DoesNotContain("!", road.Words());
        Earn(7);
        // 12 points pass the only goal of this list, so the bar stays full at "10/10" rather than
        // starting another step, and the trailing mark signals a reward to collect.
        Until(() => road.Words().Contains("10/10") && road.Words().EndsWith('!'));
        road.Need<Button>().Click();
        Until(() => Navigation.CurrentMenu is EventPassMenu);
    }

    [Fact]
    public void The_search_leads_to_errands_and_to_sections_of_the_market()
    {
        EnterGame();
        var content = GameDataManager.Current!;
        var (fair, market) = (content.GetMissionListDataList()[6], ShopManager.instance.GetMenuShop(0)!);
        foreach (
            var (way, expected) in new (IShortcutData, Type)[]
            {
                (new AchievementShortcutData { missionList = fair, missionId = 1 }, typeof(EventPassMenu)),
                (new ShopShortcutData { menuShopData = market, section = market.tabs[0].sections[0] }, typeof(MenuShop)),
            }
        )
        {
            // Only one way is passed in each round, so the button pressed below can lead to just
            // that target.
            Navigation.OpenMenu(new FindShortcutData(ScreenType.FIND_GEAR, "POINTS", null, [way], []));
            Arrive<FindShortcutMenu>();
            robot.Wait(0.2f).Press("ACHIEVEMENT_SHORCUT");
            // The exact type is compared, and the fade must be over before the next round opens
            // the search again.
            Until(() => Navigation.CurrentMenu?.GetType() == expected && SceneFieldManager.instance.fading!.IsInStandBy());
        }
    }
}
