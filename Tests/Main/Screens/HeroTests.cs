/*
 * Checks the pages about heroes, their gear and their levels against the book "heroes". The
 * content is that of HeroGame with crushing and its prices added. The single test goes from a
 * plain hero to one with gear, and then changes that hero and the battle history. Those changes
 * are not taken back, so Reads that need the earlier state have to stay above them.
 */
using Tarnwick.Client;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Heroes;
using Xunit;

namespace Tarnwick.Tests.Main.Screens;

/// The pages of a hero with level 10, and of one that the player could unlock.
public sealed class HeroTests : ScreenGame
{
    /// <summary>
    /// Replace leaves a text as it is when it finds nothing, without an error. If the wording in
    /// HeroGame changes, crushing for 5 gold or the link to "prices" would silently be missing
    /// here.
    /// </summary>
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "4e0e54e0e54f",
            SmallWorld.Heroes,
            HeroGame
                .Content()
                .Replace(
                    "\"slotType\": \"COMPONENT\"",
                    "\"slotType\": \"COMPONENT\", \"conversion\": { \"type\": \"CRUSH\", \"item\": \"gold\", \"amount\": 5 }"
                )
                .Replace("\"linkedLvlData\":", "\"conversionCosts\": \"prices\", \"linkedLvlData\":"),
            """{ "conversion costs prices": { "costsPerType": [["100 gold"], []] } }"""
        );

    [Fact]
    public void The_pages_of_heroes_read_as_in_their_book()
    {
        Begin();
        var hero = UserInfo.Get().UnitManager.GetUnitConfig(101)!;
        var record = hero.unitData!;
        var content = GameDataManager.Current!.GetPlayableUnitDataList();
        var stranger = content[121];
        (record.descriptionLoca, stranger.descriptionLoca) = ("ABOUT_1", "ABOUT_21");
        Read(() => new UnitDetailMenuData(hero, record));
        // Without a unit of the player's own, the page gets only the record of the hero.
        Read(() => new UnitDetailMenuData(null, stranger));
        // This one has gear.
        Read(() => new UnitDetailMenuData(UserInfo.Get().UnitManager.GetUnitConfig(105)!, content[105]));
        // Each button opens a page whose data the game builds itself. The test presses it, keeps
        // the data of the menu that comes up, leaves, and has Read open it afresh. The hero's page
        // is opened anew for each button.
        foreach (var way in new[] { "[{hat}, <badge>, !]", "[UNIT_STAR_FIND]" })
        {
            Open(new UnitDetailMenuData(UserInfo.Get().UnitManager.GetUnitConfig(105)!, content[105]));
            Press(way);
            var place = Navigation.CurrentMenu!.Data!;
            Leave();
            Read(() => place);
        }
        Read(() => new EditTeamMenuData(GameDataManager.Current!.names.Find<BattleData>("attackers-only")!), presses: false);
        Read(() => At(ScreenType.LINKED_LVL_MENU));
        Read(() => At(ScreenType.CRUSH_MACHINE_MENU));
        // A piece that is made of others.
        var strong = UserInfo.Get().UnitManager.GetUnitConfig(105)!;
        Read(() => new GearOverviewNavigationData(strong, strong.unitData!.gearSet![1][SlotType.HEAD]!), without: ["<star-on>"]);
        // The next star waits for a battle, and the level is a lent one.
        UserInfo.Get().BattleHistoryManager.battleHistorySummaries.Clear();
        // This is the unit object that the next page gets, so the lent level shows there.
        strong.LinkedLvl = 110;
        Read(() => new UnitDetailMenuData(strong, content[105]), without: ["{", "[<", "UNIT_ALL_SKILLS"]);
        // Somebody whom the player does not know yet.
        Read(() => new PromoPopupNavigationData([new UnitPromoPopupData { unit = content[7], desc = "ABOUT_7" }], false));
        Compare("heroes");
    }
}
