namespace Tarnwick.BattleLib;

public partial class Unit
{
    public float currentHp;

    public float GetCurrentHp() => currentHp;
    public bool IsDead() => currentHp <= 0;

    /// Answers the change really made. Hit points move by whole numbers only.
    public float AddHp(float value, SkillEffectFlags flags = SkillEffectFlags.None) => AddHp(value, out _, flags);

    /// Also tells how much shields and other mitigations took.
    public float AddHp(float value, out float mitigationChange, SkillEffectFlags flags = SkillEffectFlags.None)
    {
        bool wasDead = IsDead();
        value = MathF.Truncate(value);
        float mitigated = (flags & SkillEffectFlags.IgnoreMitigations) != 0 ? value
            : value > 0 ? ApplyHealMitigations(value)
            : ApplyDamageMitigations(value);
        mitigationChange = value - mitigated;
        return ChangeHp(wasDead, mitigated, flags);
    }

    public float ChangeHp(bool wasDead, float value, SkillEffectFlags flags = SkillEffectFlags.None)
    {
        if ((flags & SkillEffectFlags.BypassUndying) == 0) value = ApplyLifeProtection(value);
        currentHp += MathF.Truncate(value);

        if (currentHp <= 0)
        {
            float taken = value - currentHp;
            currentHp = 0;
            if (!wasDead) Die();
            return taken;
        }

        float excess = currentHp - GetTotalStats().hp;
        if (excess > 0)
        {
            currentHp -= excess;
            value -= excess;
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
        foreach (var effect in attachedSkillEffects.FindAll(effect => !effect.skillEffectData.KeepAfterDeath())) RemoveSkillEffect(effect);
        SetAdditionalStatsUpdated();
        OnUnitDeathEvent?.Invoke();
        player.battle.OnUnitDeath(unitSlot);
    }
}
