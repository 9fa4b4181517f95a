using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Shows on the field what passives, blessings and the turns themselves have done. Skills are shown by whoever uses them.
public partial class BattleRunner
{
    public void ApplyPassiveEffects(List<List<BlessingData>>? blessings)
    {
        Battle.ApplyPassivesEffects(out var results, ApplyBlessings(blessings));
        results.ForEach(ApplyResultWithLinked);
        LetHealthMeetLibrary(quietly: true);
    }

    /// The first list belongs to the player, the second to the enemies.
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
        Battle.ApplyPassiveOnSpecificUnit(out var results, [slot]);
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

    /// All at once. Only what acts while the battle runs has a number; the rest has just been laid on somebody.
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

    /// One after the other, so that each can be seen. What did nothing takes no time.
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
