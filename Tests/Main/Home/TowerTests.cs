/*
 * Plays a small world from its start to the first tower and checks when idle production begins.
 * Publish writes the world, EnterGame loads it, and Beat(3) wins its only battle; the idle
 * manager, the home button and the popup must then agree. The order matters, since the same button
 * is checked hidden before the victory and shown after it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Home;

/// A region whose only battle unlocks a tower, which makes 120 gold an hour.
public sealed class TowerTests : OnlineGame
{
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "70e4e270e4e2",
            SmallWorld.Heroes,
            """
            {
                "game tarnwick": {
                    "playerLevelJson": { "list": [{ "id": 1 }] }, "unitLevelingCostJson": { "list": [["1 gold"]] }, "unitUpgradingCostJson": { "list": [{ "quantity": 1 }] }, "starts": ["guest"],
                    "idleModeJson": { "list": [{ "id": 1, "loots": [{ "itemType": 1, "itemId": 1, "quantity": 120, "timeUnit": "PER_HOUR" }] }] },
                },
                "start guest": { "heroes": [{ "unitData": "dorabel" }] },
                "battle gate": { "id": 3, "nodeType": "CASTLE", "enemy1": { "unit": "gnaw" } },
                "region kettledown": { "id": 2, "battles": ["battle gate"], "bossBattleSequenceIds": ["battle gate"] },
                "region list story": { "regions": ["kettledown"] }, "game mode normal": { "mode": "NORMAL", "regions": "story" },
            }
            """
        );

    [Fact]
    public void A_tower_produces_from_the_victory_on()
    {
        EnterGame();
        Assert.False(UserInfo.Get().IdleManager.IsStarted());
        // The button is still inactive here, so the search has to include inactive objects.
        var button = World.All<IdleButton>(true).Single();
        Frames(5);
        Assert.False(button.owner.Active);
        Beat(3);
        Assert.True(UserInfo.Get().IdleManager.IsStarted());
        Until(() => button.owner.Active);
        // The gate is of the type CASTLE, so its id 3 is recorded as a newly taken tower.
        Assert.Equal([3], UserInfo.Get().BattleHistoryManager.newTowersTaken);
        // The advert that doubles its production comes with a later battle.
        new Homepage().OnIdleButton();
        // Right after the victory there is nothing to collect, so only the rate has a value: the
        // 120 an hour from the loots in Publish.
        Frames(60);
        Assert.EndsWith("IDLE_NOTHING_YET | +120TIME_UNIT_PER_HOUR | 0 | 0 | 0 | 0", Popup<IdlePopup>()!.owner.Words());
    }
}
