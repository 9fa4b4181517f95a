/*
 * Feeds victories into the player's battle history and checks what follows from them: the place on
 * the map, newly opened battles, stars, daily counts, towers and errands. Most tests go through
 * Win, which reports a finished battle as the client would, while a few hand over a summary or a
 * list directly. No server takes part, and the clock moves only by SetTime. The battle ids of the
 * story run from 1 to 4 in the order of play, which several expected numbers rely on.
 */
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Client.Player;

/// Two regions with two battles each, one after the other, and an instant fight that can be won twice a day.
public sealed class BattleProgressTests()
    : PlayerFixture(
        """
        {
            "battle a1": { "id": 1 }, "battle a2": { "id": 2, "unlockConditions": ["a1"] },
            "battle b1": { "id": 3, "unlockConditions": ["a2"] }, "battle b2": { "id": 4, "unlockConditions": ["b1"] },
            "region valley": { "id": 10, "battles": ["battle a1", "battle a2"] }, "region hills": { "id": 11, "battles": ["battle b1", "battle b2"] },
            "region list story": { "regions": ["valley", "hills"] },
            "battle glass": { "id": 5, "mode": "MIRROR" }, "battle star": { "id": 6, "unlockConditions": [{ "battle": "a1", "require3Stars": true }] }, "battle treasure": { "id": 7, "nodeType": "SPOT_STAR" }, "battle cloud": { "id": 14 }, "region sky": { "id": 13, "battles": ["battle star", "battle treasure", "battle cloud"] },
            "missions aside": { "id": 8, "type": "SIDE_QUEST", "missions": [{ "id": 1, "enabled": true, "objectives": [{ "type": "COMPLETE_BATTLE_WITH_ID", "goal": 1, "parameters": ["battle a1"] }] }] },
            "missions first": { "id": 9, "missions": [{ "id": 1, "enabled": true, "objectives": [{ "type": "COMPLETE_BATTLE_WITH_ID", "goal": 1, "parameters": ["battle a1"] }] }] },
            "region mirrors": { "id": 12, "mode": "MIRROR", "battles": ["battle glass"] },
        }
        """
    )
{
    static BattleHistoryManager History => Info.BattleHistoryManager;

    /// <summary>
    /// Does not ask whether the battle is unlocked, so tests can also win battles out of order.
    /// </summary>
    static void Win(string battle, int stars = 1) =>
        History.FinishBattle(Get<BattleData>(battle), new() { isVictory = true, star = stars }, null);

    /// <summary>
    /// After three victories the place is 3, the first region is complete and stays at its last
    /// index 1, the second continues with its battle at index 1, one region is finished and the
    /// last beaten id is 3. A finished region never points past its end.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0, 0)]
    [InlineData(1, 1, 1, 0, 0)]
    [InlineData(2, 2, 1, 0, 1)]
    [InlineData(3, 3, 1, 1, 1)]
    [InlineData(4, 4, 1, 1, 2)]
    public void The_map_continues_after_the_last_victory(int victories, int place, int nextInFirst, int nextInSecond, int regions)
    {
        var story = Get<RegionListData>("story");
        foreach (var battle in ((string[])["a1", "a2", "b1", "b2"]).Take(victories))
            Win(battle);
        // The number of victories serves as the expected id, because the ids follow the order of
        // play. With no victory both are 0.
        Assert.Equal(
            (place, nextInFirst, nextInSecond, regions, victories),
            (
                History.GetLastBeatenBattleIndex(story),
                History.GetNextBattleIndex(story.regionList[0]),
                History.GetNextBattleIndex(story.regionList[1]),
                History.GetCompletedRegionCount(story),
                History.GetLastBeatenBattleId(story)
            )
        );
    }

    [Fact]
    public void A_gap_in_the_story_is_closed_first_unless_it_is_beside_the_path()
    {
        // The battle a2 is left out. The place stays at 1 although b1 is won, since counting stops
        // at the first gap.
        Win("a1");
        Win("b1");
        Assert.Equal(1, History.GetLastBeatenBattleIndex(Get<RegionListData>("story")));
        // The region in the sky has an unbeaten battle between these two, but its node type
        // SPOT_STAR places it beside the path. It is no gap, and the last beaten battle is 14.
        Win("star");
        Win("cloud");
        Assert.Equal(14, History.GetLastBeatenBattleId(Get<RegionData>("sky")));
    }

    [Fact]
    public void Only_the_first_victory_opens_battles_and_counts_as_news()
    {
        // The regions are registered before the first victory, so that the history knows which
        // battles to watch for news.
        foreach (var region in Get<RegionListData>("story").regionList)
            History.RegisterRegion(region);
        // One star opens a2 only. The battle "star" also depends on a1 but asks for three.
        Win("a1");
        Assert.Equal([2], History.GetNewlyUnlockedBattles(BattleModeEnum.NORMAL));
        Assert.True(History.IsLastBeatenBattleFirstTime(BattleModeEnum.NORMAL));
        History.ClearNewlyUnlockedBattles(BattleModeEnum.NORMAL);
        Win("a1");
        // The list must be empty and not null here, as Assert.Empty refuses null.
        Assert.Empty(History.GetNewlyUnlockedBattles(BattleModeEnum.NORMAL)!);
        Assert.False(History.IsLastBeatenBattleFirstTime(BattleModeEnum.NORMAL));
        Win("a2");
        Assert.Equal([3], History.GetNewlyUnlockedBattles(BattleModeEnum.NORMAL));
    }

    [Fact]
    public void The_stars_of_a_region_are_the_best_of_each_battle()
    {
        // The best results so far are 2, 2, 3 and 3. The battle "star" therefore opens with the
        // third victory, and the weaker second one takes nothing away.
        foreach (var stars in (int[])[2, 1, 3, 3])
        {
            Win("a1", stars);
            Assert.Equal(History.GetStars(10) == 3, History.CheckUnlockedBattle(Get<BattleData>("star")));
        }
        Win("a2", 2);
        Assert.Equal(5, History.GetStars(10));
        // This one is opened with stars.
        Win("treasure", 3);
        // The three stars just won are left out, and nothing else in region 13 has been won, so
        // the sum is 0.
        Assert.Equal(0, History.GetStars(13));
    }

    [Fact]
    public void Fights_and_bought_rounds_are_counted_by_the_servers_day()
    {
        var glass = Get<BattleData>("glass");
        // The summary can be cast because the battle has the mode MIRROR. The count is asked for
        // the current server day and not kept as a running total.
        int Today() => ((MirrorBattleHistorySummary)History.GetBattleHistorySummary(glass)!).PlaysOn(TimeSyncManager.GetServerNewDayTime());
        // The second time is 23:59:59 of the first day and counts as 2, the third is midnight one
        // second later and starts again at 1. The last skips a day, so the count must not depend
        // on a visit on each day.
        foreach (
            var (time, fights, rounds) in ((DateTime, int, int)[])
                [(noon, 1, 1), (noon.Date.AddDays(1).AddSeconds(-1), 2, 2), (noon.Date.AddDays(1), 1, 1), (noon.Date.AddDays(3), 1, 1)]
        )
        {
            SetTime(time);
            Win("glass");
            History.IncrementMirrorRefreshCount();
            // The time stands on both sides only so that a failure names the row it came from.
            Assert.Equal((time, fights, rounds), (time, Today(), History.GetCurrentMirrorRefreshCount()));
        }
        // Screens that show how many are left are told.
        var told = Hear<Notification>(Notification.Type.DAILY_REMAINING_BATTLE);
        History.UpdateBattleHistorySummary(new MirrorBattleHistorySummary { count = 1 }, glass, true);
        Assert.Single(told);
        // Nothing is fought or bought on this day, and no reset is called: both counts fall to 0
        // through the date alone.
        SetTime(noon.Date.AddDays(4));
        Assert.Equal((0, 0), (Today(), History.GetCurrentMirrorRefreshCount()));
    }

    [Fact]
    public void Only_new_towers_are_shown_on_the_map()
    {
        // The first list is only the starting point, so towers already held are not news.
        History.SetTowersTaken([1]);
        Assert.Empty(History.newTowersTaken);
        History.SetTowersTaken([1, 2]);
        // Null changes nothing: neither the known towers nor the news from the call before are
        // lost.
        History.SetTowersTaken(null);
        Assert.Equal([2], History.newTowersTaken);
        Assert.Equal([1, 2], History.GetTowersTaken().Order());
    }

    [Fact]
    public void A_victory_completes_its_errands_at_once()
    {
        var errands = Info.MissionsStatusManager;
        // Both lists have the same objective and are open around noon. They differ in type, and
        // the badge can tell them apart.
        errands.SetMissionsStatus(
            new[] { 8, 9 }.ToDictionary(
                list => list,
                _ => new AccountMissionList
                {
                    eventId = 1,
                    startTime = noon.AddDays(-1),
                    endTime = noon.AddDays(1),
                }
            )
        );
        // With false one of the two lists is counted, with true both, hence 1 and 2 after the
        // victory.
        int[] Completed() => [errands.GetNumberOfClaimableMissions(false), errands.GetNumberOfClaimableMissions(true)];
        Assert.Equal([0, 0], Completed());
        var told = Hear<MissionListUpdateNotification>(Notification.Type.MISSION_LIST_UPDATE);
        // Uses the path on which a summary arrives ready-made instead of a battle finished here.
        // Errands have to advance on this path too.
        History.UpdateBattleHistorySummary(
            new()
            {
                count = 1,
                bestBattle = new() { star = 1 },
            },
            Get<BattleData>("a1"),
            true
        );
        Assert.Equal([1, 2], Completed());
        // So badges change at once.
        Assert.Equal([8, 9], told.Select(n => n.missionListId).Distinct().Order());
    }
}
