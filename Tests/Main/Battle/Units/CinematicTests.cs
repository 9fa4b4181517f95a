/*
 * Checks the cinematic around an ultimate skill: the scene darkens and slows down, launcher and
 * target come before the dark image, then the light returns. Open starts such a skill in a fresh
 * battle, and the tests step through time with Pass or Bench.Until while they compare depths,
 * clock scale, darkness and the messages collected by the listener. The listener has to be added
 * before the skill is used, or the start would go unheard.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Xunit;
using State = Tarnwick.Main.Battle.Unit.State;

namespace Tarnwick.Tests.Main.Fights;

public sealed class CinematicTests : Field
{
    sealed class Listener : IUltimateSkillCinematicListener
    {
        /// <summary>
        /// Keeps the calls in the order of arrival, so that the count also tells the phase: 1 while
        /// it gets dark, 2 while the light returns, 3 when all is over.
        /// </summary>
        public readonly List<string> heard = [];

        public void OnUltimateSkillCinematicStart(float seconds) => heard.Add($"start {seconds}");

        public void OnUltimateSkillCinematicEndAnimationStart(float seconds) => heard.Add($"light {seconds}");

        public void OnUltimateSkillCinematicEnd() => heard.Add("end");
    }

    readonly Listener listener = new();

    /// <summary>
    /// Returns with the first hero's ultimate ordered against the first enemy, before another frame
    /// has run. Both fades last 2 s, and the times in the tests count on that. The second hero,
    /// with a melee skill, and the second enemy take no part in it.
    /// </summary>
    Bench Open(out UltimateSkillCinematicController cinematic)
    {
        var blow = Skill([Effect(SkillEffectType.Damage, 100)], melee: true);
        var bench = Begin([Fighter(ultimate: Skill([Effect(SkillEffectType.Damage, 100)])), Fighter(blow)], [Fighter(), Fighter()]);
        cinematic = bench.runner.ultimateSkillCinematicController!;
        (cinematic.fadeOutTime, cinematic.fadeInTime) = (2, 2);
        cinematic.AddUltimateSkillCinematicListener(listener);
        bench.Act(bench.Hero(), SkillType.Ultimate, bench.Foe());
        return bench;
    }

    [Fact]
    public void The_scene_turns_dark_and_slow_with_the_involved_units_in_front()
    {
        var bench = Open(out var cinematic);
        var (hero, friend, foe) = (bench.Hero().owner, bench.Hero(1).owner, bench.Foe().owner);
        Pass(0.5f);
        Assert.Equal(0.5f, Clock.Scale, 0.02f);
        // A smaller depth is nearer to the viewer. The friend has no part in the skill and
        // therefore stays behind the dark image.
        Assert.True(
            hero.Depth < cinematic.image.owner.Depth
                && foe.Depth < cinematic.image.owner.Depth
                && friend.Depth > cinematic.image.owner.Depth
        );
        Pass(1);
        Assert.Equal(0.1f, Clock.Scale, 0.001f);
        Assert.Equal(State.Idle, bench.Hero().CurrentState);
        // 0.5 + 1 + 0.6 = 2.1 s, just past the fade of 2 s: the clock runs at full speed again,
        // and the hero, idle until then, has begun the action.
        Pass(0.6f);
        Assert.Equal((1, State.Action), (Clock.Scale, bench.Hero().CurrentState));
        Bench.Until(() => listener.heard.Count == 3);
        Assert.Equal(["start 2", "light 2", "end"], listener.heard);
        Assert.InRange(hero.Depth, -5, 5);
        Assert.InRange(foe.Depth, -5, 5);
    }

    [Fact]
    public void A_pause_also_stops_the_darkness()
    {
        var bench = Open(out var cinematic);
        Pass(0.5f);
        var dark = cinematic.Darkness;
        // Pausing sets the clock scale to 0 in the middle of the fade. The darkness must then be
        // exactly the same a second later, and the cinematic must still reach its end once time
        // goes on.
        bench.runner.SetTimeScale(0);
        Pass(1);
        Assert.Equal((dark, 0), (cinematic.Darkness, Clock.Scale));
        bench.runner.SetTimeScale(1);
        Bench.Until(() => listener.heard.Contains("end"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_portrait_of_a_hero_takes_the_place_of_the_skills_but_not_of_the_pause(bool isHero)
    {
        var fighter = Fighter(ultimate: Skill([Effect(SkillEffectType.Damage, 100)]));
        var bench = Begin([fighter], [fighter]);
        var (who, at) = isHero ? (bench.Hero(), bench.Foe()) : (bench.Foe(), bench.Hero());
        who.currentUnitVisual!.ultimateGraph = Figure();
        var hud = bench.runner.HumanController!.Hud;
        (bool, float, bool) Seen() =>
            (
                bench.runner.ultimateSkillCinematicController!.portrait.IsShown,
                hud.ultimateSkillBar.owner.Parent!.Need<CanvasGroup>().alpha,
                hud.pauseButton.owner.Parent!.Need<Canvas>().overrideSorting
            );
        bench.Act(who, SkillType.Ultimate, at);
        Pass(0.5f);
        // For a hero the portrait is shown, the skill bar is transparent and the pause button is
        // sorted separately; for an enemy none of this happens.
        Assert.Equal((isHero, isHero ? 0 : 1, isHero), Seen());
        // It is gone before the first hit.
        Bench.Until(() => who.CurrentState == State.Action);
        // The clip "Ultimate" has its first hit at 0.3 s, so 0.2 s into the action is still before
        // it.
        Pass(0.2f);
        Assert.Equal((State.Action, (false, 1, false)), (who.CurrentState, Seen()));
        who.currentUnitVisual.ultimateGraph = null;
    }

    /// Otherwise the scene would come nearer twice and go back only once.
    [Fact]
    public void An_ultimate_can_begin_while_the_last_one_fades()
    {
        var bench = Open(out _);
        var front = bench.runner.FrontFxTransform!;
        // Two messages mean that the light is returning, which takes 2 s. The hero is ready again
        // within that time, so the second ultimate overlaps the first. It has another target, so
        // the first enemy must find its way back without being involved again.
        Bench.Until(() => listener.heard.Count == 2 && bench.WaitsForOrder);
        bench.Act(bench.Hero(), SkillType.Ultimate, bench.Foe(1));
        Bench.Until(() => listener.heard.Contains("end"));
        Assert.InRange(front.Depth, -5, 5);
        Assert.InRange(bench.Foe().owner.Depth, -5, 5);
    }

    [Fact]
    public void Who_sets_off_while_the_light_returns_stays_visible()
    {
        var bench = Open(out var cinematic);
        // Shortened before the light begins to return, so that the fade ends while the second hero
        // is still running to the target.
        cinematic.fadeInTime = 0.2f;
        Bench.Until(() => listener.heard.Count == 2);
        bench.Act(bench.Hero(1), SkillType.ActionA, bench.Foe(1));
        Bench.Until(() => listener.heard.Contains("end"));
        Pass(0.05f);
        Assert.Equal(State.MoveToTarget, bench.Hero(1).CurrentState);
        Assert.InRange(bench.Hero(1).owner.Depth, -5, 5);
    }

    [Fact]
    public void A_new_attempt_stops_it_immediately()
    {
        var bench = Open(out var cinematic);
        Pass(0.5f);
        cinematic.ForceStop();
        Assert.InRange(bench.Hero().owner.Depth, -5, 5);
        Assert.False(cinematic.image.owner.ActiveInHierarchy);
        // Neither "light" nor "end" is announced after a forced stop, so a listener can't rely on
        // hearing them.
        Assert.Equal(["start 2"], listener.heard);
    }
}
