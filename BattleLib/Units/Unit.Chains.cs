namespace Tarnwick.BattleLib;

/// What attached effects make of the values, skills and attacks that pass through their holder.
/// Every question walks the list in order. Chains end with a sweep when an effect may have used itself up.
public partial class Unit
{
    /// Enough for every sensible record; a reaction that keeps feeding itself stops here.
    const int MaxReactionsOfOneEffect = 100;

    float Swept(float value, float start)
    {
        if (value != start) CheckForFinishedSkills();
        return value;
    }

    public float ApplyInflictedDamageModifiers(float value)
    {
        float current = value;
        for (int i = 0; i < attachedSkillEffects.Count; i++) current = attachedSkillEffects[i].ApplyInflictedDamageModifiers(current, value);
        return Swept(current, value);
    }

    public float ApplyReceivedDamageModifiers(float value, bool ignoreMitigation)
    {
        float current = value;
        for (int i = 0; i < attachedSkillEffects.Count; i++)
        {
            current = attachedSkillEffects[i].ApplyReceivedDamageModifiers(current, value, ignoreMitigation);
        }
        return Swept(current, value);
    }

    public float ApplyReceivedDamageModifiersBypassingIgnoreMitigation(float value)
    {
        float current = value;
        for (int i = 0; i < attachedSkillEffects.Count; i++)
        {
            current = attachedSkillEffects[i].ApplyReceivedDamageModifiersBypassingIgnoreMitigation(current, value);
        }
        return Swept(current, value);
    }

    public float ApplyInflictedHealModifiers(float value)
    {
        float current = value;
        for (int i = 0; i < attachedSkillEffects.Count; i++) current = attachedSkillEffects[i].ApplyInflictedHealModifiers(current, value);
        return Swept(current, value);
    }

    public float ApplyReceivedHealModifiers(float value, bool ignoreMitigation)
    {
        float current = value;
        for (int i = 0; i < attachedSkillEffects.Count; i++)
        {
            current = attachedSkillEffects[i].ApplyReceivedHealModifiers(current, value, ignoreMitigation);
        }
        return Swept(current, value);
    }

    public float ApplyHealMitigations(float value)
    {
        float current = value;
        for (int i = 0; i < attachedSkillEffects.Count; i++) current = attachedSkillEffects[i].ApplyHealMitigations(current, value);
        return Swept(current, value);
    }

    public float ApplyDamageMitigations(float value)
    {
        float current = value;
        for (int i = 0; i < attachedSkillEffects.Count; i++) current = attachedSkillEffects[i].ApplyDamageMitigations(current, value);
        return Swept(current, value);
    }

    public virtual float ApplyLifeProtection(float value)
    {
        float current = value;
        for (int i = 0; i < attachedSkillEffects.Count; i++) current = attachedSkillEffects[i].ApplyLifeProtection(current);
        return Swept(current, value);
    }

    public float ApplyInflictedEffectProcChanceModifier(SkillEffectData launched, float value)
    {
        float current = value;
        foreach (var effect in attachedSkillEffects) current = effect.ApplyInflictedEffectProcChanceModifier(launched, current, value);
        return current;
    }

    public float ApplyReceivedEffectProcResistance(SkillEffectData received, float value)
    {
        float current = value;
        foreach (var effect in attachedSkillEffects) current = effect.ApplyReceivedEffectProcResistance(received, current, value);
        return current;
    }

    /// The first effect after which the chance no longer beats the roll.
    public SkillEffect? GetInflictedEffectCausingFailure(SkillEffectData launched, float startValue, float roll)
    {
        float current = startValue;
        foreach (var effect in attachedSkillEffects)
        {
            current = effect.ApplyInflictedEffectProcChanceModifier(launched, current, startValue);
            if (current <= roll) return effect;
        }
        return null;
    }

    public SkillEffect? GetReceivedEffectCausingFailure(SkillEffectData received, float startValue, float roll)
    {
        float current = startValue;
        foreach (var effect in attachedSkillEffects)
        {
            current = effect.ApplyReceivedEffectProcResistance(received, current, startValue);
            if (current <= roll) return effect;
        }
        return null;
    }

