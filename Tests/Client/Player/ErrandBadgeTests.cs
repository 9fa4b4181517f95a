using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Client.Player;

/// An errand and two chests, for players who own a spoon.
public sealed class ErrandBadgeTests()
    : PlayerFixture(
        """
        {
            "gear spoon": { "id": 420 }, "mission chest star": { "id": 70 },
            "missions daily": {
                "id": 9, "unlockConditions": [{ "item": "spoon" }], "chest": { "item": "star", "steps": [{ "at": 20 }, { "at": 40 }] },
                "missions": [{ "id": 1, "enabled": true, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 2 }] }],
            },
        }
        """
    )
{
    [Fact]
    public void Badges_count_what_can_be_collected_while_the_list_is_open()
    {
        var errands = Info.MissionsStatusManager;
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
        void Own(string item, int amount) =>
            Info.UpdateChanges(
                [
                    new ItemChangeTracer
                    {
                        itemType = (int)Get<ItemData>(item).itemType,
                        itemId = Get<ItemData>(item).internalId,
                        newValue = amount,
                    },
                ],
                default,
                false
            );
        (int, int) Badges() => (errands.GetNumberOfClaimableMissions(true), errands.GetNumberOfReadyChests(Get<MissionListData>("daily")));
        Own("spoon", 1);
        Assert.Equal((0, 0), Badges());
        Info.UpdateChanges([new PlayerLevelChangeTracer { newValue = 2 }], default, false);
        Assert.Equal((1, 0), Badges());
        foreach (var (stars, chests) in new[] { (19, 0), (20, 1), (39, 1), (40, 2) })
        {
            Own("star", stars);
            Assert.Equal((stars, 1, chests), (stars, Badges().Item1, Badges().Item2));
        }
        errands.SetChestClaimed(9, [0]);
        Assert.Equal((1, 1), Badges());

        Get<MissionListData>("daily").unlockConditions[0].itemUnlock = Get<ItemData>("dorabel-shard");
        Assert.Equal(0, Badges().Item1);
        SetTime(noon.AddDays(1));
        Assert.Equal((0, 0), Badges());
    }
}
