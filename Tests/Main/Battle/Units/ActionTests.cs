/*
 * Checks how a single action looks to the player: the states and path of the unit, the division of
 * damage among hits, and the timing of effects on the targets. The battle tests build fighters
 * with their own skill data, start a Bench, subscribe to the target's events where they need them,
 * and only then call Act. Watch follows the action and hands each moment to the callback of the
 * test. The division of damage is tested on ActionValueTrack alone, without a battle.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Xunit;
using State = Tarnwick.Main.Battle.Unit.State;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

public sealed class ActionTests : Field
{
    [Fact]
    public void A_melee_unit_runs_to_its_target_strikes_and_returns()
    {
        var skill = Skill([Effect(SkillEffectType.Damage, 100)], melee: true);
        (skill.hasPrepareAnim, skill.hasFinishAnim) = (true, true);
        var bench = Begin([Fighter(skill)], [Fighter()]);
        var (hero, home) = (bench.Hero(), bench.Hero().owner.position);
        List<State> way = [];
        HashSet<State> turnedRound = [];
        var (running, farthest) = (0f, 0f);
        bench.Act(hero, SkillType.ActionA, bench.Foe());
        Watch(bench, _ =>
        {
            // Adds a state only when it differs from the last one, so the list is the route
            // through the states and not one entry per step.
            if (way.LastOrDefault() != hero.CurrentState)
                way.Add(hero.CurrentState);
            if (hero.currentUnitVisual!.unitGraphObject!.localScale.X < 0)
                turnedRound.Add(hero.CurrentState);
            if (hero.CurrentState == State.MoveToTarget)
                running += Bench.Step;
            farthest = Math.Max(farthest, hero.owner.position.X - home.X);
        });
        Assert.Equal([State.PrepareAction, State.MoveToTarget, State.Action, State.ReturnToPos, State.FinishAction, State.Idle], way);
        Assert.Equal([State.ReturnToPos], turnedRound);
        Assert.Equal(home, hero.owner.position);
        // The run goes at 6 units a second: over 3 units it must take 0.5 seconds, give or take
        // 0.05.
        Assert.InRange(running, farthest / 6 - 0.05f, farthest / 6 + 0.05f);
        Assert.Equal([hero], bench.finished);
    }

    [Fact]
    public void A_figure_can_strike_from_farther_away_with_some_actions()
    {
        const float usual = 0.85f;
        var figure = Figure();
        // Reach is given in hundredths of a unit, 250 being 2.5. ActionA has no entry and uses the
        // usual 0.85, so ActionB must stop 2.5 - 0.85 = 1.65 farther away.
        figure.reach = new Dictionary<string, float> { ["ActionB"] = 250 };
        Template.Add("figures/lancer", () => UnitTemplates.Create(figure, "lancer"));
        var blow = Skill([Effect(SkillEffectType.Damage, 1)], melee: true);
        var lancer = Fighter(blow, blow);
        lancer.prefabAssetReference = new("figures/lancer");
        var bench = Begin([lancer], [Fighter()]);
        float Nearest(SkillType type)
        {
            var nearest = float.MaxValue;
            bench.Act(bench.Hero(), type, bench.Foe());
            Watch(bench, _ => nearest = Math.Min(nearest, bench.Foe().owner.position.X - bench.Hero().owner.position.X));
            return nearest;
        }
        Assert.Equal(2.5f - usual, Nearest(SkillType.ActionB) - Nearest(SkillType.ActionA), 0.1f);
    }

    [Theory]
    [InlineData(1000, 1000, "1 1 2", "250 250 500")]
    [InlineData(1000, 600, "1 2 1", "250 350 400")] // the shield ends with this blow, which is cut there
    [InlineData(1000, 600, "1 1 2", "250 250 100 400")] // the rest follows at the end
    [InlineData(100, 100, "1 1 1", "33 33 34")]
    [InlineData(70, 70, "", "70")]
    public void Damage_is_divided_among_the_hits_of_a_clip(int total, int absorbable, string weights, string slices)
    {
        // With 600 of 1000 absorbable and weights 1 1 2, a quarter is 250. The first two hits pay
        // 500, the third is due 500 but is cut at 600 and pays 100, and 400 is left. With 1 2 1
        // the cut comes at the second hit, 350, and the third pays the 400.
        var track = new ActionValueTrack();
        track.IncreaseTotalValue(absorbable, SkillEffectFlags.None, -absorbable);
        if (total > absorbable)
            track.IncreaseTotalValue(total - absorbable, SkillEffectFlags.IgnoreMitigations, absorbable - total);
        var blows = weights.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(float.Parse).ToList();
        // All weights have to be added before the first is applied, since a hit's share depends on
        // their sum. Without any hit the whole value is left over, as in the row with 70.
        blows.ForEach(track.AddToMaxWeight);
        var paid = blows.ConvertAll(track.ApplyWeight);
        if (track.GetLeftToApply() is > 0 and var left)
            paid.Add(left);
        Assert.Equal(slices, string.Join(' ', paid));
    }

    [Fact]
    public void Hits_appear_in_time_and_the_last_one_is_marked()
    {
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 400)]))], [Fighter()]);
        List<(float Amount, bool Strong, bool Last)> hits = [];
        bench.Foe().OnDamageReceivedEvent += (_, info, _) =>
            hits.Add((info.damage, info.strength == UnitDamageInfo.DamageStrength.STRONG, info.isLastHit));
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Watch(bench, _ => { });
        // The same split as with the weights 1 1 2: a quarter, a quarter and a half of 400. Only
        // the last hit is strong and marked.
        Assert.Equal([(100, false, false), (100, false, false), (200, true, true)], hits);
        Assert.Equal(600, bench.Foe().GetVisibleHP());
    }

    [Fact]
    public void Each_hit_without_damage_is_shown()
    {
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 0)]))], [Fighter()]);
        List<float> hits = [];
        bench.Foe().OnDamageReceivedEvent += (_, info, _) => hits.Add(info.damage);
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Watch(bench, _ => { });
        Assert.Equal([0, 0, 0], hits);
    }

    /// Several effects of a skill, and their end, report the same result.
    [Fact]
    public void The_results_of_a_skill_with_several_effects_are_shown_once()
    {
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.AttackModifier, 5, 2)], false, "slash", "slash", "arrow"))], [Fighter()]);
        var received = 0;
        bench.Foe().OnSkillEffectReceivedEvent += (_, _) => received++;
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Watch(bench, _ => { });
        Assert.Equal(1, received);
    }

    [Fact]
    public void Lasting_effects_show_one_after_the_other_on_each_target_side_by_side()
    {
        SkillEffectTarget all = SkillEffectTarget.AllEnnemyTeam;
        var skill = Skill([
            Effect(SkillEffectType.Damage, 10, target: all),
            Effect(SkillEffectType.AttackModifier, 5, 3, all),
            Effect(SkillEffectType.Poison, 5, 3, all),
            Effect(SkillEffectType.Shield, 5, 3, all),
        ]);
        var bench = Begin([Fighter(skill)], [Fighter(), Fighter()]);
        Dictionary<Unit, List<float>> moments = [];
        var time = 0f;
        foreach (var foe in new[] { bench.Foe(), bench.Foe(1) })
        {
            moments[foe] = [];
            foe.OnSkillEffectReceivedEvent += (_, _) => moments[foe].Add(time);
        }
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Watch(bench, now => time = now);
        // Three moments although the skill has four effects: the damage doesn't count as a lasting
        // one. Times are taken from the first and rounded to tenths, so that a step more or less
        // does no harm.
        foreach (var seen in moments.Values)
            Assert.Equal([0, 0.5f, 1], seen.Select(t => MathF.Round((t - seen[0]) * 10) / 10));
        Assert.Equal(moments[bench.Foe()], moments[bench.Foe(1)]);
    }

    [Fact]
    public void A_skill_that_is_not_ready_leaves_the_unit_free()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        // With a cooldown of 2 left the skill is refused: UseSkill returns false and the hero
        // still awaits an order.
        bench.Hero().BattleLibUnit.GetSkillFromType(SkillType.ActionB)!.currentCooldownValue = 2;
        Assert.False(bench.Hero().UseSkill(SkillType.ActionB, bench.Hero().SlotSelecter));
        Assert.True(bench.WaitsForOrder);
    }
}
