/*
 * Plays a castle run against the test server and compares what the game holds with what the server
 * has paid and stored. A test enters the castle with StartCastle, walks to a cell with MoveTo and
 * fights there with Fight; a battle can only begin after the move to its cell. Between these steps
 * the tests lose answers, refuse calls or move the clocks, because a castle is open for a limited
 * time. Calls answer through callbacks, so Until lets the game run until a captured variable has
 * changed.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// A run through a castle, in the game and on the server.
public sealed class CastleTests : OnlineGame
{
    const int castle = 1;
    const int hero = 7;

    /// <summary>
    /// Both properties look up the current user again at each use, so they show the newly loaded
    /// account after a test has called Start and EnterGame a second time.
    /// </summary>
    static CastleHistoryManager History => UserInfo.Get().CastleHistoryManager;
    static AccountCastle Run => History.castles[castle];

    [Fact]
    public void The_code_of_a_floor_is_part_of_the_castles_code()
    {
        var run = new AccountCastle { castleCode = CastleCode.Write(["s cb E", "s bb b E"]) };
        Assert.Equal("AwEAAgQBAQg=", run.GetFloorString());
        run.currentPosition.floor = 2;
        // With the position on floor 2, the columns of floor 1 count as completed: "s cb E" has
        // three, hence the 3.
        Assert.Equal(
            (3, CastleCellType.STANDARD_BATTLE),
            (run.GetColumnCompletedCountInPreviousFloors(), CastleCode.Read(run.castleCode)!.CellAt(1, 2, 0))
        );
        // A floor above the last one and an invalid castle cause no error.
        run.currentPosition.floor = 9;
        Assert.Equal("BAEAAgEBAQEBCA==", run.GetFloorString());
        run.castleCode = "AQAAfwE=";
        Assert.Equal("", run.GetFloorString());
    }

    /// <summary>
    /// Returns null if the server accepted the move and its error otherwise, so Assert.NotNull
    /// means a refused move. Loot is taken over only on success. Mind the order: the position takes
    /// the cell before the line, the reverse of the parameters here.
    /// </summary>
    string? MoveTo(int line, int cell, CastleCellType type)
    {
        NetworkResult<CastleMoveToCellResponse>? answer = null;
        Calls.MoveToCell.Send(
            new()
            {
                castleId = castle,
                castlePosition = new(1, cell, line),
                actionData = new() { actionId = (int)type },
            },
            r => answer = r
        );
        Until(() => answer != null);
        if (answer!.Succeeded(out var moved))
            UserInfo.Get().TakeLoots(moved);
        return answer.error;
    }

    /// <summary>
    /// Plays a whole battle: the end is sent from within the callback of the start, and the result
    /// is that of the end. If the start is refused, the assertion in the callback fails. The action
    /// in meanwhile runs while the battle is open, after the server has answered the start and
    /// before the end is sent.
    /// </summary>
    NetworkResult Fight(bool isVictory, float healthLeft, Action? meanwhile = null)
    {
        NetworkResult? end = null;
        var team = new List<UnitBattleData>
        {
            new() { id = hero, currentHp = Run.GetUnitHp(hero) },
        };
        CastleNetworkHelper.StartCastleBattle(new() { castleId = castle, listUnitHp = team }, started =>
        {
            Assert.Null(started.error);
            meanwhile?.Invoke();
            team[0].currentHp = healthLeft;
            CastleNetworkHelper.EndCastleBattle(
                new()
                {
                    castleId = castle,
                    isVictory = isVictory,
                    listUnitHp = team,
                    unitIds = [hero],
                    mapEnemyHp = new() { [0] = 40 },
                },
                GameDataManager.Current!.GetBattleDataList()[3],
                r => end = r
            );
        });
        Until(() => end != null);
        return end!;
    }

    [Fact]
    public void A_run_keeps_its_position_health_and_blessings()
    {
        EnterGame();
        var begun = false;
        History.StartCastle(castle, () => begun = true);
        Until(() => begun);
        Assert.NotNull(MoveTo(3, 1, CastleCellType.STANDARD_BATTLE));
        Assert.Null(MoveTo(2, 2, CastleCellType.STANDARD_BATTLE));

        // After a defeat the enemies keep their wounds, and the battle must be won before the player can move on.
        UserInfo.Get().BattleHistoryManager.lastBeatenBattle = GameDataManager.Current!.GetBattleDataList()[3];
        Assert.Null(Fight(false, 25).error);
        Assert.Null(UserInfo.Get().BattleHistoryManager.lastBeatenBattle);
        Assert.Equal((25, 40), (Run.GetUnitHp(hero), Run.lastCastleBattle.mapEnemyHp[0]));
        Assert.NotNull(MoveTo(3, 1, CastleCellType.STANDARD_BATTLE));
        Assert.Null(Fight(true, 10).error);
        // The tests with a single victory expect 1030 as well, so the defeat before has paid
        // nothing.
        Assert.Equal((1030, 1030), (Gold, GoldOnServer));
        var cards = Run.chooseOneBlessingList;
        Assert.Equal(3, cards.Distinct().Count());
        var chosen = false;
        CastleNetworkHelper.ChooseBlessing(castle, cards[0], () => chosen = true);
        Until(() => chosen);

        // Another device continues the same run.
        Start();
        EnterGame();
        Assert.Equal(
            (2, 2, 1, 1, 10f),
            (Run.currentPosition.line, Run.currentPosition.cell, Run.victoryCount, Run.blessingList.Count, Run.GetUnitHp(hero))
        );
        // The lost battle counts for the hero too: two battles here, but a victoryCount of 1
        // above.
        Assert.Equal(2, UserInfo.Get().UnitManager.GetUnitConfig(hero)!.battleCount);
    }

    [Fact]
    public void A_battle_that_ends_after_the_castle_has_closed_is_paid()
    {
        EnterGame();
        var begun = false;
        History.StartCastle(castle, () => begun = true);
        Until(() => begun);
        Assert.Null(MoveTo(2, 2, CastleCellType.STANDARD_BATTLE));
        // The server's clock jumps eight days between start and end. The battle is still paid, but
        // no blessings are offered and the next move is refused.
        Assert.Null(Fight(true, 10, () => server.Services.Clock.Offset += TimeSpan.FromDays(8)).error);
        Assert.Equal((1030, 1030), (Gold, GoldOnServer));
        Assert.Empty(Run.chooseOneBlessingList);
        Assert.Equal("CASTLE_CLOSED", MoveTo(3, 1, CastleCellType.STANDARD_BATTLE));
    }

    [Fact]
    public void A_battle_whose_beginning_got_lost_last_week_is_begun_anew_in_this_weeks_castle()
    {
        EnterGame();
        GoToBattle();
        // The call is repeated once after a lost connection, so two dropped answers use up both
        // attempts and the error reaches the callback.
        Fault("DropAnswer", "castle/startBattle", 2);
        string? error = null;
        CastleNetworkHelper.StartCastleBattle(
            new() { castleId = castle, listUnitHp = [new() { id = hero, currentHp = Run.GetUnitHp(hero) }] },
            result => error = result.error
        );
        Until(() => error != null);
        Later(TimeSpan.FromDays(7));
        GoToBattle();
        Assert.Null(Fight(true, 10).error);
        Assert.Equal((1030, 1030), (Gold, GoldOnServer));

        // Used once in each week: the second call must enter the castle of the new week and reach
        // the battle there, although a start from the old week was left unanswered.
        void GoToBattle()
        {
            var begun = false;
            History.StartCastle(castle, () => begun = true);
            Until(() => begun);
            Assert.Null(MoveTo(2, 2, CastleCellType.STANDARD_BATTLE));
        }
    }

    [Fact]
    public void A_castle_that_closes_while_it_is_entered_is_entered_in_its_next_week()
    {
        EnterGame();
        // Has to be registered before StartCastle sends its call. The server's clock and the
        // game's synchronised time move together; if only one moved, the two sides would disagree
        // about which week it is.
        WhenAnswered<CastleStartResponse>(() =>
        {
            server.Services.Clock.Offset += TimeSpan.FromDays(7);
            TimeSyncManager.Update(server.Services.Clock.Milliseconds);
        });
        var begun = false;
        History.StartCastle(castle, () => begun = true, () => Assert.Fail("The next castle is open"));
        Until(() => begun);
        Assert.True(Run.IsActiveAndRunning());
    }

    [Fact]
    public void A_castle_and_a_battle_that_are_refused_can_be_begun_again()
    {
        EnterGame();
        var (begun, failed) = (0, 0);
        void Begin() => History.StartCastle(castle, () => begun++, () => failed++);
        Fault("Error", "startCastle", code: "BROKEN", status: 400);
        Begin();
        Assert.Equal(TextProvider.GetText("CASTLE_ERROR"), Question().description.text);
        Question().OnOk();
        // After the refusal only the failure callback has run, and currentCastleId is -1, so no
        // half-begun run stands in the way of the second attempt.
        Assert.Equal((0, 1, -1), (begun, failed, History.currentCastleId));
        Begin();
        Until(() => begun == 1);
        Assert.Null(MoveTo(2, 2, CastleCellType.STANDARD_BATTLE));

        // The curtain that has closed for the battle opens again.
        Fault("Error", "castle/startBattle", code: "BROKEN", status: 400);
        string? error = null;
        CastleNetworkHelper.StartCastleBattle(new() { castleId = castle, listUnitHp = [new() { id = hero, currentHp = 50 }] }, result =>
            error = result.error
        );
        // Checked without waiting, because the curtain has to close as soon as the call is made.
        // It may open again some frames after the error, so the next line waits for both.
        Assert.False(SceneFieldManager.instance.fading!.IsInStandBy());
        Until(() => error != null && SceneFieldManager.instance.fading.IsInStandBy());
        Assert.Null(Fight(true, 10).error);
    }

    [Fact]
    public void A_castle_is_entered_although_the_answer_got_lost()
    {
        EnterGame();
        Fault("DropAnswer", "startCastle", 2);
        var begun = false;
        History.StartCastle(castle, () => begun = true, () => Assert.Fail("The castle is open"));
        // Both attempts lose their answer and the player is asked whether to go on. Even after
        // declining, the castle must be entered, since the server has already begun the run; the
        // failure callback would fail the test.
        Question().OnCancel();
        Until(() => begun);
        Assert.Equal(castle, History.currentCastleId);
    }
}
