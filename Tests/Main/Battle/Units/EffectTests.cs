using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Records;
using Xunit;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

public sealed class EffectTests : Field
{
    static SkillEffectFx? Look(Unit unit) =>
        World.All<SkillEffectFx>(inactive: true).Find(f => f.TargetUnit == unit && f.SkillEffectResult != null);

    static Bench Give(string look, out Unit bearer)
    {
        var bench = Begin(
            [Fighter(Skill([Effect(SkillEffectType.AttackModifier, 5, 2, SkillEffectTarget.SelectedAlly, look)])), Fighter()],
            [Fighter()]
        );
        bearer = bench.Hero(1);
        bench.Act(bench.Hero(), SkillType.ActionA, bearer);
        Bench.Until(() => bench.Hero(1).GetShownEffects().Count > 0);
        return bench;
    }

    [Fact]
    public void The_look_of_a_status_fades_out_after_its_effect_has_ended()
    {
        Give("mark", out var bearer);
        Pass(3);
        Assert.True(Look(bearer)!.IsVisible);
        bearer.OnSkillEffectEnd(bearer.GetShownEffects()[0], true);
        Pass(0.1f);
        Assert.False(Look(bearer)!.IsVisible);
        Pass(0.5f);
        Assert.Null(Look(bearer));
    }

    [Fact]
    public void A_look_for_turns_is_only_visible_in_the_units_turn()
    {
        var bench = Give("aura", out var bearer);
        Assert.False(Look(bearer)!.IsVisible);
        Bench.Until(() => bench.runner.HumanController!.SelectedUnit == bearer);
        Assert.True(Look(bearer)!.IsVisible);
        bearer.UnitTurnSkip();
        Assert.False(Look(bearer)!.IsVisible);
    }

    [Fact]
    public void The_icon_of_an_effect_counts_its_turns_down()
    {
        Give("mark", out var bearer);
        var effect = bearer.GetShownEffects()[0];
        var icon = new HudSkillIconConfig(effect);
        Assert.False(icon.UpdateValues());
        effect.remainingTurn--;
        Assert.Equal((true, effect.remainingTurn), (icon.UpdateValues(), icon.duration));
    }

    [Fact]
    public void The_same_effect_applied_again_restarts_its_look()
    {
        Give("mark", out var bearer);
        var (first, effect) = (Look(bearer)!, bearer.GetShownEffects()[0]);
        bearer.AddEffect(new() { source = effect });
        Pass(0.02f);
        Assert.False(first.IsAlive());
        Assert.True(Look(bearer)!.IsVisible);
        Assert.Single(bearer.GetShownEffects());
    }

    /// Two units need the effect, and one of them releases it while it is still loading.
    [Fact]
    public void An_effect_stays_loaded_while_a_unit_needs_it()
    {
        var (load, release) = (FxReference.Load, FxReference.Release);
        var fx = new SkillFxWithTarget { templateRef = new("effects/slash") };
        Action<Template?>? arrive = null;
        var released = 0;
        FxReference.Load = (_, done) => arrive = done;
        FxReference.Release = _ => released++;
        try
        {
            fx.PreloadFx();
            fx.PreloadFx();
            fx.UnloadFx();
            arrive!(Template.Find("skill-fx/slash"));
            Assert.Equal((true, 0), (fx.isPreloaded, released));
            fx.UnloadFx();
            Assert.Equal((false, 1), (fx.isPreloaded, released));
            fx.PreloadFx();
            fx.UnloadFx();
            arrive(Template.Find("skill-fx/slash"));
            Assert.Equal((false, 2), (fx.isPreloaded, released));
        }
        finally
        {
            (FxReference.Load, FxReference.Release) = (load, release);
        }
    }

    [Theory]
    [InlineData("bird")]
    [InlineData("bat")] // flies home as if time ran backwards
    public void A_bird_flies_from_head_to_head_higher_the_farther_it_goes_and_turns_round_for_the_way_back(string look)
    {
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 1)], false, look))], [Fighter()]);
        var (from, to) = (bench.Hero().owner.position.X, bench.Foe().owner.position.X);
        List<System.Numerics.Vector3> places = [];
        List<int> directions = [];
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Watch(bench, _ =>
        {
            if (World.First<SkillFxProjectile>() is not { } bird)
                return;
            places.Add(bird.owner.position);
            if (MathF.Sign(bird.owner.localScale.X) is var direction && directions.LastOrDefault() != direction)
                directions.Add(direction);
        });
        Assert.Equal(bench.Hero().GetFxAttachNodes(FxLayerEnum.TopFront).position.Y, places.Min(p => p.Y), 0.03f);
        Assert.Equal((to - from) * 0.2f, places.Max(p => p.Y) - places.Min(p => p.Y), 0.03f);
        Assert.Equal([1, -1], directions);
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0.005f, 1, 90)]
    [InlineData(0, -1, 270)]
    [InlineData(-1, 0.005f, 180)]
    [InlineData(1, -1, 315)]
    [InlineData(-1, -1, 225)]
    public void A_ray_points_at_its_target(float x, float y, float degrees) => Assert.Equal(degrees, SkillFxRay.VectorAngle(x, y), 0.01f);
}
