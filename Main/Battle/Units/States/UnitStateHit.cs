/*
 * Lets the figure reel, shake and be pushed when the unit is hit. The state lasts as long as the
 * figure reels, which Update checks; addDamage feeds further hits into the running state, and
 * FinishState resets the push and the shake.
 */
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// The reaction to a hit. Further hits extend it.
sealed class UnitStateHit : UnitState<UnitStateHitParameters>
{
    UnitDamageInfo damageInfo => Parameters.damageInfo;

    public override void OnEnter()
    {
        base.OnEnter();
        // A frozen unit gets no hit animation and no hurt sound, but is still pushed and shaken.
        if (!unit.UnitIsFreeze())
            Reel(damageInfo.strength);
        Feel(damageInfo);
        unit.currentUnitVisual?.StartShake();
    }

    void Reel(UnitDamageInfo.DamageStrength strength) =>
        unit.currentUnitVisual?.animator.SetTrigger(strength == UnitDamageInfo.DamageStrength.STRONG ? "HitBig" : "HitSmall");

    void Feel(UnitDamageInfo info)
    {
        var strong = info.strength == UnitDamageInfo.DamageStrength.STRONG;
        if (!unit.UnitIsFreeze())
            BattleSounds.Play(unit.currentUnitVisual?.hurtSound);
        unit.currentUnitVisual?.PushUnit(strong);
        unit.AddGenericHitFx(strong);
    }

    /// A stronger hit switches to the strong reaction; others only extend the current one.
    public void addDamage(UnitDamageInfo info)
    {
        // A weak hit during a strong reaction only adds its push, sound and effect. Once the
        // figure no longer reels, a hit of either strength starts a new reaction.
        if (unit.currentUnitVisual?.IsReeling != true || damageInfo.strength < info.strength)
        {
            // This changes the info object of the first hit, so the next hit is compared with the
            // reaction now playing.
            damageInfo.strength = info.strength;
            if (!unit.UnitIsFreeze())
                Reel(info.strength);
        }
        Feel(info);
    }

    public override void Update()
    {
        if (unit.currentUnitVisual?.IsReeling != true)
            FinishState();
    }

    /// <summary>
    /// Ends the reaction instead of resuming it when another state covers this one.
    /// </summary>
    public override void OnLeaveState() => FinishState();

    public override void FinishState()
    {
        if (IsStateRunning())
        {
            unit.currentUnitVisual?.ResetPushUnit();
            unit.currentUnitVisual?.EndShake();
        }
        base.FinishState();
    }
}