    /// True when an opposed effect blocks the record fully.
    public bool FailureCausingByResistance(SkillEffectData received, float startValue)
    {
        foreach (var effect in attachedSkillEffects)
        {
            if (effect.ResistanceCauseByIncompatibleEffect(received, startValue) >= startValue) return true;
        }
        return false;
    }

    public SkillEffect? IsSkillLaunchPrevented(Skill skill, Unit? baseTarget)
    {
        foreach (var effect in attachedSkillEffects) if (effect.IsSkillLaunchPrevented(skill, baseTarget)) return effect;
        return null;
    }

    public bool IsSkillLocked(SkillType type) => GetSkillFromType(type) == null || GetEffectLockingSkill(type) != null;

    public SkillEffect? GetEffectLockingSkill(SkillType type)
    {
        if (attachedSkillEffects.Count == 0 || GetSkillFromType(type) is not { } skill) return null;
        var side = skill.GetSkillTargetSideNoDefault();
        foreach (var effect in attachedSkillEffects) if (effect.PreventSkills(type, side)) return effect;
        return null;
    }

    public bool CanBeTargetForSkillsFromSide(UnitActionTargetSide side)
    {
        foreach (var effect in attachedSkillEffects) if (effect.PreventTargetingForSide(side)) return false;
        return true;
    }

    public void OnUnitTargeted(UnitSlot source)
    {
        for (int i = 0; i < attachedSkillEffects.Count; i++) attachedSkillEffects[i].OnUnitTargeted(source);
    }

    public void ClearUnitTargeted() => ClearSkillEffects();

    /// The slot that this unit must aim at in that side's team. A taunt wins over every reverse taunt; of those the last one counts.
    public UnitSlot? GetForcedTargetForPlayerTeam(Player team)
    {
        UnitSlot? focus = null;
        foreach (var effect in attachedSkillEffects)
        {
            if (effect is SkillEffectTaunt taunt && taunt.GetTaunterUnit() is { } taunter && taunter.player == team) return taunter;
            if (effect is SkillEffectReverseTaunt reverse && reverse.GetFocusUnit() is { } unit && unit.player == team) focus = unit.unitSlot;
        }
        return focus;
    }

    // The hooks below may attach or remove effects, so each walk goes over a copy of the list.

    public List<LinkedUnitSkillResult>? CheckCounterOnSkillSide(
        UnitSlot source, UnitActionTargetSide targetSide, List<SkillEffectResult?> effectResults)
    {
        if (attachedSkillEffects.Count == 0) return null;
        List<LinkedUnitSkillResult>? counters = null;
        foreach (var effect in attachedSkillEffects.ToArray())
        {
            if (effect.CheckCounterOnSkillSide(source, targetSide, effectResults) is { } counter) (counters ??= []).Add(counter);
        }
        return counters;
    }

    public List<LinkedUnitSkillResult>? CheckCounterOnEffectType(UnitSlot source, SkillEffectType type)
    {
        if (attachedSkillEffects.Count == 0) return null;
        List<LinkedUnitSkillResult>? counters = null;
        foreach (var effect in attachedSkillEffects.ToArray())
        {
            if (effect.CheckCounterOnEffectType(source, type) is { } counter) (counters ??= []).Add(counter);
        }
        return counters;
    }

    public List<LinkedUnitSkillResult>? CheckSkillReactions(UnitSlot source, SkillType type)
    {
        if (attachedSkillEffects.Count == 0) return null;
        List<LinkedUnitSkillResult>? reactions = null;
        foreach (var effect in attachedSkillEffects.ToArray())
        {
            int count = 0;
            while (count < MaxReactionsOfOneEffect && effect.CheckSkillReactions(source, type) is { } reaction)
            {
                (reactions ??= []).Add(reaction);
                count++;
            }
            if (count == MaxReactionsOfOneEffect) Battle.Warn($"{effect.skillEffectData.type} of {GetNameReference()} keeps reacting to itself");
        }
        return reactions;
    }
}
