/*
 * Checks how a unit shows health, shields, effects, death and revival. The base class Field
 * supplies the fighters and starts a battle as a bench. Some tests then put effects and damage
 * straight on a Unit through Give and Hit, while others order a skill and wait for a state. The
 * rules keep their own unit in BattleLibUnit beside the shown Unit, so a test that goes around the
 * skills must tell each side that matters. The expected numbers start from a fighter with 1000
 * health.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Xunit;
using State = Tarnwick.Main.Battle.Unit.State;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

public sealed class HealthTests : Field
{
    /// <summary>
    /// The unit is both source and target, so one slot is passed twice. The value goes into the
    /// record and also into the shown effect, which is handed over directly without a skill.
    /// </summary>
    static void Give(Unit unit, SkillEffectType type, float value)
    {
        var data = new SkillEffectData(SkillEffectCategory.Buff, SkillEffectTarget.Self, type, value, duration: 3);
        var slot = unit.BattleLibUnit.unitSlot;
        unit.AddEffect(new() { source = SkillEffectBuilder.Build(data, slot, slot), value = value });
    }

    /// <summary>
    /// Deals one undivided blow without an attacker, so only the flags and the effects on the unit
    /// change the amount.
    /// </summary>
    static void Hit(Unit unit, float amount, SkillEffectFlags flags = SkillEffectFlags.None) =>
        unit.AddDamage(UnitDamageInfo.Whole(SkillEffectType.Damage, amount, flags));

    /// <summary>
    /// Each row starts with 1000 health and a shield of 50. Of 65.9 points the shield takes 50, and
    /// the remaining 15.9 cost 15, which leaves 985. With IgnoreMitigations the 30 points pass the
    /// shield, so health falls to 970 and the shield stays at 50.
    /// </summary>
    [Theory]
    [InlineData(30, SkillEffectFlags.None, 1000, 20, true)]
    [InlineData(50, SkillEffectFlags.None, 1000, 0, true)]
    [InlineData(65.9f, SkillEffectFlags.None, 985, 0, false)] // rounded down to whole points
    [InlineData(30, SkillEffectFlags.IgnoreMitigations, 970, 50, false)]
    public void A_shield_absorbs_a_hit_first(float amount, SkillEffectFlags flags, float health, float shield, bool tookAll)
    {
        var unit = Begin([Fighter()], [Fighter()]).Foe();
        Give(unit, SkillEffectType.Shield, 50);
        // Starts as null, so a missing event fails the comparison instead of passing for false.
        bool? absorbed = null;
        unit.OnDamageReceivedEvent += (_, _, all) => absorbed = all;
        Hit(unit, amount, flags);
        Assert.Equal((health, shield, tookAll), (unit.GetVisibleHP(), unit.GetVisibleShield(), absorbed));
        // A blow that the shield takes completely must not start the reaction to a hit.
        Assert.Equal(tookAll ? State.Idle : State.Hit, unit.CurrentState);
        // A shield with no points left also disappears from the shown effects, as with the hit of
        // exactly 50.
        Assert.Equal(shield > 0, unit.GetShownEffects().Count == 1);
    }

    /// <summary>
    /// The effect keeps 100 points. 1000 - 850 = 150 is above that and stays, 1000 - 980 = 20 is
    /// raised to 100, and with BypassUndying the 20 remains.
    /// </summary>
    [Theory]
    [InlineData(850, SkillEffectFlags.None, 150)]
    [InlineData(980, SkillEffectFlags.None, 100)]
    [InlineData(980, SkillEffectFlags.BypassUndying, 20)]
    public void Undying_units_keep_their_minimum_health(float amount, SkillEffectFlags flags, float health)
    {
        var unit = Begin([Fighter()], [Fighter()]).Foe();
        Give(unit, SkillEffectType.Undying, 100);
        Hit(unit, amount, flags);
        Assert.Equal(health, unit.GetVisibleHP());
    }

    /// The end of one shield removes only its own points.
    [Fact]
    public void Two_shields_add_up_and_end_separately()
    {
        var unit = Begin([Fighter()], [Fighter()]).Foe();
        Give(unit, SkillEffectType.Shield, 50);
        Give(unit, SkillEffectType.Shield, 30);
        Assert.Equal(80, unit.GetVisibleShield());
        // The first shield pays for this hit: 50 + 30 - 10 = 70, and its end takes its last 40, so
        // 30 remain. Had the second one paid, only 20 would be left.
        Hit(unit, 10);
        unit.OnSkillEffectEnd(unit.GetShownEffects()[0], true);
        Assert.Equal(30, unit.GetVisibleShield());
        Assert.Single(unit.GetShownEffects());
    }

    /// A unit died at the end of a turn, and an ally answers.
    [Fact]
    public void Reactions_at_the_end_of_a_turn_are_shown_like_skills()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        var (hero, foe) = (bench.Hero(), bench.Foe());
        // Brings the hero to 900, so that the 40 points from the drain end at 940.
        Hit(hero, 100);
        // The result is put together by hand, with one entry for the enemy's slot, and no skill is
        // run.
        var revenge = new SkillResult();
        revenge.unitEffects.Add(new(foe.BattleLibUnit.unitSlot));
        void Add(SkillEffectType type, float value, int duration)
        {
            var data = new SkillEffectData(SkillEffectCategory.Debuff, SkillEffectTarget.SelectedEnnemy, type, value, duration: duration);
            var (from, to) = (hero.BattleLibUnit.unitSlot, foe.BattleLibUnit.unitSlot);
            // An effect with a duration only attaches and moves no health now. Drain 80 with
            // duration 0 takes 80 from the enemy and gives the hero 40, while Poison 20 with
            // duration 3 lands as 0.
            var landed = duration > 0 ? 0 : value;
            revenge
                .unitEffects[0]
                .skillEffectResults.Add(
                    new()
                    {
                        source = SkillEffectBuilder.Build(data, from, to),
                        value = landed,
                        targetHPChange = -landed,
                        secondaryValue = landed / 2,
                        sourceHPChange = landed / 2,
                    }
                );
        }
        Add(SkillEffectType.Drain, 80, 0);
        Add(SkillEffectType.Poison, 20, 3);
        bench.runner.StartRoutine(bench.runner.ApplyLinkedUnitEffects(new() { skillResult = revenge }));
        Pass(0.7f);
        Assert.Equal((940, 920), (hero.GetVisibleHP(), foe.GetVisibleHP()));
        // Drain is over at once and leaves nothing to show, so the poison must be the single
        // effect.
        Assert.Equal(SkillEffectType.Poison, Assert.Single(foe.GetShownEffects()).skillEffectData!.type);
    }

    /// <summary>
    /// The time is counted from the start of State.Dying, so the rows revive a body that has long
    /// been down and one that is still falling.
    /// </summary>
    [Theory]
    [InlineData(3)]
    [InlineData(0.1f)] // during its fall
    public void Dead_units_can_be_revived(float after)
    {
        // The second enemy survives, so the side is not beaten when the first one dies.
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 5000)]))], [Fighter(), Fighter()]);
        var (foe, body) = (bench.Foe(), bench.Foe().currentUnitVisual!.unitGraphObject);
        bench.Act(bench.Hero(), SkillType.ActionA, foe);
        Bench.Until(() => foe.CurrentState == State.Dying);
        Pass(after);
        // The rules and the picture are told separately: AddHp raises the health in BattleLibUnit,
        // and AddHeal with Resurrect starts the return of the shown unit.
        foe.BattleLibUnit.AddHp(300);
        foe.AddHeal(UnitDamageInfo.Whole(SkillEffectType.Resurrect, 300, SkillEffectFlags.None));
        // The unit counts as resurrecting at once, before another frame runs, and the count must
        // return to 0 when it stands again.
        Assert.Equal(1, bench.runner.GetNumberOfResurrectingUnits());
        Bench.Until(() => foe.IsIdle() && bench.runner.GetNumberOfResurrectingUnits() == 0);
        Assert.True(body.ActiveInHierarchy && bench.runner.HumanController!.Hud.LifeBars[foe].owner.ActiveInHierarchy);
        Assert.Equal(300, foe.GetVisibleHP());
    }

    [Fact]
    public void An_effect_that_arrives_after_the_last_blow_is_not_shown()
    {
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 5000)]))], [Fighter(), Fighter()]);
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Bench.Until(() => bench.Foe().CurrentState == State.Dying);
        // The enemy is already in State.Dying here, so the stun must be dropped rather than added
        // to its effects.
        Give(bench.Foe(), SkillEffectType.Stun, 1);
        Assert.Empty(bench.Foe().GetShownEffects());
    }

    /// Poison acts in the frame in which the last unit of a side is home again.
    [Fact]
    public void A_unit_that_dies_at_the_end_of_its_own_turn_falls()
    {
        // The hero poisons itself, and the melee skill makes it leave its place, so it has to come
        // home before the poison acts.
        var suicide = Skill([Effect(SkillEffectType.Poison, 5000, 3, SkillEffectTarget.Self)], melee: true);
        var bench = Begin([Fighter(suicide)], [Fighter()]);
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Watch(bench, _ => { });
        Assert.True(bench.Hero().IsDead());
        // The rules already count the hero as dead above. The shown state follows by itself, so it
        // is waited for.
        Bench.Until(() => bench.Hero().CurrentState == State.Dead, 3);
    }

    [Fact]
    public void A_dead_unit_leaves_a_grave_but_a_summon_does_not()
    {
        // One blow of 5000 on the whole team kills all three enemies together, so both kinds of
        // death are seen in the same battle.
        var bench = Begin(
            [Fighter(Skill([Effect(SkillEffectType.Damage, 5000, target: SkillEffectTarget.AllEnnemyTeam)]))],
            [Fighter(), Fighter(), Fighter()]
        );
        bench.Foe(2).BattleLibUnit.canBeSkeleton = true;
        bench.Foe(1).canBeSkeleton = false;
        var (stays, goes) = (bench.Foe(), bench.Foe(1));
        bench.Act(bench.Hero(), SkillType.ActionA, stays);
        Watch(bench, _ => { });
        Pass(2);
        // The figure is hidden and the death animation stays in its place, at most 0.3 away from
        // the unit.
        Assert.False(stays.currentUnitVisual!.unitGraphObject.ActiveInHierarchy);
        Assert.True(stays.GetDeathAnim()!.owner.ActiveInHierarchy);
        Assert.Equal(stays.owner.position.X, stays.GetDeathAnim()!.owner.position.X, 0.3f);
        Assert.False(goes.GetDeathAnim()!.owner.ActiveInHierarchy);
        // This call separates the two: the unit with a grave is kept and the other is removed.
        // IsAlive cannot be about health here, because both took the deadly blow.
        bench.runner.DestroyUnitIfNeeded();
        Assert.True(stays.IsAlive());
        Assert.False(goes.IsAlive());
    }
}
