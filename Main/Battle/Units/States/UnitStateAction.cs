/*
 * Plays the action's clip and pays out its results in step with the clip's events. Init first
 * sorts the results into one damage and one heal track per unit, then tells the tracks the total
 * weight of their events. OnEnter starts the clip and subscribes to the events, each of which pays
 * a share through PayBlow and Pay. When the timer runs out, FinishState pays what is left, so
 * missing events cost no damage or heal.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// The main part of an action. It lasts as long as its clip, whose events define when damage, heals and the skill's visual effects appear.
sealed class UnitStateAction : UnitState<UnitStateAttackParameters>
{
    /// The animation of each skill type. A counter uses that of `ActionA`.
    public static readonly IReadOnlyDictionary<SkillType, string> Clips = new Dictionary<SkillType, string>
    {
        [SkillType.ActionA] = "Action A",
        [SkillType.ActionB] = "Action B",
        [SkillType.Ultimate] = "Ultimate",
        [SkillType.Counter] = "Action A",
        [SkillType.ActionC] = "Action C",
        [SkillType.ActionD] = "Action D",
        [SkillType.ActionE] = "Action E",
    };

    /// <summary>
    /// The key is the unit that receives the amount. For the heal part of a drain, that is the
    /// acting unit itself.
    /// </summary>
    readonly Dictionary<Unit, ActionValueTrack> damages = [];
    readonly Dictionary<Unit, ActionValueTrack> heals = [];
    UnitAnimationEventListener? listener;
    AnimationClip? clip;
    float animationTimer;
    bool effectsTriggered;

    SkillResult skillResult => Parameters.skillResult;

    public override void Init(StateMachineStateParameters? given)
    {
        base.Init(given);
        // This must come before the clip's events are read, because only tracks that exist by then
        // get a weight. Results for empty slots or units that are gone are left out.
        foreach (var effects in skillResult.unitEffects)
            if ((effects.unitSlot.clientRef as SlotSelecter)?.unitOnSpot is { } receiver && receiver.IsAlive())
                foreach (var result in effects.skillEffectResults)
                    if (result?.source != null)
                        Track(receiver, result, result.source);
        var custom = unit.UnitCustomActionAnimation;
        // A custom animation of the unit takes precedence over the clip of the skill type.
        clip = unit.currentUnitVisual?.animator.Clip(
            custom != UnitCustomAnimation.None
                ? UnitVisualConfig.GetCustomAnimationName(custom)
                : Clips.GetValueOrDefault(unit.getSkillType(), "")
        );
        // The timer then stays at 0, so the first Update ends the state and FinishState pays each
        // track in one amount.
        if (clip == null)
            return;
        animationTimer = clip.Length;
        foreach (var e in clip.events)
        {
            var tracks = e.name switch
            {
                UnitAnimationEventListener.DamageTriggerFunctionName or UnitAnimationEventListener.BigDamageTriggerFunctionName => damages,
                UnitAnimationEventListener.HealTriggerFunctionName => heals,
                _ => null,
            };
            // Each track gets the sum of the weights of its kind. With damage events of weight 1
            // and 3 and a total of 100, the first hit pays 1/4, which is 25, and the second the
            // remaining 75.
            foreach (var track in tracks?.Values ?? Enumerable.Empty<ActionValueTrack>())
                track.AddToMaxWeight(e.weight);
        }
    }

    void Track(Unit receiver, SkillEffectResult result, SkillEffect source)
    {
        // A failure is only noted on the track. It shows if the track's total stays 0, so another
        // successful effect on the same unit hides it.
        if (source is SkillFailureEffect failure)
        {
            var failed = failure.GetOriginalSkillType().Kind();
            if (failed is EffectKind.Hurts or EffectKind.Drains)
                Of(damages, receiver).SetFailureEffect(failure);
            if (failed is EffectKind.Heals or EffectKind.Drains)
                Of(heals, receiver).SetFailureEffect(failure);
            return;
        }
        if (source.skillEffectData is not { } data)
            return;
        var kind = source.Kind;
        if (kind is EffectKind.Hurts or EffectKind.Drains)
            Of(damages, receiver).IncreaseTotalValue((int)result.value, data.flags, result.targetHPChange);
        if (kind == EffectKind.Heals)
            Of(heals, receiver).IncreaseTotalValue((int)result.value, data.flags, result.targetHPChange);
        // A drain hurts the receiver, but its second value heals the acting unit, so it goes to
        // another track with that unit's own change of hit points.
        if (kind == EffectKind.Drains)
            Of(heals, unit).IncreaseTotalValue((int)result.secondaryValue, SkillEffectFlags.None, result.sourceHPChange);
    }

    /// <summary>
    /// Creates the track at first use, so several effects on one unit add up in the same track.
    /// </summary>
    static ActionValueTrack Of(Dictionary<Unit, ActionValueTrack> tracks, Unit receiver) =>
        tracks.TryGetValue(receiver, out var track) ? track : tracks[receiver] = new();

    bool HasEvent(string name) => clip?.events.Any(e => e.name == name) == true;

    public override void OnEnter()
    {
        base.OnEnter();
        unit.currentUnitVisual?.animator.SetTrigger("StartActionStep");
        listener = unit.currentUnitVisual?.unitAnimationEventListener;
        if (listener != null)
            listener.OnTriggerEventReceived += OnAnimationTriggerEvent;
        // A clip without an event for the effects plays them at once. If the skill lists no
        // effects, PlayEffects waits for FinishState.
        if (
            !HasEvent(UnitAnimationEventListener.FxTriggerFunctionName)
            && (skillResult.skill?.clientRef as SkillData)?.skillFxData.skillFxList.Count > 0
        )
            PlayEffects();
        if (!HasEvent(UnitAnimationEventListener.ActionSoundFunctionName))
            unit.PlayActionSound();
    }

    public override void Update()
    {
        animationTimer -= Clock.Step;
        if (animationTimer <= 0)
            FinishState();
    }

    void OnAnimationTriggerEvent(UnitAnimationEventTriggerType kind, float weight)
    {
        if (kind == UnitAnimationEventTriggerType.PLAY_FX)
            PlayEffects();
        // This relies on the order of the enum: values up to HEAL pay, and PayBlow treats those
        // other than HEAL as damage.
        if (kind <= UnitAnimationEventTriggerType.HEAL)
            PayBlow(kind, weight);
    }

    void PayBlow(UnitAnimationEventTriggerType kind, float weight)
    {
        // The copy keeps the loop valid even if a payment leads to a change of the dictionary.
        foreach (var (receiver, track) in (kind == UnitAnimationEventTriggerType.HEAL ? heals : damages).ToArray())
        {
            if (track.Failure is { } failure)
                receiver.ApplySkillFail(failure);
            else
                Pay(
                    receiver,
                    track,
                    track.ApplyWeight(weight),
                    kind == UnitAnimationEventTriggerType.HEAL,
                    kind == UnitAnimationEventTriggerType.ATTACK_STRONG
                );
        }
    }

    /// <summary>
    /// The amount must already be taken from the track, because the last mark, the flags and the
    /// change of hit points below are all derived from what the track has applied so far. If the
    /// receiver is gone, its share is used up without being shown.
    /// </summary>
    void Pay(Unit receiver, ActionValueTrack track, int amount, bool heals, bool strong)
    {
        if (!receiver.IsAlive())
            return;
        // While the unit assists or is still assisted, even the amount that empties the track is
        // not marked as the last.
        var last = track.AllIsApplied() && !unit.IsAssising() && !unit.IsStillAssisted();
        // With a visible shield, the first hits carry the loss. For damage of 100 in two equal
        // hits and an actual change of 60, the changes are 10 and 50; without a shield they are 50
        // and 10.
        var info = new UnitDamageInfo(
            heals ? SkillEffectType.Heal : SkillEffectType.Damage,
            amount,
            strong ? UnitDamageInfo.DamageStrength.STRONG : UnitDamageInfo.DamageStrength.SMALL,
            track.RebuildFlag(),
            last,
            track.TakeChange(!heals && receiver.GetVisibleShield() > 0)
        );
        if (heals)
            receiver.AddHeal(info);
        else
            receiver.AddDamage(info);
    }

    void PlayEffects()
    {
        // The start of the state, an event and FinishState can all come here, and only the first
        // call plays the effects.
        if (effectsTriggered)
            return;
        effectsTriggered = true;
        unit.PlaySkillFx(skillResult);
    }

    /// Shows the rest if the clip had fewer events than expected.
    public override void FinishState()
    {
        if (IsStateRunning())
        {
            // Unsubscribing comes first, so that no event can pay once the rest is being settled.
            if (listener != null)
                listener.OnTriggerEventReceived -= OnAnimationTriggerEvent;
            // GetLeftToApply marks the track as fully applied before Pay reads it, so this amount
            // can count as the last one. It is shown as a weak hit.
            foreach (var (tracks, heal) in (ReadOnlySpan<(Dictionary<Unit, ActionValueTrack>, bool)>)[(damages, false), (heals, true)])
            foreach (var (receiver, track) in tracks)
                if (track.GetLeftToApply() is > 0 and var left)
                    Pay(receiver, track, left, heal, false);
            PlayEffects();
        }
        base.FinishState();
    }
}
