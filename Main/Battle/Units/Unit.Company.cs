using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Who strikes along with a unit, and who strikes back.
public sealed partial class Unit
{
    readonly Dictionary<Unit, LinkedUnitSkillResult> assistList = [];
    readonly List<LinkedUnitSkillResult> counterList = [];
    bool assistMode;
    Unit? assistee;

    /// Counters that this unit is playing, and those that it has still to play: before them it does not fall.
    int counterStack,
        willCounterCount;

    static bool IsRanged(LinkedUnitSkillResult linked) => linked.skillResult?.skill?.IsFlagSet(SkillInfoFlags.Distance) != false;

    static float TimeFor(SkillResult? result) =>
        Pause * (result?.unitEffects.Select(e => e.skillEffectResults.Count).DefaultIfEmpty().Max() ?? 0);

    void InitAssistList(SkillResult result)
    {
        assistList.Clear();
        foreach (var linked in result.linkedSkillResults)
            if (linked.linkedSkillType == LinkedSkillType.Assist && UnitOn(linked.unitSlot) is { } helper)
                assistList[helper] = linked;
    }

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
            StartRoutine(ShowFailureAndEndTurn(result, false));
            assisted.OnAssistFinish(this);
            return;
        }
        Answer(place, result);
        (assistMode, assistee) = (true, assisted);
        StartAction();
        ReadLinkedResults(result);
        currentUnitVisual?.UpdateUnitColor();
    }

    /// An action that is not this unit's turn.
    void Answer(SlotSelecter? place, SkillResult result)
    {
        UnitCustomActionAnimation = UnitCustomAnimation.None;
        isScriptedAction = false;
        handedOver = null;
        BeginSequence();
        Prepare(place, result);
    }

    public void OnAssistFinish(Unit helper)
    {
        if (assistList.Remove(helper) && assistList.Count == 0)
            OnUnitAssistFinished?.Invoke(this);
    }

    void InitCounterList(SkillResult result, bool emptyExisting)
    {
        if (emptyExisting && counterList.Count > 0)
        {
            Log.Error("Error! a unit is executing a counter, but it still has some in reserve... that probably means self counter or loop");
            foreach (var dropped in counterList)
                if (!IsRanged(dropped) && PlaceOf(dropped.unitSlot) != SlotSelecter)
                    UnitOn(dropped.unitSlot)?.DecreaseWillCounterCount();
            counterList.Clear();
        }
        foreach (var linked in result.linkedSkillResults)
        {
            if (linked.linkedSkillType != LinkedSkillType.Counter)
                continue;
            counterList.Add(linked);
            if (PlaceOf(linked.unitSlot) == SlotSelecter)
            {
                if (linked.skillResult != null)
                    InitCounterList(linked.skillResult, false);
            }
            else if (!IsRanged(linked))
                UnitOn(linked.unitSlot)?.IncreaseWillCounterCount();
        }
    }

    /// Those from afar all at once; those who come over one after the other.
    IEnumerator ExecuteCounters()
    {
        var counters = counterList.ToArray();
        counterList.Clear();
        foreach (var counter in counters)
        {
            if (PlaceOf(counter.unitSlot) == SlotSelecter)
            {
                if (!IsRanged(counter))
                    Log.Error("Counter Error: a unit is countering on self, we don't support this");
                yield return Wait.Seconds(Pause);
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
                    while (other.IsAlive() && (!other.IsIdleOrDeath() || other.actionRunning))
                        yield return null;
                    yield return null;
                }
                if (!other.IsAlive())
                    continue;
                other.ApplyCounter(PlaceOf(counter.target), counter.skillResult);
                while (!IsRanged(counter) && other.IsAlive() && (other.actionRunning || other.actionIsStart))
                    yield return null;
            }
        }
    }

    public void ApplyCounter(SlotSelecter? place, SkillResult? result)
    {
        if (result == null)
            return;
        if (result.skill == null)
        {
            // A change that came by itself: it only has to be seen.
            LaunchCurrentActionSkillEffectSequence(result, true);
            return;
        }
        Answer(place, result);
        counterStack++;
        ReadLinkedResults(result);
        if (result.skill.IsFlagSet(SkillInfoFlags.Distance))
        {
            LaunchCurrentActionSkillEffectSequence(result, true);
            StartRoutine(EndTurnWhenPossible(TimeFor(result)));
            return;
        }
        DecreaseWillCounterCount();
        if (incapacitatedStatus)
            currentUnitVisual?.animator.SetBool("Incapacitated", false);
        var look = BattleLibUnit.GetSkillFromType(SkillType.ActionA);
        shouldMoveBeforeAttacking = place != null && look?.IsFlagSet(SkillInfoFlags.Distance) != true;
        StartRoutine(WaitIdleToLaunchAction(look?.clientRef as SkillData));
    }

    IEnumerator WaitIdleToLaunchAction(SkillData? look)
    {
        while (!IsIdleOrDeath())
            yield return null;
        if (IsIdle())
        {
            EnterFirstState(look);
            currentUnitVisual?.UpdateUnitColor();
            yield break;
        }
        // The fallen make no gestures, but what they do still counts.
        if (skillResult != null)
            LaunchCurrentActionSkillEffectSequence(skillResult, true);
        EndAction();
    }
}
