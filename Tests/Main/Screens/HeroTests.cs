using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Heroes;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Screens;

/// The pages of a hero with level 10, and of one that the player could unlock.
public sealed class HeroTests : ScreenGame
{
    protected override void Publish(string revision) =>
        SmallWorld.Publish(Path.Combine(folder, "published"), "4e0e54e0e54e", SmallWorld.Heroes, HeroGame.Content());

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
        Read(() => new UnitDetailMenuData(null, stranger));
        // This one has gear.
        Read(() => new UnitDetailMenuData(UserInfo.Get().UnitManager.GetUnitConfig(105)!, content[105]));
        Read(() => new EditTeamMenuData(GameDataManager.Current!.names.Find<BattleData>("attackers-only")!), presses: false);
        Read(() => At(ScreenType.LINKED_LVL_MENU));
        Read(() => At(ScreenType.CRUSH_MACHINE_MENU));
        Compare("heroes");
    }
}
