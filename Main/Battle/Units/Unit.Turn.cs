using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// A unit's turn: what it can do, how a skill begins, and how the turn is handed on.
public sealed partial class Unit
{
    const float waitWithoutChoice = 1;

    /// None while there is nothing to do.
    UnitAction? action;
    SkillType forceNextSkillType;
    bool isWaitingToResurrect;
    bool unitIsPlaying;
    bool unitIsFreeze;
    bool incapacitatedStatus;

    /// How many actions, assists and counters of this unit are being played. They may overlap.
    int runningSequences;

    /// How many of them have not ended yet, including everything that they triggered.
    int openSequences;

    bool actionRunning => runningSequences > 0;
    bool actionIsStart => openSequences > 0;

    /// <see cref="EndTurnWhenPossible"/> ends it.
    void BeginSequence()
    {
        runningSequences++;
        openSequences++;
        handedOver = null;
    }

    static SlotSelecter? PlaceOf(UnitSlot? slot) => slot?.clientRef as SlotSelecter;

    static Unit? UnitOn(UnitSlot? slot) => PlaceOf(slot)?.unitOnSpot is { } unit && unit.IsAlive() ? unit : null;

    public void PlayerTurnStart()
    {
        if (BattleLibUnit.IsDead() || actionRunning || actionIsStart)
            return;
        currentUnitVisual?.animator.SetFloat("Idles", UnitRandomIdleAnimationBehaviour.Ready);
        currentUnitVisual?.animator.SetTrigger("Activate");
    }

    public void UnitTurnStart()
    {
        OnUnitTurnStartEvent?.Invoke(this);
        if (CheckIfNoActionPossible())
            LetTurnPass(waitWithoutChoice);
        CheckIncapacitatedAnimState();
    }

    public void UnitTurnSkip()
    {
        UnSelect();
        OnUnitTurnSkipEvent?.Invoke(this);
    }

    void LetTurnPass(float delay)
    {
        BattleLibUnit.DoNothingThisTurn();
        BeginSequence();
        StartRoutine(EndTurnWhenPossible(delay));
    }

    public void Select() => ShowSelection(true);

    public void UnSelect() => ShowSelection(false);

    void ShowSelection(bool selected)
    {
        if (selected)
            currentUnitVisual?.Select();
        else
            currentUnitVisual?.UnSelect();
        if (ShouldDisplayUltimatePortait())
            outline.owner.SetActive(selected);
    }

    public bool CanUseUltimate() => BattleLibUnit.CanUseSkill(SkillType.Ultimate);

    public bool HasUltimate() => BattleLibUnit.GetSkillFromType(SkillType.Ultimate) != null;

    public bool IsForcedAITriggered() => BattleLibUnit.IsForcedAITriggered();

    public void SetNextForcedSkillType(SkillType type) => forceNextSkillType = type;

    public bool CheckIfNoActionPossible() => !Chances.CanAct(BattleLibUnit);

    public bool SkillHasValidTarget(SkillType type) => Chances.HasTarget(BattleLibUnit, type);

    /// The player's choice.
    public void UseSkill(SkillType type, SlotSelecter place)
    {
        forceNextSkillType = SkillType.None;
        if (!BattleLibUnit.CanUseSkill(type) || BattleLibUnit.UseSkill(type, place.unitSlot, out var result) is not { } chosen)
            return;
        unitIsPlaying = true;
        Begin(PlaceOf(chosen), result);
    }

    /// The unit decides for itself.
    public void PlayAI(SlotSelecter? defaultTarget)
    {
        unitIsPlaying = true;
        UnitAIResult result;
        if (forceNextSkillType != SkillType.None)
            ForceSkill(out result, defaultTarget);
        else
            BattleLibUnit.PlayAI(out result, defaultTarget?.unitSlot);
        forceNextSkillType = SkillType.None;
        if (result.skillResult == null)
        {
            UnSelect();
            FlagUnitHasPlayed();
            return;
        }
        var custom = (result.aiAction?.clientRef as UnitAIActionData)?.customAnimation ?? UnitCustomAnimation.None;
        Begin(PlaceOf(result.target), result.skillResult, custom);
    }

    public void ForceSkill(out UnitAIResult result, SlotSelecter? defaultTarget)
    {
        result = default;
        if (BattleLibUnit.CanUseSkill(forceNextSkillType))
            BattleLibUnit.ForceAIPlaySkill(forceNextSkillType, out result, defaultTarget?.unitSlot);
        else
            Log.Error("The forced skill can't be used");
    }

    /// A script lets the unit act out of turn; without a target it takes the first enemy that stands.
    public void UseScriptedSkill(Skill skill, SlotSelecter? place, UnitCustomAnimation customAnimation)
    {
        place ??= PlaceOf(BattleLibUnit.player.GetOpponent()?.GetUnitSlots().FirstOrDefault(s => s.unit?.IsDead() == false));
        if (place == null || BattleLibUnit.UseSkill(skill, place.unitSlot, out var result, true) is not { } chosen)
            return;
        ApplyActionResult(PlaceOf(chosen), result, customAnimation, static () => { });
    }

    void Begin(SlotSelecter? place, SkillResult? result, UnitCustomAnimation custom = UnitCustomAnimation.None)
    {
        if (result != null && Battle.GetNumberOfResurrectingUnits() > 0)
            StartRoutine(WaitResurrectingUnits(result, () => ApplyActionResult(place, result, custom, FlagUnitHasPlayed)));
        else
            ApplyActionResult(place, result, custom, FlagUnitHasPlayed);
    }

