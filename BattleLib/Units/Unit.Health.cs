namespace BattleLib;

/// Hit points: how they change, and what happens at 0 and above it again.
public partial class Unit
{
    public bool IsDead() => currentHp <= 0;

    /// Changes the hit points after everything that softens the change, and tells what was really taken or given.
    public float AddHp(float value, SkillEffectFlags flags = SkillEffectFlags.None) => AddHp(value, out _, flags);

    public float AddHp(float value, out float mitigationChange, SkillEffectFlags flags = SkillEffectFlags.None)
    {
        var wasDead = IsDead();
        value = MathF.Truncate(value);
        var mitigated =
            (flags & SkillEffectFlags.IgnoreMitigations) != 0 ? value
            : value > 0 ? ApplyHealMitigations(value)
            : ApplyDamageMitigations(value);
        mitigationChange = value - mitigated;
        return ChangeHp(wasDead, mitigated, flags);
    }

    /// The answer keeps the fraction of the value although hit points move by whole numbers.
    public float ChangeHp(bool wasDead, float value, SkillEffectFlags flags = SkillEffectFlags.None)
    {
        if ((flags & SkillEffectFlags.BypassUndying) == 0)
            value = ApplyLifeProtection(value);
        currentHp += MathF.Truncate(value);
        if (currentHp <= 0)
        {
            var taken = value - currentHp;
            currentHp = 0;
            if (!wasDead)
                Die();
            return taken;
        }
        // Whatever effects take from the maximum, a unit that lives has a point left.
        var most = MathF.Max(1, GetTotalStats().hp);
        if (currentHp > most)
        {
            value -= currentHp - most;
            currentHp = most;
        }
        if (wasDead)
        {
            OnUnitResurrectEvent?.Invoke();
            player.battle.OnUnitResurrect(unitSlot);
        }
        return value;
    }

    void Die()
    {
        using (var effects = player.battle.effectWalks.Over(attachedSkillEffects))
            foreach (var effect in effects)
                if (effect.skillEffectData?.KeepAfterDeath() != true)
                    RemoveSkillEffect(effect);
        SetAdditionalStatsUpdated();
        OnUnitDeathEvent?.Invoke();
        player.battle.OnUnitDeath(unitSlot);
    }
}
