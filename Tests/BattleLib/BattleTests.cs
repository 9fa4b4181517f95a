/*
 * Plays small battles through the battle library and compares health, energy, dice and reports
 * with figures worked out by hand. A typical test builds a Field, lets the left side start its
 * turn, acts through field.Use and ends the turn before the right side gets its own; L(i) and R(i)
 * fetch the unit that stands in a slot now. A Fighter without arguments has 100 health and 20
 * attack, and many expected values rest on that. The dice come from the static RandomHelper, whose
 * state outlives a test, so whoever checks a draw seeds it first. Beside the hand-made cases, 200
 * random battles are compared with a file of recorded marks.
 */
using BattleLib;
using Tarnwick.Battles;
using Xunit;
using static BattleLib.SkillEffectType;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

/// Whole battles and their rules, with numbers calculated by hand.
public sealed class BattleTests
{
    /// <summary>
    /// Pins the raw stream, the scaled draw and a late draw to literal values, so a change shows
    /// even if the reference generator of the runtime changed along with it.
    /// </summary>
    [Fact]
    public void The_generator_repeats_the_numbers_of_recorded_battles()
    {
        // The sign of the seed does not matter: both seeds must give the same six numbers.
        foreach (var seed in new[] { 42, -42 })
        {
            RandomHelper.SetDetermenisticSeed(seed);
            Assert.Equal(
                [1434747710, 302596119, 269548474, 1122627734, 361709742, 563913476],
                Enumerable.Range(0, 6).Select(_ => RandomHelper.GetNextDeterministic())
            );
        }
        RandomHelper.SetDetermenisticSeed(42);
        // The same stream as above, scaled to the range: 1434747710 / 2147483647 is about 0.668,
        // which gives 66 of 100, and 302596119 gives 14.
        Assert.Equal([66, 14, 12, 52, 16, 26, 72, 51], Enumerable.Range(0, 8).Select(_ => RandomHelper.GetNextDeterministic(100)));
        RandomHelper.SetDetermenisticSeed(42);
        // Starts at 1, so 999,999 draws are thrown away and the assertion below sees the
        // millionth. Errors in the generator's inner state that build up slowly would show there.
        for (var i = 1; i < 1_000_000; i++)
            RandomHelper.GetNextDeterministic();
        Assert.Equal(949646047, RandomHelper.GetNextDeterministic());
    }

    /// <summary>
    /// Compares with the seeded System.Random, call by call. int.MinValue is among the seeds
    /// because it has no positive counterpart in an int, so simply taking its absolute value would
    /// overflow.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(int.MinValue)]
    [InlineData(-123456789)]
    public void The_generator_draws_the_same_numbers_as_System_Random(int seed)
    {
        RandomHelper.SetDetermenisticSeed(seed);
        // Both generators start from the same seed and must get the same calls in the same order.
        // An overload that uses up a different number of draws puts every later comparison out of
        // step.
        var reference = new Random(seed);
        for (var i = 0; i < 1000; i++)
        {
            Assert.Equal(reference.Next(), RandomHelper.GetNextDeterministic());
            // In the first round i is 0, so this and the next line also cover the empty ranges,
            // where the result is 0.
            Assert.Equal(reference.Next(i), RandomHelper.GetNextDeterministic(i));
            Assert.Equal(reference.Next(-i, i), RandomHelper.GetNextDeterministic(-i, i));
            // This range is wider than int.MaxValue, so a single ordinary sample cannot cover it
            // and System.Random takes another path for it.
            Assert.Equal(reference.Next(int.MinValue, int.MaxValue), RandomHelper.GetNextDeterministic(int.MinValue, int.MaxValue));
            Assert.Equal(reference.NextDouble(), RandomHelper.GetNextDeterministicDouble());
        }
    }

    /// <summary>
    /// Follows a duel to its end. The left unit (100 health, 50 attack) strikes three times and the
    /// right one (120 health, 30 attack) twice, so every total below can be recounted from five
    /// hits.
    /// </summary>
    [Fact]
    public void A_duel_costs_exactly_its_hits_its_energy_and_its_dice()
    {
        var field = new Field(
            [Fighter(100, 50)],
            [Fighter(120, 30)],
            42,
            new() { ultimateEnergyOnDeathForPlayer = 1, ultimateEnergyOnDeathForOpponents = 1 }
        );
        var hp = new List<float>();
        SkillResult? last = null;
        while (field.left.GetAliveUnitsCount() > 0 && field.right.GetAliveUnitsCount() > 0)
        {
            field.battle.StartTurn();
            var side = field.battle.currentPlayerTurn!;
            // The side whose turn it is gives the actor. The health noted after each hit is
            // therefore that of the right and the left unit in turn.
            var (actor, other) = side == field.left ? (field.L(), field.R()) : (field.R(), field.L());
            last = field.Use(actor, other);
            hp.Add(other.currentHp);
            // The turn in which somebody dies is not ended, so the counters below are those at the
            // moment of the last hit.
            if (other.IsDead())
                break;
            field.battle.EndTurn(side);
        }
        // Right falls 120, 70, 20, 0 and left falls 100, 70, 40; the list mixes the two in the
        // order of the hits.
        Assert.Equal([70, 70, 20, 40, 0], hp);
        Assert.Equal((true, false), (field.left.HasAliveUnit(), field.right.HasAliveUnit()));
        var hit = last!.unitEffects[0].skillEffectResults[0]!;
        // The value is the full strength of the blow, while the change of health is limited to the
        // 20 points that were left.
        Assert.Equal((50, -20), (hit.value, hit.targetHPChange));
        // A turn number covers both sides: five actions end in the third one.
        Assert.Equal(3, field.battle.Turns);
        // One point for each own action and one for the death: 3 + 1 on the left and 2 + 1 on the
        // right.
        Assert.Equal((4, 3), (field.left.ultimateSkillEnergy, field.right.ultimateSkillEnergy));
        // This is the sixth number of seed 42, as listed in the first test, so the duel drew five
        // numbers, one for each hit. A rule that rolls once more or once less fails here.
        Assert.Equal(563913476, RandomHelper.GetNextDeterministic());
    }

