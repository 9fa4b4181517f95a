using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;
using SkillEffectTarget = BattleLib.SkillEffectTarget;
using SkillEffectType = BattleLib.SkillEffectType;
using SkillType = BattleLib.SkillType;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Tests.Main.Fights;

/// What the player reads and presses during a battle.
public sealed class HudTests : Field
{
    static PlayableUnitData Medic()
    {
        var heal = Skill([Effect(SkillEffectType.Heal, 30, target: SkillEffectTarget.SelectedAlly)]);
        heal.coolDown = 2;
        return Fighter(Skill([Effect(SkillEffectType.Damage, 40)]), heal);
    }

    [Fact]
    public void A_used_skill_counts_the_turns_until_it_is_ready()
    {
        var bench = Begin([Medic()], [Fighter()]);
        var button = bench.runner.HumanController!.Hud.actionBButton;
        List<string> seen = [button.owner.Words()];
        foreach (var type in (SkillType[])[SkillType.ActionB, SkillType.ActionA, SkillType.ActionA])
        {
            var before = bench.finished.Count;
            bench.Hero().UseSkill(type, (type == SkillType.ActionB ? bench.Hero() : bench.Foe()).SlotSelecter);
            Bench.Until(() => bench.finished.Count >= before + 2 && bench.WaitsForOrder);
            seen.Add(button.owner.Words());
        }
        Assert.Equal(["", "2", "1", ""], seen);
    }

    [Fact]
    public void Numbers_tell_the_whole_damage_and_healing_of_an_action()
    {
        var bench = Begin([Medic(), Medic()], [Medic()]);
        string Told(Unit who, SkillType type, Unit at)
        {
            var last = "";
            bench.Act(who, type, at);
            Watch(bench, _ => last = World.All<HudUnitText>().LastOrDefault()?.owner.Words() ?? last);
            return last;
        }
        Assert.Equal("40", Told(bench.Foe(), SkillType.ActionA, bench.Hero()));
        Assert.Equal("+30", Told(bench.Hero(1), SkillType.ActionB, bench.Hero()));
    }

    [Fact]
    public void The_mark_of_an_effect_counts_down_and_disappears_with_it()
    {
        Assets.Use(
            new()
            {
                Revision = "test",
                Bundles = [new("b", 0, new('0', 64), ["all"])],
                Assets = new() { ["strong"] = 0 },
            }
        );
        var effect = Effect(SkillEffectType.AttackModifier, 5, 3, SkillEffectTarget.Self);
        effect.iconRef = new("strong");
        var bench = Begin([Fighter(Skill([effect]), Skill([Effect(SkillEffectType.Damage, 1)]))], [Fighter()]);
        string Marks() => string.Join(' ', World.All<HudSkillIcon>().Where(i => i.owner.ActiveInHierarchy).Select(i => i.owner.Words()));
        List<string> seen = [];
        foreach (var type in (SkillType[])[SkillType.ActionA, SkillType.ActionB, SkillType.ActionB])
        {
            var before = bench.finished.Count;
            bench.Hero().UseSkill(type, (type == SkillType.ActionA ? bench.Hero() : bench.Foe()).SlotSelecter);
            Bench.Until(() => bench.finished.Count >= before + 2 && bench.WaitsForOrder);
            seen.Add(Marks());
        }
        Assert.Equal(["2", "1", ""], seen);
    }

    [Fact]
    public void Auto_mode_lights_its_button_and_offers_who_may_use_the_ultimate()
    {
        var bench = Begin([Fighter(), Fighter()], [Fighter()]);
        var hud = bench.runner.HumanController!.Hud;
        (HudSystemButtonMode, bool) Now() => (hud.autoButton.HudSystemButtonMode, hud.autoUltimateController.appearing.IsShown);
        hud.OnAutoBattleButton();
        Assert.Equal((HudSystemButtonMode.Auto_On, true), Now());
        hud.OnAutoBattleButton();
        Assert.Equal((HudSystemButtonMode.Auto_Off, false), Now());
        hud.SetPreventAutoButtonPress(true);
        Assert.Equal((HudSystemButtonMode.Auto_Off_Disable, false), Now());
        hud.SetPreventAutoButtonPress(false);
        Assert.Equal((HudSystemButtonMode.Auto_Off, false), Now());
    }

    [Fact]
    public void A_health_bar_tells_what_is_left_and_disappears_with_its_unit()
    {
        var bench = Begin([Fighter(Skill([Effect(SkillEffectType.Damage, 400)]))], [Fighter(), Fighter()]);
        var bar = bench.runner.HumanController!.Hud.LifeBars[bench.Foe()];
        List<float> seen = [];
        for (var hit = 0; hit < 3; hit++)
        {
            bench.Act(bench.Hero(), SkillType.ActionA, bench.Foe());
            Watch(bench, _ => { });
            seen.Add(MathF.Round(bar.hardMask.fillAmount, 2));
        }
        Pass(3);
        Assert.Equal([0.6f, 0.2f, 0], seen);
        Assert.False(bar.IsAlive() && bar.owner.ActiveInHierarchy);
    }
}
