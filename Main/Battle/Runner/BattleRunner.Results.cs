using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Shows on the field what passives, blessings and the turns themselves have done. Skills are shown by whoever uses them.
public partial class BattleRunner
{
    enum Showing
    {
        Damage,
        Heal,
        Effect,
    }

    public void ApplyPassiveEffects(List<List<BlessingData>>? blessings)
    {
        battle.ApplyPassivesEffects(out var results, ApplyBlessings(blessings));
        results.ForEach(ApplyResultWithLinked);
        Unit.LetHealthMeetLibrary(quietly: true);
    }

    /// The first list belongs to the player, the second to the enemies.
    List<List<Blessing>?> ApplyBlessings(List<List<BlessingData>>? blessings)
    {
        var made = new List<List<Blessing>?>();
        foreach (var (i, ofSide) in (blessings ?? []).Index())
        {
            made.Add(BlessingFactory.CreateBlessings(ofSide));
            if (i < playerControllers.Count)
                playerControllers[i].GetBattleLibPlayer().SetBlessingRarityCount(BlessingFactory.GeneratePerRarityCount(ofSide));
        }
        return made;
    }

    void ApplyPassiveOnSpecificUnit(UnitSlot slot)
    {
        battle.ApplyPassiveOnSpecificUnit(out var results, [slot]);
        results.ForEach(ApplyResultWithLinked);
    }

    public void ApplyResultWithLinked(SkillResult result)
    {
        ApplyUnitEffects(result.unitEffects);
        foreach (var linked in result.linkedSkillResults)
            if (linked.skillResult != null)
                ApplyResultWithLinked(linked.skillResult);
    }

    static Unit? UnitOn(UnitSlot slot) => (slot.clientRef as SlotSelecter)?.unitOnSpot is { } unit && unit.IsAlive() ? unit : null;

    /// All at once.
    public void ApplyUnitEffects(List<UnitEffect> unitEffects)
    {
        foreach (var effects in unitEffects)
        {
            if (UnitOn(effects.unitSlot) is not { } unit)
                continue;
            foreach (var result in effects.skillEffectResults)
                if (result?.source?.skillEffectData is { } data)
                    Show(
                        unit,
                        result,
                        data,
                        data.type switch
                        {
                            SkillEffectType.Damage => Showing.Damage,
                            SkillEffectType.Poison or SkillEffectType.Bomb or SkillEffectType.Burn when battleStarted => Showing.Damage,
                            SkillEffectType.Heal or SkillEffectType.Resurrect => Showing.Heal,
                            SkillEffectType.Regen when battleStarted => Showing.Heal,
                            _ => Showing.Effect,
                        }
                    );
            unit.OnAllEffectsApplied();
        }
    }

    /// One after the other, so that each can be seen. What did nothing takes no time.
    public IEnumerator ApplyUnitEffectsWithDelay(List<UnitEffect> unitEffects)
    {
        foreach (var effects in unitEffects.ToArray())
        {
            if (UnitOn(effects.unitSlot) is not { } unit)
                continue;
            foreach (var result in effects.skillEffectResults.ToArray())
            {
                if (result?.source?.skillEffectData is not { } data || !unit.IsAlive())
                    continue;
                var how = data.type switch
                {
                    SkillEffectType.Damage or SkillEffectType.Poison or SkillEffectType.Bomb or SkillEffectType.Burn => Showing.Damage,
                    SkillEffectType.Heal or SkillEffectType.Regen or SkillEffectType.Resurrect when battleStarted => Showing.Heal,
                    _ => Showing.Effect,
                };
                if (how != Showing.Effect && result.value == 0)
                    continue;
                Show(unit, result, data, how);
                yield return Wait.Seconds(UnitViewSharedConfig.GetInstance().delayBetweenEffects);
            }
            if (unit.IsAlive())
                unit.OnAllEffectsApplied();
        }
    }

    static void Show(Unit unit, SkillEffectResult result, BattleLib.SkillEffectData data, Showing how)
    {
        if (how == Showing.Effect)
            unit.AddEffect(result);
        else if (how == Showing.Heal)
            unit.AddHeal(UnitDamageInfo.Of(result, data));
        else
            unit.AddDamage(UnitDamageInfo.Of(result, data));
    }
}