    /// The battle scene shows a report while the battle already continues.
    [Fact]
    public void A_report_does_not_change_while_the_battle_continues()
    {
        var field = new Field([Fighter(attack: 20)], [Fighter(attack: 30)]);
        field.battle.StartTurn();
        var report = field.Use(field.L(), field.R());
        field.battle.EndTurn(field.left);
        field.battle.StartTurn();
        // The second hit has other numbers (30 instead of 20) and swapped roles, so a report that
        // shared its data with the running battle would show them below.
        field.Use(field.R(), field.L());
        var target = report.unitEffects[0];
        var hit = target.skillEffectResults[0]!;
        Assert.Equal((field.R(), 20, field.L()), (target.unitSlot.unit, hit.value, hit.source!.sender!.unit));
    }

    /// <summary>
    /// Regen works when its side starts a turn and Poison when its side ends it, so the two reports
    /// must name different units.
    /// </summary>
    [Fact]
    public void The_reports_of_a_turn_tell_who_is_healed_and_who_suffers()
    {
        var field = new Field([Fighter(), Fighter(), Fighter()], [Fighter()]);
        field.Attach(field.L(1), Effect(Regen, hard: 1, turns: 9));
        field.Attach(field.L(2), Effect(Poison, hard: 1, turns: 9));
        // A report also holds null results, for effects that had nothing to tell. Exactly one unit
        // may have a result that is not null, and its slot is returned.
        static UnitSlot Concerned(SkillResult? turn) =>
            Assert.Single(turn!.unitEffects, unit => unit.skillEffectResults.Any(result => result != null)).unitSlot;
        Assert.Same(field.L(1).unitSlot, Concerned(field.battle.StartTurn()));
        Assert.Same(field.L(2).unitSlot, Concerned(field.battle.EndTurn(field.left)));
    }

    /// <summary>
    /// The same ultimate is cast twice, first freely and then under Fear, so that the price in the
    /// first case proves that the second one was really spared.
    /// </summary>
    [Fact]
    public void Fear_stops_an_ultimate_and_gives_the_gauge_back()
    {
        var ultimate = Skill(SkillType.Ultimate, Effect(Damage, hard: 5));
        ultimate.cooldown = 2;
        var field = new Field([Fighter(ultimate: ultimate)], [Fighter()]);
        field.battle.StartTurn();
        field.left.AddUltimateSkillEnergy(10);
        var result = field.Use(field.L(), field.R(), SkillType.Ultimate);
        // The cast takes all 10 points, and the report gives the cost as a negative change.
        Assert.Equal((0, -10), (field.left.ultimateSkillEnergy, result.ultimateSkillEnergy));
        // The first cast started the cooldown. Without this reset the second one would be refused
        // for that reason, and Fear would not be reached.
        ultimate.currentCooldownValue = 0;

        field.Attach(field.L(), Effect(Fear, second: 1, turns: 3));
        field.left.AddUltimateSkillEnergy(10);
        // The unit has already acted in this turn, so it needs another action to get as far as
        // Fear.
        field.L().AddAllowedActions(1);
        result = field.Use(field.L(), field.R(), SkillType.Ultimate);
        Assert.Equal(SkillResultStatus.Prevented, result.status);
        Assert.IsType<SkillEffectFear>(result.statusSourceEffect);
        // A prevented cast leaves both the gauge and the cooldown as they were before it.
        Assert.Equal(10, field.left.ultimateSkillEnergy);
        Assert.Equal(0, ultimate.currentCooldownValue);
    }

    /// <summary>
    /// Used in turn 3, the skill is missing in turn 4 and back in turn 5. The rule must hold for
    /// each kind of skill in the rows.
    /// </summary>
    [Theory]
    [InlineData(SkillType.ActionA)]
    [InlineData(SkillType.ActionB)]
    [InlineData(SkillType.Ultimate)]
    [InlineData(SkillType.Passive1)]
    public void A_skill_with_one_turn_of_cooldown_is_back_in_the_turn_after_the_next(SkillType type)
    {
        var hit = Skill(type, Effect(Damage, hard: 1));
        hit.cooldown = 1;
        // Puts the skill into the one place under test and passes null for the others.
        Skill? At(SkillType place) => place == type ? hit : null;
        var unit = Fighter(
            a: At(SkillType.ActionA),
            b: At(SkillType.ActionB),
            ultimate: At(SkillType.Ultimate),
            passive: At(SkillType.Passive1)
        );
        var field = new Field([unit], [Fighter(1000)]);
        var usable = new List<bool>();
        for (var turn = 1; turn <= 5; turn++)
        {
            field.battle.StartTurn();
            // Asked after the start of the turn and before the skill is used, so turn 3 itself
            // still counts as usable.
            usable.Add(field.L().CanUseSkill(type));
            if (turn == 3)
            {
                field.Use(field.L(), field.R(), type);
                // Not even with another action.
                field.L().AddAllowedActions(1);
                Assert.Null(field.Use(field.L(), field.R(), type));
            }
            field.battle.EndTurn(field.left);
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
        }
        Assert.Equal([true, true, true, false, true], usable);
    }

