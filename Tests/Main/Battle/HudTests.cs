/*
 * Checks the HUD of running battles: words, fill amounts, icons, and which controls are shown or
 * locked. A test prepares fighters, calls Begin and gives orders by UseSkill or Act, by the
 * handler of a button, or by a Robot that presses keys and places on the screen. The HUD follows
 * the battle with a delay, so a test waits until the bench wants an order, lets time pass, or
 * looks on with Watch while an action runs. Several tests collect what they see step by step and
 * compare the whole list at the end, which also checks the order. Icons have to be published
 * before the battle that shows them begins.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;
using SkillEffectTarget = BattleLib.SkillEffectTarget;
using SkillEffectType = BattleLib.SkillEffectType;
using SkillType = BattleLib.SkillType;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

/// What the player reads and presses during a battle.
public sealed class HudTests : Field
{
    /// <summary>
    /// A fighter with a strike of 40 and a heal of 30 that needs 2 turns to cool down. If it cannot
    /// help itself and has no ally, the heal has no possible target.
    /// </summary>
    static PlayableUnitData Medic(bool helpsItself = true)
    {
        var heal = Skill([Effect(SkillEffectType.Heal, 30, target: SkillEffectTarget.SelectedAlly)]);
        heal.coolDown = 2;
        heal.cannotTargetSelf = !helpsItself;
        return Fighter(Skill([Effect(SkillEffectType.Damage, 40)]), heal);
    }

    [Fact]
    public void A_used_skill_counts_the_turns_until_it_is_ready()
    {
        var bench = Begin([Medic()], [Fighter()]);
        var button = bench.runner.HumanController!.Hud.actionBButton;
        List<string> seen = [button.owner.Words()];
        foreach (var type in (SkillType[])[SkillType.ActionB, SkillType.ActionA, SkillType.ActionA])
        {
            // A full round adds two finished units, the hero and the foe. Counting from here keeps
            // the wait from ending on the order that is still open from before.
            var before = bench.finished.Count;
            bench.Hero().UseSkill(type, (type == SkillType.ActionB ? bench.Hero() : bench.Foe()).SlotSelecter);
            Bench.Until(() => bench.finished.Count >= before + 2 && bench.WaitsForOrder);
            seen.Add(button.owner.Words());
        }
        // The empty words at both ends mean ready. The 2 stands there after the round of the heal,
        // and each further round takes one away.
        Assert.Equal(["", "2", "1", ""], seen);
    }

    [Fact]
    public void Numbers_tell_the_whole_damage_and_healing_of_an_action()
    {
        var bench = Begin([Medic(), Medic()], [Medic()]);
        string Told(Unit who, SkillType type, Unit at)
        {
            var last = "";
            bench.Act(who, type, at);
            // Keeps the last text seen while the action runs, because the number is gone when it
            // is over. If none is in view, the former one stays.
            Watch(bench, _ => last = World.All<HudUnitText>().LastOrDefault()?.owner.Words() ?? last);
            return last;
        }
        // The damage comes first, since the heal needs a loss to work on: after 40 lost points the
        // 30 fit in whole.
        Assert.Equal("40", Told(bench.Foe(), SkillType.ActionA, bench.Hero()));
        Assert.Equal("30", Told(bench.Hero(1), SkillType.ActionB, bench.Hero()));
    }

    /// <summary>
    /// The brackets tell a mark without a number, "()", from no mark at all, which gives an empty
    /// text. Hidden icons are left out.
    /// </summary>
    static string Marks() =>
        string.Join(' ', World.All<HudSkillIcon>().Where(i => i.owner.ActiveInHierarchy).Select(i => $"({i.owner.Words()})"));

    /// A hero who can make himself stronger.
    static Bench Strengthen(int turns)
    {
        Publish(["strong"]);
        var effect = Effect(SkillEffectType.AttackModifier, 5, turns, SkillEffectTarget.Self);
        effect.iconRef = new("strong");
        // The second skill lets the hero act without renewing the effect, and its damage of 1
        // keeps the foe alive.
        return Begin([Fighter(Skill([effect]), Skill([Effect(SkillEffectType.Damage, 1)]))], [Fighter()]);
    }

    [Fact]
    public void The_mark_of_a_permanent_effect_has_no_number()
    {
        // An effect of 101 turns counts as permanent for its mark.
        var bench = Strengthen(101);
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Hero());
        Bench.Until(() => bench.finished.Count >= 2 && bench.WaitsForOrder);
        Assert.Equal("()", Marks());
    }

    [Fact]
    public void The_mark_of_an_effect_counts_down_and_disappears_with_it()
    {
        var bench = Strengthen(3);
        List<string> seen = [];
        // The effect is given once and then left to run out: after the rounds its 3 turns have
        // become 2, 1 and none.
        foreach (var type in (SkillType[])[SkillType.ActionA, SkillType.ActionB, SkillType.ActionB])
        {
            var before = bench.finished.Count;
            bench.Hero().UseSkill(type, (type == SkillType.ActionA ? bench.Hero() : bench.Foe()).SlotSelecter);
            Bench.Until(() => bench.finished.Count >= before + 2 && bench.WaitsForOrder);
            seen.Add(Marks());
        }
        Assert.Equal(["(2)", "(1)", ""], seen);
    }

    /// <summary>
    /// With one hero there is nothing to choose, so the auto mode starts but the choice stays
    /// hidden.
    /// </summary>
    [Fact]
    public void A_single_hero_need_not_be_chosen_for_the_ultimate()
    {
        var hud = Begin([Fighter()], [Fighter()]).runner.HumanController!.Hud;
        hud.OnAutoBattleButton();
        Assert.True(hud.Controller.IsAutoBattleRunning());
        Assert.False(hud.autoUltimateController.appearing.IsShown);
    }

    [Fact]
    public void Auto_mode_lights_its_button_and_offers_who_may_use_the_ultimate()
    {
        var bench = Begin([Fighter(), Fighter()], [Fighter()]);
        var hud = bench.runner.HumanController!.Hud;
        (HudSystemButtonMode, bool) Now() => (hud.autoButton.HudSystemButtonMode, hud.autoUltimateController.appearing.IsShown);
        hud.OnAutoBattleButton();
        Assert.Equal((HudSystemButtonMode.Auto_On, true), Now());
        hud.OnAutoBattleButton();
        Assert.Equal((HudSystemButtonMode.Auto_Off, false), Now());
        // Forbidding the mode gives the button a look of its own. A press then changes nothing but
        // brings a notice, and lifting the ban brings back the plain off state.
        hud.SetPreventAutoButtonPress(true);
        hud.OnAutoBattleButton();
        Assert.Equal((HudSystemButtonMode.Auto_Off_Disable, false), Now());
        Assert.False(hud.Controller.IsAutoBattleRunning());
        Assert.Equal("PREVENT_AUTO_MODE_ALERT", World.All<UiNotification>().Last().messageTmp.text);
        hud.SetPreventAutoButtonPress(false);
        Assert.Equal((HudSystemButtonMode.Auto_Off, false), Now());
    }

    [Fact]
    public void A_ribbon_and_an_arrow_tell_who_is_next()
    {
        var bench = Begin([Fighter(), Fighter()], [Fighter()]);
        List<string> turns = [];
        // Notes the ribbon each time the wait asks its condition, so that one that comes and goes
        // during the wait is not missed. A ribbon seen many times in a row is noted once.
        bool Sees(Func<bool> condition)
        {
            if (
                World.All<HudPlayerTurnElement>().Find(r => r.owner.ActiveInHierarchy)?.owner.name is { } turn
                && turns.LastOrDefault() != turn
            )
                turns.Add(turn);
            return condition();
        }
        // Whatever the opening shows in these two seconds stays out of the list, which therefore
        // begins with the turn of the enemy.
        Pass(2);
        foreach (var hero in new[] { bench.Hero(0), bench.Hero(1) })
        {
            Bench.Until(() => Sees(() => bench.WaitsForOrder && bench.runner.HumanController!.SelectedUnit == hero));
            // The arrow needs time to travel, and the next check wants its exact place.
            Pass(2);
            Assert.Equal(hero.currentUnitVisual!.topIndicatorPosition!.position, World.First<HudUnitSelectedIndicator>()!.owner.position);
            hero.UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
        }
        Bench.Until(() => Sees(() => bench.finished.Count == 3 && bench.WaitsForOrder));
        // In a new turn it does not come from the last hero.
        Pass(0.05f);
        // After 0.05 seconds the arrow must already be at the first hero, too soon for a journey
        // from the second.
        Assert.Equal(
            bench.Hero().currentUnitVisual!.topIndicatorPosition!.position.X,
            World.First<HudUnitSelectedIndicator>()!.owner.position.X,
            0.01f
        );
        Assert.Equal(["BATTLE_THEIR_TURN", "BATTLE_YOUR_TURN"], turns);
    }

    [Fact]
    public void In_auto_mode_the_mark_goes_on_to_the_next_enemy()
    {
        // Each blow kills, so the marked enemy falls with the first action and the mark has to
        // move.
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 5000)]))], [Fighter(), Fighter()]);
        var human = bench.runner.HumanController!;
        // On, off and on again: the mark set by the first toggle is still there after the second.
        human.ToggleAutoBattle();
        human.ToggleAutoBattle();
        Assert.Equal(bench.Foe().SlotSelecter, human.AutoTarget);
        human.ToggleAutoBattle();
        Bench.Until(() => bench.Foe().IsDead());
        Bench.Until(() => human.AutoTarget == bench.Foe(1).SlotSelecter, 5);
        // Also when the marked one falls while the player decides.
        Bench.Until(() => bench.finished.Count == 2 && bench.IsStill);
        human.ToggleAutoBattle();
        // Puts the mark on the dead foe while the mode is off. Switching it on has to pass him
        // over.
        human.SetAutoBattleSelectedUnit(bench.Foe().SlotSelecter);
        human.ToggleAutoBattle();
        Assert.Equal(bench.Foe(1).SlotSelecter, human.AutoTarget);
    }

    [Fact]
    public void A_health_bar_tells_what_is_left_and_disappears_with_its_unit()
    {
        // Three hits of 333 leave 1 of 1000, so the third bar is almost empty but not gone, and
        // the fourth hit kills. The second foe keeps the battle from ending there.
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 333)]))], [Fighter(), Fighter()]);
        var bar = bench.runner.HumanController!.Hud.LifeBars[bench.Foe()];
        List<float> seen = [],
            trail = [];
        for (var hit = 0; hit < 4; hit++)
        {
            // What was lost stays visible for a moment.
            Pass(2);
            // After two seconds the trail has reached the bar, so its row is that of the bar
            // shifted by one hit and begins with 1.
            trail.Add(MathF.Round(bar.owner.GetAllBelow<Piece>().Find(p => p.Name == "life-trail")!.fillAmount, 3));
            bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
            // Nothing is noted here. The call only lets the action run to its end.
            Watch(bench, _ => { });
            seen.Add(MathF.Round(bar.hardMask.fillAmount, 3));
        }
        Pass(3);
        Assert.Equal([0.667f, 0.334f, 0.001f, 0], seen);
        Assert.Equal([1, 0.667f, 0.334f, 0.001f], trail);
        // The bar may be destroyed or just hidden, and either counts as gone.
        Assert.False(bar.IsAlive() && bar.owner.ActiveInHierarchy);
    }

    [Fact]
    public void Many_effects_take_turns_in_view_and_no_page_is_empty()
    {
        Publish(["strong"]);
        // Equal effects would replace each other.
        SkillEffectType[] kinds =
        [
            SkillEffectType.AttackModifier,
            SkillEffectType.Regen,
            SkillEffectType.ReceivedDamageModifier,
            SkillEffectType.InflictedDamageModifier,
            SkillEffectType.ReceivedHealModifier,
            SkillEffectType.CategoryResistanceModifier,
            SkillEffectType.EffectTypeResistanceModifier,
        ];
        // The seven effects last 8 down to 2 turns, in the reverse of the order in which they
        // should be shown. The different numbers also make each effect recognisable.
        var effects = kinds.Select((kind, i) => Effect(kind, 5, 8 - i, SkillEffectTarget.Self)).ToArray();
        foreach (var effect in effects)
            effect.iconRef = new("strong");
        var bench = Begin([Fighter(Skill(effects))], [Fighter()]);
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Hero());
        Bench.Until(() => bench.finished.Count >= 2 && bench.WaitsForOrder);
        var bar = bench.runner.HumanController!.Hud.LifeBars[bench.Hero()].owner;
        HashSet<string> seen = [];
        // Ten seconds in steps of 0.1 are enough to see the pages change, and the set keeps each
        // page once.
        for (var i = 0; i < 100; i++)
        {
            Pass(0.1f);
            seen.Add(bar.Words());
        }
        // Seven effects make a page of five and a page of two.
        Assert.Equal([5, 2], seen.Select(page => page.Split(" | ").Length));
        // Those that end first come first.
        var turns = seen.Order().SelectMany(page => page.Split(" | ")).ToList();
        // After one round the numbers run from 1 to 7. They have one digit each, so sorting them
        // as text is sorting them by value.
        Assert.Equal(turns.Order(), turns);
        // Some of them end while the last page is in view, which is not left empty.
        Bench.Until(() => bar.Words() == seen.Max());
        // The list is copied first, because the loop takes effects out of the unit while it runs.
        foreach (var ended in bench.Hero().GetShownEffects().Take(3).ToList())
        {
            // The simulation loses the effect before the field is told of its end, so that whoever
            // reads the list then no longer finds it.
            bench.Hero().BattleLibUnit.attachedSkillEffects.Remove(ended);
            bench.Hero().OnSkillEffectEnd(ended, true);
        }
        Pass(0.1f);
        // The four that are left fit on one page, so the view has to return to it from the second.
        Assert.Equal(4, bar.Words().Split(" | ").Length);
    }

    [Fact]
    public void A_boss_is_called_by_its_name_and_title()
    {
        var (hero, boss) = (Trained(Fighter()), Fighter());
        (boss.nameLoca, boss.titleLoca) = ("GNAW", "THE_HUNGRY");
        // The bench is built by hand, because the enemy needs a type of its own. That is why the
        // test also waits for the first order itself.
        var bench = new Bench(
            [hero],
            [
                new()
                {
                    unitData = boss,
                    unitDataType = UnitDataType.PLAYABLE,
                    level = 50,
                    starLevel = 3,
                    ennemyType = EnnemyTypeEnum.BOSS,
                },
            ]
        );
        Bench.Until(() => bench.WaitsForOrder);
        Assert.Equal("GNAW THE_HUNGRY", bench.runner.HumanController!.Hud.LifeBars[bench.Foe()].owner.Words());
    }

    [Fact]
    public void The_gauge_is_locked_in_the_turn_of_a_hero_without_an_ultimate()
    {
        var plain = Fighter();
        // The list of ultimates has one entry, and it is empty, which makes a hero without an
        // ultimate.
        plain.skills.ultimateSkills = new([null]);
        var bench = Begin([Fighter(), plain], [Fighter()]);
        var hud = bench.runner.HumanController!.Hud;
        List<bool> locked = [];
        for (var turn = 0; turn < 2; turn++)
        {
            locked.Add(hud.ultimateSkillBar.owner.Has("sign-lock"));
            var before = bench.runner.HumanController.SelectedUnit;
            before!.UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
            // Waiting for another selected hero is needed, since the bench might still be waiting
            // for the order of the last one.
            Bench.Until(() => bench.WaitsForOrder && bench.runner.HumanController.SelectedUnit != before);
        }
        // The lock belongs to the hero whose turn it is: the first has an ultimate, the second has
        // none.
        Assert.Equal([false, true], locked);
    }

    [Fact]
    public void A_team_without_any_ultimate_has_no_gauge()
    {
        var plain = Fighter();
        plain.skills.ultimateSkills = new([null]);
        var hud = Begin([plain], [Fighter()]).runner.HumanController!.Hud;
        Assert.False(hud.ultimateSkillBar.owner.Active);
        // Only the gauge is gone. The buttons for the actions are still there.
        Assert.True(hud.actionBButton.owner.ActiveInHierarchy);
    }

    [Fact]
    public void The_sign_of_each_target_stands_above_it_in_its_full_size()
    {
        var bench = Begin([Fighter()], [Fighter(), Fighter()]);
        Pass(1);
        foreach (var foe in (Unit[])[bench.Foe(0), bench.Foe(1)])
        {
            var sign = bench.runner.HumanController!.Hud.ActionIcons[foe.SlotSelecter].owner;
            // Both points are taken to the screen, since the sign lives in the HUD and the unit in
            // the world.
            var place = sign.rect!.LocalToScreen(default);
            var feet = Camera.Main!.WorldToScreen(new(foe.owner.position.X, foe.owner.position.Y));
            // The sign may be 8 pixels off to the side but must stand more than 50 above the feet.
            Assert.Equal(feet.X, place.X, 8f);
            Assert.Equal(1, sign.localScale.X);
            Assert.True(place.Y > feet.Y + 50, $"{place} is not above {feet}");
        }
    }

    [Fact]
    public void A_skill_that_cannot_be_used_says_why()
    {
        var bench = Begin([Medic(helpsItself: false)], [Fighter()]);
        var hud = bench.runner.HumanController!.Hud;
        // Presses the button and returns the newest notice, or an empty text if there has never
        // been one.
        string Told(HudPlayerActionbutton button)
        {
            button.OnClick();
            return World.All<UiNotification>().LastOrDefault()?.messageTmp.text ?? "";
        }
        // There is no other ally, which the lock on the button already shows.
        Assert.Equal(["", "ULTIMATE_NOT_READY"], [Told(hud.actionBButton), Told(hud.ultimateButton)]);

        bench = Begin([Medic()], [Fighter()]);
        bench.Hero().UseSkill(SkillType.ActionB, bench.Hero().SlotSelecter);
        Bench.Until(() => bench.finished.Count >= 2 && bench.WaitsForOrder);
        // Only the start is compared, because the key may be followed by values.
        Assert.StartsWith("SKILL_IN_COOLDOWN", Told(bench.runner.HumanController!.Hud.actionBButton));

        // The foe puts the lock on the hero in his own turn, so the button refuses when the next
        // order is due.
        var hush = Effect(SkillEffectType.LockActions, 0, 3);
        hush.nameLoca = "HUSH";
        bench = Begin([Fighter()], [Fighter(Skill([hush]))]);
        bench.Hero().UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
        Bench.Until(() => bench.finished.Count >= 2 && bench.WaitsForOrder);
        Assert.StartsWith("SKILL_IS_LOCKED_WITH_NAME", Told(bench.runner.HumanController!.Hud.actionAButton));
    }

    [Fact]
    public void The_ultimate_glows_while_it_can_be_used()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        var button = bench.runner.HumanController!.Hud.ultimateButton.owner.Parent!;
        bool Glows() => button.Has("glow");
        List<bool> seen = [Glows()];
        bench.runner.AddCustomSkillEnergy(100, null);
        // The strike leaves the gauge full and the glow on, while the ultimate spends the energy
        // and ends it.
        foreach (var type in (SkillType[])[SkillType.ActionA, SkillType.Ultimate])
        {
            var before = bench.finished.Count;
            bench.Hero().UseSkill(type, bench.Foe().SlotSelecter);
            Bench.Until(() => bench.finished.Count >= before + 2 && bench.WaitsForOrder);
            seen.Add(Glows());
        }
        Assert.Equal([false, true, false], seen);
        Assert.False(bench.runner.HumanController.Hud.ultimateSkillBar.fullGaugeElements.Active);
    }

    [Fact]
    public void Keys_choose_a_target_which_stays_chosen_for_the_next_hero()
    {
        var bench = Begin([Fighter(), Fighter()], [Fighter(), Fighter()]);
        var robot = new Robot();
        // The first Enter does not strike, as the first enemy keeps his 1000. Right then moves on
        // to the second, and the next Enter strikes him.
        robot.Press(Key.Enter).Press(Key.Right).Press(Key.Enter);
        Bench.Until(() => bench.finished.Count == 1 && bench.WaitsForOrder);
        robot.Press(Key.Enter);
        Bench.Until(() => bench.finished.Count == 2);
        // Both heroes have taken 1 from the second enemy, although the second hero got a single
        // Enter and no direction.
        Assert.Equal((1000, 998), (bench.Foe().GetVisibleHP(), bench.Foe(1).GetVisibleHP()));
    }

    [Fact]
    public void Who_ends_the_auto_mode_during_an_action_chooses_again_in_the_next_turn()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        var human = bench.runner.HumanController!;
        var button = human.Hud.actionAButton.owner.GetAbove<Appearing>()!;
        human.ToggleAutoBattle();
        // The mode is ended in the middle of an action, which must neither stop the action nor
        // show the buttons early.
        Bench.Until(() => bench.Hero().IsActionRunning());
        human.ToggleAutoBattle();
        Assert.False(button.IsShown);
        Bench.Until(() => bench.finished.Count == 2 && bench.WaitsForOrder);
        // Two seconds in which the hero would act again if the mode were still on. The count of 2
        // shows that he waits.
        Pass(2);
        Assert.Equal((true, 2), (button.IsShown, bench.finished.Count));
    }

    [Fact]
    public void A_press_on_an_enemy_uses_the_chosen_skill_unless_the_finger_leaves()
    {
        root.Add(new InputManager());
        var strong = Skill([Effect(SkillEffectType.Damage, 40)]);
        strong.targetSide = BattleLib.UnitActionTargetSide.Opponent;
        var bench = Begin([Fighter(second: strong)], [Fighter(), Fighter()]);
        var robot = new Robot();
        // The drag begins on one enemy and ends on another, so it must not give an order. The turn
        // is still open for the press on the second skill.
        robot.Drag(PlaceOf(bench.Foe()), PlaceOf(bench.Foe(1))).Press(bench.runner.HumanController!.Hud.actionBButton.owner);
        // A finger that has left its target chooses nobody, even if it comes back.
        robot.Down(PlaceOf(bench.Foe())).Point(PlaceOf(bench.Foe(1)), true).Point(PlaceOf(bench.Foe()), true).Up();
        Assert.True(bench.WaitsForOrder);
        // Nobody strikes himself.
        robot.Press(PlaceOf(bench.Hero()));
        Assert.True(bench.WaitsForOrder);
        robot.Press(PlaceOf(bench.Foe(1)));
        // The buttons go away with the order itself, before the action is over.
        Assert.False(bench.runner.HumanController.Hud.actionBButton.owner.GetAbove<Appearing>()!.IsShown);
        Bench.Until(() => bench.finished.Count == 1);
        // The 40 lost points belong to the second skill and show that it was used once, on the
        // pressed enemy alone.
        Assert.Equal((1000, 960, 1000), (bench.Foe().GetVisibleHP(), bench.Foe(1).GetVisibleHP(), bench.Hero().GetVisibleHP()));
    }

    [Fact]
    public void The_hero_for_the_ultimate_is_remembered_until_he_falls_and_chosen_again_when_he_is_up()
    {
        var second = Fighter();
        second.internalId = 5;
        var bench = Begin([Fighter(), second], [Fighter()]);
        var hud = bench.runner.HumanController!.Hud;
        hud.OnAutoBattleButton();
        // Half a second lets the choice appear before it is pressed.
        new Robot().Wait(0.5f).Press(World.All<HudAutoUltimateButton>().Find(b => b.Unit == bench.Hero(1))!.owner);
        Assert.Equal(bench.Hero(1), hud.GetCurrentAutoUltimateUnit());
        bench.runner.StartRoutine(bench.runner.ResetBattle());
        // The reset clears the choice first. Waiting for that proves that the later one was made
        // anew and is not just left over.
        Bench.Until(() => hud.GetCurrentAutoUltimateUnit() == null);
        Bench.Until(() => bench.WaitsForOrder);
        // Presses the button only if the mode is off, since a press would otherwise end it.
        if (!bench.runner.HumanController.IsAutoBattleRunning())
            hud.OnAutoBattleButton();
        // Nobody has pressed the hero since the reset, so he was remembered.
        Assert.Equal(bench.Hero(1), hud.GetCurrentAutoUltimateUnit());
        bench.Hero(1).BattleLibUnit.AddHp(-10_000);
        Bench.Until(() => hud.GetCurrentAutoUltimateUnit() == null);
        hud.OnAutoBattleButton();
        var button = World.All<HudAutoUltimateButton>().Find(b => b.Unit == bench.Hero(1))!;
        var shade = button.owner.Find("Fallen")!;
        Assert.True(shade.Active);
        // A press on a fallen hero changes nothing, and the same press works again once he has
        // been raised.
        button.OnClick();
        Assert.Null(hud.GetCurrentAutoUltimateUnit());
        bench.Hero(1).AddHeal(UnitDamageInfo.Whole(SkillEffectType.Resurrect, 300, BattleLib.SkillEffectFlags.None));
        Assert.False(shade.Active);
        button.OnClick();
        Assert.Equal(bench.Hero(1), hud.GetCurrentAutoUltimateUnit());
    }

    [Fact]
    public void A_health_bar_goes_with_its_unit_to_the_enemy_and_back()
    {
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 5)], melee: true))], [Fighter()]);
        var bars = bench.runner.HumanController!.Hud.LifeBars;
        // The gap between the two bars across the screen, read anew at each call.
        float Between() => bars[bench.Foe()].owner.rect!.anchoredPosition.X - bars[bench.Hero()].owner.rect!.anchoredPosition.X;
        var (before, least) = (Between(), Between());
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        // The smallest gap is kept, because the hero is back at his place when the action is over.
        Watch(bench, _ => least = Math.Min(least, Between()));
        Assert.True(least < before / 2, $"{least} of {before}");
        Assert.Equal(before, Between(), 1f);
    }

    /// The gauge becomes full after the first hero has acted.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void In_auto_mode_only_the_chosen_hero_uses_the_ultimate(bool isFirstChosen)
    {
        var eager = Fighter();
        // The list is tried from the front: the ultimate if it can be used, otherwise the plain
        // action.
        eager.defaultAI = new()
        {
            actionList =
            [
                new() { action = BattleLib.UnitAIActionType.LaunchUltimate },
                new() { action = BattleLib.UnitAIActionType.LaunchActionA },
            ],
        };
        var bench = Begin([eager, eager], [Fighter()]);
        var human = bench.runner.HumanController!;
        human.Hud.autoUltimateController.SetUnitAllowedToLaunchUltimate(isFirstChosen ? bench.Hero() : null);
        human.ToggleAutoBattle();
        Bench.Until(() => bench.finished.Count == 1);
        // Filled after the first hero has acted, so the second is the first who could use it.
        bench.runner.AddCustomSkillEnergy(100, null);
        Bench.Until(() => bench.finished.Count == 2);
        // If the first is chosen, the second must leave the gauge full. If nobody is chosen,
        // anyone may use it, and the second has spent it.
        Assert.Equal(isFirstChosen, human.GetBattleLibPlayer().IsUltimateSkillReady());
    }

    [Fact]
    public void In_auto_mode_a_press_marks_an_enemy_and_the_next_one_removes_the_mark()
    {
        root.Add(new InputManager());
        var bench = Begin([Fighter()], [Fighter(), Fighter()]);
        var (human, robot) = (bench.runner.HumanController!, new Robot());
        human.ToggleAutoBattle();
        List<SlotSelecter?> marks = [human.AutoTarget];
        foreach (var pressed in (Unit[])[bench.Hero(), bench.Foe(1), bench.Foe(1)])
        {
            robot.Press(PlaceOf(pressed));
            marks.Add(human.AutoTarget);
        }
        var (first, second) = (bench.Foe().SlotSelecter, bench.Foe(1).SlotSelecter);
        // The mode begins with the first enemy marked. A press on the own hero changes nothing,
        // one on the second enemy moves the mark, and a further one on him takes it away.
        Assert.Equal([first, first, second, null], marks);
        // The heroes choose by themselves now, also when the mode begins again.
        human.ToggleAutoBattle();
        human.ToggleAutoBattle();
        Assert.Null(human.AutoTarget);
    }

    [Fact]
    public void The_button_for_the_speed_shows_the_speed()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        var hud = bench.runner.HumanController!.Hud;
        var seen = new Dictionary<float, HudSystemButtonMode>();
        // Three presses go once through all speeds. The result is kept by speed, so it does not
        // matter at which one the battle began.
        for (var i = 0; i < 3; i++)
        {
            hud.OnSpeedButton();
            seen[bench.runner.battleTimeScale] = hud.speedButton.HudSystemButtonMode;
        }
        Assert.Equal(
            new()
            {
                [1] = HudSystemButtonMode.Fast_1,
                [2] = HudSystemButtonMode.Fast_2,
                [3] = HudSystemButtonMode.Fast_3,
            },
            seen
        );
    }
}
