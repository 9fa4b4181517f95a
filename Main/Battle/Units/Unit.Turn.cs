using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The turns of a unit: using skills and ending the turn.
public sealed partial class Unit
{
    const float waitWithoutChoice = 1;

    /// Null while the unit does nothing.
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

    /// Set until <see cref="EndTurnWhenPossible"/> ends the turn.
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
            LetTurnPass();
        CheckIncapacitatedAnimState();
    }

    public void UnitTurnSkip()
    {
        UnSelect();
        OnUnitTurnSkipEvent?.Invoke(this);
    }

    void LetTurnPass()
    {
        BattleLibUnit.DoNothingThisTurn();
        BeginSequence();
        StartRoutine(EndTurnWhenPossible(waitWithoutChoice));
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
            outline.owner.Active = selected;
    }

    public bool CanUseUltimate() => BattleLibUnit.CanUseSkill(SkillType.Ultimate);

    public bool HasUltimate() => BattleLibUnit.GetSkillFromType(SkillType.Ultimate) != null;

    public bool IsForcedAITriggered() => BattleLibUnit.IsForcedAITriggered();

    public void SetNextForcedSkillType(SkillType type) => forceNextSkillType = type;

    public bool CheckIfNoActionPossible() => !Chances.CanAct(BattleLibUnit);

    public bool SkillHasValidTarget(SkillType type) => Chances.HasTarget(BattleLibUnit, type);

    /// Uses a skill that the player has chosen.
    public void UseSkill(SkillType type, SlotSelecter place)
    {
        forceNextSkillType = SkillType.None;
        if (!BattleLibUnit.CanUseSkill(type) || BattleLibUnit.UseSkill(type, place.unitSlot, out var result) is not { } chosen)
            return;
        unitIsPlaying = true;
        Begin(PlaceOf(chosen), result);
    }

    /// Lets the AI act.
    public void PlayAI(SlotSelecter? defaultTarget)
    {
        unitIsPlaying = true;
        UnitAIResult result;
        if (forceNextSkillType != SkillType.None)
            ForceSkill(out result, defaultTarget);
        else
            result = BattleLibUnit.PlayAI(defaultTarget?.unitSlot);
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
            result = BattleLibUnit.ForceAIPlaySkill(forceNextSkillType, defaultTarget?.unitSlot);
        else
            Log.Error("The forced skill can't be used");
    }

    /// Uses a skill out of turn, for a script. Without a target it takes the first living enemy.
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
            // The target is a position, because it may be empty, for example for a summon.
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

    /// Ends an action, an assist or a counter when everything that it triggered has been shown.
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

    /// After a victory, living units wake up and celebrate.
    public void Rejoice()
    {
        currentUnitVisual?.UpdateUnitColor();
        currentUnitVisual?.animator.SetInt("ActionType", UnitAnimator.Pose);
        currentUnitVisual?.animator.SetTrigger("StartAction");
    }

    /// Ends the turn, or lets the unit act again if it can.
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
                LetTurnPass();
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

    /// The unit is acting or still has results to show.
    public bool IsBusy => HasEffectsToShow || actionRunning || actionIsStart || willCounterCount > 0;

    /// Plays the incapacitated animation while all skills are locked.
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
