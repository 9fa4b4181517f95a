/*
 * Sends an owned hero through a battle record and back into a unit configuration, and checks that
 * its base stats come out equal.
 */
using Tarnwick.Main.Battle;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Battle;

public sealed class RecordedHeroTests : RecordsFixture
{
    [Fact]
    public void A_repeated_battle_has_the_same_heroes()
    {
        Load(
            SmallWorld.Heroes,
            """
            {
                "gear cap": { "slotType": "HEAD", "hpBonus": 10, "atkBonus": 1 },
                "gear tier first": { "slots": ["HEAD 96"], "costToNext": ["10 gold"] },
                "gear set usual": { "gears": [{ "tier": "first", "slots": ["HEAD cap"] }, { "tier": "first", "slots": ["HEAD cap"] }] },
            }
            """
        );
        // The gear set is replaced before UpdateStats runs, so the stats computed there can take
        // the new gear into account.
        Get<PlayableUnitData>("dorabel").gearSet = Get<GearSetData>("usual");
        var hero = Owns("dorabel", level: 12, star: 2);
        hero.UpdateStats(2, 12, 1, [SlotType.HEAD], 0);
        hero.startingHpPercentage = 50;
        // The right side is built from the record alone, so a base stat the record loses shows up
        // as a difference.
        Assert.Equal(hero.GetBattleLibBaseStats(), new BattleRecordPlayerTeamUnit(hero).ToUnitConfig()!.GetBattleLibBaseStats());
    }
}
