/*
 * Checks what a unit looks like: its stance, darkness, outline, reaction to a hit, frost and
 * change of shape. Each test starts a battle through Field, gives orders on the bench and reads
 * the values on the current figure, such as its colour effect, local position and animator. Looks
 * follow the rules only after some frames, so the tests wait with Until or Pass, or look at each
 * step with Watch.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Xunit;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

public sealed class LookTests : Field
{
    /// <summary>
    /// The alpha of the colour effect is the strength of the darkness, and 0 means the normal look.
    /// </summary>
    static float Grey(Unit unit) => unit.currentUnitVisual!.skeleton.effect.A;

    /// <summary>
    /// The outline is an object of its own below the unit, so its presence is the whole test.
    /// </summary>
    static bool HasOutline(Unit unit) => unit.owner.GetBelow<SkeletonOutline>() != null;

    [Fact]
    public void Only_who_can_act_now_stands_ready()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        // The animator needs a few frames to reach its state after the battle has begun.
        Pass(0.1f);
        Assert.Equal((true, false), (IsReady(bench.Hero()), IsReady(bench.Foe())));

        static bool IsReady(Unit unit) => unit.currentUnitVisual!.animator.State.IsName("Ready");
    }

    [Fact]
    public void Units_that_have_acted_are_dark_until_the_next_turn()
    {
        // With two heroes the turn does not end after the first action, so the dark look can be
        // seen before it is cleared.
        var bench = Begin([Fighter(), Fighter()], [Fighter()]);
        var (first, second) = (bench.Hero(), bench.Hero(1));
        bench.Act(first, SkillType.ActionA, bench.Foe());
        // Selection moves on by itself once the first hero is done, and the outline goes with it.
        Bench.Until(() => bench.runner.HumanController!.SelectedUnit == second);
        Pass(0.1f);
        Assert.True(Grey(first) > 0);
        Assert.Equal(0, Grey(second));
        Assert.Equal((false, true), (HasOutline(first), HasOutline(second)));
        bench.Act(second, SkillType.ActionA, bench.Foe());
        // Waits until the enemy has acted and the player is asked again, which means that a new
        // turn has begun.
        Bench.Until(() => bench.finished.Contains(bench.Foe()) && bench.WaitsForOrder);
        Assert.Equal((0, 0), (Grey(first), Grey(second)));
        Assert.Equal((true, false), (HasOutline(first), HasOutline(second)));
    }

    [Fact]
    public void Units_are_not_dark_during_their_action()
    {
        // The melee skill takes the hero away from its place and back. The second hero keeps the
        // turn open, or the darkness checked at the end would already be gone.
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 5)], melee: true)), Fighter()], [Fighter()]);
        var hero = bench.Hero();
        bench.Act(hero, SkillType.ActionA, bench.Foe());
        // Checked in each step: the hero may be dark only while idle. The state is the message, so
        // a failure tells in which phase it happened.
        Watch(bench, _ => Assert.True(hero.IsIdle() || Grey(hero) == 0, $"{hero.CurrentState}"));
        Assert.True(Grey(hero) > 0);
    }

    [Fact]
    public void A_hit_flashes_and_pushes_and_leaves_no_trace()
    {
        var bench = Begin([Fighter()], [Fighter()]);
        var figure = bench.Foe().currentUnitVisual!.skeleton;
        // The second round would show a push or flash that the first one left behind.
        for (var time = 0; time < 2; time++)
        {
            var (farthest, flashed) = (0f, 0f);
            bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
            Watch(bench, _ =>
            {
                // The local position measures the push alone, wherever the unit stands on the
                // field.
                farthest = Math.Max(farthest, figure.owner.localPosition.X);
                // Adds up the time with red in the colour, so the range below limits how long the
                // flash lasts.
                if (figure.effect.R > 0)
                    flashed += Bench.Step;
            });
            Assert.InRange(farthest, 0.1f, 0.5f);
            Assert.InRange(flashed, 0.05f, 0.3f);
            Assert.Equal(0, figure.owner.localPosition.X, 0.001f);
            Assert.Equal(0, figure.effect.R);
        }
    }

    [Fact]
    public void A_frozen_unit_stands_still_until_it_thaws()
    {
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Freeze, 0, 3)]))], [Fighter()]);
        var (foe, animator) = (bench.Foe(), bench.Foe().currentUnitVisual!.animator);
        bench.Act(bench.Hero(), SkillType.ActionA, foe);
        // Frost stops the animator completely, and it must stop in the incapacitated pose.
        Bench.Until(() => animator.speed == 0);
        Assert.True(animator.State.IsName("Incapacitated"));
        var frost = foe.GetShownEffects()[0];
        // The effect leaves the list of the rules before the unit is told of its end, so nothing
        // there says frozen when the pose is chosen again.
        foe.BattleLibUnit.attachedSkillEffects.Remove(frost);
        foe.OnSkillEffectEnd(frost, true);
        Pass(0.2f);
        Assert.Equal((1, false), (animator.speed, animator.State.IsName("Incapacitated")));
    }

    /// <summary>
    /// In the first row the figure comes from the linked unit. In the second the unit points to a
    /// figure that this test does not register, so the look of the effect has to supply it. Both
    /// must end with a figure named frog.
    /// </summary>
    [Theory]
    [InlineData("frog", "figures/frog")]
    [InlineData("toad", "figures/none")] // this effect has a figure of its own
    public void A_polymorphed_unit_keeps_its_place_and_effects_and_changes_back(string look, string figure)
    {
        Template.Add("figures/frog", () => UnitTemplates.Create(Figure(), "frog"));
        var frog = Fighter();
        frog.prefabAssetReference = new(figure);
        var shape = Trained(frog);
        var spell = Effect(SkillEffectType.Polymorph, 0, 2, look: look);
        spell.linkedUnit = shape;
        // ActionA leaves a mark on the enemy and ActionB changes its shape, so the mark has to
        // survive the change.
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.AttackModifier, 5, 3, look: "mark")]), Skill([spell]))], [Fighter()]);
        var foe = bench.Foe();
        var (own, place) = (foe.currentUnitVisual!, foe.currentUnitVisual!.owner.position);
        bench.Act(bench.Hero(), SkillType.ActionA, foe);
        Watch(bench, _ => { });
        bench.Act(bench.Hero(), SkillType.ActionB, foe);
        // The new figure does not come at once, so the test waits until the current one is no
        // longer the old one.
        Bench.Until(() => foe.currentUnitVisual != own);
        Pass(0.5f);
        Assert.Equal(("frog", place), (foe.currentUnitVisual!.owner.name, foe.currentUnitVisual!.owner.position));
        // The old figure is only hidden, because the same object must come back at the end.
        Assert.False(own.unitGraphObject.ActiveInHierarchy);
        Assert.Equal(2, foe.GetShownEffects().Count);
        // The change of shape was cast second, so it has index 1 and the mark has index 0.
        foe.OnSkillEffectEnd(foe.GetShownEffects()[1], true);
        Bench.Until(() => foe.currentUnitVisual == own);
        Assert.True(own.unitGraphObject.ActiveInHierarchy);
        Assert.Equal(place, own.owner.position);
    }
}
