/*
 * Ties a unit's action to the assists and counters that its result carries. Take makes an action
 * the current one, and WithCompany fills its helpers and counters. ExecuteCounters later shows
 * those counters and calls ApplyCounter on the units that answer. willCounterCount rises when a
 * melee counter of another unit is queued and falls when its blow begins or is dropped; while it
 * is above zero, CanGoToDyingState refuses death. Helpers act through ApplyAssist and must report
 * back through OnAssistFinish.
 */
using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// Assists and counters.
public sealed partial class Unit
{
    /// Counters that the unit still has to show. It does not die before.
    int willCounterCount;

    /// <summary>
    /// A counter without a result or a skill gives null here, which also counts as ranged. Nobody
    /// moves for it, so WillCounter reserves no unit.
    /// </summary>
    static bool IsRanged(LinkedUnitSkillResult linked) => linked.skillResult?.skill?.IsFlagSet(SkillInfoFlags.Distance) != false;

    /// <summary>
    /// The unit with the most effects decides, because units show theirs side by side. With 1
    /// effect on one unit and 3 on another, the time is 3 pauses; with no result or no units it is
    /// 0.
    /// </summary>
    static float TimeFor(SkillResult? result) =>
        Pause * (result?.unitEffects.Select(e => e.skillEffectResults.Count).DefaultIfEmpty().Max() ?? 0);

    /// Starts an action with its assists and counters.
    UnitAction Take(UnitAction next)
    {
        if (action is { counters.Count: > 0 } unfinished && !IsStillAssisted())
        {
            Log.Error("Error! a unit is executing a counter, but it still has some in reserve... that probably means self counter or loop");
            // Each reservation made in AddCounters has to be given back, or the unit that was to
            // counter could not die any more.
            foreach (var dropped in unfinished.counters)
                if (WillCounter(dropped) is { } other)
                    other.DecreaseWillCounterCount();
            unfinished.counters.Clear();
        }
        return action = WithCompany(next);
    }

    /// Adds the assists and counters of an action.
    UnitAction WithCompany(UnitAction next)
    {
        foreach (var linked in next.result.linkedSkillResults)
            if (linked.linkedSkillType == LinkedSkillType.Assist && UnitOn(linked.unitSlot) is { } helper)
                next.helpers.Add(helper);
        AddCounters(next.result);
        return next;

        // A counter placed on this unit itself never runs as a separate action, so the counters
        // linked to its result are collected into the same action, right after it.
        void AddCounters(SkillResult result)
        {
            foreach (var linked in result.linkedSkillResults)
            {
                if (linked.linkedSkillType != LinkedSkillType.Counter)
                    continue;
                next.counters.Add(linked);
                if (PlaceOf(linked.unitSlot) == SlotSelecter && linked.skillResult != null)
                    AddCounters(linked.skillResult);
                WillCounter(linked)?.IncreaseWillCounterCount();
            }
        }
    }

    /// The unit that moves here for a counter, if it is another one.
    Unit? WillCounter(LinkedUnitSkillResult counter) =>
        IsRanged(counter) || PlaceOf(counter.unitSlot) == SlotSelecter ? null : UnitOn(counter.unitSlot);

    /// <summary>
    /// Runs on the helper. Each way out leads to assisted.OnAssistFinish, because the assisted unit
    /// counts as assisted until then.
    /// </summary>
    public void ApplyAssist(Unit assisted, SlotSelecter? place, SkillResult? result)
    {
        if (result?.skill == null)
        {
            assisted.OnAssistFinish(this);
            return;
        }
        if (result.forcedActionSourceEffect != null)
            OnForcedAISkillEffectReceivedEvent?.Invoke(result.forcedActionSourceEffect);
        if (result.status == SkillResultStatus.Prevented)
        {
            OnSkillFailureEffectReceivedEvent?.Invoke(result.statusSourceEffect, false);
            StartRoutine(ShowFailureAndEndTurn(result, null));
            assisted.OnAssistFinish(this);
            return;
        }
        // The result is shown as an action of the helper. Finish is handed over as its callback,
        // so the assisted unit is told only when that action is over.
        Take(Begin(new(result, place, result.skill, Finish) { isAssist = true }));
        StartAction();
        currentUnitVisual?.UpdateUnitColor();

        void Finish()
        {
            Rest();
            assisted.OnAssistFinish(this);
        }
    }

