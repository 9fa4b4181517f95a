/*
 * Plays short battles and checks what turn order, marks, buttons, numbers and gauges then show.
 * Each test builds its sides with the helpers of Field and starts them with Begin, or with Load
 * where the moments before the first order matter. Orders go through UseSkill, the human
 * controller or its Hud, and Bench.Until lets the battle run until a condition holds.
 * bench.finished collects the units in the order in which they finish, so a wait on its count or
 * last entry tells one action from the next, whereas WaitsForOrder alone may still be true from
 * before the order.
 */
using BattleLib;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Fights;

/// How the sides of a battle take their turns: who is next, at whom a skill can aim, and what is shown of passives and turns.
public sealed class SideTests : Field
{
    [Fact]
    public void The_button_for_another_order_shows_who_would_act()
    {
        string[] faces = ["first face", "second face", "third face"];
        Publish(faces);
        Assets.Register(Pixels.Read);
        PlayableUnitData With(string face)
        {
            var hero = Fighter();
            hero.ultimateHudIcon = new(face);
            return hero;
        }
        var bench = Begin([.. faces.Select(With)], [Fighter()]);
        // Looks the picture up again at each call, since it changes when the next hero is chosen.
        // Single demands exactly one Face below the button; a picture without a sprite yields
        // null, which simply doesn't match yet.
        string? Shown() => World.Find("Swap")!.GetAllBelow<RoundImage>().Single(i => i.owner.name == "Face").sprite?.name;
        Settles(() => Shown() == "second face");
        bench.Hero().UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
        Bench.Until(() => bench.finished.Count == 1 && bench.WaitsForOrder);
        Settles(() => Shown() == "third face");
    }

    /// Each side has four places: a living unit, a dead one, another living one, and an empty place. ○ is possible, ! the only possible
    /// target, × prevented, and · no target at all.
    [Theory]
    [InlineData(UnitActionTargetSide.Opponent, SkillInfoFlags.None, "····", "○·○·")]
    [InlineData(UnitActionTargetSide.Both, SkillInfoFlags.None, "○·○·", "○·○·")]
    [InlineData(UnitActionTargetSide.Self, SkillInfoFlags.None, "○·○·", "····")]
    [InlineData(UnitActionTargetSide.Self, SkillInfoFlags.CannotTargetSelf, "×·○·", "····")]
    [InlineData(UnitActionTargetSide.Self, SkillInfoFlags.CannotTargetOthers, "○·×·", "····")]
    [InlineData(UnitActionTargetSide.Self, SkillInfoFlags.CanTargetDeadUnits, "○○○·", "····")]
    [InlineData(UnitActionTargetSide.Self, SkillInfoFlags.CanTargetDeadUnits | SkillInfoFlags.CannotTargetAliveUnit, "×○×·", "····")]
    [InlineData(UnitActionTargetSide.Self, SkillInfoFlags.CanTargetEmptySlot, "○·○○", "····")]
    [InlineData(UnitActionTargetSide.Both, SkillInfoFlags.None, "○·○·", "!××·", SkillEffectType.Taunt)]
    [InlineData(UnitActionTargetSide.Both, SkillInfoFlags.None, "○·○·", "×·○·", SkillEffectType.PreventTargeting)]
    [InlineData(UnitActionTargetSide.Both, SkillInfoFlags.None, "×·×·", "×·×·", SkillEffectType.Stun)]
    public void Marks_show_at_whom_a_skill_can_aim(
        UnitActionTargetSide side,
        SkillInfoFlags flags,
        string own,
        string others,
        SkillEffectType? state = null
    )
    {
        var bench = Begin([Fighter(), Fighter(), Fighter()], [Fighter(), Fighter(), Fighter()]);
        var (hero, foe) = (bench.Hero().BattleLibUnit, bench.Foe().BattleLibUnit);
        // Far more than the 1000 hit points of a fighter, so the second place on each side holds a
        // dead unit. The fourth stays empty because only three fighters are given.
        bench.Hero(1).BattleLibUnit.AddHp(-10_000);
        bench.Foe(1).BattleLibUnit.AddHp(-10_000);
        var skill = hero.GetSkillFromType(SkillType.ActionB)!;
        (skill.targetSide, skill.flags) = (side, flags);
        if (state is { } type)
        {
            // Only the first enemy hides.
            var bearer = type == SkillEffectType.PreventTargeting ? foe : hero;
            var data = new BattleLib.SkillEffectData(
                SkillEffectCategory.Other,
                SkillEffectTarget.Self,
                type,
                (int)UnitActionTargetSide.Both,
                duration: 3
            );
            // The first enemy counts as the source of the effect. With Taunt on the hero it
            // therefore becomes the only possible target on its side, "!××·", while the hero's own
            // side stays "○·○·"; with Stun on the hero the living units of both sides are
            // prevented.
            bearer.AttachSkillEffect(SkillEffectBuilder.Build(data, foe.unitSlot, bearer.unitSlot)!);
        }
        // The numeric value of the aim picks the character: 0 is ·, 1 is ×, 2 is ○ and 3 is !, so
        // the order of the enum must match this string. Four places give four characters, as in
        // the rows above.
        string Seen(int player) =>
            string.Concat(
                bench
                    .runner.GetPlayers()[player]
                    .GetUnitList()
                    .Select(place => "·×○!"[(int)Aims.At(bench.Hero(), SkillType.ActionB, place)])
            );
        Assert.Equal((own, others), (Seen(0), Seen(1)));
    }

