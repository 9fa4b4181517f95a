using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Shows the results of passives, blessings, and starts and ends of turns. The results of skills are shown by the unit that uses them.
public partial class BattleRunner
{
    public void ApplyPassiveEffects(List<List<BlessingData>>? blessings)
    {
        var results = Battle.ApplyPassivesEffects(ApplyBlessings(blessings));
        results.ForEach(ApplyResultWithLinked);
        MeetLibrary(quietly: true);
    }

    /// The first list is the player's, the second the enemies'.
    List<List<Blessing>?> ApplyBlessings(List<List<BlessingData>>? blessings)
    {
        var made = new List<List<Blessing>?>();
        foreach (var (i, ofSide) in (blessings ?? []).Index())
        {
            made.Add(BlessingFactory.CreateBlessings(ofSide));
            if (i < playerControllers.Count)
                playerControllers[i].GetBattleLibPlayer().blessingrarityCount = BlessingFactory.GeneratePerRarityCount(ofSide);
        }
        return made;
    }

    void ApplyPassiveOnSpecificUnit(UnitSlot slot)
    {
        var results = Battle.ApplyPassiveOnSpecificUnit([slot]);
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

    /// Shows all results at once. Numbers appear only after the start of the battle.
    public void ApplyUnitEffects(Few<UnitEffect> unitEffects)
    {
        foreach (var effects in unitEffects)
        {
            if (UnitOn(effects.unitSlot) is not { } unit)
                continue;
            foreach (var result in effects.skillEffectResults)
                if (result?.source is { skillEffectData: not null } effect)
                    Show(unit, result, battleStarted && result.value != 0 ? effect.Kind : effect.Kind.OnLanding());
            unit.OnAllEffectsApplied();
        }
    }

    /// Shows the results one after the other, without a pause for those that did nothing.
    public IEnumerator ApplyUnitEffectsWithDelay(Few<UnitEffect> unitEffects, bool areLanding = false)
    {
        foreach (var effects in unitEffects)
        {
            if (UnitOn(effects.unitSlot) is not { } unit)
                continue;
            foreach (var result in effects.skillEffectResults)
            {
                if (result?.source is not { skillEffectData: not null } effect || !unit.IsAlive())
                    continue;
                var kind = areLanding ? effect.Kind.OnLanding() : effect.Kind;
                if (kind.HasNumber() && result.value == 0)
                    continue;
                Show(unit, result, kind);
                yield return Wait.Seconds(UnitViewSharedConfig.GetInstance().delayBetweenEffects);
            }
            if (unit.IsAlive())
                unit.OnAllEffectsApplied();
        }
    }

    static void Show(Unit unit, SkillEffectResult result, EffectKind kind)
    {
        if (kind.HasNumber())
            unit.Pay(result);
        else
            unit.AddEffect(result);
    }
}
