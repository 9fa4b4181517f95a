/*
 * Counts the enemies that die and turns the count into bonuses for the holder. OnAnyUnitDeath only
 * raises nextStep; CheckSkillReactions brings currentStep up to it, and Apply works from
 * currentStep, so a death changes no bonus until that check has run. Attack and hit points are
 * kept in currentModifiers, which CalulateStats adds to the unit's stats, while the drain bonus is
 * written into the records of the holder's skill.
 */
namespace BattleLib;

/// Becomes stronger with each enemy that dies before the holder: first attack, then hit points, then the share that `ActionA` drains.
[Effect(SkillEffectType.SteppedPassive, EffectKind.ChangesMaximum)]
public sealed class SkillEffectSteppedPassive : SkillEffect
{
    UnitStats currentModifiers;
    readonly List<Unit> deadUnits = [];
    /// <summary>
    /// Comes from the sender, not the holder, and is null if the sender's slot is empty or its unit
    /// has no such skill.
    /// </summary>
    Skill? sourceSkill;
    int currentStep;
    int nextStep;
    float previousDrainValue;

    public SkillEffectSteppedPassive(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
        : base(data, sender, target, false, baseSender) => sourceSkill = sender.unit?.GetSkillFromType(SkillType.Passive1);

    /// Each enemy counts once, even if it is revived and dies again.
    public override void OnAnyUnitDeath(UnitSlot dead)
    {
        // Deaths on the holder's own side do not count, nor does any death while the holder is
        // dead or missing.
        if (Holder is not { } holder || holder.IsDead() || dead.player == holder.player || deadUnits.Contains(dead.unit!))
            return;
        nextStep++;
        deadUnits.Add(dead.unit!);
    }

    public override LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType)
    {
        if (currentStep == nextStep)
            return null;
        // Jumps straight to the count: two deaths since the last check lead from step 0 to step 2
        // with a single notice.
        currentStep = nextStep;
        return Notice(sourceSkill);
    }

    /// <summary>
    /// Evaluated anew on each use, and empty without the skill. Changing a record's value while
    /// looping is allowed, because the list itself stays the same.
    /// </summary>
    IEnumerable<SkillEffectData> Drains =>
        Holder!.GetSkillFromType(SkillType.ActionA)?.skillEffectDatas.Where(static d => d.type == SkillEffectType.Drain) ?? [];

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        var result = Report(currentStep);
        if (currentStep == 0)
        {
            currentModifiers.Clear();
            return result;
        }
        var unit = target.unit!;
        // Both are read before any modifier changes, since MaxHpBonus.Changed below needs the
        // values from before the bonus.
        float hp = unit.currentHp,
            most = unit.GetTotalStats().hp;
        // Set, not added, so repeated calls do not stack: a share of 0.2 and a base attack of 101
        // give 20.2, rounded up to 21, at each step.
        currentModifiers.attack = (float)Exact.CeilingOf(Data.hardValue, unit.GetBaseStats().attack);
        unit.SetAdditionalStatsUpdated();
        if (currentStep >= 2)
        {
            var bonus = Exact.CeilingOf(Data.hardValue, unit.GetBaseStats().hp);
            // Only the difference from the bonus already held: with a bonus of 21 this is 21 the
            // first time and 0 afterwards, if the base is unchanged.
            var step = Exact.Ceiling(bonus - currentModifiers.hp);
            currentModifiers.hp = (float)bonus;
            MaxHpBonus.Changed(unit, hp, most, step, false, result);
        }
        // Each later step increases the value of the record again.
        if (currentStep >= 3)
            foreach (var drain in Drains)
            {
                previousDrainValue = drain.secondaryValue;
                drain.secondaryValue += Data.hardValue;
            }
        return result;
    }

    public override void CalulateStats(ref UnitStats unitStats, UnitStats baseStats)
    {
        unitStats.attack += MathF.Ceiling(currentModifiers.attack);
        unitStats.hp += MathF.Ceiling(currentModifiers.hp);
    }

    public override void OnSkillRemoval()
    {
        // At step 0 no bonus was given, so there is nothing to take back.
        if (currentStep == 0)
            return;
        currentModifiers.attack = 0;
        Holder!.SetAdditionalStatsUpdated();
        if (currentStep >= 3)
            foreach (var drain in Drains)
                drain.secondaryValue = previousDrainValue;
        // The hit point bonus exists only from step 2 on.
        if (currentStep < 2)
            return;
        currentModifiers.hp = 0;
        SendSkillEffectEnd(MaxHpBonus.Removed(this, Holder!));
    }

    public override void OnUnitBaseStatChanged() => finalValue = ComputeFinalValue();

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect)
    {
        if (newEffect is not SkillEffectSteppedPassive other)
            return null;
        // At equal values the present source skill stays.
        var stronger = other.Data.hardValue > Data.hardValue;
        if (stronger)
            sourceSkill = other.sender?.unit?.GetSkillFromType(SkillType.Passive1);
        return Absorb(other, stronger);
    }

    public override string Tell(SkillEffectResult result) => $"stands at step {LogText.Value(result.value)}";
}
