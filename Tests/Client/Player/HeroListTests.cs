/*
 * Checks the player's heroes as three readers see them: the public profile, the temple that lends
 * levels, and the filtered list on screen. Own gives the player heroes together with the records
 * they belong to, and the tests then change a hero or replace the account. The managers must work
 * out their answers anew after that instead of showing what they gathered before.
 */
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Client.Player;

/// Six heroes who are alike, and a castle.
public sealed class HeroListTests()
    : PlayerFixture(
        $$"""{ {{string.Concat(Enumerable.Range(1, 5).Select(i => Twin($"twin{i}", i)))}} "castle tower": { "id": 1, "floors": ["cellar"] }, "castle floor cellar": { "mapString": "s bb b E", "battles": [{}, {}, {}] } }"""
    )
{
    static void Own(params AccountPlayerUnit[] heroes) =>
        Info.UnitManager.AddPlayerUnits([.. heroes], GameDataManager.Current!.GetPlayableUnitDataList());

    [Fact]
    public void A_profile_begins_with_the_heroes_that_fight_most()
    {
        // By battles fought the order is 2, 3, 1. By level it would be 1, 3, 2, so the two cannot
        // be confused.
        Own(new(1, 1, 9, 0, []) { battleCount = 3 }, new(2, 9, 1, 0, []) { battleCount = 5 }, new(3, 5, 5, 0, []) { battleCount = 4 });
        GameDataManager.Current!.castleId = 1;
        Info.CastleHistoryManager.castles[1] = new() { castleId = 1, currentPosition = new(3, 1, 1) };
        UserGeneratedContentHelper.Reset();
        PlayerData? mine = null;
        UserGeneratedContentHelper.DownloadPublicProfile(UserHelper.GetUserId(), p => mine = p);
        Assert.Equal([2, 3, 1], mine!.units.Select(u => u.id));
        Assert.Equal(3, mine.progress[(int)BattleModeEnum.CASTLE]);
        // Heroes also grow between battles.
        Info.UnitManager.GetUnitConfig(2)!.level = 4;
        UserGeneratedContentHelper.DownloadPublicProfile(UserHelper.GetUserId(), p => mine = p);
        Assert.Equal(4, mine.GetUnitList()[0].level);
    }

    /// The temple lends the level of the fourth strongest hero outside it, and takes it back.
    [Fact]
    public void Heroes_in_the_temple_have_its_level_until_they_leave()
    {
        var told = Hear<Notification>(Notification.Type.LINKED_LVL);
        // The twins have the levels 10 to 50, and the hero with id 7 has level 1. The four highest
        // outside the temple are 50, 40, 30 and 20, so 20 is lent. GetLevel gives the lent level,
        // while the field level keeps the hero's own.
        Own([.. Enumerable.Range(1, 5).Select(i => new AccountPlayerUnit(i, 10 - i, 10 * i, 0, [])), new(7, 1, 1, 0, [])]);
        Info.LinkedLvlManager.Init(new() { slots = { [0] = new() { unitId = 7 } } });
        var guest = Info.UnitManager.GetUnitConfig(7)!;
        var weak = guest.GetAttack();
        Assert.Equal((20, 1, 1), (guest.GetLevel(), guest.level, told.Count));
        Assert.Equal([50, 40, 30, 20], Info.LinkedLvlManager.Highest.Select(h => h.level));

        // The fourth one grows.
        Info.UnitManager.GetUnitConfig(2)!.level = 25;
        // Raising a level directly does not update the ranking, so it has to be asked for. The
        // fourth place goes from 20 to 25.
        Info.LinkedLvlManager.RefreshHighest();
        Assert.Equal(25, guest.GetLevel());
        // The attack was measured at the lent level 20, so this shows that the strength grows
        // along with the lent level.
        Assert.True(guest.GetAttack() > weak);

        // A strong hero in the temple does not count.
        Info.LinkedLvlManager.Update(
            new()
            {
                slots =
                {
                    [0] = new() { unitId = 7 },
                    [1] = new() { unitId = 5 },
                },
            }
        );
        // The twin with level 50 is now a guest and drops out, so the twin with level 10 moves up
        // to fourth place.
        Assert.Equal([40, 30, 25, 10], Info.LinkedLvlManager.Highest.Select(h => h.level));

        Info.LinkedLvlManager.Update(new());
        // Without a slot the hero is back at the level 1 that was kept all along.
        Assert.Equal((1, 3), (guest.GetLevel(), told.Count));
    }

    [Fact]
    public void A_newly_read_account_shows_its_own_heroes()
    {
        var content = GameDataManager.Current!.GetPlayableUnitDataList();
        var heroes = Info.UnitManager;
        Own(new(1, 1, 9, 0, []), new(2, 9, 1, 0, []));
        // Asking for the list before the account is replaced matters: if the manager kept it,
        // heroes 1 and 2 would still appear below.
        Assert.Equal(
            [1, 2],
            heroes.GetFilteredUnits([UnitSortingOrders.ORDER_BY_LVL_DESCENDING], null, false).Select(h => h.unitData!.internalId)
        );
        heroes.Init(new() { content = [new(3, 1, 1, 0, [])] }, content);
        Assert.Equal([3], heroes.GetFilteredUnits(null, null, false).Select(h => h.unitData!.internalId));
        var filters = new FilterList();
        // The only hero left is not of this class, so the filter leaves nothing.
        filters.UpdateFilter(ClassEnum.Support);
        Assert.Empty(heroes.GetFilteredUnits(null, filters, true));
    }
}
