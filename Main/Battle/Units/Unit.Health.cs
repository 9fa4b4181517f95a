using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Reactions to hits and heals, death and revival.
public sealed partial class Unit
{
    UnitHealth health;

    /// The `bool` is true if a shield absorbed the whole hit.
    public event Action<Unit, UnitDamageInfo, bool>? OnDamageReceivedEvent;
    public event Action<Unit, UnitDamageInfo>? OnHealReceivedEvent;
    public event Action? OnUnitDeathEvent;
    public event Action? OnUnitResurrectEvent;

    /// For life bars, which otherwise only follow hits and heals.
    public event Action<Unit>? OnVisibleHealthCorrected;

    public float GetVisibleHP() => health.Points;

    public float GetVisibleShield() => health.Shield;

    public float GetCurrentHpPercentage() => health.Percentage;

    public bool IsVisuallyDead() => health.IsGone;

    public void AddDamage(UnitDamageInfo info)
    {
        var absorbed = health.Take(info);
        if (health.IsGone)
            PrepareToDyingState();
        else if (!absorbed && info.damage != 0)
            GoToTakeHitState(info);
        OnDamageReceivedEvent?.Invoke(this, info, absorbed);
    }

    public void AddHeal(UnitDamageInfo info)
    {
        if (health.IsGone && info.damage > 0)
        {
            GoToResurrectState();
            Battle.AddUnitToResurrect(this);
            OnUnitResurrectEvent?.Invoke();
        }
        health.Give(info);
        OnHealReceivedEvent?.Invoke(this, info);
        AddHealFx();
    }

    /// Changes the health without a number, for changes of stats and transformations.
    public void UpdateHpNoVisual(float value)
    {
        health.Change(value);
        DieIfDue();
    }

    public void OnAllEffectsApplied() => health.EndTurn();

    /// Adopts the library's health when everything has been shown.
    public void MeetLibrary(bool quietly)
    {
        // Effects that ended before they were shown have raised no event.
        End(effect => !BattleLibUnit.attachedSkillEffects.Contains(effect));
        var shown = health.Points;
        if (!health.Correct())
            return;
        if (!quietly)
        {
            Log.Warning($"{UnitConfig.GetUnitData()?.unitNameReference} shows {shown} hit points instead of {BattleLibUnit.currentHp}");
            Corrections++;
        }
        OnVisibleHealthCorrected?.Invoke(this);
        DieIfDue();
    }

    /// How often the shown health differed from the library's, in all battles.
    public static int Corrections { get; private set; }

    void DieIfDue()
    {
        if (health.IsGone)
            PrepareToDyingState();
    }

    public void PrepareToDyingState()
    {
        if (!CanGoToDyingState())
            return;
        GoToDyingState();
        RemoveSkillEffectsOnDeath();
        OnUnitDeathEvent?.Invoke();
    }

    public bool CanGoToDyingState() => willCounterCount <= 0 && CurrentState is not (State.Dying or State.Dead);

    public bool WillCounter() => willCounterCount > 0;

    public void IncreaseWillCounterCount() => willCounterCount++;

    public void DecreaseWillCounterCount() => willCounterCount--;
}