    /// <summary>
    /// The Skill helper gets the effects in mixed order. Stuns move to the front, and within both
    /// groups the given order stays: Stun 1 before Stun 2, Damage before Heal.
    /// </summary>
    [Fact]
    public void Stuns_come_first_whatever_the_order_of_the_records()
    {
        var skill = Skill(SkillType.ActionA, Effect(Damage), Effect(Stun, hard: 1), Effect(Heal), Effect(Stun, hard: 2));
        Assert.Equal([(Stun, 1f), (Stun, 2f), (Damage, 0f), (Heal, 0f)], skill.skillEffectDatas.Select(e => (e.type, e.hardValue)));
    }

    /// <summary>
    /// Each id tells its origin. The tens stand for the left unit (10), the left blessings (20),
    /// the right unit (30) and the right blessings (40), and the last digit is the numeric value of
    /// the target side.
    /// </summary>
    [Fact]
    public void Passives_and_blessings_are_applied_side_value_by_side_value()
    {
        static Skill Passive(UnitActionTargetSide side, int id) =>
            new(id, [Effect(AttackModifier, SkillEffectTarget.Self, hard: 1, turns: 9, flags: SkillEffectFlags.Stackable)])
            {
                skillType = SkillType.Passive1,
                targetSide = side,
            };
        var sides = new[]
        {
            UnitActionTargetSide.Opponent,
            UnitActionTargetSide.Self,
            UnitActionTargetSide.Both,
            UnitActionTargetSide.ActionDefault,
        };
        UnitConfig Unit(int id)
        {
            var config = Fighter();
            config.passiveSkills = [.. sides.Select(s => Passive(s, id + (int)s))];
            // The passives are listed in another order than they are applied in, and a config
            // keeps its list as given until this call.
            config.SortPassiveSkills();
            return config;
        }
        List<Blessing> Blessings(int id) => [.. sides.Select(s => new Blessing(Passive(s, id + (int)s)))];
        var field = new Field([Unit(10)], [Unit(30)]);
        var results = field.battle.ApplyPassivesEffects([Blessings(20), Blessings(40)]);
        // The side values come in the order 2, 1, 0, 3. Within each value the left side goes
        // before the right one, and a unit's own passives before the blessings of its side: 12,
        // 22, 32, 42.
        Assert.Equal([12, 22, 32, 42, 11, 21, 31, 41, 10, 20, 30, 40, 13, 23, 33, 43], results.Select(r => r.skill!.skillId));
    }

    /// Classes by their bits: the first is strong against the second, the second against the third, and the third against the first. There
    /// is no fourth in the table.
    [Theory]
    [InlineData(0b001, 0b010, 125)]
    [InlineData(0b010, 0b001, 75)]
    [InlineData(0b001, 0b001, 100)]
    [InlineData(0b011, 0b001, 100)] // the best class of the attacker counts
    [InlineData(0b100, 0b011, 75)] // against each class of the target
    [InlineData(0b101, 0b011, 125)]
    [InlineData(0b010, 0b101, 75)]
    [InlineData(0b111, 0b111, 100)] // who is alike has no advantage
    [InlineData(0, 0b010, 100)]
    [InlineData(0b001, 0b1000, 100)]
    [InlineData(0b1000, 0b001, 100)]
    [InlineData(0b001, 0b010, 100, Damage, SkillEffectFlags.NeutralDamage)]
    [InlineData(0b001, 0b010, 100, Heal)]
    public void Classes_make_hits_stronger_or_weaker(
        uint attacker,
        uint target,
        float expected,
        SkillEffectType type = Damage,
        SkillEffectFlags flags = SkillEffectFlags.None
    )
    {
        // A row is the class of the target and a column that of the attacker: the first class
        // against the second reads row 1, column 0, which is 1.25. The best column counts for each
        // class of the target, and the lowest of these results is used. So 0b100 against 0b011
        // gives 1.25 and 0.75, hence 75.
        var grid = new BattleConfig
        {
            elementalModifierGrid =
            [
                [1, 0.75f, 1.25f],
                [1.25f, 1, 0.75f],
                [0.75f, 1.25f, 1],
            ],
        };
        var hit = Skill(SkillType.ActionA, Effect(type, hard: 100, flags: flags));
        var field = new Field([Fighter(a: hit, classes: attacker)], [Fighter(500, classes: target)], 1, grid);
        field.battle.StartTurn();
        // Leaves the target at 300 of 500, so that the row with Heal has something to heal and the
        // strongest hit of 125 does not kill.
        field.R().AddHp(-200);
        Assert.Equal(expected, field.Use(field.L(), field.R()).unitEffects[0].skillEffectResults[0]!.value);
    }

