/*
 * Checks the managers behind UserInfo that hold the player's state: guild, errands, castles,
 * events, inventory, lessons, little games, daily calendar, name and level. A test usually brings
 * a manager into a known state, hands it what a server's answer or another device would bring, and
 * then reads the manager again. PlayerFixture supplies the managers, the clock at noon and the
 * small content, to which the records below are added. Where an announcement matters, the listener
 * is registered with Hear before the change, since earlier notifications are not delivered to it.
 */
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Client.Player;

/// <summary>
/// The ids are used again in the tests: both castles are WEEKLY so that their victories add up, 420
/// is the only gear that exists, 2 is the hero's calendar and 9 is the list of errands whose
/// counter is changed.
/// </summary>
public sealed class PlayerStateTests()
    : PlayerFixture(
        """
        {
            "castle tower": { "id": 1, "missionTag": "WEEKLY" }, "castle cellar": { "id": 2, "missionTag": "WEEKLY" }, "gear spoon": { "id": 420 }, "calendar hero": { "id": 2 },
            "missions daily": { "id": 9, "missions": [{ "id": 1, "enabled": true, "objectives": [{ "type": "LEVEL_UP_UNIT", "goal": 5 }], "loots": ["1 gold"] }] },
        }
        """
    )
{
    [Fact]
    public void Changes_of_the_guild_are_announced_to_the_screens_that_show_them()
    {
        var guild = Info.GuildManager;
        // The last argument is the time of joining, which can be left out, as the next test does.
        guild.Set(new() { id = 3 }, null, GuildInfo.Role.MASTER, 77);
        Assert.Equal((77, GuildInfo.Role.MASTER), (guild.JoinTime, guild.Role));
        foreach (
            var (change, type) in ((Action, Notification.Type)[])
                [
                    (() => guild.Rename("Owls"), Notification.Type.GUILD_NAME_UPDATE),
                    (() => guild.ChangeIcon(new()), Notification.Type.GUILD_ICON_UPDATE),
                    (() => guild.Announce("Soup at nine"), Notification.Type.GUILD_ANNOUNCE),
                    (() => guild.Settings(new()), Notification.Type.GUILD_SETTINGS),
                ]
        )
        {
            // A new listener is made for each change and ignores what was posted before, so
            // exactly one notification is expected each time.
            var heard = Hear<Notification>(type);
            change();
            // The type stands on both sides only so that a failure tells which of the four changes
            // was not announced.
            Assert.Equal((type, 1), (type, heard.Count));
        }
    }

    [Fact]
    public void Who_changes_the_guild_leaves_the_former_one_as_it_was()
    {
        // The test keeps its own references to both objects, to see whether a later call writes
        // into a guild that was set earlier.
        var (owls, crows) = (new GuildInfo { id = 3, name = "Owls" }, new GuildInfo { id = 4, name = "Crows" });
        Info.GuildManager.Set(owls, null, GuildInfo.Role.MASTER);
        Info.GuildManager.Set(crows, null, GuildInfo.Role.MEMBER);
        // The second Set has to exchange the guild object. If it copied the new values into the
        // old one, owls.name would now be \"Crows\".
        Assert.Equal((4, "Crows", "Owls"), (Info.GuildManager.Guild!.id, Info.GuildManager.Guild.name, owls.name));
        // A list brings news of guilds that were seen before.
        Info.GuildManager.ProcessGuildList([new() { id = 3, name = "Barn Owls" }]);
        // The list holds a new object with id 3, yet the name arrives in the object that was set
        // at the start: known guilds are found by id and updated in place, even when they are no
        // longer the player's own.
        Assert.Equal("Barn Owls", owls.name);
    }

    /// An errand can count the same deed in several places.
    [Fact]
    public void Counters_of_errands_are_told_apart_by_their_parameters()
    {
        var status = new MissionListStatus();
        foreach (var region in (int[])[1, 2])
            status.SetCriteriaCurrentValue(
                new()
                {
                    type = 4,
                    parameters = [region],
                    value = 10 * region,
                }
            );
        // The last two arguments are the old and the new value. Only the counter with parameter 2
        // goes from 20 to 21; parameter 1 keeps its 10, and parameter 3, which was never counted,
        // reads as 0.
        status.SetCriteriaNewValue(4, [2], 20, 21);
        MissionObjective In(int region) => new((MissionObjectiveType)4, 1) { parameters = [region] };
        Assert.Equal([10, 21, 0], new[] { 1, 2, 3 }.Select(r => status.GetCurrentCriteriaValue(In(r))));
    }

    [Fact]
    public void New_errands_begin_with_nothing_of_the_last_ones()
    {
        var status = new MissionListStatus { claimableMissionsCount = 2 };
        // Counter 9, the two claimable missions and both collected marks belong to the old
        // errands. None of them may be left at the end.
        status.SetCriteriaCurrentValue(new() { type = 4, value = 9 });
        (status.missionCollectedStatus[1], status.chestCollectedStatus[1]) = (true, true);
        // Entry 7 ended an hour before the clock's noon, so its time is over when the next one is
        // looked at.
        status.Restore(7, noon.AddDays(-1), noon.AddHours(-1));
        ScheduleEvent next = new()
        {
            id = 8,
            startTimeTicks = noon.AddMinutes(-1).Ticks,
            endTimeTicks = noon.AddDays(1).Ticks,
        };
        // The server's first counter for the new errands comes before the calendar.
        Assert.True(status.ExpectNews());
        // This value arrives after ExpectNews and before Follow, so it already belongs to entry 8.
        // Follow must take over the new entry without wiping it.
        status.SetCriteriaCurrentValue(new() { type = 4, value = 1 });
        Assert.False(status.Follow([next]));
        // The counter has to be 1: a 9 would be left from the old errands, and a 0 would mean that
        // Follow had thrown away the early news.
        Assert.Equal(
            (8, 1, 0, 0, 0),
            (
                status.schedulerEventId,
                (int)status.GetCurrentCriteriaValue(new((MissionObjectiveType)4, 1)),
                status.claimableMissionsCount,
                status.missionCollectedStatus.Count,
                status.chestCollectedStatus.Count
            )
        );
    }

    [Fact]
    public void The_way_back_from_another_event_leads_to_the_former_castle()
    {
        var (events, castles) = (Info.EventHistoryManager, Info.CastleHistoryManager);
        (events.currentEventId, castles.currentCastleId, castles.currentCastleType) = (3, 4, CastleType.EVENT);
        // The constructor remembers the current event and castle, so it has to run before they are
        // changed. Resume writes the remembered values back.
        var place = new Whereabouts();
        (events.currentEventId, castles.currentCastleId, castles.currentCastleType) = (5, 6, CastleType.NORMAL);
        place.Resume();
        Assert.Equal((3, 4, CastleType.EVENT), (events.currentEventId, castles.currentCastleId, castles.currentCastleType));
    }

    [Fact]
    public void A_column_of_a_castle_is_completed_with_its_battle_and_victories_outlast_the_run()
    {
        var castles = Info.CastleHistoryManager;
        // Two cells are chosen in each run, and three victories are counted. Castle 1 is running
        // and castle 2 has expired, which matters for the sum at the end.
        AccountCastle Run(int id) =>
            new()
            {
                castleId = id,
                castleCode = CastleCode.Write(["s cb E", "s bb b E"]),
                selectedCellHistory = [1, 2],
                victoryCount = 3,
            };
        (castles.castles[1], castles.expiredCastles[2]) = (Run(1), Run(2));
        Assert.Equal(2, castles.GetColumnCompletedInCurrentFloor(1));
        // The second cell was chosen but its battle is still open, so one column less is complete:
        // 1 instead of 2.
        castles.castles[1].lastCastleBattle.lastBattleUnfinished = true;
        Assert.Equal(1, castles.GetColumnCompletedInCurrentFloor(1));
        // Three victories of the running castle and three of the expired one make 6. The open
        // battle takes nothing away.
        Assert.Equal(6, castles.GetCompletedCountFormissionTag(CastleData.CastleMissionTag.WEEKLY));
    }

    [Fact]
    public void Players_without_a_place_on_a_board_have_no_rank()
    {
        var events = Info.EventHistoryManager;
        events.SetLeaderboardRank("fair", 4, 100);
        // A board without an entry and a missing key both give -1, so callers can ask without
        // checking first.
        Assert.Equal([4, -1, -1], new[] { "fair", "castle", null }.Select(events.GetLeaderboardRank));
    }

    [Fact]
    public void A_chosen_name_is_the_same_in_all_languages()
    {
        var texts = new Translations
        {
            ["en"] = new() { ["PLAYER_SOMEBODY"] = "Somebody" },
            ["fr"] = new() { ["PLAYER_SOMEBODY"] = "Quelqu’un" },
        };
        // Gaps are filled before the texts are turned into settings, because the provider gets
        // only the result.
        texts.FillGaps();
        root.Add(new TextProvider { defaultLoca = texts.ToLocaSettings() });
        // Switches the language before each reading, and the spread runs the two steps in order.
        // The provider is left in French afterwards, so a reading must not rely on the language it
        // finds.
        string[] Read() =>
            [
                .. new[] { "en", "fr" }.Select(language =>
                {
                    TextProvider.instance!.SetLang(language);
                    return Info.Name;
                }),
            ];
        // Without a chosen name the player is shown under a translated one, which therefore
        // changes with the language.
        Assert.Equal(["Somebody", "Quelqu’un"], Read());
        Info.Name = "Maren";
        Assert.Equal(["Maren", "Maren"], Read());
    }

    /// The account has been read since the call was sent, and includes what the call has changed.
    [Theory]
    [InlineData(0, 7, 8, 9)]
    [InlineData(-1, 0, 2, 3)]
    public void An_answer_that_is_older_than_the_account_changes_no_amounts(int readBefore, int gold, int spoons, int levels)
    {
        var counter = (int)MissionObjectiveType.LEVEL_UP_UNIT;
        // The account already has 2 spoons and, below, a counter of 3, but no gold. These are the
        // amounts that have to remain when the answer is too old.
        Info.InventoryManager.UpdateItem(ItemType.GEAR, 420, 2, false, ReceivableSourceEnum.GIFT, ReceivableSourceEnum.GIFT);
        Info.MissionsStatusManager.SetMissionsStatus(
            new Dictionary<int, AccountMissionList> { [9] = new() { criteriaStatuses = [new() { type = counter, value = 3 }] } }
        );
        // The three changes carry new totals, not differences. With readBefore 0 they replace the
        // amounts, giving 7, 8 and 9; with -1 they are passed over, and 0, 2 and 3 stay.
        Info.TakeLoots(
            new()
            {
                readBefore = readBefore,
                changes =
                [
                    new CurrencyChangeTracer { currencyType = (int)CurrencyEnum.GOLD, newValue = 7 },
                    new ItemChangeTracer
                    {
                        itemType = (int)ItemType.GEAR,
                        itemId = 420,
                        oldValue = 2,
                        newValue = 8,
                    },
                    new MissionCriteriaChangeTracer
                    {
                        missionListId = 9,
                        type = counter,
                        oldValue = 3,
                        newValue = 9,
                    },
                ],
            }
        );
        Assert.Equal(
            (gold, spoons, levels),
            (
                (int)Info.CurrencyManager.GetCurrency(CurrencyEnum.GOLD),
                (int)Info.InventoryManager.GetQuantityOfItem(ItemType.GEAR, 420),
                (int)Info.MissionsStatusManager.GetCriteriaCurrentValue(9, new(MissionObjectiveType.LEVEL_UP_UNIT, 5))
            )
        );
    }

    [Fact]
    public void Items_that_no_longer_exist_are_left_out()
    {
        var items = new InventoryManager();
        // Stacks hands out the manager's own list, so what is added here is in the inventory. No
        // record has the id 77.
        items.Stacks(ItemType.GEAR).AddRange([new() { itemId = 420, quantity = 2 }, new() { itemId = 77, quantity = 3 }]);
        // Taking over an inventory removes unknown items from the very object that was handed in,
        // which is why the test can look at items afterwards.
        Info.SetInventoryManager(items);
        Assert.Equal(420, Assert.Single(items.Stacks(ItemType.GEAR)).itemId);
    }

    [Fact]
    public void Only_survivors_go_on_in_a_castle()
    {
        var run = new AccountCastle { team = [new(100, CastleUnitType.OWNED) { id = 7 }, new(100, CastleUnitType.OWNED) { id = 8 }] };
        // GetPlayerUnit gives the unit of the run itself, so a change to its health is seen by
        // GetTeam. Zero is out, and a single point is enough to go on.
        run.GetPlayerUnit(7, CastleUnitType.OWNED).currentHp = 0;
        run.GetPlayerUnit(8, CastleUnitType.OWNED).currentHp = 1;
        Assert.Equal(8, Assert.Single(run.GetTeam()).id);
    }

    [Fact]
    public void Lessons_that_were_finished_on_another_device_are_not_repeated()
    {
        var lessons = new TutorialState { finishedSequences = ["map"] };
        lessons.UpdateSequenceState("gear", "first");
        var other = new TutorialState { finishedSequences = ["heroes"] };
        other.UpdateSequenceState("gear", "second");
        // The finished lessons of both sides are joined, so nothing learned here is lost. For a
        // lesson that both have begun, the step of the other device wins.
        lessons.Update(other);
        Assert.Equal(["heroes", "map"], lessons.finishedSequences.Order());
        Assert.Equal("second", lessons.sequenceStates["gear"].stepName);
    }

    [Fact]
    public void A_run_that_another_device_has_begun_replaces_the_finished_one()
    {
        var castles = Info.CastleHistoryManager;
        // The entry sets the identity of the run as well as its end, so two entries stand for two
        // openings of the same castle.
        AccountCastle Run(int entry, int victories) =>
            new()
            {
                castleId = 1,
                schedulerEventId = entry,
                endTimeTicks = noon.AddDays(entry).Ticks,
                victoryCount = victories,
            };
        castles.SetCastleHistory(new() { [1] = Run(1, 5) });
        // First the same entry comes with more victories, 6 after 5, then another entry with none.
        // The second must win although its count is lower, so the higher count cannot be what
        // decides.
        foreach (var (entry, victories) in new[] { (1, 6), (2, 0) })
        {
            castles.SetCastleHistory(new() { [1] = Run(entry, victories) });
            Assert.Equal((entry, victories), (castles.castles[1].schedulerEventId, castles.castles[1].victoryCount));
        }
    }

    [Fact]
    public void Little_games_are_new_until_the_player_has_seen_them()
    {
        var games = Info.MinigameStatusManager;
        // Has to come before Refresh, which uses the mark to choose between NEW and UNLOCKED: game
        // 1 becomes NEW, game 2 UNLOCKED.
        UserHelper.SetMinigameSeen(2);
        foreach (var id in (int[])[1, 2])
            games.Refresh(new() { internalId = id });
        // This one needs a spoon.
        MinigameData locked = new()
        {
            internalId = 4,
            minigameUnlockCondition = new() { unlockType = GlobalUnlockType.ItemUnlock, itemUnlock = Get<ItemData>("spoon") },
        };
        // The player of this test has no items, so the condition is not met.
        Assert.Equal(MinigameStatuses.LOCKED, games.Refresh(locked));
        // Game 3 was never refreshed; setting its status is enough for it to be listed and
        // counted.
        games.SetStatus(3, MinigameStatuses.COMPLETED);
        Assert.Equal(
            [MinigameStatuses.NEW, MinigameStatuses.UNLOCKED, MinigameStatuses.COMPLETED],
            new[] { 1, 2, 3 }.Select(games.GetMinigameStatuses)
        );
        // Only game 1 counts as new. The locked game 4 is in neither number.
        Assert.Equal((1, 1), (games.GetNewCount(), games.GetCompletedCount()));
    }

    [Fact]
    public void A_castle_that_was_entered_no_longer_waits()
    {
        var castles = Info.CastleHistoryManager;
        (castles.waitingCastles[1], castles.expiredCastles[1]) = (new(), new());
        // Entering makes the castle the current one and removes it from both the waiting and the
        // expired castles, so that it is not listed twice.
        castles.UpdateAccountCastle(1, new() { castleId = 1 });
        Assert.Equal((1, 0, 0), (castles.currentCastleId, castles.waitingCastles.Count, castles.expiredCastles.Count));
    }

    [Fact]
    public void What_another_device_has_done_in_an_event_counts_here()
    {
        var events = Info.EventHistoryManager;
        events.SetEventHistory(new() { [3] = new() { schedulerEventId = 5 } });
        // The same event with the same schedulerEventId comes a second time. It must not be passed
        // over as known, because the purchase and the energy item are news.
        events.SetEventHistory(
            new()
            {
                [3] = new()
                {
                    schedulerEventId = 5,
                    madeAPurchase = true,
                    energyItemMap = new() { [7] = new() { startTime = 99 } },
                },
            }
        );
        Assert.Equal((true, 99), (events.enteredEvents[3].madeAPurchase, events.enteredEvents[3].energyItemMap[7].startTime));
    }

    [Fact]
    public void A_castle_is_completed_at_the_last_chest_of_its_last_floor()
    {
        var run = new AccountCastle { castleCode = CastleCode.Write(["s cb E", "s bb b E"]) };
        List<(int, int)> ends = [];
        foreach (var floor in (int[])[1, 2])
            for (var line = 1; line < 6; line++)
            {
                run.currentPosition = new(floor, 1, line);
                if (run.IsCompleted())
                    ends.Add((floor, line));
            }
        Assert.Equal([(2, 4)], ends);
    }

    [Fact]
    public void A_purchase_for_an_event_boosts_it_at_once()
    {
        var events = Info.EventHistoryManager;
        // The event has to be entered before the purchase, since the mark is kept in its entry.
        // The purchase finds that entry by the internalId 3.
        events.SetEventHistory(new() { [3] = new() { schedulerEventId = 5 } });
        var heard = Hear<Notification>(Notification.Type.BOOST);
        // The test calls no manager itself: the event's manager has to be listening for purchases,
        // and it answers with a BOOST of its own.
        NotificationManager.Post(new IAPPurchasedNotification(new() { eventData = new MiningEventData { internalId = 3 } }));
        Assert.Equal((true, 1), (events.enteredEvents[3].madeAPurchase, heard.Count));
    }

    [Fact]
    public void The_calendar_of_a_hero_tells_when_others_can_get_him()
    {
        // No status comes from the server, so the one that is read below has to be made from the
        // schedule.
        Info.DailyLoginManager.SetDailyLoginStatus(null);
        ScheduleManager.instance.UpdateScheduledEventList([
            new()
            {
                // The entry's own id is 5, but the status is found by dailyListId 2, the id of the
                // calendar record.
                id = 5,
                kind = ScheduleKind.DailyLogin,
                data = new DailyLoginScheduleEventData { dailyListId = 2, additionalTimer = noon.AddDays(3).ToString("O") },
                startTimeTicks = noon.AddDays(-1).Ticks,
                endTimeTicks = noon.AddDays(7).Ticks,
            },
        ]);
        // The date travels as text in the round-trip format and is kept as ticks. Since noon is in
        // UTC, no time zone shifts it on the way.
        Assert.Equal(noon.AddDays(3).Ticks, Info.DailyLoginManager.GetDailyLoginStatus(2)!.additionalTimer);
    }

    [Fact]
    public void The_level_is_always_that_of_the_answer_but_only_a_higher_one_is_celebrated()
    {
        var celebrated = new List<(int, int)>();
        User.instance.LevelRaised += (old, now) => celebrated.Add((old, now));
        // The sequence holds a rise, a fall, a repetition and a rise from the lowered level.
        foreach (var level in new[] { 5, 3, 3, 4 })
        {
            Info.UpdateChanges([new PlayerLevelChangeTracer { newValue = level }], default, false);
            Assert.Equal(level, Info.Level);
        }
        // The fall from 5 to 3 is taken over silently. The next rise is measured from the level
        // then held, so it is told as 3 to 4 although the player had reached 5 before.
        Assert.Equal([(0, 5), (3, 4)], celebrated);
    }
}
