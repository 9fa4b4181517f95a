using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Tests.Main.Battle;
using Unit = Tarnwick.Main.Battle.Unit;

namespace Tarnwick.Gallery;

/// Any hero with any of its skills: "skills/wren/ActionA". The strip of pictures shows how it gathers, strikes and comes back.
static class BattleExhibits
{
    static readonly SkillType[] kinds = [SkillType.ActionA, SkillType.ActionB, SkillType.Ultimate];

    [Exhibits]
    static IEnumerable<(string, Action)> All()
    {
        foreach (var hero in ArtExhibits.Art.Keys("figures").Select(f => f["figures/".Length..]))
            foreach (var kind in kinds) yield return ($"skills/{hero}/{kind}", () => Skill(hero, kind));
    }

    /// A whole battle that plays itself.
    [Exhibit("skills/everybody")]
    static void Everybody()
    {
        Stage();
        string[] heroes = ["tilda", "dimity", "wick", "wren"], foes = ["gnaw", "brackle", "blothound", "beadle"];
        var bench = Bench.Create(heroes.Select(Fighters.Of), foes.Select(Fighters.Of), cinematic: true);
        Published.WaitFor(() => bench.IsReady);
        foreach (var place in bench.GetPlayers().SelectMany(s => s.GetUnitList())) Listen(place.unitOnSpot!);
        bench.StartRoutine(bench.PlayAlone(30));
    }

    static void Stage()
    {
        Published.Open();
        Scenes.Active.Add(new("Camera", new Camera { size = 4.5f, background = Color.Hex("#5C5590"), isMain = true }));
        var stage = Assets.Load<SceneryData>("stages/meadow");
        var glow = Assets.Load<Sprite>("glow");
        Published.WaitFor(() => stage.IsDone && glow.IsDone);
        var landscape = Landscape.Create(stage.Result!, glow.Result!);
        landscape.localPosition = new(0, 0, 1);
        Scenes.Active.Add(landscape);
    }

    static void Skill(string who, SkillType kind)
    {
        Stage();
        var bench = Bench.Create([Fighters.Of(who), Fighters.Of(who == "thimble" ? "quill" : "thimble")], [Fighters.Of("gnaw"), Fighters.Of("brackle")], cinematic: true);
        Published.WaitFor(() => bench.IsReady && bench.Hero().GetUltimateGraph() != null);
        foreach (var side in bench.GetPlayers())
            foreach (var place in side.GetUnitList()) Listen(place.unitOnSpot!);
        var unit = bench.Hero();
        var aims = unit.GetBattleLibUnit().GetSkillFromType(kind)?.GetSkillTargetSideNoDefault() == UnitActionTargetSide.Self ? bench.Hero(1) : bench.Foe();
        unit.Delay(() => bench.Act(unit, kind, aims), 0.2f);
    }

    static void Listen(Unit unit)
    {
        unit.OnDamageReceivedEvent += (_, info, absorbed) => Say(unit, absorbed ? "Blocked" : $"{info.damage:#,0}", info.strength == UnitDamageInfo.DamageStrength.STRONG ? "#FFC94A" : "#FF9A4A");
        unit.OnHealReceivedEvent += (_, info) => Say(unit, $"+{info.damage:#,0}", "#8EDD7C");
        unit.OnSkillFailureEffectReceivedEvent += (_, _) => Say(unit, "Dodge!", "#FFF3D6");
        unit.OnSkillEffectReceivedEvent += (_, effect) => Say(unit, effect.skillEffectData!.type.ToString(), "#C8FFF0", 0.4f, 0.5f);
    }

    static void Say(Unit unit, string words, string colour, float size = 1, float higher = 0)
    {
        var place = unit.GetTextPosition().position + new Vector3(0, higher, 0);
        var label = new Label(words, 60 * size) { color = Color.Hex(colour), outline = 0.1f, horizontal = HorizontalAlignment.Center };
        var said = new SceneObject("Words", new Canvas { mode = CanvasMode.World, sortingLayer = SortingLayer.AboveDefault }, RectTransform.At(0, 0, 400, 80), label) { localScale = new(0.01f) };
        Scenes.Active.Add(said);
        said.position = place;
        _ = new Tween(unit, 0, 1, 0.8f, share => said.position = place + new Vector3(0, share * 0.5f, 0)) { completed = said.Destroy };
    }
}
