using static BattleLib.SkillEffectType;

namespace BattleLib;

/// Makes the effect that carries out a record. A new kind of effect is a class and a line here.
public static class SkillEffectBuilder
{
    public static SkillEffect? Build(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    {
        SkillEffect? effect = data.type switch
        {
            Damage => new SkillEffectDamage(data, sender, target, baseSender),
            Heal or Resurrect => new SkillEffectHeal(data, sender, target, baseSender),
            AttackModifier => new SkillEffectAttack(data, sender, target, baseSender),
            Regen => new SkillEffectRegen(data, sender, target, baseSender),
            Poison or Burn => new SkillEffectPoison(data, sender, target, baseSender),
            Taunt => new SkillEffectTaunt(data, sender, target, baseSender),
            Shield => new SkillEffectShield(data, sender, target, baseSender),
            Drain => new SkillEffectDrain(data, sender, target, baseSender),
            Bomb => new SkillEffectBomb(data, sender, target, baseSender),
            HpBuff => new SkillEffectHp(data, sender, target, baseSender),
            Energize => new SkillEffectEnergize(data, sender, target, baseSender),
            Stun => new SkillEffectStun(data, sender, target, baseSender),
            ReceivedDamageModifier => new SkillEffectReceivedDamageModifier(data, sender, target, baseSender),
            Assist => new SkillEffectAssist(data, sender, target, baseSender),
            LockActions => new SkillEffectLockActions(data, sender, target, baseSender),
            CategoryChanceModifier => new SkillEffectCategoryChanceModifier(data, sender, target, baseSender),
            CategoryResistanceModifier => new SkillEffectCategoryResistanceModifier(data, sender, target, baseSender),
            EffectTypeChanceModifier => new SkillEffectTypeChanceModifier(data, sender, target, baseSender),
            EffectTypeResistanceModifier => new SkillEffectTypeResistanceModifier(data, sender, target, baseSender),
            Undying => new SkillEffectUndying(data, sender, target, baseSender),
            DispelCategory when data.boolValue => new SkillEffectDispel(data, sender, target, baseSender),
            DispelCategory => new SkillEffectDispelCategory(data, sender, target, baseSender),
            DispelType => new SkillEffectDispelType(data, sender, target, baseSender),
            Counter => new SkillEffectCounter(data, sender, target, baseSender),
            CounterEffectType => new SkillEffectCounterEffectType(data, sender, target, baseSender),
            AddEffects => new SkillEffectAddEffects(data, sender, target, baseSender),
            Polymorph => new SkillEffectPolymorph(data, sender, target, baseSender),
            SteppedPassive => new SkillEffectSteppedPassive(data, sender, target, baseSender),
            PreventTargeting => new SkillEffectPreventTargeting(data, sender, target, baseSender),
            ForcedAI => new SkillEffectForcedAI(data, sender, target, baseSender),
            ReactionOnCondition => new SkillEffectConditionalReaction(data, sender, target, baseSender),
            InflictedDamageModifier => new SkillEffectInflictedDamageModifier(data, sender, target, baseSender),
            LaunchSkillOnAllyDeath => new SkillEffectLaunchSkillOnAllyDeath(data, sender, target, baseSender),
            StatBoostOnAllyCount => new SkillEffectStatBoostOnAllyCount(data, sender, target, baseSender),
            ReceivedHealModifier => new SkillEffectReceivedHealModifier(data, sender, target, baseSender),
            LaunchSkillOnEnemyDeath => new SkillEffectLaunchSkillOnEnemyDeath(data, sender, target, baseSender),
            ReverseTaunt => new SkillEffectReverseTaunt(data, sender, target, baseSender),
            GaugeModifier => new SkillEffectGaugeModifier(data, sender, target, baseSender),
            GaugeBuff => new SkillEffectGaugeBuff(data, sender, target, baseSender),
            DodgeAll => new SkillEffectDodgeAll(data, sender, target, baseSender),
            Fear => new SkillEffectFear(data, sender, target, baseSender),
            Steal => new SkillEffectSteal(data, sender, target, baseSender),
            Invocation => new SkillEffectInvocation(data, sender, target, baseSender),
            Freeze => new SkillEffectFreeze(data, sender, target, baseSender),
            StatChangeOnUnitCount => new SkillEffectStatChangeOnUnitCount(data, sender, target, baseSender),
            StatChangeOnBlessingBattleCount => new SkillEffectStatChangeOnBlessingBattleCount(data, sender, target, baseSender),
            StatChangeOnBlessingRarityCount => new SkillEffectStatChangeOnBlessingRarityCount(data, sender, target, baseSender),
            ReceivedDamageModifierOnCurrentEnemyCount => new SkillEffectReceivedDamageModifierOnCurrentEnemyCount(
                data,
                sender,
                target,
                baseSender
            ),
            _ => null,
        };
        if (effect == null)
            BattleWarnings.Once($"No effect exists for type {(int)data.type} ({data.type})");
        return effect;
    }
}