    /// <summary>
    /// The ids are the places in the list, counted from 1. So "0 5" must give "2 1", since the
    /// second skill has the higher priority.
    /// </summary>
    [Theory]
    [InlineData("0 0 0", "1 2 3")]
    [InlineData("0 5", "2 1")]
    [InlineData("1 3 2", "2 3 1")]
    [InlineData("1 1 3 1 2", "3 5 1 2 4")] // those of the same priority keep their order
    public void Blessings_and_passives_of_a_higher_priority_come_first(string priorities, string order)
    {
        Skill[] skills =
        [
            .. priorities
                .Split(' ')
                .Select(
                    (priority, i) =>
                        new Skill(i + 1, [Effect(AttackModifier, SkillEffectTarget.Self, hard: 1, turns: 9)])
                        {
                            passivePriority = int.Parse(priority),
                        }
                ),
        ];
        var gifted = Fighter();
        gifted.passiveSkills = [.. skills];
        // A unit's passives are put in order by its config.
        gifted.SortPassiveSkills();
        var ofUnit = new Field([gifted], [Fighter()]).battle.ApplyPassivesEffects();
        Assert.Equal(order, string.Join(' ', ofUnit.Select(r => r.skill!.skillId)));
        // Here the skills go in unsorted, as blessings of the left side, and the battle has to
        // order them itself.
        var results = new Field([Fighter()], [Fighter()]).battle.ApplyPassivesEffects([
            [.. skills.Select(skill => new Blessing(skill))],
        ]);
        Assert.Equal(order, string.Join(' ', results.Select(r => r.skill!.skillId)));
    }

    /// <summary>
    /// Left to itself, the AI would choose the second opponent with 30 health. The taunt comes from
    /// the first one with 100, so the two rules disagree about the target.
    /// </summary>
    [Fact]
    public void A_taunt_overrides_an_ai_that_aims_at_the_weakest()
    {
        var field = new Field([Fighter(attack: 1)], [Fighter(100), Fighter(30)]);
        field.L().SetAI(Ai((UnitAIActionType.LaunchActionA, new UnitAITargetSelectorLowestCurrentHp(), null)));
        field.Attach(field.L(), Effect(Taunt, turns: 3), field.R(0));
        field.battle.StartTurn();
        var taunted = field.L().PlayAI();
        Assert.Same(field.R(0).unitSlot, taunted.target);
        // The death of the taunter ends the taunt, though it had turns left, and the AI is free to
        // follow its own selector again.
        field.R(0).AddHp(-200);
        Assert.False(field.L().HasEffect(Taunt));
        field.L().AddAllowedActions(1);
        var free = field.L().PlayAI();
        Assert.Same(field.R(1).unitSlot, free.target);
    }

    /// Its stats are half of the summoner's, or fixed.
    [Theory]
    [InlineData(-1, -1, 200, 30)]
    [InlineData(70, 7, 70, 7)]
    public void A_summon_fills_the_empty_slot_and_leaves_it_when_it_falls(float givenHp, float givenAttack, float hp, float attack)
    {
        // These stats must not show up in the result: the summon takes half of the summoner's, or
        // the fixed values of the row.
        var summoned = Fighter(50, 50);
        var ai = Ai((UnitAIActionType.LaunchActionA, new UnitAITargetSelectorRandom(), null));
        ai.referenceId = 7;
        var call = Skill(
            SkillType.ActionB,
            Effect(Invocation, SkillEffectTarget.FreeOrDeathAllyRandomSlot, hard: givenHp, dynamic: givenAttack, unit: summoned, ai: ai)
        );
        // Half of 400 is 200, and half of 61 is 30.5, of which 30 remains. The odd attack is there
        // to pin this rounding.
        var summoner = Fighter(400, 61, b: call);
        // Set on the summoner alone, so the guest can only have it from there.
        summoner.typeFlags = UnitTypeFlag.MERCENARY;
        // Neither wounds nor bonuses count.
        summoner.baseStats.startingHp = 50;
        var field = new Field([summoner, null], [Fighter(attack: 500)]);
        field.battle.StartTurn();
        field.Attach(field.L(), Effect(AttackModifier, hard: 40, turns: 9));
        field.Attach(field.L(), Effect(HpBuff, hard: 40, turns: 9));
        field.Use(field.L(), field.L(), SkillType.ActionB);
        var guest = field.L(1);
        Assert.Equal((hp, attack, 7), (guest.currentHp, guest.GetTotalStats().attack, guest.baseUnitAI!.referenceId));
        Assert.Equal((true, true), (guest.IsSummon(), guest.IsMercenary()));
        field.battle.EndTurn(field.left);
        field.battle.StartTurn();
        field.Use(field.R(), guest);
        // The hit of 500 kills the guest, whose slot is empty at once, without waiting for the end
        // of the turn. The slot itself stays in the list.
        Assert.Null(field.left.GetUnitSlots()[1].unit);
        field.battle.EndTurn(field.right);
        // The next one falls at the end of a turn.
        field.battle.StartTurn();
        field.Use(field.L(), field.L(), SkillType.ActionB);
        // 500 is more than the 200 health a summon can have here, so the poison kills it as the
        // left side ends its turn.
        field.Attach(field.L(1), Effect(Poison, hard: 500, turns: 2));
        field.battle.EndTurn(field.left);
        Assert.Null(field.left.GetUnitSlots()[1].unit);
    }

