/*
 * Checks single battle rules at their edges, among them counters, cooldowns, energy paid on death,
 * elemental classes, forced targets and start conditions. xUnit builds the class anew for each
 * test case, so the constructor hands every case its own two-against-two field with the turn
 * already started. Strike lets the first unit on the right hit the first on the left by
 * calculating a skill directly. It opens no action itself, so tests that need a new one call
 * StartAction in between.
 */
using BattleLib;
using Xunit;
using static BattleLib.SkillEffectType;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

/// Rules that could be broken without any other test of the library noticing.
public sealed class GapTests
{
    readonly Field field = new([Fighter(name: "a"), Fighter(name: "b")], [Fighter(), Fighter()]);

    public GapTests() => field.battle.StartTurn(out _);

    SkillResult Strike(params SkillEffectData[] effects) =>
        Skill(SkillType.ActionA, effects).CalculateEffect(field.R().GetUnitSlot(), field.L().GetUnitSlot());

    static SkillEffectData CounterWith(Skill answer) =>
        Effect(Counter, hard: (int)UnitActionTargetSide.Both, second: 1, turns: 5, linked: answer);

    [Theory]
    [InlineData(Stun)]
    [InlineData(Freeze)]
    public void Who_cannot_act_does_not_strike_back(SkillEffectType by)
    {
        field.Attach(field.L(), CounterWith(Hit()));
        // Shows that the counter works at all; without this the empty result below would prove
        // nothing.
        Assert.Single(Strike(Effect(Damage, hard: 5)).linkedSkillResults);
        // A counter answers once per action, so without a new action the second strike would go
        // unanswered even without the stun or freeze.
        field.battle.StartAction();
        field.Attach(field.L(), Effect(by, turns: 2), field.R());
        Assert.Empty(Strike(Effect(Damage, hard: 5)).linkedSkillResults);
    }

    [Fact]
    public void A_counter_forgets_whom_it_met_in_the_last_action()
    {
        field.Attach(field.L(), Effect(CounterEffectType, hard: (int)Damage, second: 1, turns: 5, linked: Hit()));
        // Meets the counter but is no damage, so it draws no answer. Nothing of this may carry
        // over into the next action, where two damage effects draw one answer.
        Strike(Effect(AttackModifier, hard: 1, turns: 1));
        field.battle.StartAction();
        Assert.Single(Strike(Effect(Damage, hard: 5), Effect(Damage, hard: 5)).linkedSkillResults);
    }

    [Fact]
    public void Counters_with_different_answers_stand_side_by_side()
    {
        field.Attach(field.L(), CounterWith(new(1, [Effect(Damage, hard: 1)])));
        field.Attach(field.L(), CounterWith(new(2, [Effect(Damage, hard: 1)])));
        // Has the same skill id, 2, as the one before, so two effects are expected and not three.
        field.Attach(field.L(), CounterWith(new(2, [Effect(Damage, hard: 1)])));
        Assert.Equal(2, field.L().GetSkillEffects().Count);
    }

    [Theory]
    [InlineData(SkillType.ActionA, 3)] // the next start of a turn takes one off
    [InlineData(SkillType.Counter, 2)]
    public void A_counter_cools_down_from_the_turn_in_which_it_was_used(SkillType type, int turns)
    {
        // With a cooldown of 2, ActionA starts at 2 + 1 = 3, but a counter at 2.
        var skill = new Skill(1, []) { skillType = type, cooldown = 2 };
        skill.StartCooldown();
        Assert.Equal(turns, skill.currentCooldownValue);
    }

    [Fact]
    public void A_death_pays_each_side_what_is_due_to_it()
    {
        var duel = new Field(
            [Fighter()],
            [Fighter()],
            config: new() { ultimateEnergyOnDeathForPlayer = 1, ultimateEnergyOnDeathForOpponents = 3 }
        );
        duel.L().AddHp(-100);
        Assert.Equal((1, 3), (duel.left.GetCurrentUltimateSkillEnergy(), duel.right.GetCurrentUltimateSkillEnergy()));
    }

    [Fact]
    public void Whoever_has_two_classes_defends_with_the_better_one()
    {
        // Classes are bits: 6 is 0b110, the second and third class. These pick the rows 1.5 and
        // 0.5 of the grid for the defender, and the lower one, 0.5, counts.
        var duel = new Field(
            [Fighter(classes: 1)],
            [Fighter(classes: 6)],
            config: new()
            {
                elementalModifierGrid =
                [
                    [1],
                    [1.5f],
                    [0.5f],
                ],
            }
        );
        Assert.Equal(0.5f, duel.L().GetElementalModifier(duel.R()));
    }

    [Fact]
    public void A_taunt_wins_over_a_target_that_a_friend_points_out()
    {
        // Gives L(1) a last target, R(1), to which its ReverseTaunt would lead. That one is
        // attached last, so the order of attaching does not decide either.
        field.Use(field.L(1), field.R(1));
        field.Attach(field.L(), Effect(Taunt, turns: 2), field.R());
        field.Attach(field.L(), Effect(ReverseTaunt, turns: 2), field.L(1));
        Assert.Equal(field.R().GetUnitSlot(), field.L().GetForcedTargetForPlayerTeam(field.right));
    }

    [Fact]
    public void A_blessing_with_a_name_goes_to_its_bearer()
    {
        var gift = Skill(SkillType.Passive1, Effect(AttackModifier, SkillEffectTarget.Self, hard: 5, turns: 9));
        field.battle.ApplyPassivesEffects(
            out _,
            [
                [new Blessing(gift, targetStringValue: "b")],
            ]
        );
        Assert.Equal((0, 1), (field.L().GetSkillEffects().Count, field.L(1).GetSkillEffects().Count));
    }

    [Fact]
    public void A_smaller_shape_never_kills()
    {
        // Leaves 1 of 100 hit points before the change into a shape with only 50.
        field.L().AddHp(-99);
        field.Attach(field.L(), Effect(Polymorph, turns: 2, unit: Fighter(50, 50)));
        Assert.Equal(1, field.L().GetCurrentHp());
    }

    [Theory]
    [InlineData(2, 1)]
    [InlineData(3, 0)]
    public void An_effect_that_needs_company_counts_who_stands(int needed, int landed)
    {
        // The left side has two units standing: a need of 2 lets the damage land, a need of 3
        // leaves no unit effect.
        var effect = Effect(Damage, hard: 5);
        effect.startConditions =
        [
            new() { conditionType = SkillEffectConditionType.skillTargetPlayerMinimumAliveUnits, conditionValue = needed },
        ];
        Assert.Equal(landed, Strike(effect).unitEffects.Count);
    }
}
