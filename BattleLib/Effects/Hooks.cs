using System.Collections.Concurrent;

namespace BattleLib;

/// Names methods of SkillEffect.Hooks.cs that few effects override. Calling them takes much of a battle's time, so a unit only does it if
/// at least one of its effects overrides the method. In the base class they change nothing, except that an effect makes its bearer resist
/// the types that its own type prevents.
[Flags]
enum Hooks
{
    None = 0,
    ApplyStartTurn = 1 << 0,
    CalulateStats = 1 << 1,
    ApplyInflictedDamageModifiers = 1 << 2,
    ApplyReceivedDamageModifiers = 1 << 3,
    ApplyReceivedDamageModifiersBypassingIgnoreMitigation = 1 << 4,
    ApplyInflictedHealModifiers = 1 << 5,
    ApplyReceivedHealModifiers = 1 << 6,
    ApplyDamageMitigations = 1 << 7,
    ApplyHealMitigations = 1 << 8,
    ApplyLifeProtection = 1 << 9,
    ApplyInflictedEffectProcChanceModifier = 1 << 10,
    ApplyReceivedEffectProcResistance = 1 << 11,
    PreventSkills = 1 << 12,
    IsSkillLaunchPrevented = 1 << 13,
    PreventTargetingForSide = 1 << 14,
    OnUnitTargeted = 1 << 15,
    ClearUnitSkillEffect = 1 << 16,
    CheckCounterOnSkillSide = 1 << 17,
    CheckCounterOnEffectType = 1 << 18,
    CheckSkillReactions = 1 << 19,
    OnAnyUnitDeath = 1 << 20,
    GetForcedTarget = 1 << 21,
}

static class HooksOfClasses
{
    static readonly ConcurrentDictionary<Type, Hooks> all = new();

    public static Hooks Of(SkillEffect effect) => all.GetOrAdd(effect.GetType(), Find);

    static Hooks Find(Type type)
    {
        var found = Hooks.None;
        foreach (var hook in Enum.GetValues<Hooks>())
            if (hook != Hooks.None && type.GetMethod(hook.ToString())!.DeclaringType != typeof(SkillEffect))
                found |= hook;
        return found;
    }
}
