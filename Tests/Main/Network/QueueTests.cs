/*
 * Plays the game against a test server that fails on demand, and checks what callbacks receive,
 * what the player is asked and whether game and server end with the same gold. A test plans faults
 * for a named call, sends calls through LevelUp, Fight or Calls, lets time pass with Until or
 * Frames, and answers popups through Question. Order matters: a fault must be planned before the
 * call it shall strike. Request lines read as call name, number of the try and status, so
 * "endBattle 2 200" is a second try that succeeded.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Main.Network;

/// Calls during which the connection, the session or the server fails.
public sealed class QueueTests : OnlineGame
{
    const int hero = 7;

    public QueueTests()
    {
        // These calls are sent without the screens that apply their answers.
        isOneSided = true;
        // xUnit builds a new instance for each test case, so each one starts inside the game. The
        // expected sums count from 1000 gold.
        EnterGame();
    }

    /// A whole battle that costs 10 gold and brings 50.
    NetworkResult? Fight(bool isVictory = true, TeamConfig? team = null)
    {
        NetworkResult? end = null;
        var battle = GameDataManager.Current!.GetBattleDataList()[3];
        var request = new StartBattleRequest
        {
            battleId = 3,
            unitIds = [hero],
            teamConfig = team,
        };
        // The end of the battle is sent only from the callback of its start. If the start fails,
        // its result becomes the result of the whole fight and no end is sent.
        BattleNetworkHelper.StartBattle(request, battle, started =>
        {
            if (started.error != null)
                end = started;
            else
                BattleNetworkHelper.EndBattle(
                    new()
                    {
                        isVictory = isVictory,
                        battleId = 3,
                        star = 3,
                        unitIds = [hero],
                        aliveUnitIds = [hero],
                    },
                    battle,
                    r => end = r
                );
        });
        // An error popup ends the wait too, and then the result is still null. Callers that write
        // Fight()!.error therefore also fail when the player was asked something unexpected.
        Until(() => end != null || Popup<GenericErrorPopup>() != null);
        return end;
    }

    /// <summary>
    /// Returns before any answer has come, and always returns null, so a test that needs the
    /// outcome must pass a callback. A level-up that succeeds takes the account from 1000 gold to
    /// 900.
    /// </summary>
    static NetworkResult? LevelUp(Action<NetworkResult>? done = null)
    {
        Calls.LevelUpUnit.Send(new(hero, 2), r => done?.Invoke(r));
        return null;
    }

    [Fact]
    public void A_battle_pays_once_though_its_first_answer_was_lost()
    {
        // The server carries out the call and only its answer is lost. The game repeats it without
        // asking, so both tries are logged with 200. Paying twice would give 1000 - 10 + 50 + 50 =
        // 1090 instead of 1040.
        Fault("DropAnswer", "endBattle");
        Assert.Null(Fight()!.error);
        Assert.Equal((1040, 1040), (Gold, GoldOnServer));
        Assert.Equal(["endBattle 1 200", "endBattle 2 200"], Requests(2, "endBattle").Order());
        Fight(isVictory: false);
        // The defeat costs 10 and brings nothing, so 1040 becomes 1030. It also shows that the
        // repeated end does not stand in for the end of this new battle.
        Assert.Equal((1030, 1030), (Gold, GoldOnServer));
    }

    [Fact]
    public void While_a_strangers_page_answers_the_account_is_not_asked_for_again_and_again()
    {
        Fault("Stranger", "", 999, "<html>Welcome to our hotel</html>");
        LevelUp();
        Frames(100);
        // The fault is planned 999 times so that it outlasts the 100 frames. At least one load
        // must be tried, but no more than three, or the game would be flooding whatever answers.
        Assert.InRange(Requests(0, "/accounts/load").Count(), 1, 3);
    }

    [Fact]
    public void Calls_wait_while_the_player_is_asked()
    {
        var answers = new List<string?>();
        // Two failures are planned: one raises the question, the other meets the retry and raises
        // it again.
        Fault("Error", "unitLevelUp", 2);
        LevelUp(r => answers.Add(r.error));
        Calls.CompleteFtue.Send(new(), r => answers.Add("next"));
        // A screen waits, too, but nothing covers the question.
        var network = NetworkHelper.instance;
        network.DisplayLoadingOverlay(true);
        var question = Question();
        Frames(3);
        // The overlay was switched on by hand two steps earlier. It must stay hidden while the
        // question is open, as it would otherwise lie over the buttons.
        Assert.False(network.IsLoadingOverlayActive());
        question.OnRetry();
        Assert.True(network.IsWaitingLocally);
        Frames(20);
        // The retry has failed by now and the player is being asked again. Neither callback may
        // have run, because the second call waits behind the first.
        Assert.Empty(answers);
        Question().OnCancel();
        network.DisplayLoadingOverlay(false);
        Until(() => answers.Count == 2);
        Assert.Equal(["INTERNAL_ERROR", "next"], answers);
        // The try number rises from 1 to 2 with the retry, and completeFtue goes out only after
        // the cancel. TakeLast leaves out a matching request from before this test's calls.
        Assert.Equal(
            ["unitLevelUp 1 500", "unitLevelUp 2 500", "completeFtue 1 200"],
            Requests(4, "unitLevelUp", "completeFtue").TakeLast(3)
        );
    }

    /// <summary>
    /// Codes with status 500 or 503 lead to a question that offers a retry, while status 400 goes
    /// straight to the callback. With one planned fault, the retry succeeds and the error is null.
    /// </summary>
    [Theory]
    [InlineData("INTERNAL_ERROR", 500, true)]
    [InlineData("PLATFORM_ERROR", 500, true)]
    [InlineData("SERVICE_UNAVAILABLE", 503, true)]
    [InlineData("DISK_ERROR", 503, true)]
    [InlineData("BAD_LEVEL", 400, false)]
    public void Calls_can_be_repeated_after_faults_of_the_server_but_not_after_refusals(string code, int status, bool canRepeat)
    {
        // Null means success here, so the start value must be some other text, or the wait could
        // not tell an answer from none.
        string? answer = "none";
        Fault("Error", "unitLevelUp", 1, code, status);
        LevelUp(r => answer = r.error);
        if (canRepeat)
            Question().OnRetry();
        Until(() => answer != "none" || Popup<GenericErrorPopup>() != null);
        Assert.Equal(canRepeat ? null : code, answer);
    }

    [Theory]
    [InlineData("Error", "BAD_LEVEL", 400, "BAD_LEVEL")]
    [InlineData("Error", "INTERNAL_ERROR", 500, "INTERNAL_ERROR")]
    [InlineData("DropAnswer", "", 0, "ANSWER_LOST")]
    // Nor can the account be read.
    [InlineData("Drop", "", 0, "NO_CONNECTION_ERROR")]
    public void Whoever_has_cancelled_is_told_what_has_failed(string fault, string code, int status, string reason)
    {
        // A lost answer or connection is first repeated silently, so it takes two faults to reach
        // the player. An error with a status raises its question, or its refusal, at the first
        // one.
        Fault(fault, "unitLevelUp", status == 0 ? 2 : 1, code, status);
        // After a cancelled call the account is read to learn what happened. If that works the
        // reason is ANSWER_LOST; if reading fails as well, it is NO_CONNECTION_ERROR.
        if (fault == "Drop")
            Fault(fault, "/accounts/load", 2);
        var isOver = false;
        LevelUp(result => result.Tell("LEVEL", then: () => isOver = true));
        if (status != 400)
            Question().OnCancel();
        // The follow-up action must wait until the message is closed, so isOver is still false
        // while the text is showing.
        Assert.Equal((reason, false), (Question().description.text, isOver));
        Question().OnOk();
        Until(() => isOver);
    }

    [Theory]
    [InlineData("Error", null)]
    [InlineData("DropAnswer", "ANSWER_LOST")]
    public void A_failure_without_a_message_of_its_own_is_not_told_to_whoever_has_cancelled(string fault, string? news)
    {
        Fault(fault, "unitLevelUp", fault == "Error" ? 1 : 2);
        var isOver = false;
        // TellNews differs from Tell in the plain error case: the player has already seen the
        // question and cancelled, so the action runs without a second message. A lost answer is
        // still reported.
        LevelUp(result => result.TellNews("LEVEL", () => isOver = true));
        Question().OnCancel();
        if (news != null)
        {
            Assert.Equal((news, false), (Question().description.text, isOver));
            Question().OnOk();
        }
        // Waiting for a popup as well makes an unwanted message fail the next assertion at once
        // instead of running out the wait.
        Until(() => isOver || Popup<GenericErrorPopup>() != null);
        Assert.Null(Popup<GenericErrorPopup>());
    }

    [Fact]
    public void An_expired_session_is_renewed_once_for_all_waiting_calls()
    {
        var answers = new List<string?>();
        Fault("Expired", "unitLevelUp");
        Fault("Expired", "collectIdleRewards");
        Fault("Expired", "saveTutorialSequence");
        void Done(NetworkResult r) => answers.Add(r.error);
        // These two calls go through ExecuteImmediately and not through Send, so more than the one
        // queued call can meet the expired session.
        NetworkHelper.instance.ExecuteImmediately(new NetworkConnection<CollectIdleRewardsResponse>(Calls.CollectIdle, new()), Done);
        NetworkHelper.instance.ExecuteImmediately(
            new NetworkConnection<BaseResponse>(Calls.CompleteTutorialSequence, new TutorialSequenceRequest { tutorialSequenceName = "a" }),
            Done
        );
        LevelUp(Done);
        Calls.CompleteFtue.Send(new(), Done);
        // Counted before Until lets the answers in. Entering the game has already authorized at
        // least once, so only the difference of one tells of the renewal.
        var before = Requests(1, "authorize/firebase").Length;
        Until(() => answers.Count == 4);
        Assert.All(answers, Assert.Null);
        // A call sent again after a renewal keeps its try number: 1 with 401, then 1 with 200.
        // Only repeats after a failure count upwards.
        Assert.Equal(["unitLevelUp 1 401", "unitLevelUp 1 200"], Requests(2, "unitLevelUp"));
        Assert.Equal(before + 1, Requests(before + 1, "authorize/firebase").Length);
        Assert.Equal(900, GoldOnServer);
    }

    [Fact]
    public void A_renewal_whose_own_calls_are_refused_asks_the_player_and_goes_on()
    {
        string? answer = "none";
        Fault("Expired", "unitLevelUp");
        // A renewal gets over one refusal of its own unnoticed, so two are needed before the
        // player is asked.
        Fault("Expired", "authorize/firebase", 2);
        LevelUp(r => answer = r.error);
        Question().OnRetry();
        Until(() => answer != "none");
        Assert.Null(answer);
        Assert.Equal(900, GoldOnServer);
    }

    [Theory]
    [InlineData("authorize/firebase")]
    [InlineData("stealLock")]
    public void A_change_of_the_clock_during_a_renewal_causes_no_error(string step)
    {
        string? answer = "none";
        Fault("Expired", "unitLevelUp");
        // One refusal inside the renewal, at either step, must be absorbed: a popup would end the
        // wait with the answer still "none".
        Fault("Expired", step);
        LevelUp(r => answer = r.error);
        Until(() => answer != "none" || Popup<GenericErrorPopup>() != null);
        Assert.Null(answer);
        Assert.Equal(900, GoldOnServer);
    }

    [Fact]
    public void An_exception_in_a_callback_does_not_stop_other_calls()
    {
        var isNextAnswered = false;
        // The exception is thrown while the first answer is being delivered. If it escaped from
        // there, the second call would never be answered.
        Calls.CompleteFtue.Send(new(), _ => throw new InvalidOperationException("broken"));
        Calls.CompleteFtue.Send(new(), _ => isNextAnswered = true);
        Until(() => isNextAnswered);
    }

    [Fact]
    public void A_cancelled_renewal_leads_back_to_the_start_button()
    {
        Fault("Expired", "unitLevelUp");
        Fault("Drop", "/api/auth/", 10);
        LevelUp();
        // The failed call first, then the sign-in.
        Question().OnCancel();
        Question().OnCancel();
        // Ten drops were planned and some may be left over; they would strike the sign-in that
        // follows.
        server.Services.Faults.Clear();
        EnterGame();
        // The level-up was only ever refused with 401, so nothing was spent.
        Assert.Equal(1000, Gold);
    }

    [Fact]
    public void After_a_renewal_at_the_second_try_nothing_covers_the_screen()
    {
        Fault("Expired", "unitLevelUp");
        Fault("Error", "stealLock");
        string? error = "none";
        LevelUp(r => error = r.error);
        // The failed call first, then the sign-in.
        Question().OnCancel();
        Question().OnRetry();
        // Both conditions count: the call must succeed after the retried sign-in, and the overlay
        // must go away, although two questions interrupted the wait.
        Until(() => error == null && !NetworkHelper.instance.IsLoadingOverlayActive());
    }

    [Fact]
    public void Background_calls_do_not_block_the_screen()
    {
        // Calls from entering the game may still cover the screen, and would be mistaken for the
        // background calls.
        Until(() => NetworkHelper.instance.IsIdle && !NetworkHelper.instance.IsLoadingOverlayActive());
        var (answers, isCovered) = (0, false);
        Fault("Expired", "saveTutorialSequence");
        Calls.CompleteTutorialSequence.Send(new() { tutorialSequenceName = "a" }, _ => answers++, displayLoading: false);
        UserGeneratedContentHelper.DownloadPublicProfile("100000009", _ => answers++);
        // The condition also records the overlay each time it is checked, so a brief flash during
        // the renewal is caught as well as one at the end.
        Until(() =>
        {
            isCovered |= NetworkHelper.instance.IsLoadingOverlayActive();
            return answers == 2;
        });
        Assert.False(isCovered);
        Assert.Equal(["saveTutorialSequence 1 401", "saveTutorialSequence 1 200"], Requests(2, "saveTutorialSequence").TakeLast(2));
    }

    [Fact]
    public void A_player_who_was_signed_out_is_told_once_and_sends_no_more_calls()
    {
        // Changes the lock in the store directly, so the one this game holds no longer matches, as
        // if another device had taken the account.
        server.Services.Store.Execute("UPDATE accounts SET lock = 'another machine'");
        for (var i = 0; i < 5; i++)
            LevelUp(_ => Assert.Fail("Nobody is called back"));
        var popup = Question();
        Frames(50);
        // The same popup object after 50 frames shows that the other four level-ups raised no
        // message of their own.
        Assert.Same(popup, Popup<GenericErrorPopup>());
        Assert.Single(Requests(1, "unitLevelUp"));
        popup.OnOk();
        EnterGame();
    }

    [Theory]
    [InlineData("saveTutorialSequence")]
    [InlineData("/identity/token")]
    public void A_press_covers_the_screen_at_once_and_ends_with_its_session(string silent)
    {
        Until(() => NetworkHelper.instance.IsIdle && !NetworkHelper.instance.IsLoadingOverlayActive());
        // The call before it, or the renewal of its session, is never answered.
        Fault("Expired", "unitLevelUp");
        // In the first case the call ahead hangs, so the level-up never leaves the queue and 0
        // requests are expected. In the second the level-up gets its 401 and the renewal hangs, so
        // there is 1.
        Fault("Hang", silent);
        Calls.CompleteTutorialSequence.Send(new() { tutorialSequenceName = "a" }, displayLoading: false);
        LevelUp(_ => Assert.Fail("Nobody is called back"));
        // Checked before any frame runs. The call ahead was sent without an overlay, so it is the
        // level-up that covers the screen.
        Assert.True(NetworkHelper.instance.IsLoadingOverlayActive());
        Requests(silent == "saveTutorialSequence" ? 0 : 1, "unitLevelUp");
        Frames(20);
        User.instance.RedirectToSplashScreen();
        Until(() => CanStart);
        Frames(50);
        Assert.Equal((false, false), (User.instance.IsAccountLoaded(), NetworkHelper.instance.IsLoadingOverlayActive()));
        EnterGame();
        // Nor does the next renewal send what waited for the last one.
        var isNextAnswered = false;
        // In the first case the planned expiry of unitLevelUp was never used up, and the hanging
        // call must not trouble the new session either.
        server.Services.Faults.Clear();
        Fault("Expired", "completeFtue");
        Calls.CompleteFtue.Send(new(), _ => isNextAnswered = true);
        Until(() => isNextAnswered);
        LetServerFinish();
        // A level-up left over from the ended session would have brought this to 900.
        Assert.Equal(1000, GoldOnServer);
    }

    [Fact]
    public void A_server_that_never_answers_causes_an_error_after_its_time()
    {
        var patience = Engine.WebRequest.Patience;
        // Patience is static and outlives the test, so the finally block has to restore it even
        // when an assertion fails.
        Engine.WebRequest.Patience = TimeSpan.FromSeconds(0.3);
        try
        {
            // The first try and its silent repeat both hang, and only then is the player asked.
            Fault("Hang", "unitLevelUp", 2);
            string? error = "none";
            LevelUp(r => error = r.error);
            Question().OnCancel();
            Until(() => error != "none");
            Assert.Equal(ServerError.NO_CONNECTION_ERROR, error);
        }
        finally
        {
            Engine.WebRequest.Patience = patience;
        }
        Assert.Null(Fight()!.error);
    }

    [Fact]
    public void The_screen_is_blocked_at_once_and_a_long_wait_is_shown()
    {
        var layer = Engine.World.All<NetworkLoadingLayer>(true).Single();
        // Calls of the home screen may still be running.
        Until(() => !layer.IsActive());
        Fault("Slow", "unitLevelUp");
        var done = false;
        LevelUp(_ => done = true);
        Engine.World.Frame(0.1f);
        Engine.World.Frame(0.3f);
        // After 0.4 seconds the layer blocks input but its first child is still hidden. At 0.7
        // seconds the child shows, so the delay ends somewhere between the two.
        Assert.Equal((true, false), (layer.IsActive(), layer.owner.Children[0].Active));
        Engine.World.Frame(0.2f);
        Engine.World.Frame(0.1f);
        Assert.Equal((true, true, false), (layer.IsActive(), layer.owner.Children[0].Active, done));
        Until(() => done && !layer.IsActive());

        // The next call may be a short one.
        Fault("Slow", "unitLevelUp");
        LevelUp();
        Engine.World.Frame(0.1f);
        // The child must be hidden again and its delay start anew; otherwise each call after a
        // long one would show it at once.
        Assert.Equal((true, false), (layer.IsActive(), layer.owner.Children[0].Active));
        Until(() => !layer.IsActive());
    }

    [Fact]
    public void An_answer_that_comes_after_the_end_of_its_session_reaches_nobody()
    {
        var answers = 0;
        Fault("Slow", "unitLevelUp");
        LevelUp(_ => answers++);
        Frames(5);
        User.instance.RedirectToSplashScreen();
        Until(() => CanStart);
        // Lets the slow answer come in while the title is open, so that the zero below means it
        // was ignored and not merely late.
        LetServerFinish();
        Frames(5);
        Assert.Equal(0, answers);
    }

    [Fact]
    public void A_question_about_a_call_that_is_answered_after_the_end_of_its_session_sends_nothing()
    {
        Fault("Error", "unitLevelUp");
        LevelUp(_ => Assert.Fail("Nobody is called back"));
        var question = Question();
        User.instance.RedirectToSplashScreen();
        // The old popup is pressed after its session has ended. The test kept a reference to it,
        // so the press works like one that comes just too late.
        question.OnRetry();
        Until(() => CanStart);
        Frames(30);
        LetServerFinish();
        Assert.Single(Requests(1, "unitLevelUp"));
        Assert.False(NetworkHelper.instance.IsLoadingOverlayActive());
    }

    [Fact]
    public void A_bad_connection_leaves_game_and_server_with_the_same_account()
    {
        // The fixed seed makes the random faults come from the same sequence on each run.
        server.Services.Faults.Plan(new() { ["random"] = 0.3, ["seed"] = 11 });
        const int victories = 50;
        var won = 0;
        var battle = GameDataManager.Current!.GetBattleDataList()[3];
        // Calls itself from the callbacks: a failed start begins another battle, and a won one
        // leads to the next until 50 are reached. It hides the method of the same name above.
        void Fight() => BattleNetworkHelper.StartBattle(new() { battleId = 3, unitIds = [hero] }, battle, started =>
            {
                if (started.error != null)
                    Fight();
                else
                    BattleNetworkHelper.EndBattle(
                        new()
                        {
                            isVictory = true,
                            battleId = 3,
                            star = 3,
                            unitIds = [hero],
                            aliveUnitIds = [hero],
                        },
                        battle,
                        ended =>
                        {
                            Assert.Null(ended.error);
                            if (++won < victories)
                                Fight();
                        }
                    );
            });
        Fight();
        Until(() =>
        {
            Popup<GenericErrorPopup>()?.OnRetry();
            return won == victories;
        });
        server.Services.Faults.Clear();
        // Each victory brings 50 - 10 = 40, so both sides must hold 1000 + 50 * 40 = 3000. A
        // single battle paid or charged twice would shift the sum.
        Assert.Equal((1000 + victories * 40, 1000 + victories * 40), (Gold, GoldOnServer));
    }

    [Fact]
    public void A_battle_whose_beginning_got_lost_is_begun_once_and_the_next_one_is_new()
    {
        Fault("DropAnswer", "startBattle", 2);
        Assert.NotNull(Fight()!.error);
        for (var i = 0; i < 2; i++)
            Assert.Null(Fight()!.error);
        // The server had begun the lost battle, and the next Fight takes it up. Three separate
        // starts would have cost 30 and left 1000 - 30 + 100 = 1070.
        Assert.Equal((1080, 1080), (Gold, GoldOnServer));
        // Nor does a lost one come back after a battle with another team.
        Fault("DropAnswer", "startBattle", 2);
        Assert.NotNull(Fight()!.error);
        Assert.Null(Fight(team: new() { teamUnitIds = [hero] })!.error);
        Assert.Null(Fight()!.error);
    }

    [Fact]
    public void After_a_lost_call_the_account_is_read_as_soon_as_the_server_can_be_reached()
    {
        Fault("DropAnswer", "unitLevelUp", 2);
        // The level-up was paid on the server, but six dropped loads keep the game from learning
        // of it. Gold reaches 900 only once a later load succeeds.
        Fault("Drop", "/accounts/load", 6);
        LevelUp();
        Question().OnCancel();
        var begun = Engine.Clock.Real;
        Until(() => Gold == 900);
        // The lower bound shows that the tries are spaced out, the upper one that they do not
        // stop.
        Assert.InRange(Engine.Clock.Real - begun, 5, 100);
    }

    /// Heroes that were defeated last do not continue on the map.
    [Fact]
    public void After_a_defeat_no_battle_counts_as_just_won()
    {
        var history = UserInfo.Get().BattleHistoryManager;
        Fight();
        // Set by hand so that the defeat has something to clear.
        history.lastBeatenBattle = GameDataManager.Current!.GetBattleDataList()[3];
        Fight(isVictory: false);
        Assert.Null(history.lastBeatenBattle);
    }

    [Fact]
    public void The_server_is_asked_for_new_content_every_few_minutes()
    {
        int Asked() => Requests().Count(r => r.Contains("/api/status/app"));
        void Look()
        {
            NetworkHelper.instance.CheckAndUpdateCurrentEnvironment(false);
            Until(() => NetworkHelper.instance.IsIdle);
            Frames(20);
        }
        Look();
        var before = Asked();
        Look();
        Assert.Equal(before, Asked());
        // One long frame moves the clock by 401 seconds, which is enough for the next look to ask
        // again. The look right after the first one must not.
        Engine.World.Frame(401);
        Look();
        Assert.Equal(before + 1, Asked());
    }
}
