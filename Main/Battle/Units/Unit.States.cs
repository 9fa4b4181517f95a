/*
 * Drives a unit's animation through a state machine. An action runs from EnterFirstState through
 * an optional preparation and approach to Action, then through an optional return and finish to
 * EndAction, and the flags of the UnitAction choose the steps. Each step starts the next from its
 * finished callback, so a state that does not finish holds up the whole action. Hits, death and
 * revival use the same machine and look at CurrentState first, since they must not break into an
 * action.
 */
using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The states of a unit during an action, and their order.
public sealed partial class Unit
{
    StateMachine? stateMachine;
    DeathAnim? deathAnim;

    /// <summary>
    /// Must run before a state is entered. The states after the factory are the transitions
    /// registered for it; there is none from Action or the two moves to Dying, for example.
    /// </summary>
    void CreateStateMachine()
    {
        stateMachine = new();
        Register(State.Idle, () => new UnitStateIdle(), State.PrepareAction, State.MoveToTarget, State.Hit, State.Action, State.Dying);
        Register(State.PrepareAction, () => new UnitStatePrepareAction(), State.MoveToTarget, State.Action);
        Register(State.MoveToTarget, () => new UnitStateMoveTo(), State.Action);
        Register(State.Action, () => new UnitStateAction(), State.Idle, State.ReturnToPos, State.FinishAction);
        Register(State.ReturnToPos, () => new UnitStateMoveTo(), State.FinishAction, State.Idle);
        Register(State.FinishAction, () => new UnitStateFinishAction(), State.Idle);
        Register(State.Hit, () => new UnitStateHit(), State.Dying);
        Register(State.Dying, () => new UnitStateDying(), State.Dead);
        Register(State.Dead, () => new UnitStateDead(), State.Resurrect);
        Register(State.Resurrect, () => new UnitStateResurrect(), State.Idle);
        // Last, because Idle has to be registered before it is entered.
        Enter(State.Idle, new UnitStateParameters(this));
    }

    void Register(State state, Func<StateMachineState> create, params ReadOnlySpan<State> next)
    {
        stateMachine!.RegisterState((int)state, create);
        foreach (var to in next)
            stateMachine.RegisterTransitionList((int)state, (int)to);
    }

    /// <summary>
    /// Without a callback, null is passed on and nothing follows when the state ends.
    /// </summary>
    void Enter(State state, StateMachineStateParameters parameters, Action? finished = null) =>
        stateMachine!.SetCurrentState((int)state, finished == null ? null : _ => finished(), parameters);

    /// Prepares the animation of an action.
    void InitActionAnimationStates(UnitAction next)
    {
        // Without a visual only the animator is skipped; the states still run.
        if (currentUnitVisual?.animator is not { } animator)
            return;
        // ActionA and skills not listed here share the value 1.
        animator.SetInt(
            "ActionType",
            next.skillType switch
            {
                SkillType.ActionB => 2,
                SkillType.Ultimate => 3,
                SkillType.ActionC => 4,
                SkillType.ActionD => 5,
                SkillType.ActionE => 6,
                _ => 1,
            }
        );
        animator.SetInt("CustomAnim", (int)next.customAnimation);
        animator.SetBool("HasPrepare", next.hasPrepareAnimation);
        animator.SetBool("HasFinish", next.hasFinishAnimation);
        animator.SetBool("MoveToAction", next.movesToTarget);
        animator.SetBool("Teleport", (UnitConfig.GetUnitData()?.forwardSpeed ?? 0) >= UnitStateMoveTo.INSTANT_SPEED_VALUE);
        // A step trigger left over from an earlier action is cleared, so that it cannot push the
        // new one forward.
        animator.ResetTrigger("StartActionStep");
        animator.SetTrigger("StartAction");
    }

    void EnterFirstState(UnitAction next)
    {
        // A hit is cut short for the action. In other states except Idle, WaitIdleToLaunchAction
        // waits and then calls this method again.
        if (CurrentState == State.Hit)
            stateMachine!.GetCurrentState()!.FinishState();
        else if (CurrentState != State.Idle)
        {
            // A unit that is being revived acts afterwards.
            StartRoutine(WaitIdleToLaunchAction(next));
            return;
        }
        InitActionAnimationStates(next);
        if (next.hasPrepareAnimation)
            Enter(State.PrepareAction, new UnitStateParameters(this), () => GoOn(next));
        else
            GoOn(next);
    }

    /// Moves to the target, or begins at once.
    void GoOn(UnitAction next)
    {
        if (next.movesToTarget)
            Enter(
                State.MoveToTarget,
                new UnitStateMoveToParameters(this, GetAttackPoint(next), UnitConfig.GetUnitData()!.forwardSpeed),
                () => GoToActionState(next)
            );
        else
            GoToActionState(next);
    }

