/*
 * Loads small battles with scripts and steps the scene until a script has acted, holds the battle
 * or has let it go on. When, Script, Say and Wait build the script data, and Play puts it into a
 * battle of two against two. Most checks rest on two signs: WaitsForOrder, when the battle is
 * ready for the player, and IsScriptRunning, while a script holds it. Where a lesson demands a
 * press, a scene object with the name in ForceName shows that it is waiting.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Fights;
using Xunit;

namespace Tarnwick.Tests.Main.Story;

/// Scripts in a battle with its scene.
public sealed class ScriptTests : Field
{
    /// <summary>
    /// What a condition does not use stays 0. The same value field serves as a unit's index for one
    /// type and as a number of units for another, as the theory about units shows.
    /// </summary>
    static BattleScriptConditionData When(BattleScriptConditionType type, int turn = 0, int player = 0, int value = 0) =>
        new()
        {
            conditionType = type,
            turn = turn,
            player = player,
            flagValue = value,
        };

    /// <summary>
    /// Makes a script with a single condition. Tests that need two build the data themselves, and
    /// then both conditions must hold before the actions run, in the order of the list.
    /// </summary>
    static BattleScriptData Script(BattleScriptConditionData when, params BattleScriptActionData[] actions) =>
        new() { conditions = [when], actions = [.. actions] };

    /// <summary>
    /// A blow takes 1 of 1000 points, so no side falls within the few turns of a test and a battle
    /// ends only where a script ends it.
    /// </summary>
    static Bench Play(params BattleScriptData[] scripts)
    {
        var fighter = Fighter(Skill([Effect(SkillEffectType.Damage, 1)]));
        return Load([fighter, fighter], [fighter, fighter], scripts);
    }

    static BattleScriptActionData Say(string text) =>
        new()
        {
            actionType = BattleScriptActionType.Dialog,
            dialogSequence = new() { name = text, dialogElements = [new() { locaWords = text }] },
        };

    static void Tap() => PopupManager.instance!.CurrentDialogRunner!.OnTap();

    [Fact]
    public void A_dialog_holds_the_battle_until_it_has_been_read()
    {
        var bench = Play(Script(When(BattleScriptConditionType.StartBattle), Say("Good evening")));
        Bench.Until(() => PopupManager.IsDialogRunning);
        // A battle that went on behind the dialog would ask for an order within these 200 steps.
        // Only the tap may release it.
        for (var i = 0; i < 200; i++)
            World.Frame(Bench.Step);
        Assert.False(bench.WaitsForOrder);
        Assert.True(bench.runner.IsScriptRunning);
        Tap();
        Bench.Until(() => bench.WaitsForOrder);
        Assert.False(bench.runner.IsScriptRunning);
    }

    [Fact]
    public void A_dialog_is_played_in_each_attempt()
    {
        // Both battles are loaded from the same script object. Its dialog can appear twice only if
        // having played is not noted in the shared data.
        var script = Script(When(BattleScriptConditionType.StartBattle), Say("Two pence"));
        for (var i = 0; i < 2; i++)
        {
            Play(script);
            Bench.Until(() => PopupManager.IsDialogRunning);
            Tap();
            Bench.Until(() => !PopupManager.IsDialogRunning);
        }
    }

    [Fact]
    public void A_forced_button_is_the_only_thing_that_can_be_pressed()
    {
        var bench = Play(
            new BattleScriptData
            {
                conditions = [When(BattleScriptConditionType.Unit), When(BattleScriptConditionType.Turn, 1)],
                actions = [new() { actionType = BattleScriptActionType.ForceButton, buttonName = "Swap" }],
            }
        );
        // The hero selected at the start is kept, since the change to another one is the proof
        // that the press on Swap got through.
        var first = bench.Hero(0);
        Bench.Until(() => World.Find(ForceName) != null);
        var robot = new Robot().Wait(0.1f);
        // The robot throws when something else lies over the button it is to press. Both buttons
        // exist in the scene, so the exception comes from the cover and not from a missing object.
        foreach (var name in new[] { "ActionB", "Pause" })
            Assert.Throws<InvalidOperationException>(() => robot.Press(World.Find(name)!));
        Assert.True(bench.runner.IsScriptRunning);
        robot.Press(World.Find("Swap")!);
        Bench.Until(() => bench.WaitsForOrder);
        Assert.NotSame(first, bench.runner.HumanController!.SelectedUnit);
        Assert.Null(World.Find(ForceName));
    }

    /// <summary>
    /// Name of the object that is in the scene while a script waits for the player. Tests wait for
    /// it before they press and check that it is gone afterwards.
    /// </summary>
    const string ForceName = "ForceAction";

    [Fact]
    public void A_script_lets_a_hero_strike_out_of_turn_and_brings_another_enemy()
    {
        // The guest is not part of the loaded teams, so Foe(2) exists only after AddUnit has run.
        var guest = Trained(Fighter());
        var bench = Play(
            Script(
                When(BattleScriptConditionType.StartBattle),
                new BattleScriptActionData
                {
                    actionType = BattleScriptActionType.LaunchSkill,
                    skill = Skill([Effect(SkillEffectType.Damage, 30)]),
                    skillType = SkillType.ActionA,
                    targetPlayer = 1,
                },
                new BattleScriptActionData
                {
                    actionType = BattleScriptActionType.AddUnit,
                    player = 1,
                    unitConfig = guest,
                }
            )
        );
        Bench.Until(() => bench.WaitsForOrder);
        // The skill takes 30 from the first foe, 1000 - 30 = 970, and nothing from the second or
        // from the guest. The hero has still not played, so the script's blow does not cost the
        // player a turn.
        Assert.Equal((970, 1000, 1000), (bench.Foe().GetVisibleHP(), bench.Foe(1).GetVisibleHP(), bench.Foe(2).GetVisibleHP()));
        Assert.False(bench.Hero().HasPlayed());
    }

    [Fact]
    public void A_button_that_does_not_exist_is_logged_and_skipped()
    {
        var bench = Play(
            Script(
                When(BattleScriptConditionType.StartBattle),
                new BattleScriptActionData { actionType = BattleScriptActionType.ForceButton, buttonName = "Nonsense" }
            )
        );
        // Reaching the order shows that the script did not wait for a press that can never come.
        // The log must carry the name, so that a wrong script can be found.
        Bench.Until(() => bench.WaitsForOrder);
        Assert.Contains(Logged, l => l.Contains("Nonsense"));
    }

    [Fact]
    public void A_forced_victory_ends_the_battle_before_the_second_turn_with_and_without_a_scene()
    {
        var script = Script(
            When(BattleScriptConditionType.Turn, 2),
            new BattleScriptActionData { actionType = BattleScriptActionType.ForceVictory }
        );
        var bench = Play(script);
        // Stays null until onWin is called, so the wait below cannot take a battle that is still
        // running for a lost one.
        bool? won = null;
        bench.runner.LaunchConfig.onWin += () => won = true;
        Bench.Until(() => bench.WaitsForOrder);
        // Turn 2 only comes when the heroes act, so they are left to fight by themselves.
        bench.runner.HumanController!.ToggleAutoBattle();
        Bench.Until(() => won != null, 60);

        // The second runner has no scene and gets only the battle, the player's units and the
        // default settings. The script therefore has to reach it through these, and must end the
        // battle there in the same way.
        var config = bench.runner.LaunchConfig;
        var hidden = new BattleRunnerInstant();
        hidden.LoadBattle(
            new() { battle = config.battle, playerUnitList = config.playerUnitList },
            GameDataManager.Current!.defaultBattleConfig!
        );
        hidden.ExecuteBattle(out var result);
        Assert.Equal(new(true, 2), result);
    }

    static BattleScriptActionData Wait(BattleScriptActionForceActionType what) =>
        new() { actionType = BattleScriptActionType.ForceAction, forceActionType = what };

    [Fact]
    public void A_skill_card_can_be_read_during_a_lesson()
    {
        var bench = Play(
            new BattleScriptData
            {
                conditions = [When(BattleScriptConditionType.Unit), When(BattleScriptConditionType.Turn, 1)],
                actions = [Wait(BattleScriptActionForceActionType.SelectManualTarget)],
            }
        );
        Bench.Until(() => World.Find(ForceName) != null);
        // Holding the button for 1.5 seconds opens the skill card instead of using the skill. The
        // card must open and close without ending or blocking the lesson, which then ends when the
        // skill is used on a foe.
        new Robot().Wait(0.1f).Hold(World.Find("ActionA")!, 1.5f);
        World.First<PopupSkillCard>()!.Close();
        bench.Hero().UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
        Bench.Until(() => !bench.runner.IsScriptRunning && bench.WaitsForOrder);
    }

    [Fact]
    public void Auto_lessons_end_when_another_hero_and_another_target_are_chosen()
    {
        // The script has two lessons in a row. It is still running after the first has been
        // fulfilled, and ends only with the second.
        var bench = Play(
            Script(
                When(BattleScriptConditionType.Turn, 2),
                Wait(BattleScriptActionForceActionType.SelectAutoUltimate),
                Wait(BattleScriptActionForceActionType.SelectAutoTarget)
            )
        );
        Bench.Until(() => bench.WaitsForOrder);
        var human = bench.runner.HumanController!;
        human.ToggleAutoBattle();
        // The row of ultimates is shown by hand, since the first lesson is fulfilled by pressing
        // one of its heroes. Index 1 is the second hero.
        human.Hud.autoUltimateController.Show();
        Bench.Until(() => World.Find(ForceName) != null, 60);
        var robot = new Robot().Wait(0.1f);
        robot.Press(World.FindTagged("Hud_AutoUltimate_Hero")[1]);
        // The object of the first lesson may still be found while it is being removed, so the test
        // also asks whether it is alive before it goes on to the second lesson.
        Bench.Until(() => World.Find(ForceName) is { } next && next.IsAlive());
        Assert.True(bench.runner.IsScriptRunning);
        // Choosing the target that is already set would change nothing. If the first foe is the
        // target, the second is chosen, and otherwise the first.
        var before = human.AutoTarget;
        human.SetAutoBattleSelectedUnit(bench.Foe(before == bench.Foe(0).SlotSelecter ? 1 : 0).SlotSelecter);
        Bench.Until(() => !bench.runner.IsScriptRunning);
        Assert.Null(World.Find(ForceName));
    }

    /// The player has pressed the button twice, so that nobody fights by themselves.
    [Fact]
    public void The_lesson_about_targets_can_be_finished_although_auto_battle_was_off()
    {
        // The foe is pressed at its place on the screen and not through a call, so the scene needs
        // something that passes presses on to the field.
        root.Add(new InputManager());
        var bench = Play(
            new BattleScriptData
            {
                conditions = [When(BattleScriptConditionType.Unit), When(BattleScriptConditionType.Turn, 1)],
                actions = [Wait(BattleScriptActionForceActionType.SelectAutoTarget)],
            }
        );
        Bench.Until(() => World.Find(ForceName) != null);
        var robot = new Robot().Wait(0.1f);
        var human = bench.runner.HumanController!;
        // Makes sure that auto battle is really off here. Otherwise the test would pass without
        // showing that the lesson can be finished in this state.
        Assert.Equal(HudSystemButtonMode.Auto_On_Disable, human.Hud.autoButton.HudSystemButtonMode);
        robot.Press(PlaceOf(bench.Foe(1)));
        Bench.Until(() => !bench.runner.IsScriptRunning);
    }

    [Fact]
    public void A_script_starts_the_one_that_waits_for_its_flag()
    {
        BattleScriptActionData Flag(int value) =>
            new()
            {
                actionType = BattleScriptActionType.SetFlag,
                flagName = "StartTurn",
                flagValue = value,
            };
        // This script stands first in the list but has to wait, because its flag gets the value 7
        // only from the other one. SetFlag comes after the dialog there, so Second cannot appear
        // before First has been read.
        var second = Script(
            new BattleScriptConditionData
            {
                conditionType = BattleScriptConditionType.FlagValue,
                flagName = "StartTurn",
                flagValue = 7,
            },
            Say("Second")
        );
        var bench = Play(second, Script(When(BattleScriptConditionType.StartBattle), Say("First"), Flag(7)));
        foreach (var words in new[] { "First", "Second" })
        {
            Bench.Until(() => PopupManager.IsDialogRunning);
            Assert.Equal(words, PopupManager.instance!.CurrentDialogRunner!.dialogText.text.text);
            // Sixty steps pass between the appearance of a dialog and the tap. The words are
            // checked before, while the dialog is certain to be open.
            for (var i = 0; i < 60; i++)
                World.Frame(Bench.Step);
            Tap();
        }
        Bench.Until(() => bench.WaitsForOrder);
    }

    /// Two heroes against two others. Only the first hero has an ultimate.
    [Theory]
    [InlineData(BattleScriptConditionType.HasUltimate, 0, 0, true)]
    [InlineData(BattleScriptConditionType.HasUltimate, 0, 1, false)]
    [InlineData(BattleScriptConditionType.HasEnoughAliveUnits, 1, 2, true)]
    [InlineData(BattleScriptConditionType.HasEnoughAliveUnits, 1, 3, false)]
    [InlineData(BattleScriptConditionType.CanChooseAutoUltimate, 0, 0, false)]
    public void Conditions_of_scripts_check_the_units(BattleScriptConditionType type, int player, int value, bool holds)
    {
        // The second hero loses its ultimate. HasUltimate with value 0 asks for the first hero and
        // holds, with value 1 for the second and fails. HasEnoughAliveUnits counts side 1, where
        // two foes stand, so 2 holds and 3 does not.
        var (one, other) = (Fighter(), Fighter());
        other.skills.ultimateSkills = new([]);
        var script = new BattleScriptData
        {
            conditions = [When(BattleScriptConditionType.Turn, 1), When(type, 0, player, value)],
            actions = [Say("Now")],
        };
        var bench = Load([one, other], [one, one], script);
        // If the condition fails, no dialog will ever open, so the wait also ends when the battle
        // asks for an order. Which of the two happened is the result.
        Bench.Until(() => PopupManager.IsDialogRunning || bench.WaitsForOrder);
        Assert.Equal(holds, PopupManager.IsDialogRunning);
    }

    [Fact]
    public void Scripts_at_the_end_run_even_after_a_forced_defeat()
    {
        // The first script ends the battle in turn 1, long before a blow could. The dialog can
        // therefore only come from the script for the end.
        Play(
            Script(When(BattleScriptConditionType.Turn, 1), new BattleScriptActionData { actionType = BattleScriptActionType.ForceDefeat }),
            Script(When(BattleScriptConditionType.EndBattle), Say("Good night"))
        );
        Bench.Until(() => PopupManager.IsDialogRunning);
    }

    [Fact]
    public void A_forced_defeat_does_not_end_the_next_attempt()
    {
        var bench = Play(
            Script(When(BattleScriptConditionType.Turn, 2), new BattleScriptActionData { actionType = BattleScriptActionType.ForceDefeat })
        );
        Bench.Until(() => bench.WaitsForOrder);
        bench.runner.HumanController!.ToggleAutoBattle();
        // The test waits for the defeat to be registered, because only then is there something
        // that the reset has to clear. After it the battle must be back at an order, with no end
        // registered, although the same script is still loaded.
        Bench.Until(bench.runner.IsEndRegistered, 60);
        bench.runner.StartRoutine(bench.runner.ResetBattle());
        Bench.Until(() => !bench.runner.IsEndRegistered() && bench.WaitsForOrder);
    }

    [Fact]
    public void A_script_sets_the_first_side_and_its_energy()
    {
        // A blow of 300 is given to the fighters as their second skill, so its damage tells it
        // apart from the first one.
        var blow = Skill([Effect(SkillEffectType.Damage, 300)]);
        blow.targetSide = UnitActionTargetSide.Opponent;
        var strong = Fighter(null, blow);
        var bench = Load(
            [strong, strong],
            [strong],
            Script(
                When(BattleScriptConditionType.Turn, 1),
                new BattleScriptActionData { actionType = BattleScriptActionType.SwapUnit },
                new BattleScriptActionData
                {
                    actionType = BattleScriptActionType.ForceNextSkill,
                    targetUnit = 1,
                    skillType = SkillType.ActionB,
                }
            )
        );
        Bench.Until(() => bench.WaitsForOrder);
        var human = bench.runner.HumanController!;
        // SwapUnit has put the second hero in front. ForceNextSkill then names that hero, index 1,
        // and ActionB.
        Assert.Same(bench.Hero(1), human.SelectedUnit);
        human.ToggleAutoBattle();
        // The check comes as soon as one unit has finished. It must be the second hero, and 1000 -
        // 300 = 700 shows that it used the forced skill and used it once.
        Bench.Until(() => bench.finished.Count > 0);
        Assert.Same(bench.Hero(1), bench.finished[0]);
        Assert.Equal(700, bench.Foe().BattleLibUnit.currentHp);
    }

    [Fact]
    public void Scripts_of_a_turn_come_again_in_the_next_attempt()
    {
        var bench = Play(
            Script(When(BattleScriptConditionType.Turn, 1), new BattleScriptActionData { actionType = BattleScriptActionType.SwapUnit })
        );
        for (var attempt = 0; attempt < 2; attempt++)
        {
            Bench.Until(() => bench.WaitsForOrder);
            // The second hero is selected in turn 1 only if SwapUnit has run. The first attempt
            // goes on to turn 2 before the reset, so the turns must be counted anew for the
            // condition to hold again.
            Assert.Equal((bench.Hero(1), 1), (bench.runner.HumanController!.SelectedUnit, bench.runner.Battle.Turns));
            bench.runner.HumanController.ToggleAutoBattle();
            Bench.Until(() => bench.runner.Battle.Turns == 2);
            // The reset runs as a routine and takes some frames. Until the old hero is gone, the
            // loop could take the old battle for the new one.
            var first = bench.Hero();
            bench.runner.StartRoutine(bench.runner.ResetBattle());
            Bench.Until(() => !first.IsAlive());
        }
    }

    [Fact]
    public void A_script_plays_animations_of_the_background_and_waits()
    {
        var windmill = new SkeletonRenderer { data = Figure() };
        // The script finds its target by the name of the node, so the windmill has to be in the
        // scene before the battle starts.
        root.Add(new SceneObject("Windmill", windmill));
        var bench = Play(
            Script(
                When(BattleScriptConditionType.StartBattle),
                new BattleScriptActionData
                {
                    actionType = BattleScriptActionType.PlayBackgroundAnimation,
                    nodeName = "Windmill",
                    animationName = "Run",
                    animationLoop = true,
                },
                new BattleScriptActionData { actionType = BattleScriptActionType.Delay, delayTime = 3 },
                new BattleScriptActionData { actionType = BattleScriptActionType.SwapAutoUltimateVisible }
            )
        );
        Bench.Until(() => windmill.Skeleton!.Tracks.Current()?.Clip.name == "Run");
        // The time is taken once the animation is seen, which is when the delay of 3 seconds
        // begins. The upper limit of 10 shows that the script does not wait for a looping
        // animation to end.
        var start = Clock.Now;
        Bench.Until(() => bench.WaitsForOrder);
        Assert.InRange(Clock.Now - start, 3, 10);
        var human = bench.runner.HumanController!;
        // Auto battle would bring up the row of ultimates. After SwapAutoUltimateVisible it must
        // stay hidden.
        human.ToggleAutoBattle();
        Assert.False(human.Hud.autoUltimateController.appearing.IsShown);
    }
}
