using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// Reels from a hit. Further hits push on.
sealed class UnitStateHit : StateMachineState
{
    Unit unit = null!;
    UnitDamageInfo damageInfo = null!;

    public override void Init(StateMachineStateParameters? parameters)
    {
        var hit = (UnitStateHitParameters)parameters!;
        (unit, damageInfo) = (hit.unit, hit.damageInfo);
    }

    public override void OnEnter()
    {
        base.OnEnter();
        if (!unit.UnitIsFreeze())
            Reel(damageInfo.strength);
        Feel(damageInfo);
        unit.StartShake();
    }

    void Reel(UnitDamageInfo.DamageStrength strength) =>
        unit.SendTriggerToAnimator(strength == UnitDamageInfo.DamageStrength.STRONG ? "HitBig" : "HitSmall");

    void Feel(UnitDamageInfo info)
    {
        var strong = info.strength == UnitDamageInfo.DamageStrength.STRONG;
        unit.PlayHurtSound();
        unit.PushUnit(strong);
        unit.AddGenericHitFx(strong);
    }

    /// A stronger one turns the reaction into a great one; the others only add to it.
    public void addDamage(UnitDamageInfo info)
    {
        var reels = unit.GetVisual()?.IsReeling == true;
        if (!reels || damageInfo.strength < info.strength)
        {
            damageInfo.isCritical |= reels;
            damageInfo.strength = info.strength;
            if (!unit.UnitIsFreeze())
                Reel(info.strength);
        }
        Feel(info);
    }

    public override void Update()
    {
        if (unit.GetVisual()?.IsReeling != true)
            FinishState();
    }

    public override void OnLeaveState() => FinishState();

    public override void FinishState()
    {
        if (IsStateRunning())
        {
            unit.ResetPushUnit();
            unit.EndShake();
        }
        base.FinishState();
    }
}