    public void OnAssistFinish(Unit helper)
    {
        // The search itself removes the helper and stops at the first action that had it. With two
        // helpers, the first report raises nothing and the second raises the event.
        if (actions.Find(a => a.helpers.Remove(helper)) is { helpers.Count: 0 })
            OnUnitAssistFinished?.Invoke(this);
    }

    /// Shows ranged counters at the same time, and melee counters one after the other.
    IEnumerator ExecuteCounters(UnitAction answered)
    {
        // The work goes on over a copy, and the action's own list is emptied first. Otherwise Take
        // would drop these counters as unfinished if a new action began meanwhile.
        var counters = answered.counters.ToArray();
        answered.counters.Clear();
        foreach (var counter in counters)
        {
            if (PlaceOf(counter.unitSlot) == SlotSelecter)
            {
                if (!IsRanged(counter))
                    Log.Error("Counter Error: a unit is countering on self, we don't support this");
                yield return Wait.Seconds(Pause);
                // If the shown health is gone, the death is played to its end before the result
                // appears.
                while (health.IsGone && CurrentState != State.Dead)
                    yield return null;
                if (counter.skillResult == null)
                    continue;
                LaunchCurrentActionSkillEffectSequence(counter.skillResult, true);
                yield return Wait.Seconds(TimeFor(counter.skillResult));
            }
            else if (UnitOn(counter.unitSlot) is { } other)
            {
                if (!IsRanged(counter))
                {
                    // A melee counter waits until the other unit stands idle or dead and is not
                    // acting. An action that only waits for helpers does not hold it up.
                    while (other.IsAlive() && (!other.IsIdleOrDeath() || other.IsActionRunning() && !other.IsStillAssisted()))
                        yield return null;
                    yield return null;
                }
                // The unit may have been removed during the wait.
                if (!other.IsAlive())
                    continue;
                var blow = other.ApplyCounter(PlaceOf(counter.target), counter.skillResult);
                // A melee counter has a result with a skill, so ApplyCounter returned an action
                // here. A null blow would never equal Waiting, and is possible only for counters
                // that count as ranged, which skip this loop.
                while (!IsRanged(counter) && other.IsAlive() && blow?.activity != UnitActivity.Waiting)
                    yield return null;
            }
        }
    }

    /// Returns the action that shows the counter, if it needs one.
    public UnitAction? ApplyCounter(SlotSelecter? place, SkillResult? result)
    {
        if (result == null)
            return null;
        if (result.skill == null)
        {
            // A change without a skill only has to be shown.
            LaunchCurrentActionSkillEffectSequence(result, true);
            return null;
        }
        // Changes of a unit's own values are also shown by this method.
        if (result.skill.skillType == SkillType.Counter)
            BattleSounds.Play(BattleSounds.Of("counter"));
        if (result.skill.IsFlagSet(SkillInfoFlags.Distance))
        {
            // Without an animation, it does not replace an action that is still shown.
            var shot = WithCompany(Begin(new(result, place, result.skill, Rest)));
            LaunchCurrentActionSkillEffectSequence(result, true);
            EndAction(shot, TimeFor(result));
            return shot;
        }
        // Melee counters use the unit's ActionA skill for the movement and animation, while the
        // values shown come from the result. The reservation is given back only after Take has
        // made the blow the current action.
        var blow = Take(Begin(new(result, place, BattleLibUnit.GetSkillFromType(SkillType.ActionA), Rest)));
        DecreaseWillCounterCount();
        if (incapacitatedStatus)
            currentUnitVisual?.animator.SetBool("Incapacitated", false);
        StartRoutine(WaitIdleToLaunchAction(blow));
        return blow;
    }

    /// <summary>
    /// Also used by EnterFirstState when the unit is busy with another state. It goes on with the
    /// action from Idle, or shows only the results from Dead.
    /// </summary>
    IEnumerator WaitIdleToLaunchAction(UnitAction next)
    {
        while (!IsIdleOrDeath())
            yield return null;
        if (IsIdle())
        {
            EnterFirstState(next);
            currentUnitVisual?.UpdateUnitColor();
            yield break;
        }
        // Dead units play no animation, but their results must be shown.
        LaunchCurrentActionSkillEffectSequence(next.result, true);
        EndAction(next);
    }
}
