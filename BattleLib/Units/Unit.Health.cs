namespace BattleLib;

/// The hit points of the unit, its death and its revival.
public partial class Unit
{
    public bool IsDead() => currentHp <= 0;

    /// Changes the hit points after all modifiers and returns the actual change.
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

    /// Hit points change by whole numbers, but the result keeps the fraction of the value.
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
        // A living unit keeps at least one hit point when effects reduce its maximum.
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
