/*
 * Checks the marks over possible targets and how presses on figures are understood. Each test
 * begins a battle on a Bench, acts through the human controller, a Robot or the units themselves,
 * and then reads the icons that the Hud keeps for each slot. Pass and Bench.Until move time on, so
 * results that need a few frames are read only after them.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Tests.Main.Core;
using Xunit;
using Icon = Tarnwick.Main.Battle.HudActionIcon.ActionIcon;
using SkillEffectTarget = BattleLib.SkillEffectTarget;
using SkillEffectType = BattleLib.SkillEffectType;
using SkillType = BattleLib.SkillType;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

/// The marks on targets.
public sealed class AimTests : Field
{
    /// <summary>
    /// Player 1 is the enemy side. A foe without a mark adds an empty string, so two unmarked foes
    /// give a single blank.
    /// </summary>
    static string Marks(Bench bench) =>
        string.Join(
            ' ',
            bench.runner.GetPlayers()[1].GetUnitList().Take(2).Select(s => bench.runner.HumanController!.Hud.ActionIcons[s].Shown)
        );

    [Fact]
    public void A_taunted_hero_sees_the_only_enemy_that_can_be_attacked()
    {
        root.Add(new InputManager());
        var bench = Begin([Fighter()], [Fighter(), Fighter(Skill([Effect(SkillEffectType.Taunt, 0, 5)]))]);
        // The second foe taunts before the hero's turn, so the marks are read with the taunt
        // already in force.
        bench.Act(bench.Foe(1), SkillType.ActionA, bench.Hero());
        Watch(bench, _ => { });
        bench.runner.HumanController!.SelectButton(SkillType.ActionA);
        Assert.Equal($"{Icon.Forbidden} {Icon.Forced_Neutral}", Marks(bench));
        bool Glows(int foe) => bench.runner.HumanController.Hud.ActionIcons[bench.Foe(foe).SlotSelecter].owner.Has("warm-glow");
        Assert.Equal((false, true), (Glows(0), Glows(1)));
        var robot = new Robot();
        // The forbidden foe comes first: its press must leave the turn open, or the second press
        // would have nothing left to prove.
        foreach (var (foe, acts) in new[] { (0, false), (1, true) })
        {
            robot.Press(PlaceOf(bench.Foe(foe)));
            Assert.Equal(acts, !bench.WaitsForOrder);
        }
    }

    [Fact]
    public void Marks_disappear_when_the_turn_is_over()
    {
        var bench = Begin([Fighter()], [Fighter(), Fighter()]);
        Assert.Equal($"{Icon.Neutral} {Icon.Neutral}", Marks(bench));
        bench.Hero().UseSkill(SkillType.ActionA, bench.Foe().SlotSelecter);
        Bench.Until(() => !bench.runner.HumanController!.isMyTurn);
        Assert.Equal(" ", Marks(bench));
    }

    /// Otherwise the mark on the acting hero would cover it.
    [Fact]
    public void The_arrow_above_the_acting_hero_makes_way_for_a_mark()
    {
        var comfort = Skill([Effect(SkillEffectType.Heal, 5, target: SkillEffectTarget.SelectedAlly)]);
        var bench = Begin([Fighter(second: comfort)], [Fighter()]);
        // Lets a tenth of a second pass before reading, so the arrow has time to move.
        float Height()
        {
            Pass(0.1f);
            return World.First<HudUnitSelectedIndicator>()!.owner.Children[0].localPosition.Y;
        }
        Assert.InRange(Height(), 0, 0.1f);
        bench.runner.HumanController!.SelectButton(SkillType.ActionB);
        Assert.InRange(Height(), 0.5f, 1);
    }

    [Fact]
    public void A_fallen_enemy_cannot_be_marked_in_auto_mode()
    {
        root.Add(new InputManager());
        var bench = Begin([Fighter()], [Fighter(), Fighter()]);
        var human = bench.runner.HumanController!;
        bool IsMarkSeen() => World.All<Piece>().Exists(p => p.Name == "target-chosen");
        // The unit of the battle rules and the unit on the field are told separately; the first
        // loses its health, the second gets the damage to show.
        bench.Foe(1).BattleLibUnit.AddHp(-10_000);
        bench.Foe(1).AddDamage(UnitDamageInfo.Whole(SkillEffectType.Damage, 5000, BattleLib.SkillEffectFlags.None));
        Assert.False(IsMarkSeen());
        human.ToggleAutoBattle();
        Assert.True(IsMarkSeen());
        new Robot().Press(PlaceOf(bench.Foe(1)));
        // The press on the fallen foe leaves the automatic target on the one still standing.
        Assert.Equal(bench.Foe().SlotSelecter, human.AutoTarget);
        human.SetAutoBattleSelectedUnit(null);
        Assert.False(IsMarkSeen());
    }

    [Fact]
    public void A_press_means_the_nearest_figure_that_stands_up_to_the_mark_above_it()
    {
        var bench = Begin([Fighter()], [Fighter(), Fighter()]);
        var human = bench.runner.HumanController!;
        // As wide as dragons.
        foreach (var unit in bench.Units)
            unit.currentUnitVisual!.body = new(-2, 0, 4, 2);
        Pass(Bench.Step);
        // The sixth character of the owner's name is the number of the place; a press that meets
        // nobody gives an empty string.
        string Pressed(Func<Unit, Vector2> where) =>
            string.Join(' ', new[] { bench.Foe(), bench.Foe(1) }.Select(foe => human.PlaceAt(where(foe))?.owner.name[5]));
        Assert.Equal("1 2", Pressed(PlaceOf));
        Assert.Equal("1 2", Pressed(foe => human.Hud.ActionIcons[foe.SlotSelecter].owner.rect!.LocalToScreen(default)));
        bench.Foe().BattleLibUnit.AddHp(-10_000);
        // The bodies are four wide and overlap, so a press where the first foe fell now reaches
        // the second.
        Assert.Equal("2 2", Pressed(PlaceOf));
    }
}
