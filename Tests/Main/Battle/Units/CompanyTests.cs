/*
 * Checks actions in which several units take part: counters, assistance and reactions to the blow
 * of a helper. Each test builds a small battle, gives one order to the first hero, and lets Watch
 * run frames until everything is still, while event handlers and the callback note what happens.
 * Expected health follows from the fighters' 1000 health and 100 attack, with which a damage
 * effect of 50 takes 50 points.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

public sealed class CompanyTests : Field
{
    /// <summary>
    /// A fighter whose passive skill answers an attack with 50 damage. The flag decides whether it
    /// runs to the attacker for that, and the duration of 99 turns outlasts the test.
    /// </summary>
    static PlayableUnitData StrikesBack(bool melee)
    {
        var counter = Effect(SkillEffectType.Counter, 0, 99, SkillEffectTarget.Self);
        (counter.secondaryValue, counter.linkedSkill) = (1, Skill([Effect(SkillEffectType.Damage, 50)], melee));
        return Fighter(Skill([Effect(SkillEffectType.Damage, 50)], melee), passive: Skill([counter]));
    }

    /// When each of the attacked units strikes back, and when the attacker's turn ends.
    static (List<float> Blows, float End) Provoke(bool melee)
    {
        var all = Skill([Effect(SkillEffectType.Damage, 10, target: SkillEffectTarget.AllEnnemyTeam)], melee: true);
        var bench = Begin([Fighter(all), Fighter()], [StrikesBack(melee), StrikesBack(melee)]);
        // The handlers run inside a frame, but Watch reports the time after it. Recorded times are
        // therefore one frame behind, all alike, and their differences stay right.
        var (blows, end, time) = (new List<float>(), 0f, 0f);
        bench.Hero().OnDamageReceivedEvent += (_, info, _) =>
        {
            // The action clips have several hit events, so one blow can arrive in parts. Counting
            // the last part gives one entry for each counter.
            if (info.isLastHit)
                blows.Add(time);
        };
        // A later finish overwrites an earlier one, so the last one counts.
        bench.runner.OnUnitActionFinishedEvent += _ => end = time;
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Watch(bench, now => time = now);
        // 1000 - 2 * 50: both counters have landed in full.
        Assert.Equal(900, bench.Hero().GetVisibleHP());
        return (blows, end);
    }

    [Fact]
    public void Melee_counters_follow_one_after_the_other()
    {
        var (blows, end) = Provoke(melee: true);
        Assert.Equal(2, blows.Count);
        Assert.True(blows[1] - blows[0] > 1.5f, "the second waits until the first is home again");
        Assert.True(end > blows[1]);
    }

    [Fact]
    public void Ranged_counters_happen_together()
    {
        var (blows, end) = Provoke(melee: false);
        Assert.Equal(2, blows.Count);
        // The tolerance is a little more than one frame of 1/60 s, so the blows may be at most one
        // frame apart.
        Assert.Equal(blows[0], blows[1], 0.02f);
        Assert.True(end >= blows[1]);
    }

    [Fact]
    public void A_ranged_counter_that_misses_says_nothing()
    {
        var dodge = Effect(SkillEffectType.DodgeAll, -1, 99, SkillEffectTarget.Self);
        dodge.secondaryValue = 1;
        var bench = Begin([Fighter(passive: Skill([dodge]))], [StrikesBack(melee: false)]);
        var misses = 0;
        bench.Hero().OnSkillFailureEffectReceivedEvent += (_, _) => misses++;
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        var isTold = false;
        // The text exists for a limited time, so it is looked for in each frame and remembered.
        Watch(bench, _ => isTold |= World.All<HudUnitText>().Exists(t => t.owner.Words() == "MISS"));
        Assert.Equal((0, 1000, false), (misses, bench.Hero().GetVisibleHP(), isTold));
    }

    [Fact]
    public void The_turn_ends_after_the_assisting_unit_has_returned()
    {
        var assist = Effect(SkillEffectType.Assist, (int)SkillType.ActionA, target: SkillEffectTarget.RandomAliveAllyExceptSelf);
        var bench = Begin(
            [
                Fighter(Skill([Effect(SkillEffectType.Damage, 10), assist])),
                Fighter(Skill([Effect(SkillEffectType.Damage, 30)], melee: true)),
            ],
            [Fighter()]
        );
        Unit hero = bench.Hero(),
            helper = bench.Hero(1);
        var helped = false;
        var home = helper.owner.position;
        // Checked at the moment of the event, because the helper would be home at the end of the
        // battle's commotion in any case. The position must be exactly the one from which it set
        // off.
        bench.runner.OnUnitActionFinishedEvent += _ => Assert.Equal((true, home), (helped, helper.owner.position));
        bench.Act(hero, SkillType.ActionA, bench.Foe());
        Watch(bench, _ => helped |= helper.IsAssising());
        Assert.Equal([hero], bench.finished);
        // 1000 - 10 from the hero - 30 from the helper.
        Assert.Equal(960, bench.Foe().GetVisibleHP());
        // Helping doesn't use up the helper's own turn, and it isn't reported as a finished action
        // either.
        Assert.False(helper.HasPlayed());
    }

    /// The helper kills an enemy, and the assisted unit answers before its own action has ended.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_unit_can_react_to_the_blow_of_its_helper(bool melee)
    {
        var triumph = Effect(SkillEffectType.LaunchSkillOnEnemyDeath, 0, 99, SkillEffectTarget.Self);
        triumph.linkedSkill = Skill([Effect(SkillEffectType.Heal, 10, target: SkillEffectTarget.Self)], melee);
        // The hero's 10 damage hits both enemies and provokes the second one, while the helper's
        // 2000 is more than the first one has left. Counter and triumph thus compete within the
        // same action.
        var attack = Skill([
            Effect(SkillEffectType.Damage, 10, target: SkillEffectTarget.AllEnnemyTeam),
            Effect(SkillEffectType.Assist, 1),
        ]);
        var bench = Begin(
            [Fighter(attack, passive: Skill([triumph])), Fighter(Skill([Effect(SkillEffectType.Damage, 2000)]))],
            [Fighter(), StrikesBack(melee: false)]
        );
        var heals = 0;
        bench.Hero().OnHealReceivedEvent += (_, _) => heals++;
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Watch(bench, _ => { });
        Assert.Equal([bench.Hero()], bench.finished);
        Assert.True(bench.Foe().IsVisuallyDead());
        // The other enemy's counter is not forgotten either.
        Assert.Equal((1, 950), (heals, bench.Hero().GetVisibleHP()));
    }
}