    /// The position in front of the target from which the unit can reach it.
    Vector3 GetAttackPoint(UnitAction next)
    {
        // Needs a target, so it is called only for actions that move. The aim is the target's
        // slot, or the living unit on it, or that unit's custom attach point with the depth kept.
        const float inFront = 0.01f;
        var aim = next.target!.owner.position;
        if (next.target.unitOnSpot is { } other && other.IsAlive())
        {
            aim = (other.currentUnitVisual?.targetPoint ?? other.owner).position;
            if (next.result.skill!.clientRef is SkillData { useCustomTargetPosition: true } skill)
                aim = other.GetFxAttachNodes(skill.customTargetPosition).position with { Z = aim.Z };
        }
        // The offset from the unit to its range point is subtracted, so that this point lands on
        // the aim and not the unit's centre. With the unit at x 0, its range point at x 2 and the
        // aim at x 10, the unit stops at x 8.
        var reach = (currentUnitVisual?.GetAttackRangeForSkillType(next.skillType).position ?? owner.position) - owner.position;
        return aim - reach - new Vector3(0, inFront, inFront);
    }

    void GoToActionState(UnitAction next)
    {
        // The energy is credited right after the state is entered, not when the action ends.
        Enter(State.Action, new UnitStateAttackParameters(this, next.result), () => OnActionFinished(next));
        ProcessAttack(next.result);
    }

    /// <summary>
    /// Only a unit that moved to its target has to go back to its slot; the others go straight on.
    /// </summary>
    void OnActionFinished(UnitAction played)
    {
        if (played.cinematic.IsAlive())
            played.cinematic.StartFadeInStep();
        if (played.movesToTarget)
            Enter(
                State.ReturnToPos,
                new UnitStateMoveToParameters(this, UnitSlot.owner.position, UnitConfig.GetUnitData()!.backwardSpeed, -1),
                () => FinishOrEnd(played)
            );
        else
            FinishOrEnd(played);
    }

    /// <summary>
    /// Both the return and the action on the spot end here, so EndAction is reached with or without
    /// a finish animation.
    /// </summary>
    void FinishOrEnd(UnitAction played)
    {
        if (played.hasFinishAnimation)
            Enter(State.FinishAction, new UnitStateParameters(this), () => EndAction(played));
        else
            EndAction(played);
    }

    public void GoToTakeHitState(UnitDamageInfo info)
    {
        currentUnitVisual?.FlashUnit();
        // Further hits join the hit state that is running. A unit that is acting or in another
        // state only flashes.
        if (CurrentState == State.Hit)
            ((UnitStateHit)stateMachine!.GetCurrentState()!).addDamage(info);
        else if (!IsActionRunning() && CurrentState == State.Idle)
            Enter(State.Hit, new UnitStateHitParameters(this, info));
    }

    /// A unit does not die during its own action. This is called again at its end.
    void GoToDyingState()
    {
        // In other states nothing is entered, because an action has to reach its end first.
        if (CurrentState is State.Idle or State.Hit)
            Enter(State.Dying, new UnitStateParameters(this), GoToDeadState);
    }

    /// A unit that is revived while dying gets up afterwards.
    void GoToDeadState()
    {
        Enter(State.Dead, new UnitStateParameters(this));
        if (!health.IsGone)
            GoToResurrectState();
    }

    public void GoToResurrectState()
    {
        // While Dying, neither branch applies: GoToDeadState calls this again once the unit is
        // dead. In the last case the end is posted, because AddHeal registers the unit for revival
        // only after this call, and removing it at once would come too early.
        if (CurrentState == State.Dead)
            Enter(State.Resurrect, new UnitStateParameters(this), OnFinishResurrect);
        // The death was not shown yet, because the unit was acting.
        else if (CurrentState != State.Dying)
            MainThread.Post(OnFinishResurrect);
    }

    void OnFinishResurrect() => Battle.RemoveUnitToResurrect(this);

    /// The grave of this unit, created on first use.
    public DeathAnim? GetDeathAnim()
    {
        // The stored grave may have been destroyed meanwhile, so it is checked and not just
        // compared with null.
        if (deathAnim.IsAlive())
            return deathAnim;
        deathAnim = Battle.GetDeathAnim();
        if (deathAnim != null && originalUnitVisual.IsAlive())
        {
            var graph = originalUnitVisual.unitGraphObject;
            // The parent is set first, because the position, rotation and scale that follow are
            // relative to it.
            deathAnim.owner.SetParent(graph.Parent);
            (deathAnim.owner.localPosition, deathAnim.owner.localRotation) = (graph.localPosition - new Vector3(0, 0, 0.01f), 0);
            var size = originalUnitVisual.graveScale;
            // A negative width mirrors the grave for the side that is not Left: size 2 gives (-2,
            // 2).
            deathAnim.owner.localScale = new(TeamSide == BattleSceneManager.TeamSide.Left ? size : -size, size);
        }
        return deathAnim;
    }

    public void DestroyDeathAnim()
    {
        if (deathAnim.IsAlive())
            deathAnim.owner.Destroy();
        // Cleared so that GetDeathAnim fetches a new grave next time.
        deathAnim = null;
    }
}
