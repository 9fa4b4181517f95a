/*
 * Turns a count into a bonus to attack or maximum hit points. Subclasses supply ComputeCount and
 * may set a cap; Apply multiplies the record's values by the count and stores the bonus in
 * `currentModifiers`, which CalulateStats adds to the unit's stats. For hit points, MaxHpBonus
 * also adjusts the current health. StatChangeOnUnitCount compares a fresh count with the one
 * stored by Apply to notice a change.
 */
namespace BattleLib;

/// A bonus to one stat for each unit (or battle, or blessing) counted. Two such effects on the same stat add up.
public abstract class SkillEffectStatChangeOnCount(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffect(data, sender, target, false, baseSender)
{
    /// <summary>
    /// The whole current bonus, not the last step. Apply replaces one stat in it and leaves the
    /// other as it was.
    /// </summary>
    UnitStats currentModifiers;
    protected int currentCount;

    public abstract int ComputeCount();

    /// The maximum for each part of the bonus; no limit if below 1.
    public virtual int GetMaxValue() => -1;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        var unit = target.unit!;
        currentCount = ComputeCount();
        var flat = Exact.Widen(Data.hardValue) * currentCount;
        var share = Exact.Widen(Data.dynamicValue) * currentCount;
        // The cap limits each part separately: 3 per unit for 5 units gives 15, and a cap of 10
        // makes it 10. Negative values pass unchanged.
        if (GetMaxValue() is >= 1 and var most)
            (flat, share) = (Math.Min(most, flat), Math.Min(most, share));
        var result = Report(currentCount);
        if (Data.dynamicStat == Stats.Attack)
        {
            // The share is taken from the base stat, so other bonuses do not feed into it. Base 53
            // with share 0.2 and flat 3 gives 13.6, rounded up to 14.
            currentModifiers.attack = (float)Exact.Ceiling(share * unit.GetBaseStats().attack + flat);
            unit.SetAdditionalStatsUpdated();
        }
        else if (Data.dynamicStat == Stats.MaxHp)
        {
            // Both are read before the bonus changes, as MaxHpBonus needs the old values.
            float hp = unit.currentHp,
                total = unit.GetTotalStats().hp;
            var bonus = Exact.Ceiling(share * unit.GetBaseStats().hp + flat);
            var step = Exact.Ceiling(bonus - currentModifiers.hp);
            // Must be stored before MaxHpBonus runs, which reads the new maximum. If the bonus
            // goes from 12 to 20, the step is 8.
            currentModifiers.hp = (float)bonus;
            MaxHpBonus.Changed(unit, hp, total, step, true, result);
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
        // An effect that absorbed another one for a different stat still includes that bonus.
        var changedHp = Data.dynamicStat == Stats.MaxHp || currentModifiers.hp != 0;
        // Cleared before Removed measures how far the unit is above its new maximum.
        currentModifiers.Clear();
        Holder!.SetAdditionalStatsUpdated();
        if (changedHp)
            SendSkillEffectEnd(MaxHpBonus.Removed(this, Holder!));
    }

    public override void OnUnitBaseStatChanged() => finalValue = ComputeFinalValue();

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect)
    {
        // Returns null for the same stat, so the two effects stay separate. Only the exact same
        // class with a different stat is absorbed.
        if (
            newEffect.GetType() != GetType()
            || newEffect is not SkillEffectStatChangeOnCount other
            || other.Data.dynamicStat == Data.dynamicStat
        )
            return null;
        return Absorb(
            other,
            Data.duration < other.Data.duration || Data.hardValue != other.Data.hardValue || Data.dynamicValue != other.Data.dynamicValue
        );
    }

    public override string Tell(SkillEffectResult result) => $"gets more {Data.dynamicStat} for a count of {LogText.Value(result.value)}";
}

