/*
 * Carries a unit's turn from the choice of a skill to the end of its display. The player, the AI
 * or a script picks the skill, the battle library returns its result, and Begin puts that into a
 * UnitAction on the actions list. ApplyActionResult then chooses how to show it, and
 * EndTurnWhenPossible waits for the consequences, takes the action off the list and calls its
 * follow-up. For ordinary turns this is FlagUnitHasPlayed, which reports the end of the turn or
 * lets the unit act again. An action that has begun must reach EndTurnWhenPossible, or the unit
 * stays busy.
 */
using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The turns of a unit: using skills and ending the turn.
public sealed partial class Unit
{
    const float waitWithoutChoice = 1;

    /// From the choice of an action until everything that it has caused has been shown. A unit may assist or strike back meanwhile, so
    /// several can overlap.
    readonly List<UnitAction> actions = [];

    /// The one whose animation the unit shows.
    UnitAction? action;
    /// <summary>
    /// Holds for one choice: both UseSkill and PlayAI set it back to None, whether or not the skill
    /// could be used.
    /// </summary>
    SkillType forceNextSkillType;
    bool unitIsFreeze;
    bool incapacitatedStatus;

    /// <summary>
    /// Acting outweighs ShowingResults. If the unit's own action is showing results while its
    /// counter is still acting, the unit counts as Acting.
    /// </summary>
    public UnitActivity Activity =>
        actions.Count == 0 ? UnitActivity.Waiting
        : actions.Exists(static a => a.activity == UnitActivity.Acting) ? UnitActivity.Acting
        : UnitActivity.ShowingResults;

    /// <see cref="EndTurnWhenPossible"/> ends the action.
    UnitAction Begin(UnitAction next)
    {
        actions.Add(next);
        return next;
    }

    static SlotSelecter? PlaceOf(UnitSlot? slot) => slot?.clientRef as SlotSelecter;

    static Unit? UnitOn(UnitSlot? slot) => PlaceOf(slot)?.unitOnSpot is { } unit && unit.IsAlive() ? unit : null;

    public void PlayerTurnStart()
    {
        if (BattleLibUnit.IsDead() || Activity != UnitActivity.Waiting)
            return;
        currentUnitVisual?.animator.SetFloat("Idles", UnitRandomIdleAnimationBehaviour.Ready);
        currentUnitVisual?.animator.SetTrigger("Activate");
    }

