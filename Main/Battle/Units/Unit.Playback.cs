/*
 * Turns the results of skills into what the player sees on the units. PlaySkillFx announces a
 * result and starts its visual effects; LaunchCurrentActionSkillEffectSequence then shows it once
 * and spreads its effects over the units concerned. Visible effects wait their turn in
 * AddEffectDelayed, and AddEffect applies them through React and keeps the lasting ones in
 * skillEffectList. They leave that list through OnSkillEffectEnd, whether the library, a death or
 * another effect ends them. Pay brings damage and heals to the health when no hits do so.
 */
using System.Collections;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using SkillEffectData = Tarnwick.Records.SkillEffectData;

namespace Tarnwick.Main.Battle;

/// Shows the results of skills: lasting effects one after the other, failures, and the end of effects. Damage and heals of an action are
/// shown with its hits.
public sealed partial class Unit
{
    /// <summary>
    /// The lasting effects shown on this unit. An effect in this list has OnSkillEffectEnd
    /// subscribed to its end event; both are undone together.
    /// </summary>
    readonly List<SkillEffect> skillEffectList = [];

    /// The number of visible effects of this unit's skills, on any unit, that have not been shown yet.
    int delayedEffectsInQueue;

    /// Results that will be shown by a visual effect of their skill, which is playing.
    readonly List<SkillResult> announced = [];

    /// <summary>
    /// True while a result is announced but not yet shown, or while effects of this unit's skills
    /// are still waiting on some unit.
    /// </summary>
    bool HasEffectsToShow => announced.Count > 0 || delayedEffectsInQueue > 0;

    /// <summary>
    /// Raised for instant effects too, and before the effect enters the list.
    /// </summary>
    public event Action<Unit, SkillEffect>? OnSkillEffectReceivedEvent;
    /// <summary>
    /// Raised while the effect is still in the list, so GetShownEffects can still contain it for a
    /// listener.
    /// </summary>
    public event Action<Unit, SkillEffect>? OnSkillEffectEndEvent;
    public event Action<Unit, SkillEffect>? OnSkillEffectOverrideEvent;

    /// With the cause, and whether it was an effect of an opposed type.
    public event Action<SkillEffect?, bool>? OnSkillFailureEffectReceivedEvent;
    public event Action<SkillEffect>? OnForcedAISkillEffectReceivedEvent;

    /// <summary>
    /// In seconds, between two visible effects on one unit.
    /// </summary>
    static float Pause => UnitViewSharedConfig.GetInstance().delayBetweenEffects;

    /// <summary>
    /// Null if the effect has no data or its client reference is of another type; callers then go
    /// without visuals.
    /// </summary>
    static SkillEffectData? RecordOf(SkillEffectResult result) => result.source?.skillEffectData?.clientRef as SkillEffectData;

    /// <summary>
    /// This is the live list, not a copy, so it changes when effects begin or end.
    /// </summary>
    public IReadOnlyList<SkillEffect> GetShownEffects() => skillEffectList;

    /// Starts the visual effects of a skill, one of which shows the result. Without any, the result is shown at once.
    public void PlaySkillFx(SkillResult result)
    {
        // Announced before the effects start, because one of them may show the result immediately,
        // and a result that is not announced is ignored unless it is forced.
        announced.Add(result);
        if ((result.skill?.clientRef as SkillData)?.skillFxData.PlayFx(this, action?.target, result) is null or 0)
            LaunchCurrentActionSkillEffectSequence(result, false);
    }

    /// <summary>
    /// Without force, only the first call for an announced result shows it. With force, it is shown
    /// in any case and also taken off the announced list, so a visual effect that comes later does
    /// not repeat it.
    /// </summary>
    public void LaunchCurrentActionSkillEffectSequence(SkillResult result, bool forceImmediateDamage)
    {
        // A skill may have several visual effects, and each tries to show the result.
        if (!announced.Remove(result) && !forceImmediateDamage)
            return;
        foreach (var effects in result.unitEffects)
            if (PlaceOf(effects.unitSlot) is { } place)
                (UnitOn(effects.unitSlot) ?? this).PlaySkillEffectResultSequence(effects.skillEffectResults, place, forceImmediateDamage);
    }