/// Counts the units of the sender's side, including the holder if `boolValue` is set.
[Effect(SkillEffectType.StatBoostOnAllyCount, EffectKind.ChangesMaximum)]
public sealed class SkillEffectStatBoostOnAllyCount(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectStatChangeOnCount(data, sender, target, baseSender)
{
    /// <summary>
    /// The fraction is dropped, so 2.9 caps at 2, and 0 means no cap.
    /// </summary>
    public override int GetMaxValue() => (int)Data.secondaryValue;

    public override int ComputeCount()
    {
        var count = 0;
        // Dead units count as well, unless a trigger condition rules them out. The counted unit is
        // the source of those conditions and the holder is their effect target.
        foreach (var slot in sender!.player.unitSlots)
            if (slot.unit != null && (slot != target || Data.boolValue) && Data.IsTriggerConditionValidated(slot.unit, Holder))
                count++;
        return count;
    }
}

/// Counts the battles in which the blessing was used.
[Effect(SkillEffectType.StatChangeOnBlessingBattleCount, EffectKind.ChangesMaximum)]
public sealed class SkillEffectStatChangeOnBlessingBattleCount(
    SkillEffectData data,
    UnitSlot sender,
    UnitSlot target,
    UnitSlot? baseSender = null
) : SkillEffectStatChangeOnCount(data, sender, target, baseSender)
{
    /// <summary>
    /// Without a parent blessing the count is 0, and so is the bonus.
    /// </summary>
    public override int ComputeCount() => Data.parentBlessing?.BattleCount ?? 0;
}

/// Counts the side's blessings of one rarity.
[Effect(SkillEffectType.StatChangeOnBlessingRarityCount, EffectKind.ChangesMaximum)]
public sealed class SkillEffectStatChangeOnBlessingRarityCount(
    SkillEffectData data,
    UnitSlot sender,
    UnitSlot target,
    UnitSlot? baseSender = null
) : SkillEffectStatChangeOnCount(data, sender, target, baseSender)
{
    public override int ComputeCount() => sender!.player.GetBlessingCount((int)Data.secondaryValue);
}

/// Counts units by a rule, and again after every action unless `boolValue` is set.
[Effect(SkillEffectType.StatChangeOnUnitCount, EffectKind.ChangesMaximum)]
public sealed class SkillEffectStatChangeOnUnitCount : SkillEffectStatChangeOnCount
{
    readonly Skill? sourceSkill;

    public SkillEffectStatChangeOnUnitCount(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
        : base(data, sender, target, baseSender) => sourceSkill = FindSourceSkill();

    /// <summary>
    /// The rule is a sum of flags kept in a float: 21 is 1 + 4 + 16, the living units of the own
    /// side including the holder.
    /// </summary>
    SkillEffectUnitCountRule CountRule => (SkillEffectUnitCountRule)(int)Data.secondaryValue;

    public override int ComputeCount()
    {
        var own = sender!.player;
        // A rule without a side flag counts nobody.
        return ((CountRule & SkillEffectUnitCountRule.playerSide) != 0 ? Count(own) : 0)
            + ((CountRule & SkillEffectUnitCountRule.opponenSide) != 0 ? Count(own.GetOpponent()) : 0);
    }

    int Count(Player? side)
    {
        // `allUnits` is both bits together, so its test must need both; `!= 0` would also match
        // `aliveUnit` alone. With neither bit, living units are counted.
        var countsAll = (CountRule & SkillEffectUnitCountRule.allUnits) == SkillEffectUnitCountRule.allUnits;
        var countsDead = (CountRule & SkillEffectUnitCountRule.deadUnits) != 0;
        var count = 0;
        // A missing opponent gives an empty loop and a count of 0.
        foreach (var slot in side?.unitSlots ?? [])
            if (
                slot.unit is { } unit
                && (slot != target || (CountRule & SkillEffectUnitCountRule.countSelf) != 0)
                && (countsAll || unit.IsDead() == countsDead)
                && Data.IsTriggerConditionValidated(unit, Holder)
            )
                count++;
        return count;
    }

    public override LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType)
    {
        // Compares with the count from the last Apply and does not store the new one, so a
        // difference is reported until Apply runs again.
        if (Data.boolValue || ComputeCount() == currentCount)
            return null;
        return Notice(sourceSkill);
    }
}
