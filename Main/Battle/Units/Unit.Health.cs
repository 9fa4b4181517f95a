using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The health that the player sees. It follows the blows one by one and meets the library's when an action has been shown.
public sealed partial class Unit
{
    float hp, undying, hpBuffEffectAddedHp;
    SkillEffect? activeUndyingEffect;

    /// What each shown shield effect still absorbs. One that has run out holds until everything has been shown that it met before.
    readonly List<(SkillEffect Effect, float Left)> shields = [];
    readonly HashSet<SkillEffect> expiredShields = [];

    /// The last tells that the shield took the whole hit.
    public event Action<Unit, UnitDamageInfo, bool>? OnDamageReceivedEvent;
    public event Action<Unit, UnitDamageInfo>? OnHealReceivedEvent;
    public event Action? OnUnitDeathEvent, OnUnitResurrectEvent;

    /// On the way through several changes it may be more than the unit has in the end.
    public float GetVisibleHP() => Math.Min(hp, MaxHp);
    public float GetVisibleShield() => shields.Sum(s => s.Left);
    public float GetCurrentHpPercentage() => GetVisibleHP() / MaxHp * 100;
    public bool IsVisuallyDead() => hp <= 0;
    float MaxHp => battleLibUnit.GetTotalStats().hp;

    public void AddDamage(UnitDamageInfo info)
    {
        var amount = MathF.Truncate(info.damage);
        var absorbed = false;
        if ((info.skillEffectFlags & SkillEffectFlags.IgnoreMitigations) == 0 && GetVisibleShield() > 0)
        {
            absorbed = amount <= GetVisibleShield();
            amount = Absorb(amount);
        }
        if ((info.skillEffectFlags & SkillEffectFlags.BypassUndying) == 0 && undying > 0)
            amount = Math.Min(amount, Math.Max(0, hp - undying));
        hp = Math.Max(0, hp - MathF.Truncate(amount));
        if (hp <= 0) PrepareToDyingState();
        else if (!absorbed && info.damage != 0) GoToTakeHitState(info);
        OnDamageReceivedEvent?.Invoke(this, info, absorbed);
    }

    /// What the shields leave of a hit. Used up ones end.
    float Absorb(float amount)
    {
        while (amount > 0 && shields.Count > 0)
        {
            var (effect, left) = shields[0];
            if (amount < left)
            {
                shields[0] = (effect, left - amount);
                return 0;
            }
            amount -= left;
            OnSkillEffectEnd(effect, true);
        }
        return amount;
    }

    public void AddHeal(UnitDamageInfo info)
    {
        if (hp <= 0)
        {
            GoToResurrectState();
            BattleRunner.GetInstance()?.AddUnitToResurrect(this);
            OnUnitResurrectEvent?.Invoke();
        }
        hp = Math.Min(hp + MathF.Truncate(info.damage), MaxHp);
        OnHealReceivedEvent?.Invoke(this, info);
        AddHealFx();
    }

    /// Health that changes with a stat or a shape, without a word.
    public void UpdateHpNoVisual(float value)
    {
        hp = Math.Max(0, hp + value);
        if (hp <= 0) PrepareToDyingState();
    }

    public void ApplyHpBuffEffectAddedHp()
    {
        hp = Math.Max(0, hp + hpBuffEffectAddedHp);
        hpBuffEffectAddedHp = 0;
    }

    /// A turn's effects on this unit have been shown. Only the library knows in which order its protection ran out among them.
    public void OnAllEffectsApplied()
    {
        var protectionEnded = expiredShields.Count > 0 || undying > 0 && activeUndyingEffect == null;
        if (activeUndyingEffect == null) undying = 0;
        DropExpiredShields();
        if (protectionEnded && IsFieldStill && !IsTrue) Correct();
    }

    void DropExpiredShields()
    {
        shields.RemoveAll(s => expiredShields.Contains(s.Effect));
        expiredShields.Clear();
    }

    /// Within a point, which slices may lose.
    bool IsTrue => Math.Abs(MathF.Truncate(hp) - MathF.Truncate(battleLibUnit.currentHp)) <= 1 && hp <= 0 == battleLibUnit.IsDead();

    void Correct()
    {
        hp = battleLibUnit.currentHp;
        OnVisibleHealthCorrected?.Invoke(this);
        if (hp <= 0) PrepareToDyingState();
    }

    /// Once everything has been shown, the library is right.
    void MeetLibrary()
    {
        DropExpiredShields();
        hp = Math.Min(hp, MaxHp);
        if (IsTrue) return;
        Log.Warning($"{unitConfig.GetUnitData()?.unitNameReference} shows {hp} hit points instead of {battleLibUnit.currentHp}");
        Corrections++;
        Correct();
    }

    /// How often what was shown did not add up, over all battles.
    public static int Corrections { get; private set; }

    /// For bars that only follow hits and heals.
    public event Action<Unit>? OnVisibleHealthCorrected;

    public void PrepareToDyingState()
    {
        if (!CanGoToDyingState()) return;
        GoToDyingState();
        OnUnitDeathEvent?.Invoke();
    }

    public bool CanGoToDyingState() => willCounterCount <= 0 && CurrentState is not (State.Dying or State.Dead);

    public bool WillCounter() => willCounterCount > 0;
    public void IncreaseWillCounterCount() => willCounterCount++;
    public void DecreaseWillCounterCount() => willCounterCount--;
}
