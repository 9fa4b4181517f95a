/*
 * Checks which slots skills reach, how random numbers decide about their effects, and when flags
 * or start conditions shut units out, without playing whole turns. xUnit builds a new instance for
 * each case, so each one starts from the same field, where the constructor has killed the third
 * left unit; tests that need other units build a Field of their own. Names such as L0 and R1 stand
 * for a side and a place counted from zero. Tests that depend on particular random numbers set the
 * seed 42 before they run the skill, while the test of aims repeats its draws instead.
 */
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

    /// <summary>
    /// This is more damage than the 100 hit points of a Fighter, so L2 is dead but keeps its place.
    /// The aims can then be told apart by how they treat a dead unit and the empty place L3.
    /// </summary>
    public ResolutionTests() => field.L(2).AddHp(-1000);

    /// <summary>
    /// The sender is L0 in each case. RandomAliveAllyExceptSelfAndTarget aimed at L1 therefore
    /// reaches nobody: L0 is the sender, L1 the target, L2 is dead and L3 empty.
    /// OtherAllyExceptSender, in contrast, takes dead and empty places as well.
    /// </summary>
    [Theory]
    [InlineData(SelectedAlly, null, "L0")]
    [InlineData(SelectedEnnemy, null, "")]
    [InlineData(OtherAllyExceptSender, "R0", "L1 L2 L3")]
    [InlineData(AllEnnemyTeam, null, "R0 R1")]
    [InlineData(AllEnnemyTeam, "L1", "R0 R1")]
    [InlineData(AllEnnemiesExceptTarget, "R0", "R1")]
    [InlineData(AllEnnemiesExceptTarget, "L1", "")]
    [InlineData(RandomAliveEnnemy, null, "R0 R1")]
    [InlineData(RandomAliveEnnemy, "R1", "R0 R1")]
    [InlineData(RandomAliveEnnemy, "L1", "L0 L1")] // the side of the target counts as the enemy
    [InlineData(RandomAliveEnnemyExceptTarget, "R0", "R1")]
    [InlineData(RandomAliveEnnemyExceptTarget, "L1", "R0 R1")]
    [InlineData(RandomAliveEnnemyExceptTarget, null, "")]
    [InlineData(RandomAliveAlly, null, "L0 L1")]
    [InlineData(RandomAliveAllyExceptSelf, null, "L1")]
    [InlineData(RandomAliveAllyExceptTarget, "L1", "L0")]
    [InlineData(RandomAliveAllyExceptSelfAndTarget, "R1", "L1")]
    [InlineData(RandomAliveAllyExceptSelfAndTarget, "L1", "")]
    [InlineData(FreeOrDeathAllyRandomSlot, null, "L3")] // an empty place is preferred to a dead unit
    [InlineData(RandomDeadAlly, null, "L2")]
    public void Each_aim_reaches_its_slots(SkillEffectTarget aim, string? at, string expected)
    {
        // The letter picks the side and the digit the place, so "R1" gives
        // field.right.unitSlots[1]. Only one digit is read. Null stands for a skill used without a
        // chosen target.
        UnitSlot? aimed = at == null ? null : (at[0] == 'L' ? field.left : field.right).unitSlots[at[1] - '0'];
        // Often enough for each random choice.
        var reached = Enumerable.Range(0, 20).SelectMany(_ => Effect(Damage, aim).GetTarget(field.left.unitSlots[0], aimed)).Distinct();
        // The names are sorted because random draws reach the slots in no fixed order. If no slot
        // is reached, the joined text is empty.
        Assert.Equal(
            expected,
            string.Join(' ', reached.Select(slot => (slot.player == field.left ? "L" : "R") + slot.player.unitSlots.IndexOf(slot)).Order())
        );
    }

    /// <summary>
    /// The count matters because one number more or less shifts all later ones, and a battle with
    /// the same seed would then run differently. AllEnnemyTeam reaches R0 and R1, hence 2; damage
    /// to the own team counts L0, L1 and the empty L3, hence 3.
    /// </summary>
    [Theory]
    [InlineData(AllEnnemyTeam, Damage, 2)]
    [InlineData(AllAllyTeam, Damage, 3)] // the empty place costs a random number, the dead ally none
    [InlineData(AllAllyTeam, Resurrect, 2)] // here it is the reverse
    [InlineData(RandomAliveAllyExceptSelf, Heal, 2)] // one to choose the target, one for the chance to land
    public void Every_slot_in_reach_costs_a_die(SkillEffectTarget aim, SkillEffectType type, int dice)
    {
        RandomHelper.SetDetermenisticSeed(42);
        // The skill takes its numbers from the seeded sequence, and the next draw shows how far it
        // got.
        Skill(SkillType.ActionA, Effect(type, aim, hard: 1)).CalculateEffect(field.L().unitSlot, null);
        var next = RandomHelper.GetNextDeterministic();
        // The same seed starts the same sequence again, so skipping the expected count must lead
        // to the same number. With 2 dice, both sides of the comparison are the third number of
        // the sequence.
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
        // The first use takes 30 and 5 from 100, which leaves 65, and the second takes only 5,
        // which leaves 60. Both go through the same skill object, for a newly built one would be
        // at its first use again.
        for (var use = 0; use < 2; use++)
        {
            skill.CalculateEffect(field.L().unitSlot, field.R().unitSlot);
            left.Add(field.R().currentHp);
        }
        Assert.Equal([65, 60], left);
    }

    /// <summary>
    /// The random number must be below the chance: 66 lands against 67 but misses against 66.
    /// Against 70 it would land, but the resistance lowers 70 to 35, so the modifier is what
    /// stopped it. Against 60 it misses even without the modifier, so nothing is reported.
    /// </summary>
    [Theory]
    [InlineData(70, SkillEffectFlags.None, "resisted")] // the first random number is 66; half of 70 is not enough
    [InlineData(60, SkillEffectFlags.None, "missed")]
    [InlineData(67, SkillEffectFlags.BypassResistanceModifier, "landed")]
    [InlineData(66, SkillEffectFlags.BypassResistanceModifier, "missed")]
    public void Only_effects_stopped_by_a_modifier_are_reported_as_failures(int chance, SkillEffectFlags flags, string outcome)
    {
        // The hard value names the type that is resisted, and the second value is the share of the
        // chance that is taken away.
        field.Attach(field.R(), Effect(EffectTypeResistanceModifier, hard: (int)Stun, second: 0.5f, turns: 5));
        // The seed is set after the modifier is attached, so the 66 is still unused when the skill
        // makes its first draw.
        RandomHelper.SetDetermenisticSeed(42);
        var skill = Skill(SkillType.ActionA, Effect(Stun, turns: 2, chance: chance, flags: flags));
        var results = skill.CalculateEffect(field.L().unitSlot, field.R().unitSlot).unitEffects;
        // An empty list means a plain miss. Otherwise there is an entry for the stun, and only the
        // unit itself tells whether it landed or was resisted.
        Assert.Equal(
            outcome,
            results.Count == 0 ? "missed"
                : field.R().HasEffect(Stun) ? "landed"
                : "resisted"
        );
        if (outcome != "resisted")
            return;
        // On a resisted effect, the failure stands as the source of the result. It gives the type
        // that was stopped, the slot of the unit whose modifier stopped it, here the target
        // itself, and that modifier.
        var failure = (SkillFailureEffect)results[0].skillEffectResults[0]!.source!;
        Assert.Equal((Stun, field.R().unitSlot), (failure.GetOriginalSkillType(), failure.GetFailureSource()));
        Assert.IsType<SkillEffectTypeResistanceModifier>(failure.GetFailureCause());
    }

    [Theory]
    [InlineData(SkillEffectFlags.None, false)]
    [InlineData(SkillEffectFlags.BypassChanceModifier, true)]
    public void An_effect_can_ignore_that_its_sender_is_clumsy(SkillEffectFlags flags, bool lands)
    {
        // A change of -1 takes away the whole chance, so the outcome needs no seed: the stun fails
        // unless the flag skips the modifier.
        field.Attach(field.L(), Effect(EffectTypeChanceModifier, hard: (int)Stun, second: -1, turns: 5));
        var result = Skill(SkillType.ActionA, Effect(Stun, turns: 2, flags: flags)).CalculateEffect(field.L().unitSlot, field.R().unitSlot);
        Assert.Equal(lands, field.R().HasEffect(Stun));
        // This applies only when the stun has failed. The source is then the sender, who carries
        // the modifier, whereas a resistance names the target.
        if (result.unitEffects[0].skillEffectResults[0]!.source is SkillFailureEffect failure)
            Assert.Equal(field.L().unitSlot, failure.GetFailureSource());
    }

    /// Each halves what is left.
    [Fact]
    public void A_clumsy_sender_and_a_careful_target_leave_a_quarter_of_the_chance()
    {
        // With a fixed seed the number of hits is the same in each run, so the range below cannot
        // be left by bad luck.
        RandomHelper.SetDetermenisticSeed(42);
        field.Attach(field.L(), Effect(EffectTypeChanceModifier, hard: (int)GaugeModifier, second: -0.5f, turns: 5));
        field.Attach(field.R(), Effect(EffectTypeResistanceModifier, hard: (int)GaugeModifier, second: 0.5f, turns: 5));
        // This leaves room for all 400 uses at 1 point each, so a full gauge cannot hide any hits.
        field.right.ultimateSkillGaugeSize = 400;
        for (var i = 0; i < 400; i++)
            Skill(SkillType.ActionA, Effect(GaugeModifier, hard: 1)).CalculateEffect(field.L().unitSlot, field.R().unitSlot);
        // Half of a half leaves 25 % of 400 uses, about 100 points. One modifier alone would give
        // about 200, and adding both changes up to -1 would give 0, so the range rules out either
        // mistake.
        Assert.InRange(field.right.ultimateSkillEnergy, 80, 125);
    }

    /// The team consists of an own hero, a hired one and a guest.
    [Theory]
    [InlineData(SkillInfoFlags.None, "60 60 60")]
    [InlineData(SkillInfoFlags.CannotTargetOwnedUnit, "50 60 60")]
    [InlineData(SkillInfoFlags.CannotTargetMercenary, "60 50 60")]
    public void A_skill_can_leave_out_own_or_hired_heroes(SkillInfoFlags flags, string expected)
    {
        var team = new[] { UnitTypeFlag.OWNED, UnitTypeFlag.MERCENARY, UnitTypeFlag.None }.Select(kind =>
        {
            var hero = Fighter();
            hero.typeFlags = kind;
            return hero;
        });
        // The query above is lazy and runs here, once. Running it a second time would build other
        // heroes than those on the field.
        var trio = new Field([.. team], [Fighter()]);
        // At 50 of 100 hit points, a heal of 10 shows as 60, and a hero who is left out stays at
        // 50.
        foreach (var slot in trio.left.unitSlots)
            slot.unit!.AddHp(-50);
        // The aim includes the sender, who is the OWNED hero in the first place. With
        // CannotTargetOwnedUnit the sender therefore gets nothing from its own skill.
        var feast = Skill(SkillType.ActionB, Effect(Heal, AllAllyTeam, hard: 10));
        feast.flags = flags;
        feast.CalculateEffect(trio.L().unitSlot, null);
        Assert.Equal(expected, string.Join(' ', trio.left.unitSlots.Select(slot => slot.unit!.currentHp)));
    }

    /// One of three units is frightened, belongs to the second class and race, and has 3 of 10 hit points. The others have 4 or 2.
    [Theory]
    [InlineData(SkillEffectConditionType.sourceUnitClass, 0b110, "source")]
    [InlineData(SkillEffectConditionType.sourceUnitRace, 0b110, "source")]
    [InlineData(SkillEffectConditionType.sourceHasEffect, (int)Fear, "source")]
    [InlineData(SkillEffectConditionType.sourceHPBelowEq, 30, "source")]
    [InlineData(SkillEffectConditionType.sourceHPAboveEq, 30, "source", 2)]
    [InlineData(SkillEffectConditionType.effectTargetUnitClass, 0b110, "hit")]
    [InlineData(SkillEffectConditionType.effectTargetUnitRace, 0b110, "hit")]
    [InlineData(SkillEffectConditionType.effectTargetHasEffect, (int)Fear, "hit")]
    [InlineData(SkillEffectConditionType.effectTargetHPBelowEq, 30, "hit")]
    [InlineData(SkillEffectConditionType.effectTargetHPAboveEq, 30, "hit", 2)]
    [InlineData(SkillEffectConditionType.skillTargetUnitClass, 0b110, "chosen")]
    [InlineData(SkillEffectConditionType.skillTargetUnitRace, 0b110, "chosen")]
    [InlineData(SkillEffectConditionType.skillTargetHasEffect, (int)Fear, "chosen")]
    [InlineData(SkillEffectConditionType.skillTargetHPBelowEq, 30, "chosen")]
    [InlineData(SkillEffectConditionType.skillTargetHPAboveEq, 30, "chosen", 2)]
    public void A_condition_checks_the_sender_the_unit_that_is_hit_or_the_chosen_target(
        SkillEffectConditionType type,
        int value,
        string expected,
        int othersHp = 4
    )
    {
        // Classes and races are bit masks. The mask 2 shares one bit with the condition value
        // 0b110, and one common bit is enough for a match.
        var special = Fighter(10, classes: 2);
        special.raceMask = 2;
        var trio = new Field([special, Fighter(10), Fighter(10)], [Fighter()]);
        Unit one = trio.L(0),
            other = trio.L(1),
            third = trio.L(2);
        // 3 of 10 is exactly the limit of 30 %, so both comparisons have to include equality. The
        // others stand at 40 % for the "below" conditions and at 20 % for the "above" ones, so
        // they fail in both.
        one.AddHp(-7);
        other.AddHp(othersHp - 10);
        third.AddHp(othersHp - 10);
        trio.Attach(one, Effect(Fear, turns: 2));
        var effect = Effect(Damage);
        effect.startConditions = [new() { conditionType = type, conditionValue = value }];
        // The arguments are the sender, the unit that is hit and the chosen target. The special
        // unit takes each role in turn while the others fill the rest. The last row has no targets
        // at all, which must neither match nor throw.
        var holds = new (string Role, bool Holds)[]
        {
            ("source", effect.IsStartConditionValidated(one, other, third)),
            ("hit", effect.IsStartConditionValidated(other, one, third)),
            ("chosen", effect.IsStartConditionValidated(other, third, one)),
            ("nobody", effect.IsStartConditionValidated(other, null, null)),
        };
        Assert.Equal([expected], holds.Where(each => each.Holds).Select(each => each.Role));
    }

    /// Two enemies are alive, and one has fallen.
    [Theory]
    [InlineData(2, true)]
    [InlineData(3, false)]
    public void An_effect_can_need_a_number_of_living_enemies(int count, bool holds)
    {
        // The new unit takes a third place on the right and dies at once, so that side has 3 units
        // but only 2 living ones. The case with 3 would hold if the dead were counted.
        field.right.CreateUnit(Fighter()).unit!.AddHp(-1000);
        var effect = Effect(Damage);
        effect.startConditions =
        [
            new() { conditionType = SkillEffectConditionType.skillTargetPlayerMinimumAliveUnits, conditionValue = count },
        ];
        Assert.Equal(holds, effect.IsStartConditionValidated(field.L(), field.R(0), field.R(1)));
    }

    [Fact]
    public void A_unit_with_two_classes_defends_with_the_better_one()
    {
        // A row stands for a class of the defender and a column for one of the attacker. The
        // classes value 6 has the second and third bit set, so the rows with 1.5 and 0.5 apply,
        // and the smaller factor is the better one for the defender.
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