    [Theory]
    [InlineData(Resurrect, 30, 80)] // the unit is revived
    [InlineData(Damage, 0, 80)] // a dead unit strikes nobody
    public void Dead_units_react_only_with_a_resurrection(SkillEffectType type, float left, float attackers)
    {
        // The attacker is brought to 80 health and the target to 10, so the blow of 20 kills. If
        // the dead unit could strike back, the attacker would end at 50.
        var field = new Field([Fighter()], [Fighter()]);
        var answer = Skill(
            SkillType.ActionB,
            Effect(type, type == Resurrect ? SkillEffectTarget.Self : SkillEffectTarget.SelectedEnnemy, hard: 30)
        );
        // Without KeepAfterDeath the reaction would go with the unit, and the case with Resurrect
        // could not revive it to 30.
        var reaction = Effect(ReactionOnCondition, hard: 1, turns: 9, linked: answer, flags: SkillEffectFlags.KeepAfterDeath);
        reaction.triggerConditions = [new() { conditionType = SkillEffectConditionType.effectTargetHPBelowEq }];
        field.Attach(field.R(), reaction);
        field.L().AddHp(-20);
        field.R().AddHp(-90);
        Hit().CalculateEffect(field.L().unitSlot, field.R().unitSlot);
        Assert.Equal((left, attackers), (field.R().currentHp, field.L().currentHp));
    }

    /// <summary>
    /// The first opponent has 10 health and dies from the first blow. That death launches the
    /// linked skill, which calls one friend, who hits the second opponent once for 10.
    /// </summary>
    [Fact]
    public void A_death_triggers_one_reaction_even_if_an_ally_assists()
    {
        var call = Skill(SkillType.ActionA, Effect(Assist, SkillEffectTarget.Self, hard: 1));
        var friend = Fighter(attack: 10);
        var field = new Field([friend, friend, friend, friend], [Fighter(10), Fighter(100)]);
        field.battle.StartTurn();
        field.Attach(field.L(), Effect(LaunchSkillOnEnemyDeath, turns: 9, linked: call));
        var result = field.Use(field.L(), field.R());
        Assert.Equal(90, field.R(1).currentHp);
        // The battle scene shows them one after the other.
        Assert.Equal([LinkedSkillType.Counter, LinkedSkillType.Assist], result.linkedSkillResults.Select(r => r.linkedSkillType));
        // The assist is listed beside the counter that caused it, not nested inside that counter's
        // own result.
        Assert.Empty(result.linkedSkillResults[0].skillResult!.linkedSkillResults);
    }

    /// <summary>
    /// The friend's 40 attack at a share of 0.5 gives 20. The skill asks for help twice, but only
    /// one assist may follow in each action.
    /// </summary>
    [Fact]
    public void An_assist_deals_its_share_without_energy_once_an_action()
    {
        var assisted = Effect(Assist, SkillEffectTarget.SelectedEnnemy, hard: 0.5f);
        var skill = Skill(SkillType.ActionA, assisted, assisted);
        var field = new Field([Fighter(a: skill), Fighter(attack: 40)], [Fighter(1000)]);
        for (var action = 0; action < 2; action++)
        {
            field.battle.StartTurn();
            var result = field.Use(field.L(), field.R());
            var assist = Assert.Single(result.linkedSkillResults);
            Assert.Equal(LinkedSkillType.Assist, assist.linkedSkillType);
            Assert.Equal(
                (20, 0),
                (assist.skillResult!.unitEffects[0].skillEffectResults[0]!.value, assist.skillResult.ultimateSkillEnergy)
            );
            // The mark that keeps a friend from helping twice is gone as soon as the action is
            // over, before the turn ends. Otherwise the second round could miss its assist.
            Assert.False(field.L(1).HasAssisted());
            field.battle.EndTurn(field.left);
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
        }
        // Two actions with one assist of 20 each: 1000 - 40.
        Assert.Equal(960, field.R().currentHp);
    }

    /// <summary>
    /// Of the three friends one is stunned and one is dead, so the choice falls on the last one
    /// whatever the dice say.
    /// </summary>
    [Fact]
    public void Only_a_friend_who_can_act_is_called_for_help()
    {
        var skill = Skill(SkillType.ActionA, Effect(Assist, hard: 1));
        var field = new Field([Fighter(a: skill), Fighter(), Fighter(), Fighter()], [Fighter(1000)]);
        field.battle.StartTurn();
        field.Attach(field.L(1), Effect(Stun, turns: 3));
        field.L(2).AddHp(-1000);
        var assist = Assert.Single(field.Use(field.L(), field.R()).linkedSkillResults);
        Assert.Equal((field.L(3).unitSlot, field.R().unitSlot), (assist.unitSlot, assist.target));
        // The first stun lasts long enough to hold in the next own turn too. With this one nobody
        // is left, and the skill must go through without any assist instead of failing.
        field.Attach(field.L(3), Effect(Stun, turns: 3));
        field.battle.EndTurn(field.left);
        field.battle.StartTurn();
        field.battle.EndTurn(field.right);
        field.battle.StartTurn();
        Assert.Empty(field.Use(field.L(), field.R()).linkedSkillResults);
    }

