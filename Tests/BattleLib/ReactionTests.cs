using BattleLib;
using Xunit;
using static BattleLib.SkillEffectType;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

/// Which units react to an attack, against which target and how often.
public sealed class ReactionTests
{
    /// All units have 100 hit points and an attack of 20. The left side reacts, the right side attacks.
    readonly Field field = new([Fighter(), Fighter()], [Fighter(), Fighter()]);

    public ReactionTests() => field.battle.StartTurn();

    SkillResult Attack(params SkillEffectData[] effects) =>
        Skill(SkillType.ActionA, effects).CalculateEffect(field.R().unitSlot, field.L().unitSlot);

    static SkillEffectData CounterWith(Skill answer) =>
        Effect(Counter, hard: (int)UnitActionTargetSide.Both, second: 1, turns: 5, linked: answer);

    static SkillEffectData CounterOfDamage => Effect(CounterEffectType, hard: (int)Damage, second: 1, turns: 5, linked: Hit());

    [Theory]
    [InlineData(Counter, null, SkillEffectFlags.None, 80)]
    [InlineData(Counter, Stun, SkillEffectFlags.None, 100)]
    [InlineData(Counter, Freeze, SkillEffectFlags.None, 100)]
    [InlineData(Counter, Fear, SkillEffectFlags.None, 80)]
    [InlineData(CounterEffectType, null, SkillEffectFlags.None, 80)]
    [InlineData(CounterEffectType, null, SkillEffectFlags.IgnoreCounter, 100)]
    public void Units_that_can_act_strike_back_unless_the_hit_prevents_it(
        SkillEffectType reaction,
        SkillEffectType? state,
        SkillEffectFlags flags,
        float attackerHp
    )
    {
        field.Attach(field.L(), reaction == Counter ? CounterWith(Hit()) : CounterOfDamage);
        if (state is { } held)
            field.Attach(field.L(), Effect(held, turns: 5));
        Attack(Effect(Damage, hard: 5, flags: flags));
        Assert.Equal(attackerHp, field.R().currentHp);
    }

    [Fact]
    public void Each_action_is_answered_once_however_many_effects_it_has()
    {
        field.Attach(field.L(), CounterOfDamage);
        Attack(Effect(AttackModifier, hard: 1, turns: 1));
        field.battle.StartAction();
        Assert.Single(Attack(Effect(Damage, hard: 5), Effect(Damage, hard: 5)).linkedSkillResults);
    }

    [Fact]
    public void A_counter_is_not_countered()
    {
        field.Attach(field.L(), CounterWith(Hit()));
        field.Attach(field.R(), CounterWith(Hit()));
        Attack(Effect(Damage, hard: 5));
        Assert.Equal((95, 80), (field.L().currentHp, field.R().currentHp));
    }

    [Fact]
    public void Counters_with_different_skills_work_together()
    {
        foreach (var answer in new[] { 1, 2, 2 })
            field.Attach(field.L(), CounterWith(new(answer, [Effect(Damage, hard: 1)])));
        Assert.Equal(2, Attack(Effect(Damage, hard: 5)).linkedSkillResults.Count);
    }

    [Fact]
    public void A_reaction_with_a_cooldown_returns_after_its_turns()
    {
        var answer = Hit();
        answer.cooldown = 2;
        field.Attach(field.L(), CounterWith(answer));
        var answered = new List<int>();
        for (var turn = 0; turn < 4; turn++)
        {
            field.battle.StartAction();
            answered.Add(Attack(Effect(Damage, hard: 5)).linkedSkillResults.Count);
            field.battle.EndTurn(field.left);
            field.battle.StartTurn();
            field.battle.EndTurn(field.right);
            field.battle.StartTurn();
        }
        Assert.Equal([1, 0, 1, 0], answered);
    }

    [Fact]
    public void A_unit_that_dodges_everything_can_still_be_healed()
    {
        field.Attach(field.L(), Effect(DodgeAll, hard: -1, second: 1, turns: 9));
        field.L().AddHp(-50);
        Attack(Effect(Damage, hard: 20));
        Skill(SkillType.ActionB, Effect(Heal, SkillEffectTarget.SelectedAlly, hard: 10))
            .CalculateEffect(field.L(1).unitSlot, field.L().unitSlot);
        Assert.Equal(60, field.L().currentHp);
    }
}
