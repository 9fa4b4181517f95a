using BattleLib;
using Xunit;
using static BattleLib.SkillEffectTarget;
using static BattleLib.SkillEffectType;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

/// Which units a skill reaches, and how chance decides about its effects.
public sealed class ResolutionTests
{
    /// Left: the sender, an ally, a dead ally, an empty place. Right: two enemies.
    readonly Field field = new([Fighter(), Fighter(), Fighter(), null], [Fighter(), Fighter()]);

    public ResolutionTests() => field.L(2).AddHp(-1000);

    [Theory]
    [InlineData(SelectedAlly, null, "L0")]
    [InlineData(SelectedEnnemy, null, "")]
    [InlineData(OtherAllyExceptSender, "R0", "L1 L2 L3")]
    [InlineData(AllEnnemyTeam, null, "R0 R1")]
    [InlineData(AllEnnemyTeam, "L1", "R0 R1")]
    [InlineData(AllEnnemiesExceptTarget, "R0", "R1")]
    [InlineData(AllEnnemiesExceptTarget, "L1", "")]
    [InlineData(RandomAliveEnnemyExceptTarget, "R0", "R1")]
    [InlineData(RandomAliveEnnemyExceptTarget, null, "")]
    [InlineData(RandomAliveAllyExceptSelf, null, "L1")]
    [InlineData(RandomAliveAllyExceptTarget, "L1", "L0")]
    [InlineData(RandomAliveAllyExceptSelfAndTarget, "L1", "")]
    [InlineData(FreeOrDeathAllyRandomSlot, null, "L3")] // an empty place is preferred to a dead unit
    [InlineData(RandomDeadAlly, null, "L2")]
    public void Each_aim_reaches_its_slots(SkillEffectTarget aim, string? at, string expected)
    {
        UnitSlot? aimed = at == null ? null : (at[0] == 'L' ? field.left : field.right).unitSlots[at[1] - '0'];
        var reached = Effect(Damage, aim).GetTarget(field.left.unitSlots[0], aimed);
        Assert.Equal(
            expected,
            string.Join(' ', reached.Select(slot => (slot.player == field.left ? "L" : "R") + slot.player.unitSlots.IndexOf(slot)))
        );
    }

    [Theory]
    [InlineData(AllEnnemyTeam, Damage, 2)]
    [InlineData(AllAllyTeam, Damage, 3)] // the empty place costs a random number, the dead ally none
    [InlineData(AllAllyTeam, Resurrect, 2)] // here it is the reverse
    [InlineData(RandomAliveAllyExceptSelf, Heal, 2)] // one to choose the target, one for the chance to land
    public void Every_slot_in_reach_costs_a_die(SkillEffectTarget aim, SkillEffectType type, int dice)
    {
        RandomHelper.SetDetermenisticSeed(42);
        Skill(SkillType.ActionA, Effect(type, aim, hard: 1)).CalculateEffect(field.L().unitSlot, null);
        var next = RandomHelper.GetNextDeterministic();
        RandomHelper.SetDetermenisticSeed(42);
        for (var i = 0; i < dice; i++)
            RandomHelper.GetNextDeterministic();
        Assert.Equal(RandomHelper.GetNextDeterministic(), next);
    }

    [Fact]
    public void An_effect_for_one_use_comes_only_with_the_first_one()
    {
        var once = Effect(Damage, hard: 30);
        once.canBeUseOnlyOneTime = true;
        var skill = Skill(SkillType.ActionA, once, Effect(Damage, hard: 5));
        List<float> left = [];
        for (var use = 0; use < 2; use++)
        {
            skill.CalculateEffect(field.L().unitSlot, field.R().unitSlot);
            left.Add(field.R().currentHp);
        }
        Assert.Equal([65, 60], left);
    }

