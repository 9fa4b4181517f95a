/*
 * Leads a new player through first steps that mix an offline battle, dialogs, menus and a hero's
 * levels, and checks that each step can be left and taken up again. Taught supplies the steps,
 * Asked tells what the game wants next, and Obey does it. The name of the current step is saved on
 * the device, so a test can compare it before and after a new launch. AssertFree shows at the end
 * that nothing is asked any more.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Onboarding;

/// The first steps of a new player, from the title to the free game.
public sealed class FirstStepsTests : LedGame
{
    /// <summary>
    /// The battle script forces a victory as soon as the battle starts, so the tests need not
    /// fight. The step "nowhere" points to a menu that the player does not reach, and must not hold
    /// up the others. The target level 3 makes the step "grow" last for more than one press.
    /// </summary>
    protected override (string, string) Taught =>
        (
            "\"firstSteps\": \"evening\", \"defaultBattleConfig\": \"rules\"",
            """
            {
                "dialog once": { "lines": ["LEFT ONCE"] },
                "dialog hello": { "lines": ["LEFT HELLO"] },
                "battle rules rules": { "elementalModifiersAsSingleArray": [1, 1, 1, 1, 1, 1, 1, 1, 1] },
                "battle script peace": { "conditions": [{ "type": "StartBattle" }], "actions": [{ "type": "ForceVictory" }] },
                "battle brawl": { "id": 30, "enemy1": { "unit": "gnaw" }, "battleScripts": ["peace"] },
                "first steps evening": { "steps": [
                    { "kind": "terms", "step": "terms", "at": "SPLASH NOTHING" },
                    { "kind": "dialog", "step": "once", "at": "SPLASH NOTHING", "dialog": "once" },
                    { "kind": "battle", "step": "brawl", "battle": "brawl", "offlineBattle": true, "restartOnLost": true, "units": [{ "unitData": "dorabel" }] },
                    { "kind": "dialog", "step": "hello", "isLoginRequired": true, "at": "MENU HOME", "dialog": "hello" },
                    { "kind": "press", "step": "nowhere", "at": "MENU EMPTY_2", "button": "ShopButton" },
                    { "kind": "press", "step": "look", "at": "MENU HOME", "button": "HeroesButton" },
                    { "kind": "press hero", "step": "her", "at": "MENU UNIT_LIST", "hero": "dorabel" },
                    { "kind": "press for level", "step": "grow", "at": "MENU UNIT_DETAIL", "params": ["UnitId hero dorabel"], "hero": "dorabel", "targetLevel": 3, "button": "LevelUpButton" },
                    { "waitFor": "WAIT_SKILLUP", "at": "MENU UNIT_DETAIL", "params": ["UnitId hero dorabel"] },
                    { "kind": "press", "step": "home", "at": "MENU HOME", "button": "BattleButton" },
                ] },
            }
            """
        );

    /// <summary>
    /// Asked for anew at each use, so that after another launch the level comes from the present
    /// user and not from an old one.
    /// </summary>
    static PlayableUnitConfig Dorabel => UserInfo.Get().UnitManager.GetUnitConfig(7)!;

    [Fact]
    public void The_first_steps_continue_at_the_same_step_after_a_restart()
    {
        Tap();
        Accept();
        List<string> asked = [];
        // Each round notes the request and the saved step, begins the client again and must find
        // both unchanged. Only then does it obey until the saved step is another.
        while (!FtueManager.instance.isComplete)
        {
            var (before, step) = (Asked(), UserHelper.LoadFtueStepName());
            Start();
            Tap();
            Assert.Equal((before, step), (Asked(), UserHelper.LoadFtueStepName()));
            // The battle of the first steps is offline and the login is due only at "hello", so no
            // account call may have been made yet.
            if (before == "ONCE")
                Assert.DoesNotContain(Requests(), r => r.Contains("/accounts/"));
            asked.Add(before);
            // One request can need more than one press: LevelUpButton stays until level 3 is
            // reached, yet it is noted once.
            while (UserHelper.LoadFtueStepName() == step && !FtueManager.instance.isComplete)
            {
                if (Spoken != null || Wanted != null)
                    Obey();
                Frames(5);
            }
        }
        // The terms were accepted before the loop. The battle, the waiting step and "nowhere" ask
        // for nothing, so they are missing here.
        Assert.Equal(["ONCE", "HELLO", "HeroesButton", "Hero", "LevelUpButton", "BattleButton"], asked);
        Assert.Equal(3, Dorabel.level);
        Assert.False(IsVeiled);
        Assert.Single(Requests(1, "/accounts/completeFtue"));

        Start();
        Tap();
        AssertFree();

        // If the device has lost the progress, it is taken from the account.
        UserHelper.FinishFtue(false);
        UserHelper.SaveFtueStepName("");
        Start();
        Tap();
        Assert.Equal("ONCE", Asked());
        Obey();
        AssertFree();
    }

    [Fact]
    public void The_battle_of_the_first_steps_cannot_be_paused()
    {
        Tap();
        Accept();
        Assert.Equal("ONCE", Asked());
        Obey();
        // Pausing needs the player's controls, and the message needs the menu manager, so both
        // must be there.
        Until(() => BattleRunner.Instance?.HumanController != null && MenuManager.instance != null);
        var first = BattleRunner.Instance!;
        first.HumanController!.Hud.OnPauseButton();
        robot.Wait(0.5f);
        Assert.Equal((true, false), (robot.Sees("PREVENT_PAUSE_DURING_FTUE"), Navigation.IsPopupActive));

        // Who loses it begins again.
        first.StartRoutine(first.OnPlayerLose());
        Until(() => BattleRunner.Instance is { HumanController: not null } next && next != first);
        // A lost battle does not finish its step, so a new launch would lead to the battle again.
        Assert.Equal("brawl", UserHelper.LoadFtueStepName());
    }

    [Fact]
    public void The_first_steps_begin_after_both_agreements()
    {
        Tap();
        Until(() => Popup<TermsPopup>() != null);
        var terms = Popup<TermsPopup>()!;
        // Tries to accept before each box is ticked. With two boxes, the tries with none and with
        // one ticked must bring the reminder, and only the one after the loop passes.
        foreach (var toggle in terms.toggles)
        {
            terms.TryAccept();
            Until(() => robot.Sees(TextProvider.GetText("POPUP_TERM_UNCHECK")));
            robot.Wait(0.5f).Press(toggle.owner);
        }
        terms.TryAccept();
        Assert.Equal("ONCE", Asked());
    }

    /// <summary>
    /// The 50 frames give a leftover step time to show itself. The end of the first steps must have
    /// been reported once in all, however many launches came after it.
    /// </summary>
    void AssertFree()
    {
        Arrive<Homepage>();
        Frames(50);
        Assert.True(Spoken == null && Wanted == null);
        Assert.Single(Requests(1, "/accounts/completeFtue"));
    }

    [Fact]
    public void Only_the_requested_button_can_be_pressed()
    {
        Tap();
        Accept();
        while (Asked() != "HeroesButton")
            Obey();
        var button = Wanted!;
        // Presses a grid of four by three points over the whole screen and leaves out those inside
        // the wanted button, as they would rightly lead on.
        foreach (var x in (float[])[0.05f, 0.3f, 0.6f, 0.95f])
        foreach (var y in (float[])[0.1f, 0.5f, 0.95f])
            if (!button.rect!.Area.Contains(button.rect.ScreenToLocal(Screen.Size * new System.Numerics.Vector2(x, y))))
                robot.Press(Screen.Size * new System.Numerics.Vector2(x, y));
        robot.Press(Key.Escape).Wait(0.5f);
        // Neither the presses nor the Escape key changed the menu, opened a popup or moved the
        // request to another button.
        Assert.True(Navigation.CurrentMenu is Homepage && !Navigation.IsPopupActive && Wanted == button);

        Obey();
        Until(() => Navigation.CurrentMenu is UnitList);
        Assert.Null(button.Get<Canvas>());
    }

    [Fact]
    public void Whoever_gives_up_on_a_call_of_the_first_steps_goes_on_from_the_title()
    {
        Tap();
        Accept();
        while (Asked() != "LevelUpButton")
            Obey();
        // The level-up fails and the player gives up, which leads to the title. The hero has
        // gained no level, so the same button is asked for after the next tap.
        Fault("Error", "unitLevelUp");
        Obey();
        Question().OnCancel();
        Until(() => CanStart && !NetworkHelper.instance.IsLoadingOverlayActive());
        Tap();
        Assert.Equal("LevelUpButton", Asked());
        Obey();
        Until(() => Dorabel.level == 2);
        // A button that is held stops at the wanted level.
        Assert.Equal("LevelUpButton", Asked());
        // The level-up before must be finished, or the button could be held while the client is
        // still busy.
        Until(() => NetworkHelper.instance.IsIdle && !NetworkHelper.instance.IsLoadingOverlayActive());
        // Four seconds would be enough for more than the one level from 2 to 3 that is still
        // missing. The hold must end there by itself.
        robot.Wait(0.5f).Hold(Wanted!, 4).Wait(1);
        Assert.Equal(3, Dorabel.level);
    }
}