    [Fact]
    public void Who_lets_another_go_first_acts_later_in_the_same_turn()
    {
        var bench = Begin([Fighter(), Fighter(), Fighter()], [Fighter()]);
        var human = bench.runner.HumanController!;
        // Puts hero 0 behind the two others for this turn only: the first turn runs 1, 2, 0 and
        // the second one 0, 1, 2 again.
        human.SkipCurrentUnit();
        for (var turn = 0; turn < 2; turn++)
        {
            for (var action = 0; action < 3; action++)
            {
                Bench.Until(() => bench.WaitsForOrder);
                var actor = human.SelectedUnit!;
                // Only a waiting hero can be skipped.
                actor.UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
                // The actor is already busy here, so this call must change nothing. If it took
                // effect, the order in the list at the end would differ.
                human.SkipCurrentUnit();
                Bench.Until(() => bench.finished.LastOrDefault() == actor);
            }
            Bench.Until(() => bench.finished.LastOrDefault() == bench.Foe());
        }
        Assert.Equal(
            [bench.Hero(1), bench.Hero(2), bench.Hero(0), bench.Foe(), bench.Hero(0), bench.Hero(1), bench.Hero(2), bench.Foe()],
            bench.finished
        );
    }

    /// So that the player sees who begins.
    [Fact]
    public void The_enemies_pause_before_they_begin_each_turn()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        var (enemies, arrow) = (bench.runner.GetPlayers()[1], World.First<HudUnitSelectedIndicator>()!);
        for (var turn = 1; turn <= 2; turn++)
        {
            Bench.Until(() => bench.WaitsForOrder);
            Assert.True(arrow.owner.Children[0].Active);
            bench.Hero().UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
            var pause = 0f;
            // The condition also measures: for each step in which an enemy is chosen, alive and
            // not yet acting, it adds the length of a step. Two units act per turn, so the count
            // to reach is 2 after the first turn and 4 after the second.
            Bench.Until(() =>
            {
                if (enemies.isMyTurn && enemies.SelectedUnit is { } next && next.IsAlive() && !next.IsActionRunning())
                    pause += Bench.Step;
                return bench.finished.Count == 2 * turn;
            });
            Assert.InRange(pause, 0.38f, 0.6f);
            // The arrow only shows whose order is awaited.
            Assert.False(arrow.owner.Children[0].Active);
        }
    }

    [Fact]
    public void Auto_mode_hides_what_the_player_would_press_and_brings_it_back()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        var human = bench.runner.HumanController!;
        var button = human.Hud.actionAButton.owner.GetAbove<Appearing>()!;
        (bool, bool) Seen() => (button.IsShown, human.Hud.ActionIcons[bench.Foe().SlotSelecter].Shown != null);
        List<(bool, bool)> seen = [Seen()];
        // No time passes between the presses, so the hero can't act and the marks on the enemy
        // have no reason to go.
        for (var press = 0; press < 2; press++)
        {
            human.ToggleAutoBattle();
            seen.Add(Seen());
        }
        // The marks stay until the hero acts.
        Assert.Equal([(true, true), (false, true), (true, true)], seen);
        // A new attempt begins without it.
        human.ToggleAutoBattle();
        // Kept because the reset brings new units. The old attempt already awaits an order, so
        // only the end of this hero shows that the wait below has met the new one.
        var first = bench.Hero();
        bench.runner.StartRoutine(bench.runner.ResetBattle());
        Bench.Until(() => !first.IsAlive() && bench.WaitsForOrder);
        Assert.Equal((false, (true, true)), (human.IsAutoBattleRunning(), Seen()));
    }

    /// She cheers when an enemy falls, which takes longer than the blow.
    [Fact]
    public void A_hero_who_still_shows_an_answer_gets_her_buttons_after_auto_mode()
    {
        var triumph = Effect(SkillEffectType.LaunchSkillOnEnemyDeath, 0, 99, SkillEffectTarget.Self);
        triumph.linkedSkill = Skill([Effect(SkillEffectType.Heal, 10, target: SkillEffectTarget.Self)]);
        var deadly = Skill([Effect(SkillEffectType.Damage, 5000)]);
        // The first hero's 5000 damage fells one enemy, and the second enemy keeps the battle
        // going, so that the second hero gets her turn while her heal of 10 is still being shown.
        var bench = Begin([Fighter(deadly), Fighter(passive: Skill([triumph]))], [Fighter(), Fighter()]);
        var human = bench.runner.HumanController!;
        human.ToggleAutoBattle();
        // The moment that matters: she is already chosen but still busy with her answer. The mode
        // is switched off right here, and the buttons must still come once she is free.
        Bench.Until(() => human.SelectedUnit == bench.Hero(1) && bench.Hero(1).IsActionRunning());
        human.ToggleAutoBattle();
        Bench.Until(() => bench.WaitsForOrder);
        Pass(0.1f);
        Assert.True(human.Hud.actionAButton.owner.GetAbove<Appearing>()!.IsShown);
    }

    /// The player has time to switch it off.
    [Fact]
    public void Auto_mode_from_the_last_battle_waits_a_moment_and_then_never_again()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        var human = bench.runner.HumanController!;
        human.SetAutoBattle();
        Pass(0.8f);
        Assert.Equal((true, true), (human.IsAutoBattleRunning(), bench.WaitsForOrder));
        // Pressing off and on again ends the delay, which 0.8 seconds had not used up: 0.1 seconds
        // are now enough for the hero to act. The third press at the end leaves the mode off.
        human.Hud.OnAutoBattleButton();
        human.Hud.OnAutoBattleButton();
        Pass(0.1f);
        Assert.False(bench.WaitsForOrder);
        human.Hud.OnAutoBattleButton();
    }

    static SkillData Passive(SkillEffectType type, float value, SkillEffectTarget target = SkillEffectTarget.Self) =>
        Skill([Effect(type, value, 99, target)]);

    [Fact]
    public void Passives_are_there_from_the_first_moment_without_any_number()
    {
        var bench = Load([Fighter(passive: Passive(SkillEffectType.HpBuff, 500))], [Fighter()]);
        var numbers = 0;
        Bench.Until(() =>
        {
            // Summed over each check of the wait, so a text with a digit that appears only briefly
            // still counts. The buff of 500 must lift 1000 to 1500 hit points silently.
            numbers += World.All<HudUnitText>().Count(text => text.owner.Words().Any(char.IsDigit));
            return bench.WaitsForOrder;
        });
        Assert.Equal((1500, 0), (bench.Hero().GetVisibleHP(), numbers));
        Assert.Equal(SkillEffectType.HpBuff, Assert.Single(bench.Hero().GetShownEffects()).Type);
    }

    [Fact]
    public void What_happens_at_the_beginning_and_at_the_end_of_a_turn_is_shown_as_numbers()
    {
        var mixed = Skill([
            Effect(SkillEffectType.Poison, 30, 3, SkillEffectTarget.Self),
            Effect(SkillEffectType.Regen, 20, 3, SkillEffectTarget.Self),
        ]);
        // A heal of 0 on itself lets the enemy take its turn without touching the hero, so that
        // only poison and regeneration change his hit points: 1000 - 30 + 20 = 990.
        var peaceful = Skill([Effect(SkillEffectType.Heal, 0, target: SkillEffectTarget.Self)]);
        var bench = Begin([Fighter(mixed)], [Fighter(peaceful)]);
        List<string> told = [];
        bench.Hero().OnDamageReceivedEvent += (_, info, _) => told.Add($"-{info.damage}");
        bench.Hero().OnHealReceivedEvent += (_, info) => told.Add($"+{info.damage}");
        bench.Hero().UseSkill(SkillType.ActionA, bench.Hero().SlotSelecter);
        Bench.Until(() => bench.finished.Count == 2 && bench.WaitsForOrder);
        Assert.Equal(["-30", "+20"], told);
        Assert.Equal(990, bench.Hero().GetVisibleHP());
    }

    [Fact]
    public void A_summon_has_its_passives_also_when_it_comes_a_second_time()
    {
        var call = Summons(Fighter(passive: Passive(SkillEffectType.AttackModifier, 7)));
        // Four heroes fill the four places of a side, so the summoned unit can only take the place
        // of the one that has fallen.
        var bench = Begin([Fighter(call), Fighter(), Fighter(), Fighter()], [Fighter()]);
        var place = bench.Hero(1).BattleLibUnit.unitSlot;
        for (var time = 0; time < 2; time++)
        {
            // In the first round this fells the hero who began there, in the second the summoned
            // one. The place is kept rather than the unit, since its unit changes.
            place.unit?.AddHp(-10_000);
            Bench.Until(() => bench.IsStill);
            bench.Act(bench.Hero(), SkillType.ActionA, bench.Hero());
            Bench.Until(() => place.unit?.IsDead() == false && bench.IsStill);
            // Exactly 7 and exactly one effect: a second summon must not add its passive to that
            // of the first and reach 14.
            Assert.Equal(7, place.unit!.GetAdditionalStats().attack);
            Assert.Single(bench.Hero(1).GetShownEffects());
        }
    }

    /// All heroes get 3 attack for each epic blessing, and the enemies 50 hit points.
    [Fact]
    public void Both_sides_have_their_own_blessings()
    {
        static BlessingData Gift(SkillEffectType type, float value, SkillEffectTarget target = SkillEffectTarget.AllAllyTeam)
        {
            var effect = Effect(type, value, 99, target);
            effect.secondaryValue = (int)BlessingRarity.Epic;
            effect.dynamicStat = Stats.Attack;
            return new()
            {
                skillData = Skill([effect]),
                rarity = BlessingRarity.Epic,
                isStackable = true,
            };
        }
        // It has no skill but is epic, so it still counts: 2 blessings × 3 attack = 6 for each
        // hero. A count over both sides would give 9.
        var nothing = new BlessingData { rarity = BlessingRarity.Epic, isStackable = true };
        var bench = Load(
            [Fighter(), Fighter()],
            [Fighter()],
            [
                [Gift(SkillEffectType.StatChangeOnBlessingRarityCount, 3), nothing],
                [Gift(SkillEffectType.HpBuff, 50)],
            ]
        );
        Bench.Until(() => bench.WaitsForOrder);
        Assert.Equal(
            [6, 6, 0],
            new[] { bench.Hero(), bench.Hero(1), bench.Foe() }.Select(unit => unit.BattleLibUnit.GetAdditionalStats().attack)
        );
        Assert.Equal((1000, 1050), (bench.Hero().GetVisibleHP(), bench.Foe().GetVisibleHP()));
    }

    /// A poisoned hero falls at the end of the turn, and a friend avenges him.
    [Fact]
    public void All_answers_at_the_end_of_a_turn_are_shown()
    {
        var revenge = Effect(SkillEffectType.LaunchSkillOnAllyDeath, 0, 99, SkillEffectTarget.Self);
        revenge.linkedSkill = Skill([Effect(SkillEffectType.Damage, 50, target: SkillEffectTarget.AllEnnemyTeam)]);
        var venom = Skill([Effect(SkillEffectType.Poison, 5000, 2, SkillEffectTarget.Self)]);
        var bench = Begin([Fighter(venom), Fighter(passive: Skill([revenge]))], [Fighter()]);
        List<float> blows = [];
        bench.Foe().OnDamageReceivedEvent += (_, info, _) => blows.Add(info.damage);
        bench.Hero().UseSkill(SkillType.ActionA, bench.Hero().SlotSelecter);
        Bench.Until(() => bench.WaitsForOrder && bench.finished.Count == 1);
        bench.Hero(1).UseSkill(SkillType.ActionB, bench.Hero(1).SlotSelecter);
        // Three units have then acted: both heroes and the enemy. IsStill is needed as well,
        // because the death and the revenge can still be on show when the last action has
        // finished.
        Bench.Until(() => bench.finished.Count == 3 && bench.IsStill);
        Assert.Contains(50, blows);
        Assert.Equal(bench.Foe().BattleLibUnit.currentHp, bench.Foe().GetVisibleHP());
    }

    [Fact]
    public void A_battle_can_forbid_the_auto_mode_while_it_runs()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        var human = bench.runner.HumanController!;
        human.Hud.OnAutoBattleButton();
        bench.runner.PreventAutoModeForBattle();
        Assert.False(human.IsAutoBattleRunning());
        human.Hud.OnAutoBattleButton();
        Assert.False(human.IsAutoBattleRunning());
    }

    [Fact]
    public void Both_gauges_begin_each_attempt_as_the_battle_says()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        // Changed only after the battle has begun, so it can take effect through the reset alone.
        // The 9 points added to each side make sure that a gauge left as it was would not pass for
        // 4.
        bench.runner.LaunchConfig.battle.initialUltimateGaugeValue = 4;
        foreach (var side in bench.runner.GetPlayers())
            side.GetBattleLibPlayer().AddUltimateSkillEnergy(9);
        var first = bench.Hero();
        bench.runner.StartRoutine(bench.runner.ResetBattle());
        Bench.Until(() => !first.IsAlive() && bench.WaitsForOrder);
        Assert.All(bench.runner.GetPlayers(), side => Assert.Equal(4, side.GetBattleLibPlayer().ultimateSkillEnergy));
        Assert.Equal(4, bench.runner.HumanController!.Hud.GetUltimateSkillEnergy());
    }

    [Fact]
    public void A_hero_under_another_will_acts_without_an_order_and_a_friend_waits_for_his()
    {
        var trance = Effect(SkillEffectType.ForcedAI, 0, 99, SkillEffectTarget.Self);
        (trance.dynamicValue, trance.linkedAI) = (100, new() { actionList = [new() { action = UnitAIActionType.LaunchActionA }] });
        var bench = Begin([Fighter(passive: Skill([trance])), Fighter()], [Fighter()]);
        // No order is given in this test: the first unit to finish can only have been driven by
        // the linked AI, whose list holds nothing but ActionA.
        Bench.Until(() => bench.finished.Count == 1);
        Bench.Until(() => bench.WaitsForOrder);
        // A second in which the friend must not act by himself: the list still holds one unit and
        // the order is still awaited.
        Pass(1);
        Assert.Equal((bench.Hero(), true), (Assert.Single(bench.finished), bench.WaitsForOrder));
    }

    [Fact]
    public void Only_the_hero_who_was_chosen_last_may_use_the_ultimate()
    {
        var bench = Begin([Fighter(), Fighter()], [Fighter()]);
        var human = bench.runner.HumanController!;
        List<(bool, bool)> may = [];
        foreach (var chosen in new[] { bench.Hero(), bench.Hero(1), null })
        {
            human.SetUnitAllowedToLaunchUltimate(chosen);
            bool May(int hero) => !bench.Hero(hero).BattleLibUnit.IsSkillLokedFromAI(SkillType.Ultimate);
            may.Add((May(0), May(1)));
        }
        Assert.Equal([(true, false), (false, true), (true, true)], may);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_screen_stays_awake_for_the_battle_if_the_player_wants_it(bool isWanted)
    {
        UserHelper.SetBattleSaveScreen(isWanted);
        // Cleared first, so that a true afterwards can only come from the battle. The wish has to
        // be set before Begin, and the last line sets it back to true because it is kept outside
        // the battle.
        Screen.StaysAwake = false;
        var runner = Begin([Fighter()], [Fighter()]).runner;
        Assert.Equal(isWanted, Screen.StaysAwake);
        runner.owner.DestroyNow();
        Assert.False(Screen.StaysAwake);
        UserHelper.SetBattleSaveScreen(true);
    }

    /// Its other skills are locked.
    [Theory]
    [InlineData(true, false, false)]
    [InlineData(true, true, true)]
    [InlineData(false, false, true)] // enemies need no full gauge
    public void A_hero_who_has_only_the_ultimate_can_act_as_soon_as_the_gauge_is_full(bool isHero, bool isFull, bool canAct)
    {
        var bench = Begin([Fighter()], [Fighter()]);
        var unit = (isHero ? bench.Hero() : bench.Foe()).BattleLibUnit;
        var data = new BattleLib.SkillEffectData(
            SkillEffectCategory.Other,
            SkillEffectTarget.Self,
            SkillEffectType.LockActions,
            (int)UnitActionTargetSide.Both,
            duration: 3
        );
        unit.AttachSkillEffect(SkillEffectBuilder.Build(data, unit.unitSlot, unit.unitSlot)!);
        // Without this step the gauge stays as the battle began, which is too little for the hero,
        // while an enemy can act all the same.
        if (isFull)
            bench.runner.AddCustomSkillEnergy(100, null);
        Assert.Equal(canAct, Chances.CanAct(unit));
    }
}
