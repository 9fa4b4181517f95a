using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The health that the player sees. It follows the blows one by one and meets the library's when an action has been shown.
public sealed partial class Unit
{
    float hp;
    float undying;
    float hpBuffEffectAddedHp;
    SkillEffect? activeUndyingEffect;

    /// What each shown shield effect still absorbs. An ended one takes only its own share along.
    readonly List<(SkillEffect Effect, float Left)> shields = [];

    /// The last tells that the shield took the whole hit.
    public event Action<Unit, UnitDamageInfo, bool>? OnDamageReceivedEvent;
    public event Action<Unit, UnitDamageInfo>? OnHealReceivedEvent;
    public event Action? OnUnitDeathEvent;
    public event Action? OnUnitResurrectEvent;

    /// On the way through several changes it may be more than the unit has in the end.
    public float GetVisibleHP() => Math.Min(hp, MaxHp);

    public float GetVisibleShield() => shields.Sum(s => s.Left);

    public float GetCurrentHpPercentage() => GetVisibleHP() / MaxHp * 100;

    public bool IsVisuallyDead() => hp <= 0;

    float MaxHp => BattleLibUnit.GetTotalStats().hp;

    public void AddDamage(UnitDamageInfo info)
    {
        var amount = MathF.Truncate(info.damage);
        var softens = (info.skillEffectFlags & SkillEffectFlags.IgnoreMitigations) == 0 && GetVisibleShield() > 0;
        var absorbed = softens && (info.change is { } known ? known == 0 : amount <= GetVisibleShield());
        var left = softens ? Absorb(amount - (info.change ?? 0)) : amount;
        if ((info.skillEffectFlags & SkillEffectFlags.BypassUndying) == 0 && undying > 0)
            left = Math.Min(left, Math.Max(0, hp - undying));
        hp = Math.Max(0, hp - MathF.Truncate(info.change ?? left));
        if (hp <= 0)
            PrepareToDyingState();
        else if (!absorbed && info.damage != 0)
            GoToTakeHitState(info);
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
        if (hp <= 0 && info.damage > 0)
        {
            GoToResurrectState();
            Battle.AddUnitToResurrect(this);
            OnUnitResurrectEvent?.Invoke();
        }
        hp = info.change is { } gained ? hp + gained : Math.Min(hp + MathF.Truncate(info.damage), MaxHp);
        OnHealReceivedEvent?.Invoke(this, info);
        AddHealFx();
    }

    /// Health that changes with a stat or a shape, without a word.
    public void UpdateHpNoVisual(float value)
    {
        hp = Math.Max(0, hp + value);
        if (hp <= 0)
            PrepareToDyingState();
    }

    public void ApplyHpBuffEffectAddedHp()
    {
        hp = Math.Max(0, hp + hpBuffEffectAddedHp);
        hpBuffEffectAddedHp = 0;
    }

    /// A turn's effects on this unit have been shown.
    public void OnAllEffectsApplied()
    {
        if (activeUndyingEffect == null)
            undying = 0;
    }

    /// Once everything has been shown, the library is right.
    public void MeetLibrary(bool quietly)
    {
        // What ended before it could be seen has told nobody here.
        End(effect => !BattleLibUnit.GetSkillEffects().Contains(effect));
        hp = Math.Min(hp, MaxHp);
        if (Math.Abs(hp - BattleLibUnit.currentHp) < 1)
            return;
        if (!quietly)
        {
            Log.Warning($"{UnitConfig.GetUnitData()?.unitNameReference} shows {hp} hit points instead of {BattleLibUnit.currentHp}");
            Corrections++;
        }
        hp = BattleLibUnit.currentHp;
        OnVisibleHealthCorrected?.Invoke(this);
        if (hp <= 0)
            PrepareToDyingState();
    }

    /// How often what was shown did not add up, over all battles.
    public static int Corrections { get; private set; }

    /// For bars that only follow hits and heals.
    public event Action<Unit>? OnVisibleHealthCorrected;

    public void PrepareToDyingState()
    {
        if (!CanGoToDyingState())
            return;
        GoToDyingState();
        OnUnitDeathEvent?.Invoke();
    }

    public bool CanGoToDyingState() => willCounterCount <= 0 && CurrentState is not (State.Dying or State.Dead);

    public bool WillCounter() => willCounterCount > 0;

    public void IncreaseWillCounterCount() => willCounterCount++;

    public void DecreaseWillCounterCount() => willCounterCount--;
}
