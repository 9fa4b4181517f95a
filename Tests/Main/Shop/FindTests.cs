/*
 * Opens the search screen over a small world made for it and compares the words of its rows with
 * exact lists. More publishes the offers, battles and missions, Search wraps their ids into
 * shortcuts and opens the menu, and Places waits for that menu and reads its rows. Both tests
 * enter the game first, because Search takes its data from the running game, and both return to
 * the search after leaving it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Find;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Settings;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Shop;

/// The search for something that an offer, a section of the market, three battles and an errand bring.
public sealed class FindTests : OnlineGame
{
    /// <summary>
    /// The ids must match those in Search: offer 10, mission 1 of list 10, battles 101 and 102. The
    /// cellar stays shut until battle 3 is won, and the mirror battle can be fought three times a
    /// day.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "offer bread": { "id": 10, "nameLoca": "BREAD", "prefabs": [{}], "cost": { "kind": "items", "costs": ["100 gold"] }, "loots": ["10 hard"] },
                "offer relic": { "id": 11, "prefabs": [{}], "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["1 hard"] },
                "shop section stall": { "id": 1, "title": "STALL", "offers": ["bread"] }, "shop section cellar": { "id": 2, "title": "CELLAR", "requiredBattleId": 3, "offers": ["relic"] },
                "shop tab all": { "sections": ["stall", "cellar"] }, "shop market": { "tabs": ["all"] },
                "missions life": { "id": 10, "missions": [{ "id": 1, "enabled": true, "loca": "GROW", "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 1 }], "loots": ["5 gold"] }] },
                "mirror mode thrice": { "mode": "MIRROR", "numPlaysPerDay": 3 },
                "battle glass": { "id": 101, "mode": "MIRROR", "nameLoca": "GLASS", "enemy1": { "unit": "gnaw" }, "battleModeConfig": "thrice" },
                "region glass": { "id": 8, "mode": "MIRROR", "battles": ["battle glass"] }, "region list mirrors": { "regions": ["glass"] }, "game mode mirror": { "mode": "MIRROR", "regions": "mirrors" },
                "battle leaf": { "id": 102, "mode": "MAGIC_BEAN", "nameLoca": "LEAF", "enemy1": { "unit": "gnaw" } },
                "region stalk": { "id": 9, "mode": "MAGIC_BEAN", "battles": ["battle leaf"] },
                "region list beans": { "regions": ["stalk"] }, "game mode bean": { "mode": "MAGIC_BEAN", "regions": "beans" },
            }
            """,
            "\"missions life\": \"always\"",
            "\"shopMenuList\": [\"market\"]"
        );

    List<string> Search()
    {
        var content = GameDataManager.Current!;
        var market = ShopManager.instance.GetMenuShop(0)!;
        // Place 0 is the stall and place 1 the cellar. Search passes the stall twice with
        // different tabs, yet the expected lists hold it once, so shortcuts to the same section
        // must become one row.
        ShopShortcutData Section(int place, int tab) =>
            new()
            {
                menuShopData = market,
                section = market.tabs[0].sections[place],
                tab = tab,
            };
        var search = new FindShortcutData(
            ScreenType.FIND_GEAR,
            "GOLD",
            null,
            [
                new AchievementShortcutData { missionList = content.GetMissionListDataList()[10], missionId = 1 },
                Section(0, -1),
                Section(0, 1),
                Section(1, 0),
                new PurchaseShortcutData
                {
                    menuShopId = 0,
                    shopDatas = [content.GetShopDataList()[10]],
                    requireBattleId = 4,
                },
            ],
            [101, 102, 4, 3]
        );
        search.path.Add(search);
        Navigation.OpenMenu(search);
        return Places();
    }

    List<string> Places()
    {
        Arrive<FindShortcutMenu>();
        // Five frames pass before the rows are read. The heading FIND_SOME is the first child and
        // counts as a row here.
        Frames(5);
        return [.. Navigation.CurrentMenu!.owner.GetBelow<ScrollView>()!.content.owner.Children.Select(p => p.Words())];
    }

    [Fact]
    public void The_search_lists_open_places_in_a_fixed_order_and_notices_what_was_done_meanwhile()
    {
        EnterGame();
        // Bread waits for battle 4 and the cellar for battle 3, so neither is listed yet. The
        // order is not that of the shortcuts: the mission is passed first and comes last.
        Assert.Equal(
            [
                "FIND_SOME",
                "HOME_SHOP | STALL | ACHIEVEMENT_SHORCUT",
                "GAMEMODE_MIRROR | GLASS | Battle | MIRROR_FIGHTS_LEFT",
                "GAMEMODE_MAGIC_BEAN | LEAF",
                "GAMEMODE_NORMAL | FIND_SHARD_STORY_STAGE | ACHIEVEMENT_SHORCUT",
                "GAMEMODE_NORMAL | FIND_SHARD_STORY_STAGE | ACHIEVEMENT_SHORCUT",
                "FIND_SHARD_ACHIEVEMENT | GROW | ACHIEVEMENT_SHORCUT",
            ],
            Search()
        );
        // Settings cover the search, so what follows happens out of its sight and must show after
        // going back.
        Navigation.BasicMenuOpen(ScreenType.SETTINGS);
        Arrive<MenuSettings>();
        Beat(3);
        Beat(4);
        Beat(101);
        Beat(102);
        // A bare call claims the mission, so its answer has to mark it and take the loot here.
        // Going back before that mark is set would still list the mission.
        Calls.CollectMissions.Send(new() { missionListId = 10, missionIds = [1] }, r =>
        {
            Assert.True(r.Succeeded(out BaseLootResponse? answer));
            UserInfo.Get().MissionsStatusManager.SetMissionsClaimed(10, [1]);
            UserInfo.Get().TakeLoots(answer);
        });
        Until(() => UserInfo.Get().MissionsStatusManager.IsMissionClaimed(10, 1));
        Navigation.NavigationGoBack();
        // Battles 102, 4 and 3 and the mission are gone, while bread and the cellar have opened.
        // The mirror stays, as one win does not use up its three fights.
        Assert.Equal(
            [
                "FIND_SOME",
                "HOME_SHOP | BREAD | 100",
                "HOME_SHOP | STALL | ACHIEVEMENT_SHORCUT",
                "HOME_SHOP | CELLAR | ACHIEVEMENT_SHORCUT",
                "GAMEMODE_MIRROR | GLASS | Battle | MIRROR_FIGHTS_LEFT",
            ],
            Places()
        );
        // Offers are bought here.
        robot.Wait(0.5f).Press("100");
        Until(() => Popup<PopupShopConfirmation>() != null);
        // Gold is read after the mission's reward has arrived and before the payment. The first
        // press on 100 opened the confirmation, the second one pays.
        var gold = Gold;
        robot.Wait(0.5f).Press("100");
        Until(() => Popup<PopupResultRewards>() != null);
        Assert.Equal(gold - 100, Gold);
    }

    [Fact]
    public void From_the_places_of_a_search_the_way_leads_back_to_it()
    {
        EnterGame();
        Search();
        var story = Navigation.CurrentMenu!.owner.GetAllBelow<BattleShortcut>().Find(b => b.owner.Words().StartsWith("GAMEMODE_NORMAL"))!;
        robot.Press(story.owner.GetAllBelow<Button>()[^1].owner);
        // The return button has to wait until the home page is ready and the fading is over.
        // Places then fails unless the search is back.
        Until(() => Navigation.CurrentMenu is Homepage { IsReadyForDisplay: true } && SceneFieldManager.instance.fading!.IsInStandBy());
        SceneFieldManager.instance.OnReturnButton();
        Places();
        // A mirror is fought at once.
        var mirror = Navigation.CurrentMenu!.owner.GetAllBelow<BattleShortcut>().Find(b => b.owner.Words().StartsWith("GAMEMODE_MIRROR"))!;
        robot.Press(mirror.owner.GetBelow<CostButton>()!.owner);
        Assert.Equal(101, ((EditTeamMenuData)Arrive<EditTeam>().Data!).battleData.internalId);
        Navigation.CurrentMenu!.Back();
        Places();
    }
}
