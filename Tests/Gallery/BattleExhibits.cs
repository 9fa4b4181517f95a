/*
 * Stages real battles for the gallery, either one unit using one skill or two full teams in auto
 * mode. Both open the published data first, build a Bench and run it until it waits for an order,
 * and only then give one.
 */
using BattleLib;
using Tarnwick.Tests.Main.Fights;

namespace Tarnwick.Gallery;

/// Any unit with any of its skills: "skills/wren/ActionA". A strip of pictures shows the whole action.
static class BattleExhibits
{
    static readonly SkillType[] kinds = [SkillType.ActionA, SkillType.ActionB, SkillType.Ultimate];

    [Exhibits]
    static IEnumerable<(string, Action)> All()
    {
        foreach (var hero in ArtExhibits.Art.Keys("figures").Select(f => f["figures/".Length..]))
        foreach (var kind in kinds)
            yield return ($"skills/{hero}/{kind}", () => Skill(hero, kind));
    }

    /// A whole battle in auto mode.
    [Exhibit("skills/everybody")]
    static void Everybody()
    {
        // Must come before the fighters are made; Skill also reads GameDataManager.Current right
        // after it.
        Published.Open();
        string[] heroes = ["tilda", "dimity", "wick", "wren"],
            foes = ["gnaw", "brackle", "blothound", "beadle"];
        var bench = new Bench([.. heroes.Select(Fighters.Hero)], [.. foes.Select(Fighters.Foe)], stage: "stages/meadow");
        Bench.Until(() => bench.WaitsForOrder);
        bench.runner.HumanController!.SetAutoBattle();
    }

    /// Enemies stand on the other side.
    static void Skill(string who, SkillType kind)
    {
        Published.Open();
        var isHero = Tarnwick.Records.GameDataManager.Current!.GetPlayableUnitDataList().Values.Any(h => h.unitNameReference == who);
        // The unit shown takes the first seat on its own side. Quill steps in as second hero when
        // Thimble is shown, so that nobody stands there twice.
        var bench = new Bench(
            [Fighters.Hero(isHero ? who : "tilda"), Fighters.Hero(who == "thimble" ? "quill" : "thimble")],
            [Fighters.Foe(isHero ? "brackle" : who), Fighters.Foe("gnaw")],
            stage: "stages/meadow"
        );
        Bench.Until(() => bench.WaitsForOrder);
        // Friend and enemy are seen from the acting unit.
        var (unit, friend, enemy) = isHero ? (bench.Hero(), bench.Hero(1), bench.Foe()) : (bench.Foe(), bench.Foe(1), bench.Hero());
        if (isHero)
            Published.WaitFor(() => unit.currentUnitVisual?.ultimateGraph != null);
        // A skill for the own side aims at the friend; any other, or none, at the enemy.
        var aims = unit.BattleLibUnit.GetSkillFromType(kind)?.GetSkillTargetSideNoDefault() == UnitActionTargetSide.Self ? friend : enemy;
        unit.Delay(() => bench.Act(unit, kind, aims), 0.2f);
    }
}