    /// Everybody's own attack also calls for help. The friend who was chosen helps first.
    [Fact]
    public void Each_friend_helps_once_an_action_and_nobody_calls_the_first_one_back()
    {
        Skill Call() => Skill(SkillType.ActionA, Effect(Damage, hard: 1), Effect(Assist, SkillEffectTarget.Self, hard: 1));
        // Has no damage of its own, so each point lost by the opponents comes from a friend's
        // attack.
        var together = Skill(SkillType.ActionB, Effect(Assist, SkillEffectTarget.SelectedAlly, hard: 1));
        var field = new Field(
            [Fighter(a: Call(), b: together), .. Enumerable.Range(0, 3).Select(_ => Fighter(a: Call()))],
            [Fighter(), Fighter()]
        );
        // The chosen friend is taunted by the second opponent, so its help must go there and not
        // to the target of the caller.
        field.Attach(field.L(2), Effect(Taunt, turns: 3), field.R(1));
        for (var turn = 1; turn <= 2; turn++)
        {
            field.battle.StartTurn();
            var result = field.Use(field.L(), field.L(2), SkillType.ActionB);
            Assert.Equal(
                (field.L(2).unitSlot, field.R(1).unitSlot),
                (result.linkedSkillResults[0].unitSlot, result.linkedSkillResults[0].target)
            );
            // Three friends deal 1 point each in every action. If the first unit were called back,
            // or a friend helped twice, more than 3 points would be missing. The sum is used
            // because the other friends may hit either opponent.
            Assert.Equal(200 - 3 * turn, field.R(0).currentHp + field.R(1).currentHp);
            field.battle.EndTurn(field.left);
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
        }
    }

    /// <summary>
    /// The share and the friend's own modifier are multiplied: 10 * 3 * 0.5 = 15 for each blow. If
    /// the share applied to the first blow alone, the second would deal 30.
    /// </summary>
    [Fact]
    public void All_blows_of_an_assist_are_weaker()
    {
        var skill = Skill(SkillType.ActionA, Effect(Assist, hard: 0.5f));
        var twice = Skill(SkillType.ActionA, Effect(Damage, hard: 10), Effect(Damage, hard: 10));
        var field = new Field([Fighter(a: skill), Fighter(a: twice)], [Fighter()]);
        field.battle.StartTurn();
        field.Attach(field.L(1), Effect(InflictedDamageModifier, dynamic: 3, turns: 3));
        field.Use(field.L(), field.R());
        Assert.Equal(100 - 2 * 15, field.R().currentHp);
    }

    /// <summary>
    /// The unit dies from poison at the end of its turn while three other effects are attached. Two
    /// of them are marked to stay after death; the Bomb is not, and must neither go off nor remain.
    /// </summary>
    [Fact]
    public void A_poison_that_kills_is_removed_once_and_effects_kept_after_death_still_tick()
    {
        var field = new Field([Fighter(10)], [Fighter()]);
        field.Attach(field.L(), Effect(Poison, hard: 50, turns: 3));
        field.Attach(field.L(), Effect(AttackModifier, hard: 5, turns: 2, flags: SkillEffectFlags.KeepAfterDeath));
        field.Attach(field.L(), Effect(Regen, hard: 5, turns: 2, flags: SkillEffectFlags.KeepAfterDeath));
        field.Attach(field.L(), Effect(Bomb, hard: 5, turns: 1));
        var ended = 0;
        // The poison was attached first and so has index 0. The counter shows whether its end is
        // announced twice, once for the death and once for the tick.
        field.L().attachedSkillEffects[0].OnSkillEffectEnd += _ => ended++;
        field.battle.StartTurn();
        var report = field.battle.EndTurn(field.left)!.unitEffects[0].skillEffectResults;
        Assert.Equal(Poison, Assert.Single(report, result => result != null)!.source!.Type);
        Assert.True(field.L().IsDead());
        Assert.Equal(1, ended);
        // Which revive nobody.
        field.battle.StartTurn();
        field.battle.EndTurn(field.right);
        field.battle.StartTurn();
        Assert.True(field.L().IsDead());
        // By now the left side has started two turns and ended one. Regen has gone from 2 to 0 and
        // AttackModifier from 2 to 1, although the unit was dead for part of that time.
        Assert.Equal(
            [(AttackModifier, 1), (Regen, 0)],
            field.L().attachedSkillEffects.Select(e => (e.skillEffectData!.type, e.remainingTurn))
        );
    }

    /// <summary>
    /// The bonus of 10 asks for the unit's health, while health may in turn depend on bonuses.
    /// Endless recursion would not fail one assertion but end the whole test process with a stack
    /// overflow.
    /// </summary>
    [Fact]
    public void A_bonus_that_depends_on_health_does_not_call_itself_for_ever()
    {
        var field = new Field([Fighter()], [Fighter()]);
        var rage = Effect(AttackModifier, hard: 10, turns: 5);
        rage.triggerConditions = [new() { conditionType = SkillEffectConditionType.effectTargetHPAboveEq, conditionValue = 50 }];
        field.Attach(field.L(), rage);
        Assert.Equal(30, field.L().GetTotalStats().attack);
    }

