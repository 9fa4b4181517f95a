/*
 * Plays battles from the server call that starts them to the screen that follows them. Fight
 * enters the game, fetches a battle token, starts the battle and returns once a hero waits for an
 * order. The tests then act through the static BattleRunner.Instance or by presses of the robot,
 * and let time pass with Until and Frames, since answers, turns and scene changes arrive later. A
 * Fault has to be set before the call it should hit, which is why it mostly follows Fight.
 * Outcomes are read from the result popup, the user's history and the list of requests; the two
 * score tests at the end need no battle.
 */
using BattleLib;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Tarnwick.Tests.Main.Screens;
using Xunit;

namespace Tarnwick.Tests.Main.Fights;

/// Battles with their calls to the server.
public sealed class ResultTests : OnlineGame
{
    /// <summary>
    /// These two names serve both to pick the call that a fault hits and to check the order in
    /// which calls were made.
    /// </summary>
    const string start = "startBattle";
    const string end = "endBattle";

    /// <summary>
    /// Adds a second hero and the card that brings it. Fight gives the card only on request, so the
    /// hero does not join the other battles.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "hero wick": {
                    "id": 8, "unitNameReference": "wick", "shard": "wick-shard", "skills": { "actions": [["bonk"]], "ultimate": ["roar", "roar"] },
                    "segments": { "health": [[100, 290]], "attack": [[10, 29]] },
                },
                "shard wick-shard": { "hero": "wick" }, "hero item wick-card": { "hero": "wick" },
            }
            """
        );

    /// <summary>
    /// Looked up at each use because the instance changes: it is null after a battle is left, and a
    /// replay puts its own runner there. Use it only while a battle is loaded.
    /// </summary>
    static BattleRunner Runner => BattleRunner.Instance!;
    /// <summary>
    /// True when the player can give an order: a living unit is selected and no end is registered.
    /// It is false, not an error, while there is no runner or no selection yet.
    /// </summary>
    static bool IsWaiting =>
        BattleRunner.Instance?.HumanController?.SelectedUnit is { } unit && unit.IsAlive() && !Runner.IsEndRegistered();

    /// The second of the two battles takes several turns.
    void Fight(float gauge = -1, bool isWickThere = false, BattleScriptData? script = null)
    {
        EnterGame();
        if (isWickThere)
            Give(1, "wick-card");
        // Index 4 is the fifth battle of the list. The test of the scene after a victory names the
        // same battle by battleId 4, so both must change together.
        var battle = GameDataManager.Current!.GetBattleDataList()[4];
        if (script != null)
            battle.battleScripts = [script];
        // With each modifier at 1, elements neither raise nor lower damage, which keeps the course
        // of a battle independent of them.
        GameDataManager.Current.defaultBattleConfig = new() { elementalModifiersAsSingleArray = [1, 1, 1, 1, 1, 1, 1, 1, 1] };
        Template.Add("figures/tester", () => UnitTemplates.Create(Field.Figure(), "tester"));
        // Each unit gets the same simple figure, so no battle depends on real models.
        foreach (var unit in GameDataManager.Current.names.All<UnitData>())
            unit.prefabAssetReference = new("figures/tester");
        // Taken after the card was given, so that the new hero is part of the team.
        var team = UserInfo.Get().UnitManager.GetUnitListCopy();
        // Declared before it is filled because the callback for a new attempt, passed to its own
        // constructor, has to write to it later.
        BattleLaunchConfig config = null!;
        Ask(
            token =>
            {
                config = new(
                    battle,
                    team,
                    token,
                    () => true,
                    done =>
                        Ask(
                            next =>
                            {
                                // A new attempt keeps the same configuration and only swaps the
                                // token, before done reports success with null. Tests recognise
                                // the new attempt by this changed token. A refusal goes to done as
                                // the error text instead.
                                config.battleToken = next;
                                done(null);
                            },
                            done
                        ),
                    initialUltimateGauge: gauge
                );
                SceneFieldManager.instance.StartBattle(config, false);
            },
            error => Assert.Null(error)
        );
        // Starting runs over several frames. Without this wait the callers would find no runner or
        // no selected hero.
        Until(() => IsWaiting);

        // Sends the start request for the battle and the team, then calls exactly one of the two
        // callbacks when the result comes: begin with the token or refused with the error. Used
        // for the first start and for new attempts.
        void Ask(Action<int> begin, Action<string?> refused) =>
            BattleNetworkHelper.StartBattle(
                new() { battleId = battle.internalId, unitIds = team.ConvertAll(u => u.unitData!.internalId) },
                battle,
                result =>
                {
                    if (result.Succeeded(out StartBattleResponse? answer))
                        begin(answer.battleToken);
                    else
                        refused(result.error);
                }
            );
    }

    /// <summary>
    /// Read from the human player's side of the running battle, so it needs a loaded runner.
    /// </summary>
    static float Gauge => Runner.HumanController!.GetBattleLibPlayer().ultimateSkillEnergy;

    /// <summary>
    /// Null as long as no result screen is open, which lets tests wait for the end with Result !=
    /// null.
    /// </summary>
    static BattleResultData? Result => Popup<BattleResultScreen>()?.Record;

    /// <summary>
    /// In the first case the server handles the call and only its answer is lost, so the victory is
    /// in the history once. In the second the call never arrives and the count stays 0. The player
    /// must be told which of the two happened.
    /// </summary>
    [Theory]
    [InlineData("DropAnswer", "BATTLE_COUNTS", 1)]
    [InlineData("Drop", "BATTLE_DOES_NOT_COUNT", 0)]
    public void After_a_victory_without_an_answer_the_player_hears_whether_it_counts(string trouble, string word, int victories)
    {
        Fight();
        var battle = Runner.LaunchConfig.battle;
        Fault(trouble, end, 2);
        Runner.HumanController!.ToggleAutoBattle();
        // Declines the question about the failed call. The game then finds out what the server
        // knows and answers with a second question.
        Question().OnCancel();
        Until(() => Question().description.text == word);
        Question().OnOk();
        Until(() => Navigation.CurrentMenu is Tarnwick.Main.Menus.Home.Homepage);
        // A battle that was never won may have no summary at all, which counts as 0 here.
        Assert.Equal(victories, UserInfo.Get().BattleHistoryManager.GetBattleHistorySummary(battle)?.count ?? 0);
    }

    /// <summary>
    /// A plain error is a clear refusal, so the battle does not count. If both the end call and the
    /// account are out of reach, the game cannot know and may only say that it may count. Both ways
    /// end at the splash scene, not at the homepage.
    /// </summary>
    [Theory]
    [InlineData("Error", "BATTLE_DOES_NOT_COUNT")]
    // Nor can the account be read.
    [InlineData("Drop", "BATTLE_MAY_COUNT")]
    public void Whoever_gives_up_on_a_victory_reads_what_becomes_of_it(string trouble, string word)
    {
        Fight();
        Fault(trouble, end, trouble == "Drop" ? 2 : 1);
        if (trouble == "Drop")
            Fault(trouble, "/accounts/load", 2);
        Runner.HumanController!.ToggleAutoBattle();
        Question().OnCancel();
        Until(() => Question().description.text == word);
        Question().OnOk();
        Until(() => SceneFieldManager.instance.CurrentSceneType == SceneType.SPLASH);
    }

    [Fact]
    public void A_logged_battle_can_be_repeated_exactly()
    {
        (BattleRecorder.Folder, BattleRecorder.Key) = (Path.Combine(folder, "logs"), "acorn");
        // Folder and key are static and would outlive this test, so the finally block resets them
        // even if an assertion fails.
        try
        {
            Fight();
            // The chosen target is kept for a new attempt.
            var human = Runner.HumanController!;
            // The old token tells the attempts apart later. The marked target is the last enemy
            // slot that holds a unit.
            var (first, marked) = (Runner.LaunchConfig.battleToken, Runner.GetPlayers()[1].GetUnitList().Last(s => s.unitOnSpot != null));
            human.SetAutoBattleSelectedUnit(marked);
            Runner.RetryBattle();
            // IsWaiting alone may still be true for the old attempt, so the token must have
            // changed as well.
            Until(() => Runner.LaunchConfig.battleToken != first && IsWaiting);
            Runner.KeepLog();
            // The first action is chosen by the player, the others by auto mode.
            var (hero, foe) = (human.SelectedUnit!, human.GetFirstAliveEnemy()!.SlotSelecter);
            // The skill is used directly on the unit, so the action is also recorded by a call of
            // its own on the next line, with the same skill and target.
            hero.UseSkill(SkillType.ActionA, foe);
            human.RecordUnitAction(hero.SlotSelecter, (int)SkillType.ActionA, foe);
            human.ToggleAutoBattle();
            Until(() => Result != null);

            // Single also checks the number of logs: none or a second one would fail here.
            var file = Directory.GetFiles(BattleRecorder.Folder).Single();
            // A word of the record must not be found in the file as plain text.
            Assert.DoesNotContain("players", File.ReadAllText(file));
            Popup<BattleResultScreen>()!.OnContinue();
            // The first continue shows the rewards, and a second one right after it would not
            // leave. The pause makes it count as a separate press.
            Frames(60);
            Popup<BattleResultScreen>()!.OnContinue();
            // The battle must be gone before the replay starts, or the next wait could look at the
            // old runner.
            Until(() => !SceneFieldManager.IsSceneLoading && BattleRunner.Instance == null);

            BattleLogs.WatchLast();
            Until(() => BattleRunner.Instance is BattleReplayRunner { Outcome: not null });
            var replay = (BattleReplayRunner)Runner;
            // No difference means that the replay ran as recorded, and the outcome must be the
            // same victory.
            Assert.Equal((null, BattleRecordStatus.Victory), (replay.Difference, replay.Outcome));
            Until(() => !SceneFieldManager.IsSceneLoading && BattleRunner.Instance == null);

            // A recording that cannot be read does not change the screen.
            BattleRecorder.Key = "";
            BattleLogs.Watch(file);
            Assert.Equal(SceneType.MENU, SceneFieldManager.instance.CurrentSceneType);
        }
        finally
        {
            (BattleRecorder.Folder, BattleRecorder.Key) = ("", "");
        }
    }

    [Fact]
    public void The_last_words_of_a_first_victory_do_not_hold_up_the_next()
    {
        // A dialog that is spoken on victory, but only while the battle has not been won before.
        var words = new BattleScriptData
        {
            onlyOnFirstClear = true,
            conditions = [new() { conditionType = BattleScriptConditionType.Victory }],
            actions =
            [
                new()
                {
                    actionType = BattleScriptActionType.Dialog,
                    dialogSequence = new() { dialogElements = [new()] },
                },
            ],
        };
        Fight(script: words);
        Runner.HumanController!.ToggleAutoBattle();
        Until(() => PopupManager.IsDialogRunning);
        // The victory counts even if the program is closed now.
        Start();
        // The first victory already counts, so the dialog is left out this time and the result
        // appears without a tap.
        Fight(script: words);
        Runner.HumanController!.ToggleAutoBattle();
        Until(() => Result != null);
    }

    [Fact]
    public void The_scene_after_a_victory_is_played_once_even_if_the_program_was_closed_before()
    {
        Fight();
        // Ties one dialog to the battle that Fight plays. The restart below comes while the result
        // screen is still open, before the scene could run.
        GameDataManager.Current!.postBattleEvents = new()
        {
            sequences = [new() { battleId = 4, postBattleEvents = [new() { dialogSequence = new() { dialogElements = [new()] } }] }],
        };
        Runner.HumanController!.ToggleAutoBattle();
        Until(() => Result != null);
        Start();
        EnterGame();
        Until(() => PopupManager.IsDialogRunning);
        // The condition taps on each check, moving the dialog forward until the interruption is
        // over. The runner may be null between dialogs, hence the question mark.
        Until(() =>
        {
            PopupManager.instance!.CurrentDialogRunner?.OnTap();
            return !ScreenInterruptionManager.instance.IsRunning;
        });
        Start();
        EnterGame();
        // Gives a wrongly repeated scene time to appear; checking at once would prove nothing.
        Frames(100);
        Assert.False(PopupManager.IsDialogRunning);
    }

    [Fact]
    public void A_won_battle_brings_its_reward_and_leads_back()
    {
        Fight();
        // Read before the battle ends, as the base for the reward of 70.
        var gold = Gold;
        var pause = Runner.HumanController!.Hud.pauseButton;
        Runner.HumanController.ToggleAutoBattle();
        // The end cannot be paused.
        Until(() => !pause.interactable);
        Assert.True(Runner.IsEndRegistered());
        Until(() => Result != null);
        // No hero fell, so all three stars are earned. The gold has to grow by 70 both in the game
        // and on the server.
        Assert.Equal((BattleResultData.Result.VICTORY, 3, gold + 70, Gold), (Result!.result, Result.numStars, Gold, GoldOnServer));
        // Only mirrors and events show stars.
        Assert.DoesNotContain(World.All<Piece>(), p => p.Name == "star-great" && p.owner.ActiveInHierarchy);
        // The keys begin at the way on.
        robot.Press(Key.Tab);
        Assert.Equal("BATTLE_CONTINUE", Focus.Current!.owner.Words());
        // A double click shows the rewards and leaves them there, later than the chest would have opened by itself.
        Popup<BattleResultScreen>()!.OnContinue();
        Popup<BattleResultScreen>()!.OnContinue();
        // Long enough for a late second step to do harm: the rewards must still stand there, shown
        // once.
        Frames(150);
        Assert.Equal("70 | BATTLE_VICTORY | BATTLE_CONTINUE", Popup<BattleResultScreen>()!.owner.Words());
        robot.Press(Key.Escape);
        Until(() => !SceneFieldManager.IsSceneLoading && BattleRunner.Instance == null);
        Assert.Equal(
            1,
            UserInfo.Get().BattleHistoryManager.GetBattleHistorySummary(GameDataManager.Current!.GetBattleDataList()[4])?.count
        );
    }

    [Fact]
    public void A_fallen_hero_costs_a_star()
    {
        // Two heroes are needed, so that one can fall and the other can still win.
        Fight(isWickThere: true);
        // Stars are shown in this mode, so the test can count them on the screen as well as in the
        // result.
        Runner.LaunchConfig.battle.mode = BattleModeEnum.MIRROR;
        Runner.GetPlayers()[0].GetUnitList()[1].unitOnSpot!.BattleLibUnit.AddHp(-1000);
        Runner.HumanController!.ToggleAutoBattle();
        Until(() => Result != null);
        Assert.Equal((BattleResultData.Result.VICTORY, 2), (Result!.result, Result.numStars));
        Assert.Equal(2, World.All<Piece>().Count(p => p.Name == "star-great" && p.owner.ActiveInHierarchy));
        // When all rewards are there, a single press leads away.
        Until(() => robot.Texts.Contains("70"));
        Frames(100);
        robot.Press("BATTLE_CONTINUE");
        Until(() => !SceneFieldManager.IsSceneLoading && BattleRunner.Instance == null);
    }

    /// <summary>
    /// Speed is kept for a new attempt in both cases, auto mode only if the setting says so. The
    /// setting is saved before the battle starts.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_new_attempt_begins_as_the_player_has_fought_before(bool isAutoKept)
    {
        UserHelper.SetAutoModeKeepForBattleSave(isAutoKept);
        Fight();
        var (first, human) = (Runner.LaunchConfig.battleToken, Runner.HumanController!);
        human.Hud.OnSpeedButton();
        human.Hud.OnAutoBattleButton();
        Runner.RetryBattle();
        Until(() => Runner.LaunchConfig.battleToken != first && IsWaiting);
        Assert.Equal(2, Clock.Scale);
        // Time enough for auto mode to act if it were running. Without it the battle must still
        // wait in turn 1.
        Frames(200);
        Assert.Equal(isAutoKept, human.IsAutoBattleRunning());
        if (!isAutoKept)
            Assert.Equal((true, 1), (IsWaiting, Runner.Battle.Turns));
    }

    [Fact]
    public void After_a_defeat_the_player_can_try_again()
    {
        Fight();
        var first = Runner.LaunchConfig.battleToken;
        // Setting the health directly does not end anything by itself, so the next line runs the
        // end of the player's turn, where the defeat is noticed.
        Runner.HumanController!.SelectedUnit!.BattleLibUnit.currentHp = 0;
        Runner.StartRoutine(Runner.EndTurn(Runner.GetPlayers()[0]));
        // The end call has to be finished before the retry, so that the order of requests checked
        // below is settled.
        Until(() => Result != null && NetworkHelper.instance.IsIdle);
        Frames(10);
        Assert.Equal("BATTLE_DEFEAT | BATTLE_DEFEAT_TEXT | [BATTLE_TO_MAP] | [BATTLE_RETRY]", Popup<BattleResultScreen>()!.owner.Read());
        robot.Press("BATTLE_RETRY");
        Until(() => Runner.LaunchConfig.battleToken != first && IsWaiting && !Navigation.IsPopupActive);
        Assert.Equal([start, end, start], Requests(3, start, end).Select(r => r.Split(' ')[0]));
    }

    [Fact]
    public void A_new_attempt_starts_from_the_beginning_and_can_be_given_up_once()
    {
        Fight(gauge: 6);
        var first = Runner.LaunchConfig.battleToken;
        Assert.Equal(6, Gauge);
        // Turn, energy, health and clock are all moved away from their start values, so that the
        // checks after the retry can tell a real reset from an untouched battle.
        Runner.HumanController!.SelectedUnit!.UseSkill(SkillType.ActionA, Runner.HumanController.GetFirstAliveEnemy()!.SlotSelecter);
        Until(() => Runner.Battle.Turns == 2 && IsWaiting);
        Runner.AddCustomSkillEnergy(3, null);
        Runner.OpenPauseMenu();
        Assert.Equal(0, Clock.Scale);
        Runner.HumanController!.SelectedUnit!.BattleLibUnit.currentHp = 5;
        // Called twice on purpose, like ForfeitBattle below: the second call must not begin
        // another attempt or end.
        Runner.RetryBattle();
        Runner.RetryBattle();
        Until(() => Runner.LaunchConfig.battleToken != first && IsWaiting);
        Assert.Equal(6, Gauge);
        Assert.Equal(1, Clock.Scale);
        var hero = Runner.HumanController!.SelectedUnit!;
        Assert.Equal((hero.BattleLibUnit.GetTotalStats().hp, 1), (hero.GetVisibleHP(), Runner.Battle.Turns));
        Runner.ForfeitBattle();
        Runner.ForfeitBattle();
        Until(() => Result != null);
        Assert.Equal(BattleResultData.Result.FORFEIT, Result!.result);
        // The abandoned attempt is ended on the server before the new one starts, which gives two
        // full pairs.
        Assert.Equal([start, end, start, end], Requests(4, start, end).Select(r => r.Split(' ')[0]));
    }

    [Fact]
    public void After_a_new_attempt_the_keys_begin_the_pause_at_its_end_and_not_at_another_attempt()
    {
        Fight();
        var first = Runner.LaunchConfig.battleToken;
        robot.Press(Key.Escape).Wait(1);
        // Leaves the focus on the retry button, the place a reopened pause would wrongly return to
        // if it remembered it.
        Focus.Set(robot.Showing("BATTLE_RETRY").GetAbove<Button>(), true);
        robot.Press(Key.Enter);
        Until(() => Runner.LaunchConfig.battleToken != first && IsWaiting);
        robot.Press(Key.Escape).Wait(1);
        Assert.Equal("BATTLE_RESUME", Focus.Current!.owner.Words());
    }

    [Fact]
    public void The_pause_and_the_end_of_a_battle_tell_what_can_be_done()
    {
        Fight();
        // Collects four moments: in battle, paused, resumed and at the result. The screen may only
        // sleep in the second and the last.
        List<bool> awake = [Screen.StaysAwake];
        robot.Press(Runner.HumanController!.Hud.pauseButton.owner);
        awake.Add(Screen.StaysAwake);
        Frames(10);
        Assert.Equal(
            "BATTLE_PAUSE | <menus/Music> | Music | [Slider] | <menus/Effects> | Sounds | [Slider] | <auto> | BATTLE_KEEP_AUTO | [on] | "
                + "[BATTLE_FORFEIT] | [BATTLE_RETRY] | [BATTLE_RESUME] | [<menus/BattleLog>, BATTLE_SEND_LOG]",
            Popup<BattlePausePopup>()!.owner.Read()
        );
        // Meant for the battle behind, also while an item is being counted.
        NotificationManager.Post(new ItemVisualUpdateNotification(ItemType.GEAR, 1, 0, 1, ReceivableSourceEnum.GIFT), true);
        robot.Press("BATTLE_FORFEIT").Press("BATTLE_RETRY");
        Assert.False(Runner.IsEndRegistered());
        // Nothing has happened between the two presses.
        robot.Press("BATTLE_SEND_LOG").Press("BATTLE_SEND_LOG");
        Popup<BattlePausePopup>()!.OnResumeBattleButton();
        Until(() => Popup<BattlePausePopup>() == null);
        Assert.Equal(1, Clock.Scale);
        awake.Add(Screen.StaysAwake);
        Runner.ForfeitBattle();
        Until(() => Result != null);
        awake.Add(Screen.StaysAwake);
        Assert.Equal([true, false, true, false], awake);
        // The battle display fades out over some frames, so its alpha is read after a short wait.
        Frames(15);
        Assert.Equal(0, Runner.HumanController.Hud.owner.Need<CanvasGroup>().alpha);
        Assert.Equal(
            "BATTLE_FORFEIT_TITLE | BATTLE_FORFEIT_TEXT | [BATTLE_TO_MAP] | [BATTLE_RETRY]",
            Popup<BattleResultScreen>()!.owner.Read()
        );
        robot.Press(Key.Escape);
        Until(() => Navigation.CurrentMenu is Tarnwick.Main.Menus.Home.Homepage);
        // The log button was pressed twice, yet only one upload may be reported.
        Assert.Single(Requests(1, "notifyUploadDone"));
    }

    /// <summary>
    /// The mode is changed on the running battle, so the way back must be chosen from it when the
    /// player leaves.
    /// </summary>
    [Theory]
    [InlineData(BattleModeEnum.NORMAL, ScreenType.HOME)]
    [InlineData(BattleModeEnum.MIRROR, ScreenType.MIRROR)]
    [InlineData(BattleModeEnum.MAGIC_BEAN, ScreenType.MAGIC_BEAN)]
    public void A_lost_battle_leads_back_to_its_own_map(BattleModeEnum mode, ScreenType map)
    {
        Fight();
        Runner.LaunchConfig.battle.mode = mode;
        robot.Press(Key.Escape).Wait(0.5f).Press("BATTLE_FORFEIT");
        Until(() => Result != null);
        Popup<BattleResultScreen>()!.OnReturnButton();
        Until(() => Navigation.CurrentNavigationData?.screenType == map);
    }

    [Fact]
    public void A_refused_new_attempt_counts_as_given_up()
    {
        Fight();
        // Set after Fight, so it hits the start call of the new attempt and not the first one.
        Fault("Error", start, 1, "BATTLE_LOCKED", 400);
        Runner.RetryBattle();
        Question();
        Assert.Equal(BattleResultData.Result.FORFEIT, Tarnwick.Engine.World.First<BattleResultScreen>()?.Record.result);
    }

    /// <summary>
    /// Here the server refuses the victory itself. The player reads the error and confirms it
    /// before the game returns to where it can be started.
    /// </summary>
    [Fact]
    public void A_battle_that_does_not_count_says_so_before_it_leads_away()
    {
        Fight();
        Fault("Error", end, 1, "BATTLE_TOKEN_INVALID", 400);
        Runner.HumanController!.ToggleAutoBattle();
        Until(() => Popup<GenericErrorPopup>() != null);
        Assert.Contains("ERROR_END_BATTLE_TITLE", robot.Texts);
        Question().OnOk();
        Until(() => CanStart);
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(1.5f, 0)]
    [InlineData(1.5f, 0.2f)]
    public void The_parts_of_a_score_add_up(float boost, float hero)
    {
        // A hero bonus of 0 is passed as an empty list, so the case without any bonus is covered
        // too.
        var parts = new BattleResultData.Score(true, 3, 12_345, hero > 0 ? [(hero, "HERO")] : [], boost);
        var told = ScoreDetailData.Of(1000, parts, null);
        // The total is given and the parts are derived from it, so they must add up to exactly
        // 1000, with nothing lost to rounding.
        Assert.Equal(1000, told.details.Sum(d => d.Score));
    }

    [Fact]
    public void The_details_of_a_score_name_each_part()
    {
        EnterGame();
        // Opened directly with its numbers. The total comes first, then each name with its value
        // in the given order.
        Navigation.OpenPopup(new ScoreDetailData(SceneType.MENU, [(10, "BASE"), (5, "BONUS")], 15));
        Frames(30);
        Assert.Equal("15 | BASE | 10 | BONUS | 5", Popup<ScoreDetail>()!.owner.Words());
    }
}
