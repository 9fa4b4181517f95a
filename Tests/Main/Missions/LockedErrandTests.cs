/*
 * Checks lists of errands that are closed for three different reasons: a battle not yet won, an
 * item not yet bought, and a schedule that has run out. Each list holds the same errand, which a
 * new player has already fulfilled, so only the lock of the list decides whether it can be
 * collected. Open sets the clock and enters the game, Choose switches to a list, and Page gives
 * the state of its errand with the visible words.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Missions;

/// Errands that a victory unlocks, errands for sale, and those of a fair, which ends at midnight.
public sealed class LockedErrandTests : OnlineGame
{
    /// <summary>
    /// Level 1 is reached from the start, so the errand shows 1/1 even while its list is locked.
    /// </summary>
    const string errand =
        """ "missions": [{ "id": 1, "enabled": true, "loca": "GROW", "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 1 }], "loots": ["5 gold"] }] """;

    /// <summary>
    /// The doubled braces insert the common errand, while single ones stay part of the content. The
    /// card costs 100 gold and brings the ticket that opens the club.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            $$"""
            {
                "feature ticket": {}, "offer club-card": { "id": 10, "prefabs": [{}], "maxPull": 1, "cost": { "kind": "items", "costs": ["100 gold"] }, "loots": ["1 ticket"] },
                "shop section stall": { "id": 1, "offers": ["club-card"] }, "shop tab all": { "sections": ["stall"] }, "shop market": { "tabs": ["all"] },
                "missions story": { "infinitScheduler": true, "id": 11, "listName": "STORY", "unlockConditions": [{ "battle": "first" }], {{errand}} },
                "missions club": { "infinitScheduler": true, "id": 12, "listName": "CLUB", "unlockConditions": [{ "item": "ticket" }], "shopUnlockShortcut": "club-card", "unlockHeaderCatchText": "JOIN", {{errand}} },
                "missions fair": { "id": 13, "listName": "FAIR", {{errand}} },
            }
            """,
            "\"missions story\": \"always\", \"missions club\": \"always\", \"missions fair\": \"every Monday for 1 day\"",
            "\"shopMenuList\": [\"market\"]"
        );

    static MenuMissions Menu => (MenuMissions)Navigation.CurrentMenu!;

    static List<MissionTab> Tabs => Menu.owner.GetAllBelow<MissionTab>();

    /// The visible words of the page, with the state of its errand.
    string Choose(int list)
    {
        Menu.OnSelect(Tabs.Single(t => t.MissionList!.internalId == list));
        Frames(30);
        return Page;
    }

    /// <summary>
    /// Each page has exactly one errand, and Single fails if rows of another list are still there.
    /// </summary>
    static string Page => $"{Menu.owner.GetAllBelow<UIMission>().Single().MissionState}: {Menu.missions.owner.Parent!.Words()}";

    MenuMissions Open()
    {
        // A Monday at noon, so the fair is open and has twelve hours left. The clock must be set
        // before the game is entered.
        server.Services.Clock.Now = new DateTime(2027, 1, 4, 12, 0, 0, DateTimeKind.Utc);
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        return Arrive<MenuMissions>();
    }

    [Fact]
    public void Errands_that_a_victory_unlocks_tell_so_until_then()
    {
        Open();
        // Only the fair is open, so it alone has a number, although all three errands are
        // fulfilled.
        Assert.Equal(["STORY", "CLUB", "FAIR | 1"], Tabs.Select(t => t.owner.Words()));
        Assert.Equal("LOCKED: STORY | LOCKED_MODE_BUTTON | GROW | 1/1 | 5 | ACHIEVEMENT_COLLECT", Choose(11));
        // The button can be pressed while the list is locked, but it only brings up a
        // notification.
        robot.Wait(0.5f).Press("ACHIEVEMENT_COLLECT").Wait(0.1f);
        Assert.NotNull(World.First<UiNotification>());
        Beat(3);
        Navigation.CurrentMenu!.Back();
        Until(() => Navigation.CurrentMenu is not MenuMissions);
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        Arrive<MenuMissions>();
        Assert.Equal("COLLECT: STORY | GROW | 1/1 | 5 | ACHIEVEMENT_COLLECT", Choose(11));
        Assert.Equal(["STORY | 1", "CLUB", "FAIR | 1"], Tabs.Select(t => t.owner.Words()));
    }

    [Fact]
    public void Errands_for_sale_can_be_collected_as_soon_as_their_card_is_bought()
    {
        Open();
        Assert.Equal("LOCKED: CLUB | JOIN | 100 | GROW | 1/1 | 5 | ACHIEVEMENT_COLLECT", Choose(12));
        robot.Wait(0.5f).Press("ACHIEVEMENT_COLLECT").Wait(0.5f);
        // The short wait lets the window finish opening before it is used.
        void Ask()
        {
            Until(() => Popup<PopupShopConfirmation>() != null);
            robot.Wait(0.5f);
        }
        void Refuse()
        {
            Ask();
            Navigation.ActivePopup!.Close();
            Until(() => !Navigation.IsPopupActive);
        }
        // There are three ways to the same purchase: the button of the locked errand, a shortcut
        // to the list, and the price in the header. The first two are refused and must leave the
        // list locked.
        Refuse();
        ContentLinks.OpenMissions(new(-1, 12));
        Refuse();
        Arrive<MenuMissions>();
        robot.Wait(0.5f).Press("100");
        Ask();
        robot.Press("100");
        Until(() => Popup<PopupResultRewards>() != null);
        Popup<PopupResultRewards>()!.Close();
        Until(() => !Navigation.IsPopupActive);
        Assert.Equal("COLLECT: CLUB | GROW | 1/1 | 5 | ACHIEVEMENT_COLLECT", Page);
        // The player had 1000 gold and paid 100, on the client as on the server. The 5 gold of the
        // errand are not in it, as it has not been collected yet.
        Assert.Equal((900, 900), (Gold, GoldOnServer));
    }

    [Fact]
    public void Errands_that_have_ended_stay_until_the_page_is_left()
    {
        Open();
        Choose(13);
        // From noon this leads to one o'clock at night, an hour after the end of the fair.
        Later(TimeSpan.FromHours(13));
        Frames(100);
        Assert.Equal("LOCKED: FAIR | SCHEDULED_MISSION_ENDED | GROW | 1/1 | 5 | ACHIEVEMENT_COLLECT", Page);
        Choose(11);
        // The tab of the fair is still there, but has lost its number.
        Assert.Equal(["STORY", "CLUB", "FAIR"], Tabs.Select(t => t.owner.Words()));
    }
}
