/*
 * Checks that the badge of an errand list follows its conditions, its goal and its closing time.
 * The list's status is set first, then the item and the level arrive as changes, and the badge is
 * asked for after each step. Since it is worked out at every call, changing a record or the clock
 * shows at once.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Client.Player;

/// An errand for players who own a spoon.
public sealed class ErrandBadgeTests()
    : PlayerFixture(
        """
        {
            "gear spoon": { "id": 420 },
            "missions daily": {
                "id": 9, "unlockConditions": [{ "item": "spoon" }],
                "missions": [{ "id": 1, "enabled": true, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 2 }] }],
            },
        }
        """
    )
{
    [Fact]
    public void The_badge_counts_what_can_be_collected_while_the_list_is_open()
    {
        var errands = Info.MissionsStatusManager;
        // The key 9 is the id of the list record, which ties the account's dates to its missions.
        errands.SetMissionsStatus(
            new Dictionary<int, AccountMissionList>
            {
                [9] = new()
                {
                    eventId = 1,
                    startTime = noon.AddDays(-1),
                    endTime = noon.AddDays(1),
                },
            }
        );
        var spoon = Get<ItemData>("spoon");
        Info.UpdateChanges(
            [
                new ItemChangeTracer
                {
                    itemType = (int)spoon.itemType,
                    itemId = spoon.internalId,
                    newValue = 1,
                },
            ],
            default,
            false
        );
        int Badge() => errands.GetNumberOfClaimableMissions(true);
        // The list is open and the spoon is owned, but the goal of level 2 has not been reached.
        Assert.Equal(0, Badge());
        Info.UpdateChanges([new PlayerLevelChangeTracer { newValue = 2 }], default, false);
        Assert.Equal(1, Badge());

        // Changes the loaded record itself. The player has no such shard, so a finished errand
        // disappears from the badge until the condition is met again.
        var condition = Get<MissionListData>("daily").unlockConditions[0];
        condition.itemUnlock = Get<ItemData>("dorabel-shard");
        Assert.Equal(0, Badge());
        condition.itemUnlock = spoon;
        Assert.Equal(1, Badge());
        // This is exactly the end time, which no longer belongs to the list.
        SetTime(noon.AddDays(1));
        Assert.Equal(0, Badge());
    }
}
