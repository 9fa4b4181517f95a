/*
 * Plays short battles and checks the state of the buttons around them: skills, swap, pause, auto
 * mode and the arrows of lessons. Begin leads to a battle that can be acted on at once, while the
 * tests with scripts or saved settings call Load and wait for the moment they need. Presses come
 * from a Robot, from the Hud's own handlers or from the runner, and Bench.Until lets the battle
 * run until a condition holds. Hud is read through the running BattleRunner, so a battle must
 * exist before a helper uses it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;
using SkillEffectTarget = BattleLib.SkillEffectTarget;
using SkillEffectType = BattleLib.SkillEffectType;
using SkillType = BattleLib.SkillType;

namespace Tarnwick.Tests.Main.Fights;

/// Which buttons of a battle are there, what they look like, and when they can be pressed.
public sealed class ButtonTests : Field
{
    /// <summary>
    /// Shared by the tests and therefore left unchanged; a test that needs other skills makes its
    /// own fighter.
    /// </summary>
    static readonly PlayableUnitData fighter = Fighter();

    /// <summary>
    /// Looked up at each use and not stored, so it follows whichever runner is current.
    /// </summary>
    static Hud Hud => BattleRunner.Instance!.HumanController!.Hud;

    /// <summary>
    /// Only the newest notification counts; without one the result is empty and not null.
    /// </summary>
    static string Message => World.All<UiNotification>().LastOrDefault()?.messageTmp.text ?? "";

    /// The skills that look chosen.
    static string Chosen =>
        string.Join(
            ' ',
            new[] { Hud.actionAButton, Hud.actionBButton, Hud.ultimateButton }
                .Select(b => b.owner.Parent!)
                .Where(b => b.Has("skill-chosen"))
                .Select(b => b.name)
        );

    /// <summary>
    /// The actions hang on a single condition, the number of the turn.
    /// </summary>
    static BattleScriptData InTurn(int turn, params BattleScriptActionData[] actions) =>
        new() { conditions = [new() { conditionType = BattleScriptConditionType.Turn, turn = turn }], actions = [.. actions] };

    [Fact]
    public void Skills_can_only_be_pressed_while_the_player_decides()
    {
        var bench = Begin([fighter, fighter], [fighter]);
        var (robot, skill) = (new Robot().Wait(0.5f), Hud.actionBButton.owner);
        robot.Press(skill);
        // Battle time stands still, so auto mode can be on for a while without spending the turn
        // that the last press needs.
        bench.runner.SetTimeScale(0);
        Hud.OnAutoBattleButton();
        robot.Wait(0.5f);
        // Robot.Press throws when the button cannot be pressed, and the test relies on that.
        Assert.Throws<InvalidOperationException>(() => robot.Press(skill));
        Hud.OnAutoBattleButton();
        robot.Wait(0.5f).Press(skill);
    }

    [Fact]
    public void One_skill_is_chosen_and_a_lesson_can_hold_on_to_it()
    {
        var bench = Begin([fighter], [fighter]);
        List<string> seen = [Chosen];
        // Starting from ActionA, the free press on B moves the choice, the held press on A leaves
        // it at B, and the last free press brings it back to A.
        foreach (var (button, isHeld) in new[] { (Hud.actionBButton, false), (Hud.actionAButton, true), (Hud.actionAButton, false) })
        {
            bench.runner.SetPreventSkillButtonsPress(isHeld);
            button.OnClick();
            seen.Add(Chosen);
        }
        Assert.Equal(["ActionA", "ActionB", "ActionB", "ActionA"], seen);
    }

    [Fact]
    public void A_skill_without_a_target_is_locked_and_the_next_one_chosen()
    {
        // Heals an ally but never its owner, so a hero who fights alone has nobody to use it on.
        var comfort = Skill([Effect(SkillEffectType.Heal, 5, target: SkillEffectTarget.SelectedAlly)]);
        (comfort.cannotTargetSelf, comfort.targetSide) = (true, BattleLib.UnitActionTargetSide.Self);
        Begin([Fighter(comfort)], [fighter]);
        Assert.Equal(
            ("ActionB", true, false),
            (Chosen, Hud.actionAButton.owner.Has("sign-lock"), Hud.actionBButton.owner.Has("sign-lock"))
        );
    }

    [Fact]
    public void The_first_skill_that_can_be_used_is_chosen()
    {
        var heal = Skill([Effect(SkillEffectType.Heal, 1, target: SkillEffectTarget.SelectedAlly)]);
        heal.cannotTargetSelf = true;
        var bench = Begin([Fighter(second: heal)], [fighter]);
        var unit = bench.Hero().BattleLibUnit;
        string Choice()
        {
            // Called by hand to make the Hud choose again for the same hero, without anybody using
            // up a turn.
            bench.runner.HumanController!.OnUnitActionStart(bench.Hero());
            return Chosen;
        }
        List<string> seen = [Choice()];
        var first = unit.GetSkillFromType(SkillType.ActionA)!;
        // Puts the first skill on cooldown, so the choice has to move on to the others.
        first.cooldown = first.currentCooldownValue = 1;
        // There is nobody whom the second skill could heal, and the gauge is empty.
        seen.Add(Choice());
        // Fills the gauge, which makes the ultimate the only skill that can be used.
        bench.runner.AddCustomSkillEnergy(100, null);
        seen.Add(Choice());
        // Without its flags the heal may target the hero himself, so it can be used again and is
        // preferred to the ultimate.
        unit.GetSkillFromType(SkillType.ActionB)!.flags = BattleLib.SkillInfoFlags.None;
        seen.Add(Choice());
        Assert.Equal(["ActionA", "", "Ultimate", "ActionB"], seen);
    }

    [Fact]
    public void The_buttons_belong_to_the_hero_who_acts()
    {
        var slow = Skill([Effect(SkillEffectType.Damage, 1)]);
        slow.coolDown = 3;
        var simple = Fighter();
        simple.skills.actionSkills = [simple.skills.actionSkills![0]];
        var bench = Begin([Fighter(second: slow), simple], [fighter]);
        List<string> seen = [];
        // The two heroes take turns. The first uses his second skill and finds it at 3 when he is
        // back; the other has no second skill, so the button is locked for him both times.
        foreach (var type in (SkillType[])[SkillType.ActionB, SkillType.ActionA, SkillType.ActionA, SkillType.ActionA])
        {
            var hero = bench.runner.HumanController!.SelectedUnit!;
            seen.Add(Hud.actionBButton.owner.Words() + (Hud.actionBButton.owner.Has("sign-lock") ? "locked" : ""));
            hero.UseSkill(type, bench.Foe().SlotSelecter);
            // Waiting for an order alone could end too early, while the same hero is still
            // selected.
            Bench.Until(() => bench.WaitsForOrder && bench.runner.HumanController!.SelectedUnit != hero);
        }
        Assert.Equal(["", "locked", "3", "locked"], seen);
    }

    [Fact]
    public void A_long_press_shows_the_card_of_the_skill_and_a_short_one_does_not()
    {
        var bench = Begin([fighter], [fighter]);
        bench.Hero().UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
        // Two finished actions mean that hero and foe have both acted, so the hero is in a later
        // turn. The same count is used below to show that nothing was spent.
        Bench.Until(() => bench.finished.Count == 2 && bench.WaitsForOrder);
        // The two seconds after the short press give a card that comes late the time to appear.
        var robot = new Robot().Wait(0.5f).Hold(Hud.actionAButton.owner, 0.5f).Wait(2);
        Assert.Null(World.First<PopupSkillCard>());
        robot.Hold(Hud.actionAButton.owner, 1.5f);
        Assert.Single(((SkillCardPopupData)World.First<PopupSkillCard>()!.Data!).skillCardDatas);

        // So does a key that is held, and its release uses nothing.
        World.First<PopupSkillCard>()!.Close();
        robot.Wait(0.5f);
        foreach (var (seconds, shows) in new[] { (0.5f, false), (1.5f, true) })
        {
            // The key goes to the focused button, so the focus is set anew in each round.
            Focus.Set(Hud.actionBButton.owner.Get<Button>(), true);
            Input.SetKey(Key.Enter, true);
            robot.Wait(seconds);
            Input.SetKey(Key.Enter, false);
            robot.Wait(2);
            Assert.Equal(shows, World.First<PopupSkillCard>() != null);
        }
        World.First<PopupSkillCard>()!.Close();
        robot.Wait(1).Press(Key.Enter).Wait(1);
        // Still two: neither the held key nor the single press has used a skill.
        Assert.Equal(2, bench.finished.Count);
        // That press has led from the skill to its target.
        robot.Press(Key.Enter);
        Bench.Until(() => bench.finished.Count > 2);
    }

    [Fact]
    public void Heroes_can_be_swapped_while_another_one_can_act()
    {
        // Hits himself hard enough to fall in his own turn, which leaves the other hero alone.
        var reckless = Fighter(Skill([Effect(SkillEffectType.Damage, 1000, target: SkillEffectTarget.Self)]));
        var bench = Begin([fighter, reckless], [fighter]);
        var (runner, swap) = (bench.runner, Hud.SwapButton.owner.Need<Appearing>());
        List<bool> seen = [swap.IsShown];
        // A script hides it for the battle, a lesson shows it for a moment.
        foreach (
            var act in (Action[])
                [
                    () => runner.EnableUnitSwapButton(false),
                    () => runner.TemporarySkipButtonHidden(true),
                    runner.TemporaryResetSkipButton,
                    () => runner.EnableUnitSwapButton(true),
                ]
        )
        {
            act();
            seen.Add(swap.IsShown);
        }
        bench.Hero().UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
        Bench.Until(() => bench.finished.Count == 1 && bench.WaitsForOrder);
        seen.Add(swap.IsShown);
        bench.Hero(1).UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
        Bench.Until(() => bench.runner.HumanController!.SelectedUnit == bench.Hero() && bench.WaitsForOrder);
        seen.Add(swap.IsShown);
        // In order: shown at first, hidden by the script, shown by the lesson, hidden again after
        // it, and shown once allowed. It is then hidden because only one hero has still to act,
        // and stays hidden when the other has fallen.
        Assert.Equal([true, false, true, false, true, false, false], seen);
    }

    [Fact]
    public void A_lesson_can_keep_the_auto_mode_on_and_hide_the_choice_for_the_ultimate()
    {
        var bench = Begin([fighter, fighter], [fighter]);
        var choice = Hud.autoUltimateController.appearing;
        // Stops battle time, so auto mode changes the buttons without playing the battle on.
        bench.runner.SetTimeScale(0);
        bench.runner.SetAutoUltimateVisible(false, false);
        Hud.OnAutoBattleButton();
        Assert.False(choice.IsShown);
        bench.runner.SetAutoUltimateVisible(true, false);
        Assert.True(choice.IsShown);
        Hud.SetPreventAutoButtonPress(true);
        Hud.OnAutoBattleButton();
        // The refused press changes nothing but the message: auto mode still runs, and the button
        // shows that it cannot be switched off.
        Assert.Equal(
            (HudSystemButtonMode.Auto_On_Disable, true, "PREVENT_DEACTIVATE_AUTO_MODE_ALERT"),
            (Hud.autoButton.HudSystemButtonMode, Hud.Controller.IsAutoBattleRunning(), Message)
        );
        Hud.SetPreventAutoButtonPress(false);
        // The refused press is not made up for later; once the ban ends, auto mode is simply on.
        Assert.Equal(HudSystemButtonMode.Auto_On, Hud.autoButton.HudSystemButtonMode);
    }

    [Fact]
    public void A_battle_cannot_be_paused_during_a_script()
    {
        var bench = Load(
            [fighter],
            [fighter],
            InTurn(1, new BattleScriptActionData { actionType = BattleScriptActionType.Delay, delayTime = 3 })
        );
        string Look() => Hud.pauseButton.owner.Need<Piece>().Name;
        Bench.Until(() => bench.runner.IsScriptRunning);
        // The script is already running here; the extra moment lets the button change its picture.
        Pass(0.1f);
        Hud.OnPauseButton();
        // A clock scale of 1 proves that the press has not stopped the battle.
        Assert.Equal(("button-off", 1f, "PREVENT_PAUSE_DURING_FTUE"), (Look(), Clock.Scale, Message));
        Bench.Until(() => bench.WaitsForOrder);
        Assert.Equal("button-blue", Look());
    }

    [Theory]
    [InlineData(true, true, false, true)]
    [InlineData(false, true, false, false)] // it was last used in another mode
    [InlineData(true, false, false, false)] // the player wants to begin each battle
    [InlineData(true, true, true, false)] // a script forbids it
    public void A_battle_begins_in_auto_mode_if_the_last_one_of_its_kind_ended_so(bool isOn, bool isKept, bool isForbidden, bool begins)
    {
        UserHelper.SetAutoModeKeepForBattleSave(isKept);
        UserHelper.SetAutoModeKeepForBattleSave(BattleModeEnum.NORMAL, isOn);
        // The other mode gets the opposite value, so a battle that read the setting of the wrong
        // mode would fail the first two cases.
        UserHelper.SetAutoModeKeepForBattleSave(BattleModeEnum.MIRROR, !isOn);
        BattleScriptData[] scripts = isForbidden
            ? [InTurn(1, new BattleScriptActionData { actionType = BattleScriptActionType.DisableAutomode })]
            : [];
        var bench = Load([fighter], [fighter], scripts);
        Bench.Until(() => bench.WaitsForOrder);
        // Auto mode gets a little longer to start, which also catches a late start in the cases
        // that expect none.
        Pass(0.3f);
        Assert.Equal(begins, bench.runner.HumanController!.IsAutoBattleRunning());
    }

    [Fact]
    public void A_new_attempt_finds_nothing_of_what_the_last_one_has_changed()
    {
        // Without this the saved choice could switch auto mode on again in the new attempt and
        // hide whether the reset works.
        UserHelper.SetAutoModeKeepForBattleSave(false);
        var bench = Begin([fighter, fighter], [fighter, fighter]);
        var (runner, human) = (bench.runner, bench.runner.HumanController!);
        Hud.OnAutoBattleButton();
        // From here to the arrow, each call leaves something behind that the reset has to clear:
        // bans, a wait, disabled buttons, a blacklisted arrow and a visible one.
        human.preventPlayerAction = true;
        human.SetWaitUntilEndOfScriptAction(true);
        Hud.EnablePauseButton(false);
        Hud.EnableAutoButton(false);
        Hud.EnableSpeedButton(false);
        runner.BlacklistArrow("ActionA");
        runner.DisplayTutorialArrow("ActionB", null, ArrowTargetType.Button);
        runner.StartRoutine(runner.ResetBattle());
        // Auto mode going off is the sign that the reset has taken hold; only then does waiting
        // for an order refer to the new attempt.
        Bench.Until(() => !human.IsAutoBattleRunning());
        Bench.Until(() => bench.WaitsForOrder);
        Assert.Equal(HudSystemButtonMode.Auto_Off, Hud.autoButton.HudSystemButtonMode);
        foreach (var button in new[] { Hud.pauseButton, Hud.autoButton.owner.Need<Button>(), Hud.speedButton.owner.Need<Button>() })
            Assert.True(button.interactable, button.owner.name);
        Assert.True(Hud.actionAButton.owner.GetAbove<Appearing>()!.IsShown);
        Assert.False(Hud.owner.Has("finger"));
        // ActionA was blacklisted before the reset, so a visible finger shows that the entry is
        // gone.
        runner.DisplayTutorialArrow("ActionA", null, ArrowTargetType.Button);
        Assert.True(Hud.owner.Has("finger"));
        // Scripts no longer hold anybody back.
        Hud.OnAutoBattleButton();
        // Auto mode must take the turn by itself, which it could not do if the wait for the script
        // were still in force.
        Bench.Until(() => !bench.WaitsForOrder, 3);
        Assert.True(human.CanTap(bench.Foe(1).SlotSelecter));
    }

    [Fact]
    public void A_button_has_at_most_one_arrow_and_a_script_can_leave_out_the_next_one()
    {
        var runner = Begin([fighter], [fighter]).runner;
        // Counts in the whole world, so a second finger on the same button would be noticed.
        int Fingers() => World.All<Piece>().Count(p => p.Name == "finger");
        void Point() => runner.DisplayTutorialArrow("ActionA", null, ArrowTargetType.Button);
        Point();
        Point();
        Assert.Equal(1, Fingers());
        Assert.True(runner.TryRemovingTutorialArrow("ActionA"));
        // The first removal took the only arrow, so the second finds none and says so.
        Assert.False(runner.TryRemovingTutorialArrow("ActionA"));
        // The entry is used up by one request: the next Point shows nothing, and the one after it
        // shows a finger again.
        runner.BlacklistArrow("ActionA");
        Point();
        Assert.Equal(0, Fingers());
        Point();
        Assert.Equal(1, Fingers());
    }
}