    [Theory]
    [InlineData(70, SkillEffectFlags.None, "resisted")] // the first random number is 66; half of 70 is not enough
    [InlineData(60, SkillEffectFlags.None, "missed")]
    [InlineData(70, SkillEffectFlags.BypassResistanceModifier, "landed")]
    public void Only_effects_stopped_by_a_modifier_are_reported_as_failures(int chance, SkillEffectFlags flags, string outcome)
    {
        field.Attach(field.R(), Effect(EffectTypeResistanceModifier, hard: (int)Stun, second: 0.5f, turns: 5));
        RandomHelper.SetDetermenisticSeed(42);
        var skill = Skill(SkillType.ActionA, Effect(Stun, turns: 2, chance: chance, flags: flags));
        var results = skill.CalculateEffect(field.L().unitSlot, field.R().unitSlot).unitEffects;
        Assert.Equal(
            outcome,
            results.Count == 0 ? "missed"
                : field.R().HasEffect(Stun) ? "landed"
                : "resisted"
        );
        if (outcome != "resisted")
            return;
        var failure = (SkillFailureEffect)results[0].skillEffectResults[0]!.source!;
        Assert.Equal((Stun, field.R().unitSlot), (failure.GetOriginalSkillType(), failure.GetFailureSource()));
        Assert.IsType<SkillEffectTypeResistanceModifier>(failure.GetFailureCause());
    }

    [Theory]
    [InlineData(SkillEffectConditionType.sourceHPBelowEq, 30, true)] // 3 of 10 are exactly 30 %
    [InlineData(SkillEffectConditionType.sourceHPAboveEq, 30, true)]
    [InlineData(SkillEffectConditionType.sourceHPBelowEq, 29, false)]
    [InlineData(SkillEffectConditionType.effectTargetHPAboveEq, 0, false)] // without a target
    [InlineData(SkillEffectConditionType.sourceUnitClass, 6, true)]
    [InlineData(SkillEffectConditionType.sourceUnitClass, 5, false)]
    [InlineData(SkillEffectConditionType.sourceHasEffect, (int)Fear, true)]
    public void A_condition_looks_at_its_unit(SkillEffectConditionType type, int value, bool holds)
    {
        var unit = new Field([Fighter(10, classes: 2)], [Fighter()]).L();
        unit.AddHp(-7);
        unit.AttachSkillEffect(new SkillEffectFear(Effect(Fear, turns: 2), unit.unitSlot, unit.unitSlot));
        var effect = Effect(Damage);
        effect.triggerConditions = [new() { conditionType = type, conditionValue = value }];
        Assert.Equal(holds, effect.IsTriggerConditionValidated(unit, null));
    }

    /// The first enemy has full health, the second one half.
    [Theory]
    [InlineData(SkillEffectConditionType.skillTargetHPBelowEq, 50, true)]
    [InlineData(SkillEffectConditionType.skillTargetHPBelowEq, 40, false)]
    [InlineData(SkillEffectConditionType.skillTargetHPAboveEq, 60, false)]
    [InlineData(SkillEffectConditionType.effectTargetHPBelowEq, 50, false)]
    [InlineData(SkillEffectConditionType.sourceHPAboveEq, 90, true)]
    [InlineData(SkillEffectConditionType.skillTargetPlayerMinimumAliveUnits, 2, true)]
    [InlineData(SkillEffectConditionType.skillTargetPlayerMinimumAliveUnits, 3, false)]
    public void A_condition_checks_the_sender_the_unit_that_is_hit_or_the_chosen_target(
        SkillEffectConditionType type,
        int value,
        bool holds
    )
    {
        field.R(1).AddHp(-50);
        var effect = Effect(Damage);
        effect.startConditions = [new() { conditionType = type, conditionValue = value }];
        Assert.Equal(holds, effect.IsStartConditionValidated(field.L(), field.R(0), field.R(1)));
    }

    [Fact]
    public void A_unit_with_two_classes_defends_with_the_better_one()
    {
        float[][] grid =
        [
            [1],
            [1.5f],
            [0.5f],
        ];
        var duel = new Field([Fighter(classes: 1)], [Fighter(classes: 6)], config: new() { elementalModifierGrid = grid });
        Assert.Equal(0.5f, duel.L().GetElementalModifier(duel.R()));
    }
}
