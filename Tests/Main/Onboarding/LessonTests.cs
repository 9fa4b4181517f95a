/*
 * Checks when lessons begin, how they resume and how their steps end. Most tests call Enter to
 * reach a quiet home screen, change the player's state so that one of the sequences in Taught may
 * start, and follow it with Asked and Obey. Others skip the records and give a UIForceAction a
 * Target of their own, or ask the validator about a single condition. Asked waits for a lesson to
 * speak or point, while the absence of one can only be checked after some frames have passed.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Main.Onboarding;

/// Lessons that begin later, when their conditions are met.
public sealed class LessonTests : LedGame
{
    /// <summary>
    /// Each sequence has a trigger of its own, so that a test starts one without the others: 5
    /// shards, 500 hard currency, the battle second, or a hero with 2 stars. Only the step heroes
    /// is marked to be saved, which decides where shards resumes. The sequence all-sorts lines up
    /// steps that end without the player, up to WAIT_GACHA.
    /// </summary>
    protected override (string, string) Taught =>
        (
            "\"lessons\": \"later\"",
            """
            {
                "dialog look": { "lines": ["LEFT LOOK"] },
                "lessons later": { "sequences": [
                    { "name": "shards", "on": "HOME", "conditions": [{ "type": "SHARD_OWNED", "params": ["ShardId shard dorabel-shard", "Amount 5"] }], "steps": [
                        { "kind": "dialog", "dialog": "look" },
                        { "kind": "press", "step": "heroes", "shouldBeSaved": true, "button": "HeroesButton" },
                    ] },
                    { "name": "all-sorts", "on": "HOME", "conditions": [{ "type": "HARD_CURRENCY_OWNED", "params": ["Amount 500"] }], "steps": [
                        { "kind": "sparkle", "uiNames": ["HeroesButton"], "timeToNextStep": 0.1 },
                        { "kind": "script", "uiNames": ["HeroesButton"] },
                        { "kind": "hero look", "delayToNextStep": 0.1 },
                        { "kind": "timeline", "timelineName": "Nothing" },
                        { "kind": "press offer", "skipIfAbsent": true },
                        { "waitFor": "WAIT_GACHA" },
                        { "kind": "dialog", "dialog": "look" },
                    ] },
                    { "name": "deeds", "on": "HOME", "after": "battle second", "steps": [
                        { "kind": "popup", "popupType": "UNLOCK", "unlockPrefab": "unlocks/beanstalk", "unlockTitle": "CELLAR" },
                        { "kind": "popup", "popupType": "RATING_POPUP" },
                    ] },
                    { "name": "stars", "on": "UNIT_DETAIL", "conditions": [{ "type": "UNIT_DETAIL_STAR", "params": ["StarLevel 2"] }], "steps": [{ "kind": "dialog", "dialog": "look" }] },
                ] },
            }
            """
        );

    /// <summary>
    /// Sets the number of shards and does not add to it, so Find(4) after Find(5) takes the
    /// condition away again.
    /// </summary>
    void Find(int shards)
    {
        isOneSided = true;
        UserInfo.Get().InventoryManager.SetShardQuantityForUnit(7, shards, ReceivableSourceEnum.GIFT);
    }

    /// <summary>
    /// Waits until interruptions are over and the content is there, then gives a lesson 50 frames
    /// to appear. A test can therefore blame whatever is asked later on its own change of state.
    /// </summary>
    void Enter()
    {
        EnterGame();
        Until(() => !ScreenInterruptionManager.instance.IsRunning && DLCManager.instance.IsTagDownloaded("all"));
        Frames(50);
        Assert.True(Spoken == null && Wanted == null);
    }

    [Fact]
    public void A_lesson_begins_once_when_its_conditions_are_met()
    {
        isOneSided = true;
        Enter();
        Find(4);
        Frames(50);
        Assert.Null(Spoken);
        Find(5);
        Assert.Equal("LOOK", Asked());
        Obey();
        Assert.Equal("HeroesButton", Asked());
        // The step is saved when it is reached, not when it is done: HeroesButton has not been
        // pressed yet.
        Assert.Single(Requests(1, "/accounts/saveTutorialStep"));

        Start();
        Enter();
        // After the restart the lesson resumes at the saved step, so LOOK is not spoken again.
        // Asked would return it first if it were.
        Find(5);
        Assert.Equal("HeroesButton", Asked());
        Obey();
        Until(() => Navigation.CurrentMenu is UnitList);
        Assert.False(IsVeiled);
        Assert.Single(Requests(1, "/accounts/saveTutorialSequence"));

        Start();
        Enter();
        // The sequence is now saved as finished, and 6 shards, though enough for the condition,
        // must not start it again.
        Find(6);
        Frames(50);
        Assert.True(Spoken == null && Wanted == null);
    }

    [Fact]
    public void A_lesson_does_not_begin_if_its_conditions_no_longer_hold_when_its_screen_opens()
    {
        Enter();
        Navigation.BasicMenuOpen(ScreenType.UNIT_LIST);
        Arrive<UnitList>();
        // The condition holds for a moment, but on the unit list, while the lesson belongs to
        // HOME. With 4 shards on the way back it has to be judged anew.
        Find(5);
        Find(4);
        Navigation.NavigationGoBack();
        Until(() => Navigation.CurrentMenu is not UnitList && SceneFieldManager.instance.fading!.IsInStandBy());
        Frames(100);
        Assert.Null(Spoken);
        // It begins when they hold again.
        Find(5);
        Assert.Equal("LOOK", Asked());
    }

    [Fact]
    public void A_lesson_that_waits_for_a_victory_shows_its_windows_one_after_the_other()
    {
        Enter();
        foreach (var battle in new[] { 3, 4 })
        {
            // In the second round this shows that battle 3 did not set the lesson off. The battle
            // is beaten before the notification is posted, so that the player's state already
            // agrees with it.
            Assert.False(TutorialManager.instance.IsWaiting);
            Beat(battle);
            NotificationManager.Post(new BattleCompletedNotification(battle, 1), true);
        }
        Until(() => Popup<UnlockPopup>() != null);
        Frames(30);
        Assert.True(robot.Sees("CELLAR"));
        Popup<UnlockPopup>()!.Close();
        Until(() => Popup<RatingPopup>() != null);
        Frames(30);
        // The last window is still open, and the lesson counts as finished only once that is
        // answered.
        Assert.False(TutorialManager.instance.IsFinished("deeds"));
        Popup<RatingPopup>()!.OnLaterButton();
        Until(() => TutorialManager.instance.IsFinished("deeds"));
    }

    [Fact]
    public void An_interrupted_lesson_is_repeated()
    {
        Enter();
        Find(5);
        Assert.Equal("LOOK", Asked());
        // Stopped in its first step, the lesson has saved nothing and begins again with LOOK.
        // Stopped at the second, it comes back to HeroesButton, because heroes is the saved step.
        TutorialManager.instance.StopCurrentTutorial();
        Assert.Null(Spoken);
        Assert.Equal("LOOK", Asked());
        Obey();
        // Waits for the hand, so that the stop falls into the second step and not between the two.
        Asked();
        TutorialManager.instance.StopCurrentTutorial();
        Assert.False(IsVeiled || TutorialManager.instance.IsFinished("shards"));
        Assert.Equal("HeroesButton", Asked());
    }

    [Fact]
    public void A_message_during_a_step_is_answered_first()
    {
        Enter();
        Find(5);
        // Waits for the dialog. Obey called too early would find nothing spoken and try to press a
        // target that is not there.
        Asked();
        Obey();
        Assert.Equal("HeroesButton", Asked());
        var message = GenericErrorPopup.ShowError("TITLE", "TEXT", true, null)!;
        // The veil has to give way to the message, or OK could not be reached. The step is only
        // suspended, and its hand returns after the answer.
        Frames(5);
        Assert.False(IsVeiled);
        message.OnOk();
        Assert.Equal("HeroesButton", Asked());
    }

    [Fact]
    public void A_lesson_about_a_hero_waits_until_its_conditions_are_met()
    {
        isOneSided = true;
        Enter();
        var hero = UserInfo.Get().UnitManager.GetUnitConfig(7)!;
        Navigation.OpenMenu(new UnitDetailMenuData(hero));
        Arrive<UnitDetail>();
        Frames(50);
        Assert.Null(Spoken);
        Navigation.NavigationGoBack();
        Until(() => Navigation.CurrentMenu is not UnitDetail && SceneFieldManager.instance.fading!.IsInStandBy());
        // The star is added while the detail menu is closed, so that the second opening is what
        // starts the lesson.
        hero.IncreaseStarLevel();
        Navigation.OpenMenu(new UnitDetailMenuData(hero));
        Assert.Equal("LOOK", Asked());
    }

    [Fact]
    public void Every_kind_of_step_comes_to_an_end()
    {
        isOneSided = true;
        Enter();
        // The script step needs something on HeroesButton to run, and the scaling makes its course
        // visible: the button shrinks and must be back at exactly 1 when the step is over.
        var grown = new TutorialScriptHolderScaling { timeToScale = 0.2f };
        World.Find("HeroesButton")!.Add(grown);
        UserInfo.Get().CurrencyManager.SetCurrency(CurrencyEnum.HARD, 500, ReceivableSourceEnum.GIFT, ReceivableSourceEnum.GIFT);
        Until(() => grown.owner.localScale.X < 0.5f);
        // Reaching this runner proves that all the steps before it ended by themselves, including
        // a timeline called Nothing and a press offer that names no offer and may be skipped.
        Until(() => World.All<TutorialStepRunner>().Exists(r => r is TutorialWaitGachaRunner));
        Assert.Equal(1, grown.owner.localScale.X);
        Navigation.OpenPopup(new ResultRewardsData(ScreenType.SHOP_RESULT_POPUP));
        Until(() => Popup<PopupResultRewards>() != null);
        // An open result window is not enough. The wait ends when it is closed, and only then does
        // LOOK follow.
        Frames(10);
        Assert.Null(Spoken);
        Popup<PopupResultRewards>()!.Close();
        Assert.Equal("LOOK", Asked());
    }

    [Fact]
    public void While_a_part_of_the_screen_is_shown_nothing_else_can_be_pressed()
    {
        isOneSided = true;
        Enter();
        var (grown, shop) = (new TutorialScriptHolderScaling(), World.Find("ShopButton")!);
        World.Find("HeroesButton")!.Add(grown);
        UserInfo.Get().CurrencyManager.SetCurrency(CurrencyEnum.HARD, 500, ReceivableSourceEnum.GIFT, ReceivableSourceEnum.GIFT);
        // The shrinking shows that the script step is running, since the sparkle before it does
        // not scale anything here.
        Until(() => grown.owner.localScale.X < 0.9f);
        Assert.Throws<InvalidOperationException>(() => robot.Grip(shop));
        Until(() => World.All<TutorialStepRunner>().Exists(r => r is TutorialWaitGachaRunner));
        // The wait for a result does not block the screen, so the same grip that threw before now
        // succeeds.
        robot.Grip(shop);
    }

    /// The player has one hero of level 1, has finished the first steps, and has not entered any event.
    [Fact]
    public void Conditions_of_lessons_depend_on_the_players_state()
    {
        Enter();
        // Each text is put in after the word type, so it holds the value and, if needed, the
        // params. Pairs show what a parameter adds: dorabel is owned, but with MostStars 0 the
        // same condition fails.
        foreach (
            var (condition, holds) in new[]
            {
                ("\"UNIT_OWNED\", \"params\": [\"UnitId hero dorabel\"]", true),
                ("\"UNIT_OWNED\", \"params\": [\"UnitId hero dorabel\", \"MostStars 0\"]", false),
                ("\"UNIT_NOT_OWNED\", \"params\": [\"UnitId hero dorabel\"]", false),
                ("\"SKILL_UNLOCKED\", \"params\": [{ \"name\": \"Type\", \"skillType\": \"ActionA\" }, \"Level 1\"]", true),
                ("\"SKILL_UNLOCKED\", \"params\": [{ \"name\": \"Type\", \"skillType\": \"ActionB\" }, \"Level 2\"]", false),
                ("\"TUTORIAL_STEP_FINISHED\", \"params\": [{ \"name\": \"stepName\", \"stringData\": \"heroes\" }]", false),
                ("\"HERO_EVENT_NEVER_LAUNCHED\", \"params\": [\"EventId 7\"]", true),
                ("\"HERO_EVENT_LEADERBOARD_POSITION\", \"params\": [\"EventId 7\", \"Rank 3\"]", false),
                ("\"HERO_EVENT_EDIT_TEAM\"", false),
                ("\"CURRENT_EVENT_RUNNING\"", false),
            }
        )
        {
            var lesson = ContentLoader.ReadPart<TutorialSequenceData>(
                $$"""{ "name": "now", "on": "HOME", "conditions": [{ "type": {{condition}} }] }""",
                GameDataManager.Current!.names
            );
            // The lesson is read from text and given straight to the validator, so none of these
            // conditions starts anything. The condition serves as the message that tells which row
            // failed.
            Assert.True(holds == new TutorialSequenceValidator(lesson, TutorialManager.instance).CheckAllConditions(true), condition);
        }
    }

    /// <summary>
    /// Looks its button up by name at each call, so a test moves the target by changing the name,
    /// and a name that is not found gives null. It never reports itself as validated, so an action
    /// has to end in another way.
    /// </summary>
    sealed class Target(string name) : IActionStepData
    {
        public string name = name;

        public Button? GetButton() => World.Find(name)?.GetBelow<Button>();

        public bool ForceActionValidated() => false;
    }

    [Fact]
    public void A_step_with_a_server_call_ends_with_its_answer()
    {
        Enter();
        var (action, done) = (new UIForceAction(), 0);
        action.onActionComplete = () => done++;
        TutorialManager.instance.owner.Add(action);
        action.Init(
            new(new(), new Target("HeroesButton"))
            {
                needAConnectionCallback = true,
                apiEndPointConnection = ApiEndpoint.ACCOUNT_COLLECT_IDLE_REWARDS,
            }
        );
        Obey();
        // The press alone does not end the step, and neither does the answer to a different call.
        // The count shows that the right answer completes it once.
        NetworkHelper.instance.OnConnectionCallback!(ApiEndpoint.ACCOUNT_FTUE_COMPLETE);
        Frames(5);
        Assert.Equal((0, true), (done, IsVeiled));
        NetworkHelper.instance.OnConnectionCallback!(ApiEndpoint.ACCOUNT_COLLECT_IDLE_REWARDS);
        Assert.Equal((1, false), (done, IsVeiled));
    }

    [Fact]
    public void The_hand_comes_after_its_time_and_follows_its_target()
    {
        Enter();
        var (action, target, own) = (new UIForceAction(), new Target("HeroesButton"), new Canvas { sortingOrder = 3 });
        // ShopButton gets a canvas of its own beforehand, to show that a highlight puts an
        // existing one back as it was. HeroesButton has none, so the one added for the highlight
        // has to be removed.
        World.Find("ShopButton")!.Add(own);
        TutorialManager.instance.owner.Add(action);
        GuideData guide = new()
        {
            displayDelayInSeconds = 0.5f,
            text = "COME",
            showCharacter = true,
            showTextBox = true,
            additionnalHighlights = ["BattleButton"],
        };
        bool IsAlsoLit() => World.Find("BattleButton")!.Get<Canvas>() != null;
        action.Init(new(guide, target));
        // These 20 frames have to fit into the delay of 0.5 seconds.
        Frames(20);
        Assert.False(IsVeiled);
        Assert.Equal("HeroesButton", Asked());
        // The guide stands on the other side.
        var place = Wanted!.rect!;
        // For a button in the right half the guide is anchored at 0, the left edge, otherwise at
        // 1.
        var isRight = place.LocalToScreen(place.Area.Center).X > Screen.Size.X / 2;
        Assert.Equal((isRight ? 0 : 1, true), (World.First<Guide>()!.owner.rect!.anchorMin.X, robot.Sees("COME")));
        Until(IsAlsoLit);
        target.name = "ShopButton";
        Frames(5);
        Assert.Equal("ShopButton", Assert.Single(World.All<PointingHand>()).target.name);
        Assert.Null(World.Find("HeroesButton")!.Get<Canvas>());
        // It goes with its target.
        target.name = "LevelUpButton";
        // No button is found under this name, so the hand and the extra highlight go, and the
        // canvas of ShopButton has its order 3 again.
        Frames(5);
        Assert.Empty(World.All<PointingHand>());
        Assert.Equal((false, 3, false), (own.overrideSorting, own.sortingOrder, IsAlsoLit()));
    }

    /// <summary>
    /// The choice is made at each call of GetButton, not when the target is made: the same object
    /// gives HeroesButton at first and ShopButton once the level is 2.
    /// </summary>
    [Fact]
    public void A_hand_that_points_at_a_hero_turns_to_another_button_at_the_wanted_level()
    {
        isOneSided = true;
        Enter();
        var hero = UserInfo.Get().UnitManager.GetUnitConfig(7)!;
        var target = ForcedActions.TargetOf(
            new FtueForceButtonCustomLevelUpStepData
            {
                buttonName = "HeroesButton",
                secondArrowButtonName = "ShopButton",
                unitToCheck = hero.unitData,
                requiredLevelForSecondArrow = 2,
            }
        );
        Assert.Equal("HeroesButton", target.GetButton()!.owner.name);
        hero.level = 2;
        Assert.Equal("ShopButton", target.GetButton()!.owner.name);
    }

    [Fact]
    public void A_step_ends_if_its_button_does_not_exist()
    {
        Enter();
        var (action, done) = (new UIForceAction(), 0);
        action.onActionComplete = () => done++;
        TutorialManager.instance.owner.Add(action);
        action.Init(new(new(), new Target("LevelUpButton")));
        // The step does not give up at once, since a button may still appear. After 50 frames it
        // is waiting under the veil, and later it completes and lifts it.
        Frames(50);
        Assert.Equal((0, true), (done, IsVeiled));
        Until(() => done == 1);
        Assert.False(IsVeiled);
    }
}