    public void UnitTurnStart()
    {
        // Listeners run before the check, so whatever they change in the library still decides
        // whether the unit can act.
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
        // The library is told first, because FlagUnitHasPlayed later reads hasPlayed from it. The
        // action has an empty result and skips ApplyActionResult, so nothing is animated and only
        // the wait remains.
        BattleLibUnit.DoNothingThisTurn();
        EndAction(Begin(new(new(), null, null, FlagUnitHasPlayed)), waitWithoutChoice);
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

    /// Uses a skill that the player has chosen. Returns false if the library refuses it.
    public bool UseSkill(SkillType type, SlotSelecter place)
    {
        forceNextSkillType = SkillType.None;
        // The cheap question comes first, because UseSkill already carries the skill out in the
        // library. The slot it returns becomes the target, which need not be the place that was
        // passed in. On false no action has begun, so the unit is still free to choose.
        if (
            !BattleLibUnit.CanUseSkill(type)
            || BattleLibUnit.UseSkill(type, place.unitSlot, out var result) is not { } chosen
            || result == null
        )
            return false;
        ActWhenAllStand(result, PlaceOf(chosen), UnitCustomAnimation.None);
        return true;
    }

    /// Lets the AI act.
    public void PlayAI(SlotSelecter? defaultTarget)
    {
        UnitAIResult result;
        if (forceNextSkillType != SkillType.None)
            ForceSkill(out result, defaultTarget);
        else
            result = BattleLibUnit.PlayAI(defaultTarget?.unitSlot);
        // Cleared before FlagUnitHasPlayed can offer the unit another choice; otherwise a forced
        // skill that was refused would be tried again.
        forceNextSkillType = SkillType.None;
        // Also reached when ForceSkill could not use the skill, as it then leaves the default
        // result.
        if (result.skillResult == null)
        {
            UnSelect();
            FlagUnitHasPlayed();
            return;
        }
        var custom = (result.aiAction?.clientRef as UnitAIActionData)?.customAnimation ?? UnitCustomAnimation.None;
        ActWhenAllStand(result.skillResult, PlaceOf(result.target), custom);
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
        // Stays null if there is no opponent or none of its units lives; the method then returns
        // without an action.
        place ??= PlaceOf(BattleLibUnit.player.GetOpponent()?.GetUnitSlots().FirstOrDefault(s => s.unit?.IsDead() == false));
        if (place == null || BattleLibUnit.UseSkill(skill, place.unitSlot, out var result, true) is not { } chosen || result == null)
            return;
        // The follow-up is empty, so a scripted skill neither ends the turn nor reports it.
        ApplyActionResult(Begin(new(result, PlaceOf(chosen), result.skill, static () => { }) { customAnimation = customAnimation }));
    }

    /// Waits for units that are being revived, because the action may concern them.
    void ActWhenAllStand(SkillResult result, SlotSelecter? place, UnitCustomAnimation custom)
    {
        // Begun before any waiting, so the unit already counts as Acting while others are being
        // revived.
        var next = Begin(new(result, place, result.skill, FlagUnitHasPlayed) { customAnimation = custom });
        if (Battle.GetNumberOfResurrectingUnits() > 0)
            StartRoutine(WaitResurrectingUnits(next));
        else
            ApplyActionResult(next);
    }

    IEnumerator WaitResurrectingUnits(UnitAction next)
    {
        // Only the slots that this result affects matter here, though the caller counts revivals
        // in the whole battle. The slot is read again each frame, so the wait also ends if its
        // unit disappears.
        foreach (var effects in next.result.unitEffects)
            while (effects.unitSlot.unit is { } unit && Battle.IsResurrecting(unit))
                yield return null;
        ApplyActionResult(next);
    }

    void ApplyActionResult(UnitAction next)
    {
        var result = next.result;
        UnSelect();
        if (result.skill == null)
        {
            EndAction(next);
            return;
        }
        if (result.forcedActionSourceEffect != null)
            OnForcedAISkillEffectReceivedEvent?.Invoke(result.forcedActionSourceEffect);
        // A prevented skill is neither taken nor animated; the failure routine receives the action
        // instead.
        if (result.status == SkillResultStatus.Prevented)
        {
            OnSkillFailureEffectReceivedEvent?.Invoke(result.statusSourceEffect, false);
            StartRoutine(ShowFailureAndEndTurn(result, next));
            return;
        }
        Take(next);
        if (next.skillType == SkillType.Passive1)
        {
            PlayPassivAction(result);
            EndAction(next);
        }
        else if (next.skillType == SkillType.Ultimate && Battle.ultimateSkillCinematicController is { } cinematic && cinematic.IsAlive())
        {
            if (ShouldDisplayUltimatePortait())
                Controller.GetHud()?.RefreshUltimateSkillEnergy();
            next.cinematic = cinematic;
            // The target is a position, because it may be empty, for example for a summon.
            cinematic.StartAnimation(SlotSelecter, next.target ?? SlotSelecter, result);
        }
        else
            StartAction();
    }

    public void StartAction()
    {
        if (action != null)
            EnterFirstState(action);
    }

    void EndAction(UnitAction played, float delay = 0) => StartRoutine(EndTurnWhenPossible(played, delay));

    /// Ends an action, an assist or a counter when everything that it has caused has been shown.
    IEnumerator EndTurnWhenPossible(UnitAction played, float delay)
    {
        if (incapacitatedStatus)
            currentUnitVisual?.animator.SetBool("Incapacitated", true);
        // Assisting units come first. The extra frame after them means that the follow-up never
        // runs inside the call that ended the action.
        while (played.helpers.Count > 0)
            yield return null;
        yield return null;
        if (delay > 0)
            yield return Wait.Seconds(delay);
        while (HasEffectsToShow)
            yield return null;
        played.activity = UnitActivity.ShowingResults;
        DieIfDue();
        // Counters can cause effects of their own, so the queue of effects is waited for once more
        // afterwards.
        yield return ExecuteCounters(played);
        while (HasEffectsToShow)
            yield return null;
        foreach (var side in Battle.GetPlayers())
            while (side.IsAlive() && !side.IsReady())
                yield return null;
        played.activity = UnitActivity.Waiting;
        // Removed before the follow-up is called, because that may begin the next action, as
        // LetTurnPass does.
        actions.Remove(played);
        DieIfDue();
        // An overlapping assist or counter may have become the shown action meanwhile, and must
        // not be cleared.
        if (action == played)
            action = null;
        played.then();
    }

    void Rest()
    {
        currentUnitVisual?.UpdateUnitColor(false);
        currentUnitVisual?.animator.SetFloat("Idles", UnitRandomIdleAnimationBehaviour.Normal);
    }

    /// After a victory, living units celebrate.
    public void Rejoice()
    {
        currentUnitVisual?.animator.SetInt("ActionType", UnitAnimator.Pose);
        currentUnitVisual?.animator.SetTrigger("StartAction");
    }

    /// Ends the turn, or lets the unit act again if it can.
    public void FlagUnitHasPlayed()
    {
        Battle.MeetLibrary();
        Battle.DestroyUnitIfNeeded();
        // Three outcomes: a unit that has played, or whose battle is over, rests and reports its
        // end. A living one that has not played continues and returns without a report. A dead one
        // that has not played only reports.
        if (BattleLibUnit.hasPlayed || Battle.IsBattleOver())
            Rest();
        else if (!BattleLibUnit.IsDead())
        {
            // Passing leads back to this method through the follow-up of the new action.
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
    public bool IsBusy => Activity != UnitActivity.Waiting || HasEffectsToShow || willCounterCount > 0;

    /// Plays the incapacitated animation while all skills are locked.
    public void CheckIncapacitatedAnimState()
    {
        // A missing ultimate counts as locked. With two action skills, one of them unlocked, the
        // result is false; with no action skills at all, only the ultimate decides.
        incapacitatedStatus =
            (!HasUltimate() || BattleLibUnit.IsSkillLocked(SkillType.Ultimate))
            && BattleLibUnit.GetAllActionSkills().Index().All(a => BattleLibUnit.IsSkillLocked(SkillSlots.ActionAt(a.Index)));
        currentUnitVisual?.animator.SetBool("Incapacitated", incapacitatedStatus);
    }

    public void SetUnitIsFreeze(bool value)
    {
        // Remembered, because SetCurrentUnitVisual applies the look again to a new figure.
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