    /// <summary>
    /// Visible effects are spaced by Pause, starting with no delay. With a pause of 0.5 seconds,
    /// three of them appear after 0, 0.5 and 1 second; damage, heals and effects without visuals do
    /// not move the delay on.
    /// </summary>
    public void PlaySkillEffectResultSequence(Few<SkillEffectResult?> results, SlotSelecter place, bool forceImmediateDamage)
    {
        var delay = 0f;
        foreach (var result in results)
        {
            if (result?.source == null)
                continue;
            var (kind, record) = (result.source.Kind, RecordOf(result));
            if (kind is EffectKind.Hurts or EffectKind.Heals)
            {
                record?.skillFx.PlayFx(result);
                // Without force, the health is left alone here, because the hits of the action
                // change it.
                if (forceImmediateDamage)
                    UnitOn(result.source.target)?.Pay(result);
                foreach (var removed in result.removedSkillEffects)
                    OnSkillEffectEnd(removed, true);
            }
            else if (record != null && (record.HasVisualRepresentation() || record.ingameText.Length > 0))
            {
                // The sender is charged for the wait, not the receiver. The count rises before the
                // routine starts, so the sender has effects to show from this moment.
                var sender = UnitOn(result.source.sender) ?? this;
                sender.delayedEffectsInQueue++;
                StartRoutine(AddEffectDelayed(result, delay, place, sender));
                delay += Pause;
                // A drain is visible like a lasting effect but also moves health, so a forced
                // result pays it now and only its display is delayed.
                if (forceImmediateDamage && kind == EffectKind.Drains)
                    UnitOn(result.source.target)?.Pay(result);
            }
            else
                AddEffectAt(place, result);
        }
    }

    /// Shows the whole damage or heal of an effect at once, not split over several hits.
    public void Pay(SkillEffectResult result)
    {
        // The caller must pass a result with a source and its data.
        var data = result.source!.skillEffectData!;
        if (result.source.Kind.GivesHealth())
            AddHeal(UnitDamageInfo.Of(result, data));
        else
            AddDamage(UnitDamageInfo.Of(result, data));
        // A drain concerns two units: this one gets the main value, and the sender is healed by
        // the secondary value.
        if (result.source.Kind == EffectKind.Drains)
            UnitOn(result.source.sender)?.AddHeal(Drained(result));
    }

    static UnitDamageInfo Drained(SkillEffectResult result) =>
        UnitDamageInfo.Whole(SkillEffectType.Heal, result.secondaryValue, SkillEffectFlags.None, result.sourceHPChange);

    /// <summary>
    /// The receiver is chosen when the effect is shown, not when it was queued. If the place has no
    /// living unit object by then, this unit takes it.
    /// </summary>
    void AddEffectAt(SlotSelecter place, SkillEffectResult result) =>
        (place.unitOnSpot.IsAlive() ? place.unitOnSpot : this).AddEffect(result);

    IEnumerator AddEffectDelayed(SkillEffectResult result, float delay, SlotSelecter place, Unit sender)
    {
        try
        {
            if (delay > 0)
                yield return Wait.Seconds(delay);
            AddEffectAt(place, result);
        }
        finally
        {
            // Also needed if this unit is removed meanwhile, because the sender waits.
            sender.delayedEffectsInQueue--;
        }
    }

    /// <summary>
    /// Shows one effect on this unit. A result without a source is ignored, and one without effect
    /// data can only be a failure message.
    /// </summary>
    public void AddEffect(SkillEffectResult result)
    {
        if (result.source is not { } source)
            return;
        if (source.skillEffectData is not { } data)
        {
            if (source is SkillFailureEffect failure && failure.GetOriginalSkillType().Kind() != EffectKind.Hurts)
                ApplySkillFail(failure);
            return;
        }
        var record = RecordOf(result);
        if (source is SkillEffectInvocation call)
            Summon(call, record);
        else if (!health.IsGone || !BattleLibUnit.IsDead())
        {
            // The replaced effects end first, so that their end cannot undo what the new effect
            // sets, such as a freeze or another AI.
            foreach (var removed in result.removedSkillEffects)
                OnSkillEffectEnd(removed, true);
            React(result, source, record);
        }
        OnSkillEffectReceivedEvent?.Invoke(this, source);
        // The last blow may also stun. The simulation has already ended that, so nothing would remove it from the grave.
        if (CurrentState is State.Dying or State.Dead && BattleLibUnit.IsDead() && IsLostWithLife(source))
            return;
        // An effect that is already shown is not added again. A second entry would also mean a
        // second subscription.
        if (skillEffectList.Contains(source))
            OnSkillEffectOverrideEvent?.Invoke(this, source);
        else if (data.category != SkillEffectCategory.Instant)
        {
            source.OnSkillEffectEnd += OnSkillEffectEnd;
            skillEffectList.Add(source);
        }
        record?.skillFx.PlayFx(result);
    }

