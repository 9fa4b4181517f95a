/*
 * Runs numbers and yes-or-no questions through the unit's attached effects in list order, so that
 * order can change the outcome. Value methods fold a number through every effect, mostly by way of
 * Chain, while question methods stop at the first effect that decides. Most methods first test the
 * unit's hook mask, which attaching and removing effects keeps up to date, and skip the loop if no
 * effect overrides the hook.
 */
namespace BattleLib;

/// Lets the attached effects change values and answer questions.
public partial class Unit
{
    /// Passes a value through all effects. Each receives the current value and the original one.
    float Chain(Hooks hook, float start, Func<SkillEffect, float, float, float> ask)
    {
        // The mask joins the hooks of all attached effects. An override that is missing from it is
        // not reached when no other effect sets the same hook.
        if (!HasHook(hook))
            return start;
        var current = start;
        // Passing both numbers lets an effect choose its base. From 100, two effects that each
        // take 20% of start give 80, then 60; if they take it from current, they give 80, then 64.
        // Finished effects are removed only after the loop, so that this removal cannot shift the
        // index.
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            current = ask(attachedSkillEffects[i], current, start);
        // An effect may be finished now, for example an empty shield.
        if (current != start)
            CheckForFinishedSkills();
        return current;
    }

    public float ApplyInflictedDamageModifiers(float value) =>
        Chain(Hooks.ApplyInflictedDamageModifiers, value, static (e, current, start) => e.ApplyInflictedDamageModifiers(current, start));

    /// <summary>
    /// The flag selects between two static lambdas instead of being captured, so a call allocates
    /// no closure.
    /// </summary>
    public float ApplyReceivedDamageModifiers(float value, bool ignoreMitigation) =>
        ignoreMitigation
            ? Chain(Hooks.ApplyReceivedDamageModifiers, value, static (e, current, start) =>
                e.ApplyReceivedDamageModifiers(current, start, true)
            )
            : Chain(Hooks.ApplyReceivedDamageModifiers, value, static (e, current, start) =>
                e.ApplyReceivedDamageModifiers(current, start, false)
            );

    /// <summary>
    /// Uses a hook of its own and takes no mitigation flag, so effects cannot tell here whether
    /// mitigation is ignored.
    /// </summary>
    public float ApplyReceivedDamageModifiersBypassingIgnoreMitigation(float value) =>
        Chain(Hooks.ApplyReceivedDamageModifiersBypassingIgnoreMitigation, value, static (e, current, start) =>
            e.ApplyReceivedDamageModifiersBypassingIgnoreMitigation(current, start)
        );

    public float ApplyInflictedHealModifiers(float value) =>
        Chain(Hooks.ApplyInflictedHealModifiers, value, static (e, current, start) => e.ApplyInflictedHealModifiers(current, start));

    public float ApplyReceivedHealModifiers(float value, bool ignoreMitigation) =>
        ignoreMitigation
            ? Chain(Hooks.ApplyReceivedHealModifiers, value, static (e, current, start) =>
                e.ApplyReceivedHealModifiers(current, start, true)
            )
            : Chain(Hooks.ApplyReceivedHealModifiers, value, static (e, current, start) =>
                e.ApplyReceivedHealModifiers(current, start, false)
            );

    public float ApplyHealMitigations(float value) =>
        Chain(Hooks.ApplyHealMitigations, value, static (e, current, start) => e.ApplyHealMitigations(current, start));

    /// <summary>
    /// AddHp sends zero and negative changes here, already cut to whole numbers, and positive ones
    /// to ApplyHealMitigations. With IgnoreMitigations it calls neither.
    /// </summary>
    public float ApplyDamageMitigations(float value) =>
        Chain(Hooks.ApplyDamageMitigations, value, static (e, current, start) => e.ApplyDamageMitigations(current, start));

    /// <summary>
    /// ChangeHp calls this last, just before it changes the hit points, unless BypassUndying is
    /// set. Effects see only the running value, not the original one.
    /// </summary>
    public virtual float ApplyLifeProtection(float value) =>
        Chain(Hooks.ApplyLifeProtection, value, static (e, current, _) => e.ApplyLifeProtection(current));

    /// <summary>
    /// Works like Chain but also hands each effect the record in question, and does not look for
    /// finished effects afterwards.
    /// </summary>
    public float ApplyInflictedEffectProcChanceModifier(SkillEffectData data, float value)
    {
        if (!HasHook(Hooks.ApplyInflictedEffectProcChanceModifier))
            return value;
        var current = value;
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            current = attachedSkillEffects[i].ApplyInflictedEffectProcChanceModifier(data, current, value);
        return current;
    }