    IEnumerator WaitResurrectingUnits(SkillResult result, Action then)
    {
        if (isWaitingToResurrect)
            yield break;
        isWaitingToResurrect = true;
        foreach (var effects in result.unitEffects)
            while (effects.unitSlot.unit is { } unit && Battle.IsResurrecting(unit))
                yield return null;
        isWaitingToResurrect = false;
        then();
    }

    void ApplyActionResult(SlotSelecter? place, SkillResult? result, UnitCustomAnimation custom, Action then)
    {
        UnSelect();
        BeginSequence();
        if (result?.skill == null)
        {
            StartRoutine(EndTurnWhenPossible(0));
            return;
        }
        if (result.forcedActionSourceEffect != null)
            OnForcedAISkillEffectReceivedEvent?.Invoke(result.forcedActionSourceEffect);
        if (result.status == SkillResultStatus.Prevented)
        {
            OnSkillFailureEffectReceivedEvent?.Invoke(result.statusSourceEffect, false);
            StartRoutine(ShowFailureAndEndTurn(result, true));
            return;
        }
        var next = Take(new(result, place, result.skill, then) { customAnimation = custom });
        if (next.skillType == SkillType.Passive1)
        {
            PlayPassivAction(result);
            EndAction(next);
            return;
        }
        if (next.skillType == SkillType.Ultimate && Battle.ultimateSkillCinematicController is { } cinematic && cinematic.IsAlive())
        {
            if (ShouldDisplayUltimatePortait())
                (Controller as IHudControllerInterface)?.GetHud()?.RefreshUltimateSkillEnergy();
            next.cinematic = cinematic;
            // The place, not the unit: somebody may be called to an empty one.
            cinematic.StartAnimation(SlotSelecter, place ?? SlotSelecter, result);
        }
        else
            StartAction();
    }

    public void StartAction()
    {
        if (action != null)
            EnterFirstState(action);
    }

    /// Closes an action, an assist or a counter, once everything that it set off has been shown.
    public IEnumerator EndTurnWhenPossible(float delay, UnitAction? played = null)
    {
        if (incapacitatedStatus)
            currentUnitVisual?.animator.SetBool("Incapacitated", true);
        while (played?.helpers.Count > 0)
            yield return null;
        yield return null;
        if (delay > 0)
            yield return Wait.Seconds(delay);
        while (HasEffectsToShow)
            yield return null;
        runningSequences = Math.Max(0, runningSequences - 1);
        DieIfDue();
        if (played != null)
            yield return ExecuteCounters(played);
        while (HasEffectsToShow)
            yield return null;
        foreach (var side in Battle.GetPlayers())
            while (side.IsAlive() && !side.IsReady())
                yield return null;
        openSequences = Math.Max(0, openSequences - 1);
        DieIfDue();
        if (action == played)
            action = null;
        (played?.then ?? FlagUnitHasPlayed)();
    }

    bool HasEffectsToShow => hasNotLaunchedEffectsYet || delayedEffectsInQueue > 0;

    void Rest()
    {
        currentUnitVisual?.UpdateUnitColor(false);
        currentUnitVisual?.animator.SetFloat("Idles", UnitRandomIdleAnimationBehaviour.Normal);
    }

    /// The battle is won: whoever still stands wakes up, and hops.
    public void Rejoice()
    {
        currentUnitVisual?.UpdateUnitColor();
        currentUnitVisual?.animator.SetTrigger("Activate");
    }

    /// Hands the turn back, or acts once more when the unit may.
    public void FlagUnitHasPlayed()
    {
        unitIsPlaying = false;
        Battle.LetHealthMeetLibrary();
        Battle.DestroyUnitIfNeeded();
        if (BattleLibUnit.hasPlayed || Battle.IsBattleOver())
            Rest();
        else if (!BattleLibUnit.IsDead())
        {
            if (CheckIfNoActionPossible() || Controller.GetFirstAliveEnemy() == null)
                LetTurnPass(waitWithoutChoice);
            else
            {
                Select();
                Controller.OnUnitActionStart(this);
            }
            return;
        }
        Battle.NotifyUnitFinishAction(this);
        OnUnitTurnEndEvent?.Invoke(this);
    }

    /// Acts, or has something left to show.
    public bool IsBusy => HasEffectsToShow || actionRunning || actionIsStart || willCounterCount > 0;

    /// Hangs its head while every one of its skills is locked.
    public void CheckIncapacitatedAnimState()
    {
        incapacitatedStatus =
            (!HasUltimate() || BattleLibUnit.IsSkillLocked(SkillType.Ultimate))
            && BattleLibUnit.GetAllActionSkills().Index().All(a => BattleLibUnit.IsSkillLocked(SkillSlots.ActionAt(a.Index)));
        currentUnitVisual?.animator.SetBool("Incapacitated", incapacitatedStatus);
    }

    public void SetUnitIsFreeze(bool value)
    {
        unitIsFreeze = value;
        ApplyFreezeLook();
    }

    void ApplyFreezeLook()
    {
        if (unitIsFreeze)
            currentUnitVisual?.ChangeSpeedAtThisState("Incapacitated", 0);
        else
        {
            currentUnitVisual?.StopSpeedChange();
            currentUnitVisual?.animator.speed = 1;
        }
    }
}