    /// <summary>
    /// Nothing is summoned without a unit in the record, without a slot, or if this unit's
    /// controller is not among the players. The new unit joins the side whose index is the
    /// controller's position in the player list.
    /// </summary>
    void Summon(SkillEffectInvocation call, SkillEffectData? record)
    {
        if (record?.linkedUnit is not { } config || call.UnitInvokedSlot is not { } place)
            return;
        var side = Battle.GetPlayers().ToList().FindIndex(p => p == Controller);
        if (side >= 0)
            Battle.AddUnitDuringBattle(side, config, null, place, record.boolValue);
    }

    /// <summary>
    /// Applies what an effect does to the unit beyond its icon or text. Skipped by AddEffect only
    /// if the unit is dead both on screen and in the library.
    /// </summary>
    void React(SkillEffectResult result, SkillEffect source, SkillEffectData? record)
    {
        health.Begin(source, result.value);
        // The change is cut towards zero, so 12.7 becomes 12 and -12.7 becomes -12. It may also
        // start the death of the unit.
        if (source.Kind.ChangesMaximum())
            UpdateHpNoVisual(MathF.Truncate(result.targetHPChange));
        switch (source.Kind)
        {
            case EffectKind.Revives:
                Pay(result);
                break;
            case EffectKind.Transforms:
                SetCurrentAI(record?.linkedAI);
                break;
            case EffectKind.Freezes:
                SetUnitIsFreeze(true);
                break;
            case EffectKind.GivesActions:
                currentUnitVisual?.UpdateUnitColor(false);
                if (!BattleLibUnit.hasPlayed && !BattleLibUnit.IsDead())
                    currentUnitVisual?.animator.SetFloat("Idles", UnitRandomIdleAnimationBehaviour.Ready);
                break;
            case EffectKind.ChangesGauge:
                if (UnitOn(source.target) is { } earner && earner.ShouldDisplayUltimatePortait())
                    earner.Controller.GetHud()?.AddUltimateSkillEnergy(result.value, null);
                break;
        }
        if (source.PreventsAnswers)
            CheckIncapacitatedAnimState();
        // Here the sender is the one being assisted. The helpers start when the effect is shown,
        // and report back to the sender.
        foreach (var linked in result.linkedSkillResults)
            if (linked.linkedSkillType == LinkedSkillType.Assist && UnitOn(source.sender) is { } assisted)
                UnitOn(linked.unitSlot)?.ApplyAssist(assisted, PlaceOf(linked.target), linked.skillResult);
        // The stolen effects are passed on directly, each to the unit that its own source targets.
        if (source is SkillEffectSteal theft)
            foreach (var stolen in theft.SkillEffects)
                UnitOn(stolen.source?.target)?.AddEffect(stolen);
    }

    /// Called when an effect has ended in the library.
    public void OnSkillEffectEnd(SkillEffectResult result)
    {
        if (result.source is not { } source)
            return;
        // The health needs the result before the effect ends, because the other overload passes on
        // only the effect.
        if (source.Kind.ChangesMaximum())
            health.Prepare(result);
        OnSkillEffectEnd(source, false);
    }

    /// <summary>
    /// Ends the display of an effect. Without force, an effect with turns left stays: with
    /// remainingTurn 2 nothing happens, with 0 it ends. The effect need not be in the list.
    /// </summary>
    public void OnSkillEffectEnd(SkillEffect? effect, bool forceImmediate)
    {
        if (effect == null)
            return;
        forceImmediate |= effect.EndsEarly;
        if (!forceImmediate && effect.remainingTurn != 0)
            return;
        health.End(effect, forceImmediate);
        if (effect.Kind == EffectKind.Transforms)
            SetCurrentAI(null);
        else if (effect.Kind == EffectKind.Freezes)
            SetUnitIsFreeze(false);
        // This may have been the last effect that locked the unit's skills.
        CheckIncapacitatedAnimState();
        OnSkillEffectEndEvent?.Invoke(this, effect);
        // Unsubscribed so that a later end in the library does not end it here a second time.
        effect.OnSkillEffectEnd -= OnSkillEffectEnd;
        skillEffectList.Remove(effect);
    }

