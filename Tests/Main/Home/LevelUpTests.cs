/*
 * Checks which rewards the popup gathers when several levels are gained at once, using loaded
 * records and no running game.
 */
using Tarnwick.Main.Menus.Home;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Home;

public sealed class LevelUpTests : RecordsFixture
{
    [Fact]
    public void Several_new_levels_bring_the_rewards_of_each()
    {
        Load(
                SmallWorld.Heroes,
                """
                { "game tarnwick": { "playerLevelJson": { "list": [
                    { "id": 1, "upgrade": { "rewards": ["500 gold"] } }, { "id": 2, "upgrade": { "rewards": ["1 hard"] } }, { "id": 3, "upgrade": { "rewards": ["9 milk"] } },
                ] } } }
                """
            )
            .Init();
        // Going from level 1 to 3 completes levels 1 and 2, so their rewards are joined in order
        // and the milk of level 3 is left out.
        Assert.Equal(
            [(Get<ItemData>("gold").internalId, 500), (Get<ItemData>("hard").internalId, 1)],
            new LevelUpPopupData(1, 3).allLoots.Select(r => (r.ID, r.LQuantity))
        );
    }
}