    public float ApplyReceivedEffectProcResistance(SkillEffectData data, float value)
    {
        // A missing hook is not enough to skip the loop: if the battle reports the record's type
        // as opposed, the effects are asked anyway.
        if (!HasHook(Hooks.ApplyReceivedEffectProcResistance) && !player.battle.IsOpposed(data.type))
            return value;
        var current = value;
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            current = attachedSkillEffects[i].ApplyReceivedEffectProcResistance(data, current, value);
        return current;
    }

    /// Finds the first effect of the sender that makes the chance too small for the roll.
    public SkillEffect? GetInflictedEffectCausingFailure(SkillEffectData data, float startValue, float roll)
    {
        // Repeats the fold step by step to find who to name. With a start of 80, a roll of 50 and
        // steps to 60 and then 45, the second effect is returned. Equality counts as failure. If
        // the start is already at or below the roll, the first effect that leaves it there is
        // named, even if it changed nothing.
        var current = startValue;
        foreach (var effect in attachedSkillEffects)
            if ((current = effect.ApplyInflictedEffectProcChanceModifier(data, current, startValue)) <= roll)
                return effect;
        return null;
    }

    /// <summary>
    /// The same search on the receiver's side, through the resistances of its effects.
    /// </summary>
    public SkillEffect? GetReceivedEffectCausingFailure(SkillEffectData data, float startValue, float roll)
    {
        var current = startValue;
        foreach (var effect in attachedSkillEffects)
            if ((current = effect.ApplyReceivedEffectProcResistance(data, current, startValue)) <= roll)
                return effect;
        return null;
    }

    /// An effect of an opposed type blocks the record completely.
    public bool FailureCausingByResistance(SkillEffectData data, float startValue) =>
        attachedSkillEffects.Exists(e => e.ResistanceCauseByIncompatibleEffect(data, startValue) >= startValue);

    public SkillEffect? IsSkillLaunchPrevented(Skill skill, Unit? baseTarget)
    {
        if (!HasHook(Hooks.IsSkillLaunchPrevented))
            return null;
        // Returns the effect itself, not just a yes, so that the caller can name the cause.
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            if (attachedSkillEffects[i].IsSkillLaunchPrevented(skill, baseTarget))
                return attachedSkillEffects[i];
        return null;
    }

    /// <summary>
    /// A type for which the unit has no skill counts as locked. This test must come first, because
    /// GetEffectLockingSkill reads the skill's target side.
    /// </summary>
    public bool IsSkillLocked(SkillType type) => GetSkillFromType(type) == null || GetEffectLockingSkill(type) != null;

    public SkillEffect? GetEffectLockingSkill(SkillType type)
    {
        if (!HasHook(Hooks.PreventSkills))
            return null;
        // The unit must have a skill of this type. The default side is resolved first, so effects
        // are asked about Self for an ActionB and Opponent for other skills, never about
        // ActionDefault.
        var side = GetSkillFromType(type)!.GetSkillTargetSideNoDefault();
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            if (attachedSkillEffects[i].PreventSkills(type, side))
                return attachedSkillEffects[i];
        return null;
    }

    public bool CanBeTargetForSkillsFromSide(UnitActionTargetSide side)
    {
        if (!HasHook(Hooks.PreventTargetingForSide))
            return true;
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            if (attachedSkillEffects[i].PreventTargetingForSide(side))
                return false;
        return true;
    }

    public void OnUnitTargeted(UnitSlot sourceSlot)
    {
        if (!HasHook(Hooks.OnUnitTargeted))
            return;
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            attachedSkillEffects[i].OnUnitTargeted(sourceSlot);
    }

    public float GetElementalModifier(Unit target) => player.battle.GetElementalModifier(this, target);

    /// The slot that the unit must target on this side. A taunt overrides a reverse taunt. Of several taunts the first one counts, of
    /// several reverse taunts the last one.
    public UnitSlot? GetForcedTargetForPlayerTeam(Player team)
    {
        if (!HasHook(Hooks.GetForcedTarget))
            return null;
        UnitSlot? focused = null;
        for (var i = 0; i < attachedSkillEffects.Count; i++)
        {
            if (attachedSkillEffects[i].GetForcedTarget(team) is not { } forced)
                continue;
            if (attachedSkillEffects[i] is SkillEffectTaunt)
                return forced;
            // The search goes on, because a later effect may be a taunt, which wins at once.
            focused = forced;
        }
        return focused;
    }
}
