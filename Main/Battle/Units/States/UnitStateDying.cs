/*
 * Covers the time from a unit's fall to its return in three states: dying, dead and revived. They
 * work on the same grave, which each gets from the unit. Dying and reviving wait for an event of
 * the grave, or of the figure if there is no grave; the handlers clear a flag, and the next Update
 * finishes the state. The dead state has no such wait and ends when the unit has visible hit
 * points again.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The unit dies and is replaced by a grave.
sealed class UnitStateDying : UnitState<UnitStateParameters>
{
    DeathAnim? grave;
    UnitAnimationEventListener? listener;
    bool animationRunning;

    public override void OnEnter()
    {
        base.OnEnter();
        grave = unit.GetDeathAnim();
        if (grave != null)
            unit.ResetToOriginalVisual(false);
        // The figure may have been replaced, and the new one does not know this state.
        listener = unit.currentUnitVisual?.unitAnimationEventListener;
        // With neither a grave nor a listener there is nothing to wait for, and the first Update
        // finishes the state.
        animationRunning = grave != null || listener != null;
        unit.currentUnitVisual?.animator.SetTrigger("DeadTrigger");
        unit.currentUnitVisual?.animator.SetBool("Dead", true);
        if (grave != null)
        {
            unit.currentUnitVisual?.HideUnit();
            BattleEffects.Play("death", unit);
            grave.OnDyingAnimationDone += OnFallen;
            grave.PlayDyingAnim();
        }
        else if (listener != null)
            listener.OnAnimationEndEventReceived += OnAnimationEnd;
    }

    void OnAnimationEnd(StateInfo state) => OnFallen();

    void OnFallen() => animationRunning = false;

    public override void Update()
    {
        if (!animationRunning)
            FinishState();
    }

    public override void FinishState()
    {
        if (IsStateRunning())
        {
            // Removing a handler that was not added has no effect, so both can be removed
            // whichever event was used.
            if (grave != null)
                grave.OnDyingAnimationDone -= OnFallen;
            if (listener != null)
                listener.OnAnimationEndEventReceived -= OnAnimationEnd;
        }
        base.FinishState();
    }
}

/// The unit is dead until it is revived. Units that cannot stay as skeletons are removed with their grave.
sealed class UnitStateDead : UnitState<UnitStateParameters>
{
    DeathAnim? grave;

    public override void OnEnter()
    {
        base.OnEnter();
        // Units that can stay as skeletons, and units without a grave, remain as they are; the
        // others are removed when the grave reports its end.
        if (unit.canBeSkeleton || unit.GetDeathAnim() is not { } found)
            return;
        grave = found;
        grave.OnDeadAnimationDone += HideSkeleton;
        grave.Close();
    }

    void HideSkeleton()
    {
        grave!.OnDeadAnimationDone -= HideSkeleton;
        // The unit may have been revived, or be about to be, while the grave was still shown. It
        // must then not be removed.
        if (unit.Battle.IsResurrecting(unit.BattleLibUnit) || !unit.IsDead())
            return;
        grave.owner.Active = false;
        unit.Battle.AddUnitToBeDestroyed(unit);
    }

    public override void OnLeaveState() => FinishIfAlive();

    public override void OnBackToState() => FinishIfAlive();

    /// <summary>
    /// Checked when another state covers this one and when it becomes active again, since hit
    /// points may have risen in the meantime.
    /// </summary>
    void FinishIfAlive()
    {
        if (unit.GetVisibleHP() > 0)
            FinishState();
    }
}

/// The unit is revived.
sealed class UnitStateResurrect : UnitState<UnitStateParameters>
{
    DeathAnim? grave;
    UnitAnimationEventListener? listener;
    bool animationRunning;

    public override void OnEnter()
    {
        base.OnEnter();
        unit.owner.Active = true;
        // Takes back both animator settings made by UnitStateDying.
        unit.currentUnitVisual?.animator.ResetTrigger("DeadTrigger");
        unit.currentUnitVisual?.animator.SetBool("Dead", false);
        grave = unit.GetDeathAnim();
        listener = unit.currentUnitVisual?.unitAnimationEventListener;
        animationRunning = grave != null || listener != null;
        if (grave != null)
        {
            grave.owner.Active = true;
            // The unit appears at the trigger, while the grave is still opening; the grave goes
            // only when the opening is done.
            grave.OnResurrectAnimationTrigger += ShowUnit;
            grave.OnResurrectAnimationDone += OnRisen;
            grave.PlayResurrectAnim();
        }
        else if (listener != null)
            listener.OnAnimationEndEventReceived += OnAnimationEnd;
    }

    void OnAnimationEnd(StateInfo state) => animationRunning = false;

    void ShowUnit() => unit.currentUnitVisual?.ShowUnit();

    void OnRisen()
    {
        unit.DestroyDeathAnim();
        // Repeated here so that the unit is visible even if the opening ended without its trigger.
        ShowUnit();
        animationRunning = false;
    }

    public override void Update()
    {
        if (!animationRunning)
            FinishState();
    }

    public override void OnExit()
    {
        if (listener != null)
            listener.OnAnimationEndEventReceived -= OnAnimationEnd;
        base.OnExit();
    }
}