    /// Each row stands for a random battle, each letter for a line of it. After an intended change of the rules delete the file and run the
    /// test, which writes it anew.
    [Fact]
    public void Recorded_battles_go_as_before()
    {
        // Goes up three folders from the folder of the built tests, which in the usual layout of
        // bin, configuration and framework is the project folder. The file thus lies beside the
        // sources and not among the build output.
        var file = Path.GetFullPath("../../../recorded-battles.txt", AppContext.BaseDirectory);
        var told = Enumerable.Range(1, 200).Select(seed => RandomRun.Play(seed).Split('\n')).ToList();
        // A newly written file is read back right below, so this run passes and later runs compare
        // with it.
        if (!File.Exists(file))
            File.WriteAllLines(file, told.Select(Marks));
        foreach (var (i, (battle, before)) in told.Zip(File.ReadAllLines(file)).Index())
        {
            // Counts the lines that agree from the start. Zip ends with the shorter of the two, so
            // both lengths are checked below to notice a battle that has merely become longer or
            // shorter.
            var same = Marks(battle).Zip(before).TakeWhile(pair => pair.First == pair.Second).Count();
            Assert.True(
                same == before.Length && same == battle.Length,
                $"Battle {i + 1} is different from line {same + 1} on:\n{string.Join('\n', battle.Skip(same - 5).Take(8))}\n"
                    + $"dotnet run --project Tests/BattleRun -- seed {i + 1} tells all of it."
            );
        }
    }

    /// Only numbers count, so that the wording may change. Each letter also depends on the lines before it.
    static string Marks(string[] battle)
    {
        // Lives across all lines of a battle. A changed line may keep its letter by chance, one of
        // 26, but the different sum goes on into the lines after it.
        var sum = 0u;
        return string.Concat(
            battle.Select(line =>
            {
                // Digits and signs alone change the sum, which wraps around on overflow. "HP 5"
                // and "5" both give 'b' as a first line, and a line without digits repeats the
                // letter before it.
                foreach (var letter in line.Where(c => char.IsAsciiDigit(c) || c is '-' or '+'))
                    sum = (sum ^ letter) * 16777619;
                return (char)('a' + sum % 26);
            })
        );
    }

    /// <summary>
    /// A normal use, a forced one and one with an added action go through in each turn, and the
    /// three plain repeats between them return null.
    /// </summary>
    [Fact]
    public void A_unit_acts_once_a_turn_unless_it_is_forced_or_has_another_action()
    {
        var field = new Field([Fighter()], [Fighter(1000)]);
        var (unit, target) = (field.L(), field.R().unitSlot);
        for (var turn = 0; turn < 2; turn++)
        {
            field.battle.StartTurn();
            unit.UseSkill(SkillType.ActionA, target, out _);
            Assert.True(unit.HasPlayed());
            Assert.Null(unit.UseSkill(SkillType.ActionA, target, out _));
            unit.UseSkill(SkillType.ActionA, target, out _, force: true);
            // The forced use gives no right to another one; the unit still counts as having
            // played.
            Assert.Null(unit.UseSkill(SkillType.ActionA, target, out _));
            unit.AddAllowedActions(1);
            unit.UseSkill(SkillType.ActionA, target, out _);
            Assert.Null(unit.UseSkill(SkillType.ActionA, target, out _));
            field.battle.EndTurn(field.left);
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
        }
        // Two turns with three hits of 20 leave 880, so the refused uses did no damage either.
        Assert.Equal(1000 - 2 * 3 * 20, field.R().currentHp);
    }

    /// <summary>
    /// EndTurn returns null when the side may not end the turn, and a report when it may.
    /// </summary>
    [Fact]
    public void Only_the_side_whose_turn_it_is_can_end_it_and_a_new_attempt_counts_from_one()
    {
        var field = new Field([Fighter()], [Fighter()]);
        field.battle.StartTurn();
        Assert.Null(field.battle.EndTurn(field.right));
        // Afterwards the left side's next turn is already running, so it can be ended below
        // without another StartTurn.
        field.PassRound();
        Assert.Equal(2, field.battle.Turns);
        // Nor can it end the turn of the other side by a second attempt.
        Assert.NotNull(field.battle.EndTurn(field.left));
        Assert.Null(field.battle.EndTurn(field.left));
        // The left side has just ended its turn, so the right one would be next. Restart puts the
        // left side first again and sets the count back to one.
        field.battle.Restart(7);
        Assert.Equal(1, field.battle.Turns);
        field.battle.StartTurn();
        Assert.NotNull(field.battle.EndTurn(field.left));
    }

    /// <summary>
    /// The slots themselves are gone after the restart, not only the units in them.
    /// </summary>
    [Fact]
    public void A_new_attempt_begins_with_an_empty_gauge_and_field()
    {
        var field = new Field([Fighter()], [Fighter()]);
        field.left.AddUltimateSkillEnergy(5);
        field.left.Restart();
        Assert.Equal((0, 0), (field.left.ultimateSkillEnergy, field.left.unitSlots.Count));
    }

