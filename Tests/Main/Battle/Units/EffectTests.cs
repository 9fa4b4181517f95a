/*
 * Checks the visible side of skills and statuses: when looks appear, fade and restart, where they
 * are attached, how projectiles and rays travel, and how icons and labels follow an effect. The
 * looks are the recipes that Field registers by name, and the expected times and heights come from
 * their numbers. Some tests let a unit use a skill and watch the frames, others call PlayFx
 * directly and compare the scene objects that result. Give prepares a battle with a lasting status
 * for the tests about statuses.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Records;
using Xunit;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

public sealed class EffectTests : Field
{
    /// <summary>
    /// Finds the look of a status on this unit, or null. Inactive objects are searched too, because
    /// a look can exist while it is hidden. Looks without an effect result, which don't belong to a
    /// status, are left out.
    /// </summary>
    static SkillEffectFx? Look(Unit unit) =>
        World.All<SkillEffectFx>(inactive: true).Find(f => f.TargetUnit == unit && f.SkillEffectResult != null);

    /// <summary>
    /// The first hero puts a status of two turns with the given look on the second one. It returns
    /// as soon as the bearer lists the effect, so the look may still be in its opening part.
    /// </summary>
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
        // The recipe lasts 1 s but repeats the part from 0.2 to 0.8, so it must still be there
        // after 3 s.
        Pass(3);
        Assert.True(Look(bearer)!.IsVisible);
        bearer.OnSkillEffectEnd(bearer.GetShownEffects()[0], true);
        // After the loop, the recipe has 0.2 s left. At 0.1 s the look no longer counts as visible
        // but still exists; 0.5 s later it is gone.
        Pass(0.1f);
        Assert.False(Look(bearer)!.IsVisible);
        Pass(0.5f);
        Assert.Null(Look(bearer));
    }

    /// <summary>
    /// The recipe "aura" has the mode DuringTurn. The first hero's turn is on when the status is
    /// given, so the bearer's look starts out hidden. Skipping the turn hides it at once, without
    /// another frame.
    /// </summary>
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
        // The icon has just been made from the effect, so there is nothing to update. It reports a
        // change after the turns have gone down.
        Assert.False(icon.UpdateValues());
        effect.remainingTurn--;
        Assert.Equal((true, effect.remainingTurn), (icon.UpdateValues(), icon.duration));
    }

    [Fact]
    public void The_same_effect_applied_again_restarts_its_look()
    {
        Give("mark", out var bearer);
        var (first, effect) = (Look(bearer)!, bearer.GetShownEffects()[0]);
        // The same effect serves as the source again, so it has to replace the old status. The
        // first look is destroyed within a frame or two, and the bearer still lists a single
        // effect.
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
        // The two functions are static and shared with other tests, so they are kept here and put
        // back even if an assertion fails.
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
            // Frames before the launch and after the return have no projectile and are skipped.
            if (World.First<SkillFxProjectile>() is not { } bird)
                return;
            places.Add(bird.owner.position);
            // The sign of the horizontal scale tells which way the bird looks. On the empty list
            // the default is 0, so the first direction is added as well; after that, changes alone
            // are.
            if (MathF.Sign(bird.owner.localScale.X) is var direction && directions.LastOrDefault() != direction)
                directions.Add(direction);
        });
        Assert.Equal(bench.Hero().GetFxAttachNodes(FxLayerEnum.TopFront).position.Y, places.Min(p => p.Y), 0.03f);
        // With heightScaleWithDistance, the 20 of the recipe is a percentage of the distance: a
        // flight over 5 units rises by 1.
        Assert.Equal((to - from) * 0.2f, places.Max(p => p.Y) - places.Min(p => p.Y), 0.03f);
        Assert.Equal([1, -1], directions);
    }

    /// A ray is drawn from its own place to the right, 200 points long.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_ray_leads_from_the_launcher_to_the_target(bool isFoe)
    {
        var fighter = Fighter(Skill([Effect(SkillEffectType.Damage, 1)], false, "ray"));
        var bench = Begin([fighter], [fighter]);
        var (from, to) = isFoe ? (bench.Foe(), bench.Hero()) : (bench.Hero(), bench.Foe());
        bench.Act(from, SkillType.ActionA, to);
        Bench.Until(() => World.First<SkillFxRay>() != null);
        World.Frame(Bench.Step);
        var ray = World.First<SkillFxRay>()!.owner;
        Assert.Equal(from.GetFxAttachNodes(FxLayerEnum.MiddleFront).position.X, ray.position.X, 0.05f);
        // 100 points make one unit, so the ray's 200 points end at 2 in its own space. Converting
        // that point to the world includes the ray's stretching and turning, and it must meet the
        // target.
        Assert.Equal(to.GetFxAttachNodes(FxLayerEnum.MiddleFront).position.X, ray.ToWorld(new(2, 0)).X, 0.05f);
    }

    [Fact]
    public void A_thrown_bottle_bursts_once_where_it_arrives()
    {
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 1)], false, "bottle"))], [Fighter()]);
        float thrown = 0,
            burst = 0;
        HashSet<SkillEffectFx> bursts = [];
        bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
        Watch(bench, time =>
        {
            // Watch reports 1/60 s for the first frame, never 0, so 0 can mean that nothing has
            // been thrown yet.
            if (thrown == 0 && World.First<SkillFxProjectile>() != null)
                thrown = time;
            foreach (var splash in World.All<SkillEffectFx>())
                if (bursts.Add(splash))
                    burst = time;
        });
        Assert.Equal((bench.Foe(), "splash"), (Assert.Single(bursts).TargetUnit, bursts.First().owner.name));
        Assert.Equal(0.4f, burst - thrown, 0.05f);
    }

    /// The front and the back of an effect lie before and behind a unit, a team or the whole battle.
    [Theory]
    [InlineData(SkillFxTarget.launcher)]
    [InlineData(SkillFxTarget.target)]
    [InlineData(SkillFxTarget.launcher_team)]
    [InlineData(SkillFxTarget.target_team)]
    [InlineData(SkillFxTarget.world)]
    public void An_effect_surrounds_what_it_is_about(SkillFxTarget about)
    {
        var skill = Skill([Effect(SkillEffectType.Damage, 1)], false, "storm");
        skill.skillFxData.skillFxList[0].target = about;
        var bench = Begin([Fighter(skill)], [Fighter()]);
        var (hero, foe, battle) = (bench.Hero(), bench.Foe(), bench.runner);
        (SceneObject? Front, SceneObject? Back) Of(Unit unit) =>
            (unit.GetFxAttachNodes(FxLayerEnum.TopFront), unit.GetFxAttachNodes(FxLayerEnum.MiddleBack));
        (SceneObject? Front, SceneObject? Back) Team(int side) =>
            battle.GetPlayers()[side].teamSlot is { } team ? (team.FrontFxTransform, team.BackFxTransform) : default;
        // The last case is the world, whose nodes belong to the battle itself.
        var nodes = about switch
        {
            SkillFxTarget.launcher => Of(hero),
            SkillFxTarget.target => Of(foe),
            SkillFxTarget.launcher_team => Team(0),
            SkillFxTarget.target_team => Team(1),
            _ => (battle.FrontFxTransform, battle.BackFxTransform),
        };
        Assert.Equal(1, skill.skillFxData.PlayFx(hero, foe.SlotSelecter, null));
        var parts = World.All<EffectPlace>();
        // A part hangs two levels below the node it was attached to, hence the parent of the
        // parent.
        Assert.Equal(
            nodes,
            (parts.Find(p => p.place == "TopFront")!.owner.Parent!.Parent, parts.Find(p => p.place == "MiddleBack")!.owner.Parent!.Parent)
        );
        // The recipe lasts 0.5 s, after which no part may remain.
        Pass(2);
        Assert.Empty(World.All<EffectPlace>());
    }

    /// Recipes are drawn for the left side.
    [Fact]
    public void An_effect_is_mirrored_on_the_right_side()
    {
        var skill = Skill([Effect(SkillEffectType.Damage, 1)], false, "slash");
        var bench = Begin([Fighter(skill)], [Fighter()]);
        float Width(Unit at)
        {
            skill.skillFxData.PlayFx(bench.Hero(), at.SlotSelecter, null);
            // The last one in the list is taken as the one just played. Waiting 1 s lets the slash
            // of 0.4 s end before the next is measured.
            var width = World.All<SkillFxBasic>()[^1].owner.localScale.X;
            Pass(1);
            return width;
        }
        Assert.Equal((1, -1), (Width(bench.Hero()), Width(bench.Foe())));
    }

    [Fact]
    public void An_effect_on_an_empty_place_is_as_high_as_on_a_unit()
    {
        var skill = Skill([Effect(SkillEffectType.Damage, 1)], false, "storm");
        var bench = Begin([Fighter(skill)], [Fighter()]);
        // There is one enemy, so the second place of the other team is empty.
        skill.skillFxData.PlayFx(bench.Hero(), bench.runner.GetPlayers()[1].GetUnitList()[1], null);
        Assert.Equal(
            [("TopFront", 2.3f, true), ("MiddleBack", 1.04f, false)],
            World.All<EffectPlace>().Select(p => (p.place!, p.owner.localPosition.Y, p.owner.localPosition.Z < 0))
        );
    }

    [Fact]
    public void A_shield_shows_its_turns_and_what_it_absorbs()
    {
        Give("shield", out var bearer);
        var effect = bearer.GetShownEffects()[0];
        Label? Turns() => World.All<Label>().Find(l => l.owner.name == "Turns");
        Pass(1);
        Assert.Equal($"{effect.remainingTurn}", Turns()?.text);
        // The recipe puts the label at 10 and -20 points. At 100 points to a unit, with the
        // vertical axis turned round, that is 0.1 and 0.2.
        Assert.Equal((0.1f, 0.2f), (Turns()!.owner.localPosition.X, Turns()!.owner.localPosition.Y));
        effect.remainingTurn = 1;
        Pass(0.1f);
        Assert.Equal("1", Turns()?.text);
        // For such a long duration no number is shown at all.
        effect.remainingTurn = 100;
        Pass(0.1f);
        Assert.Null(Turns());

        int Blocks() => World.All<SkillEffectFx>().Count(f => f.owner.name == "shield-absorb");
        void Hit(float amount) => bearer.AddDamage(UnitDamageInfo.Whole(BattleLib.SkillEffectType.Damage, amount, SkillEffectFlags.None));
        // The status given above looks like a shield but is an attack modifier. It absorbs
        // nothing, so no block may appear until a real shield of 50 is added below.
        Hit(10);
        Assert.Equal(0, Blocks());
        var shield = new BattleLib.SkillEffectData(
            BattleLib.SkillEffectCategory.Buff,
            BattleLib.SkillEffectTarget.Self,
            BattleLib.SkillEffectType.Shield,
            50,
            duration: 3
        );
        var slot = bearer.BattleLibUnit.unitSlot;
        bearer.AddEffect(new() { source = SkillEffectBuilder.Build(shield, slot, slot), value = 50 });
        Hit(10);
        Assert.Equal(1, Blocks());
    }

    /// <summary>
    /// Angles run from 0 to 360, so right and down is 315 and not -45. A component as small as
    /// 0.005 counts as zero: the exact angle of (0.005, 1) would be about 89.7, but 90 is expected.
    /// Without any direction the result is 0.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0.005f, 1, 90)]
    [InlineData(0, -1, 270)]
    [InlineData(-1, 0.005f, 180)]
    [InlineData(1, -1, 315)]
    [InlineData(-1, -1, 225)]
    public void A_ray_points_at_its_target(float x, float y, float degrees) => Assert.Equal(degrees, SkillFxRay.VectorAngle(x, y), 0.01f);
}
