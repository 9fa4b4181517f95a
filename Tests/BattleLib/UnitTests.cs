/*
 * Checks a unit's hit points, its death events, the copying of its configuration and the handling
 * of its attached effects, mostly by calling the unit directly. Each case gets a fresh field with
 * one unit of 100 hit points on either side. The tests of order and of endless reactions attach a
 * Mark, a bare effect that only reports when applied and reacts on demand, so nothing but the
 * library's own bookkeeping is seen.
 */
using BattleLib;
using Xunit;
using static Tarnwick.Tests.Battles.Field;

namespace Tarnwick.Tests.Battles;

/// Hit points and attached effects of a unit.
public sealed class UnitTests
{
    readonly Field field = new([Fighter()], [Fighter()]);

    [Theory]
    [InlineData(30, -50.7f, 0, -30)]
    [InlineData(95, 10.9f, 100, 5)]
    [InlineData(50, -10.2f, 40, -10)]
    public void Hit_points_move_by_whole_numbers_within_their_range(int start, float change, float left, float made)
    {
        // The returned value is the change really made. From 30, a change of -50.7 stops at 0 and
        // gives -30; from 95, 10.9 stops at 100 and gives 5; from 50, -10.2 loses its fraction and
        // gives -10.
        field.L().AddHp(start - 100);
        Assert.Equal(made, field.L().AddHp(change));
        Assert.Equal(left, field.L().currentHp);
        // Also after a protection has left a fraction of the change.
        field.L().currentHp = start;
        // The start value was assigned directly just before, since the first change had moved the
        // hit points. This second way of changing them must end at the same number.
        field.L().ChangeHp(false, change);
        Assert.Equal(left, field.L().currentHp);
    }

    [Fact]
    public void A_unit_dies_once_and_comes_back_once()
    {
        var told = new List<string>();
        field.L().OnUnitDeathEvent += () => told.Add("death");
        field.L().OnUnitResurrectEvent += () => told.Add("return");
        // From 100, the -500 stops at 0 and tells of the death, and the -5 meets a dead unit and
        // tells nothing. The first 20 brings the unit back, and the second only heals it to 40.
        foreach (var change in new[] { -500, -5, 20, 20 })
            field.L().AddHp(change);
        Assert.Equal(["death", "return"], told);
        Assert.Equal(40, field.L().currentHp);
    }

    /// Guests and transformed units fight with such copies.
    [Fact]
    public void A_copy_of_a_configuration_has_all_its_values()
    {
        // A value that Clone forgets can only be noticed if it is set to something here, so a new
        // property of Skill belongs in this list too.
        static Skill Special(SkillType type) =>
            new(7, [Effect(SkillEffectType.Heal, SkillEffectTarget.Self, hard: 3)])
            {
                skillType = type,
                targetSide = UnitActionTargetSide.Self,
                flags = SkillInfoFlags.Distance,
                ultimateSkillEnergyGain = 2,
                cooldown = 3,
                currentCooldownValue = 1,
                passivePriority = 4,
                clientRef = "record",
            };
        var config = Fighter(70, 7, Special(SkillType.ActionA), null, Special(SkillType.Ultimate), Special(SkillType.Passive1), 4, "name");
        config.raceMask = 2;
        config.typeFlags = UnitTypeFlag.OWNED;
        var copy = config.Clone();
        Assert.Equivalent(config, copy, strict: true);
        // But each has its own cooldowns.
        copy.actionSkills[0]!.StartCooldown();
        // The counter was set to 1 above. If the copy shared its skill objects with the original,
        // starting the cooldown would change the original too.
        Assert.Equal(1, config.actionSkills[0]!.currentCooldownValue);
    }

    /// Only such a skill shows the arrows of an advantage.
    [Fact]
    public void A_skill_depends_on_classes_as_soon_as_one_of_its_effects_does()
    {
        var (skill, hit) = (new Skill(1, [Effect(SkillEffectType.Heal)]), Effect(SkillEffectType.Damage));
        Assert.False(skill.IsInfluencedByElements());
        skill.AddEffect(Effect(SkillEffectType.Damage, flags: SkillEffectFlags.NeutralDamage));
        Assert.False(skill.IsInfluencedByElements());
        skill.AddEffect(hit);
        skill.AddEffect(hit);
        Assert.True(skill.IsInfluencedByElements());
        // One removal has to be enough, although the same effect object was added twice.
        skill.RemoveEffect(hit);
        Assert.False(skill.IsInfluencedByElements());
    }

    [Theory]
    [InlineData("5 1", "5 1")] // two keep their order
    [InlineData("5 1 3", "1 3 5")]
    [InlineData("1a 1b 0", "0 1b 1a")] // among three, equal ones may change places
    [InlineData("4 2a 3 1 2b", "1 2a 2b 3 4")] // among more they keep their order
    [InlineData("5 3 6", "6 3 5")] // the list has no priority for 6
    public void Effects_stand_in_the_order_of_their_priorities(string attached, string order)
    {
        // The position in this list is the rank, so type 0 stands first and type 5 last.
        var rules = new BattleConfig { effectsPriority = [.. Enumerable.Range(0, 6)] };
        var unit = new Field([Fighter()], [Fighter()], 1, rules).L();
        var names = new Dictionary<SkillEffect, string>();
        foreach (var name in attached.Split(' '))
        {
            // The digit becomes the type, and a letter after it only tells two effects of one type
            // apart. They need the Stackable flag to stay attached side by side.
            var data = Effect((SkillEffectType)(name[0] - '0'), turns: 9, flags: SkillEffectFlags.Stackable);
            var mark = new Mark(data, unit.unitSlot);
            names[mark] = name;
            unit.AttachSkillEffect(mark);
        }
        Assert.Equal(order, string.Join(' ', unit.attachedSkillEffects.Select(effect => names[effect])));
    }

    [Fact]
    public void A_reaction_that_triggers_itself_is_stopped_and_logged()
    {
        var warnings = new List<string>();
        // The event is static, so the handler has to be taken off again after the skill, or it
        // would go on collecting warnings from elsewhere.
        BattleWarnings.Written += warnings.Add;
        field
            .L()
            .AttachSkillEffect(new Mark(Effect(SkillEffectType.SteppedPassive, turns: 9), field.L().unitSlot) { answersAlways = true });
        var result = Hit().CalculateEffect(field.R().unitSlot, field.L().unitSlot);
        BattleWarnings.Written -= warnings.Add;
        // The chain is cut at 100 linked results. Without a limit, each answer would trigger the
        // next one forever.
        Assert.Equal(100, result.linkedSkillResults.Count);
        Assert.Contains(warnings, text => text.Contains(nameof(SkillEffectType.SteppedPassive)));
    }

    /// An effect without any function except its priority and its answers.
    sealed class Mark(SkillEffectData data, UnitSlot slot) : SkillEffect(data, slot, slot, false, null)
    {
        public bool answersAlways;

        public override SkillEffectResult? Apply(UnitSlot target) => Report();

        /// <summary>
        /// The answer depends neither on the attacker nor on the kind of skill, which is what keeps
        /// the chain going. Null means no reaction, as for the marks in the test of order.
        /// </summary>
        public override LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType) =>
            answersAlways ? new() { unitSlot = target, linkedSkillType = LinkedSkillType.Counter } : null;
    }
}