    public void RemoveSkillEffects() => End(_ => true);

    void RemoveSkillEffectsOnDeath() => End(IsLostWithLife);

    /// <summary>
    /// Effects end with the unit unless they carry KeepAfterDeath. Without data, the comparison
    /// with null is false and the effect is kept.
    /// </summary>
    static bool IsLostWithLife(SkillEffect effect) => (effect.skillEffectData?.flags & SkillEffectFlags.KeepAfterDeath) == 0;

    /// <summary>
    /// Goes backwards because entries are removed on the way. A listener may remove others too, so
    /// the index is checked again: if the list shrinks from 5 to 2 during the first step, indexes 3
    /// and 2 are skipped.
    /// </summary>
    void End(Predicate<SkillEffect> which)
    {
        for (var i = skillEffectList.Count - 1; i >= 0; i--)
            if (i < skillEffectList.Count && which(skillEffectList[i]))
                OnSkillEffectEnd(skillEffectList[i], true);
    }

    /// <summary>
    /// Null returns to the starting AI. That one is never unloaded here, so it needs no new
    /// preload.
    /// </summary>
    void SetCurrentAI(UnitAIData? ai)
    {
        if (currentAI != startingAI)
            currentAI?.UnloadPreloadedContent();
        currentAI = ai ?? startingAI;
        ai?.PreloadContent();
    }

    public void ApplySkillFail(SkillFailureEffect failure)
    {
        if (failure.GetOriginalSkillType().Kind() == EffectKind.Hurts)
            BattleSounds.Play(BattleSounds.Of("dodge"));
        OnSkillFailureEffectReceivedEvent?.Invoke(failure.GetFailureCause(), failure.IsCausedByOpposedEffect());
    }

    /// <summary>
    /// The turn is null for an assist, whose caller reports the end itself.
    /// </summary>
    IEnumerator ShowFailureAndEndTurn(SkillResult result, UnitAction? turn)
    {
        // The message about the forced action is shown first.
        if (result.forcedActionSourceEffect != null)
            yield return Wait.Seconds(Pause);
        OnSkillFailureEffectReceivedEvent?.Invoke(result.statusSourceEffect, false);
        if (turn != null)
            EndAction(turn);
    }

    /// Shows a passive skill, which has no animation.
    void PlayPassivAction(SkillResult result)
    {
        // No blows will land, so their damage, heals and misses are shown here. PlaySkillFx then
        // shows the rest without force, which keeps damage and heals from being paid twice.
        foreach (var effects in result.unitEffects)
        {
            var receiver = UnitOn(effects.unitSlot);
            foreach (var each in effects.skillEffectResults)
                if (each?.source is SkillFailureEffect failure)
                {
                    if (failure.GetOriginalSkillType().Kind().IsPaidByBlows())
                        ApplySkillFail(failure);
                }
                else if (each?.source?.Kind.IsPaidByBlows() == true)
                    receiver?.Pay(each);
        }
        PlaySkillFx(result);
    }

    /// Adds the energy that the action earned to the gauge.
    void ProcessAttack(SkillResult result)
    {
        // A unit of the human side earns for its own controller. For an enemy, the first player in
        // the list gets enemyUltimateSkillEnergy, with no unit named.
        var own = ShouldDisplayUltimatePortait();
        var side = own ? Controller : Battle.GetPlayers().FirstOrDefault();
        side?.GetHud()?.AddUltimateSkillEnergy(own ? result.ultimateSkillEnergy : result.enemyUltimateSkillEnergy, own ? this : null);
    }

    public void AddGenericHitFx(bool bigHit)
    {
        var shared = UnitViewSharedConfig.GetInstance();
        // One template is drawn at random; an empty list plays nothing.
        var all = bigHit ? shared.bigImpactFxTemplate : shared.standardImpactFxTemplate;
        if (all.Length > 0)
            BattleEffects.Play(all[RandomHelper.GetNext(all.Length)], this, currentUnitVisual?.ComputeHitFxPosition());
    }

    public void AddHealFx()
    {
        var all = UnitViewSharedConfig.GetInstance().healFxTemplate;
        if (all.Length > 0)
            BattleEffects.Play(all[RandomHelper.GetNext(all.Length)], this);
    }
}