    /// <summary>
    /// The death of the left unit gives 1 to its own side and 3 to the other.
    /// </summary>
    [Fact]
    public void A_full_gauge_takes_no_more_and_a_death_fills_both_by_their_own_amounts()
    {
        var rules = new BattleConfig { ultimateEnergyOnDeathForPlayer = 1, ultimateEnergyOnDeathForOpponents = 3 };
        var field = new Field([Fighter()], [Fighter()], config: rules);
        field.L().AddHp(-100);
        Assert.Equal((1, 3), (field.left.ultimateSkillEnergy, field.right.ultimateSkillEnergy));
        field.left.AddUltimateSkillEnergy(15);
        field.left.AddUltimateSkillEnergy(-1);
        // 1 + 15 stops at 10, and the loss of 1 gives 9. Were the surplus kept, 15 would remain.
        Assert.Equal(9, field.left.ultimateSkillEnergy);
    }

    /// <summary>
    /// The battle's passives are not applied at the start here, so any effect found later comes
    /// from the call for the summoned unit alone.
    /// </summary>
    [Fact]
    public void A_summon_gets_its_passives_once_and_can_be_revived()
    {
        var strength = Skill(
            SkillType.Passive1,
            Effect(AttackModifier, SkillEffectTarget.Self, hard: 5, turns: 99),
            Effect(Damage, SkillEffectTarget.Self, hard: 5)
        );
        var call = Skill(
            SkillType.ActionB,
            Effect(
                Invocation,
                SkillEffectTarget.FreeOrDeathAllyRandomSlot,
                hard: -1,
                dynamic: -1,
                unit: Fighter(50, 50, passive: strength),
                ai: new() { referenceId = 7 }
            )
        );
        var banner = Skill(SkillType.Passive1, Effect(HpBuff, SkillEffectTarget.AllAllyTeam, hard: 10, turns: 99));
        var field = new Field([Fighter(400, 60, b: call, passive: banner), Fighter()], [Fighter()]);
        field.battle.StartTurn();
        // A summoned unit takes the place of a dead one that still has an effect.
        field.Attach(field.L(1), Effect(Regen, turns: 9, flags: SkillEffectFlags.KeepAfterDeath));
        // Gives the unit that is about to die an AI of its own, which must not pass to the guest
        // that takes its slot.
        field.L(1).SetAI(Ai());
        field.L(1).AddHp(-100);
        field.Use(field.L(), field.L(), SkillType.ActionB);
        var guest = field.L(1);
        // Without a set AI the unit falls back to the one that came with the summoning, known by
        // its id 7.
        guest.SetAI(null);
        Assert.Equal(7, guest.unitAI!.referenceId);
        var health = guest.currentHp;
        field.battle.ApplyPassiveOnSpecificUnit([guest.unitSlot]);
        // The summoner's banner adds 10 and the guest's own passive takes 5 away. A second
        // application would change the sum.
        Assert.Equal(health + 10 - 5, guest.currentHp);
        // The Regen of the dead unit is gone, and the banner comes before the guest's own passive.
        Assert.Equal([HpBuff, AttackModifier], guest.attachedSkillEffects.Select(e => e.skillEffectData!.type));
        // The banner is meant for the whole team, yet this call reaches the given slot and not its
        // owner.
        Assert.Empty(field.L().attachedSkillEffects);

        guest.AddHp(-1000);
        // Back to life before the check below, which has to go by the present health and must
        // leave the guest in its slot.
        guest.AddHp(10);
        field.battle.VerifyDeathOfNoSkeletonUnits();
        Assert.Same(guest, field.left.unitSlots[1].unit);
    }

    /// <summary>
    /// The owner stands in the second slot on purpose: if the selected ally were simply the first
    /// of the team, the bonus of 5 would go to the wrong unit.
    /// </summary>
    [Fact]
    public void A_passive_for_an_ally_begins_with_its_owner()
    {
        var pride = Skill(SkillType.Passive1, Effect(AttackModifier, SkillEffectTarget.SelectedAlly, hard: 5, turns: 9));
        var field = new Field([Fighter(), Fighter(passive: pride)], [Fighter()]);
        field.battle.ApplyPassivesEffects();
        Assert.Equal((20, 25), (field.L().GetTotalStats().attack, field.L(1).GetTotalStats().attack));
    }

    /// <summary>
    /// The gift targets Self, which for a blessing is the unit it is given to. One attack rises
    /// from 20 to 25, and checking the other shows that nobody else gets it.
    /// </summary>
    [Theory]
    [InlineData("b", 20, 25)]
    [InlineData("", 25, 20)]
    public void A_blessing_applies_to_the_unit_that_it_names_or_else_to_the_first_one(string name, float first, float second)
    {
        var field = new Field([Fighter(name: "a"), Fighter(name: "b")], [Fighter()]);
        var gift = Skill(SkillType.Passive1, Effect(AttackModifier, SkillEffectTarget.Self, hard: 5, turns: 9));
        field.battle.ApplyPassivesEffects([
            [new Blessing(gift, targetStringValue: name)],
        ]);
        Assert.Equal((first, second), (field.L().GetTotalStats().attack, field.L(1).GetTotalStats().attack));
    }
}
