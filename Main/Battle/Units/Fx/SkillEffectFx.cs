/*
 * Ties a visual to the life of a lasting effect, and shows a flash when a shield absorbs a hit.
 * `Init` chooses the path by `skillEffectMode`, which must be set before: `OneShot` plays and
 * destroys itself, while the other modes start hidden and subscribe to events of the unit with the
 * effect. Those events lead to `PlayFxAppear` and `PlayFxDisappear`, and `OnAnimationEnd` then
 * hides or destroys the object depending on `shouldBeDestroyed`. `SkillEffectFxAbsorb` sits on the
 * same object and uses its `TargetUnit`.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// The visual effect of a lasting effect on a unit. It exists as long as the effect and follows the events of the unit.
public sealed class SkillEffectFx(EffectPlayer player) : SkillFxBasic(player)
{
    public enum SkillEffectMode
    {
        /// Once, when the effect is applied.
        OneShot,

        Permanent,

        /// Only during the unit's turns.
        DuringTurn,

        /// Each time the unit resists another effect.
        OnImmuneDamage,
    }

    public SkillEffectMode skillEffectMode;
    bool isVisible;
    /// <summary>
    /// Set for `OneShot` from the start, and for the other modes when the effect ends. Until then
    /// the object is only hidden, so that it can appear again.
    /// </summary>
    bool shouldBeDestroyed;

    /// The unit with the effect. The visual effect may be attached to the sender instead.
    Unit? syncTarget;

    public SkillEffectResult? SkillEffectResult { get; private set; }

    public bool IsVisible => isVisible;

    /// Without a result the mode must be `OneShot`.
    public void Init(Unit? skillSourceUnit, Unit? fxTarget, SkillEffectResult? skillEffectResult)
    {
        SkillEffectResult = skillEffectResult;
        (this.skillSourceUnit, TargetUnit) = (skillSourceUnit, fxTarget);
        if (fxTarget.IsAlive())
        {
            // The flip must come before `InitLayers`, because the holders made there copy the
            // scale of the owner.
            FlipXCoordinateBasedOnSide();
            InitLayers(fxTarget);
            fxTarget.currentUnitVisual?.AddLook(Player);
        }
        // Subscribed before the modes part, because `OneShot` also relies on it to be destroyed.
        Player.Ended += OnAnimationEnd;
        if (skillEffectMode == SkillEffectMode.OneShot)
        {
            (isVisible, shouldBeDestroyed) = (true, true);
            BattleSounds.Play(appearSound, delayOfAppearSound);
            // A looping recipe plays once.
            if (Player.effect.Data.loop != null)
                Player.Leave();
            return;
        }
        syncTarget = (skillEffectResult?.source?.target?.clientRef as SlotSelecter)?.unitOnSpot;
        // Hidden until the event of its mode arrives.
        SetActiveOnAllNodes(false);
        if (syncTarget.IsAlive())
        {
            syncTarget.OnSkillEffectEndEvent += OnSkillEffectEnd;
            syncTarget.OnSkillEffectOverrideEvent += OnSkillEffectOverride;
            if (skillEffectMode == SkillEffectMode.OnImmuneDamage)
                syncTarget.OnSkillFailureEffectReceivedEvent += OnSkillFailureEffect;
            if (skillEffectMode == SkillEffectMode.DuringTurn)
            {
                syncTarget.OnUnitTurnStartEvent += OnPlayerTurnStart;
                syncTarget.OnUnitTurnEndEvent += OnPlayerTurnEnd;
                // A skipped turn hides the effect just like a finished one.
                syncTarget.OnUnitTurnSkipEvent += OnPlayerTurnEnd;
            }
        }
        // An effect limited to turns appears at once only if the unit put it on itself; otherwise
        // it waits for the next turn start. The handler is called instead of `PlayFxAppear` so
        // that `IsHidden` is respected.
        if (skillEffectMode == SkillEffectMode.Permanent || skillEffectMode == SkillEffectMode.DuringTurn && skillSourceUnit == syncTarget)
            OnPlayerTurnStart(syncTarget);
    }

    /// <summary>
    /// Read only in `OnPlayerTurnStart`: it decides whether the effect appears, not whether a
    /// visible one goes away.
    /// </summary>
    bool IsHidden => SkillEffectResult?.source?.HiddenBy is { } other && syncTarget.IsAlive() && syncTarget.BattleLibUnit.HasEffect(other);

    public void PlayFxAppear()
    {
        isVisible = true;
        BattleSounds.Play(appearSound, delayOfAppearSound);
        Player.Restart();
        SetActiveOnAllNodes(true);
        if (TargetUnit.IsAlive())
            TargetUnit.currentUnitVisual?.AddLook(Player);
    }

    public void PlayFxDisappear()
    {
        // Cleared before the ending has played, so that a second turn event does not start the
        // ending again.
        isVisible = false;
        BattleSounds.Play(disappearSound, delayOfDisappearSound);
        // `Leave` reaches `OnAnimationEnd` through `Player.Ended`. An inactive object skips its
        // ending and goes there directly.
        if (owner.ActiveInHierarchy)
            Player.Leave();
        else
            OnAnimationEnd();
    }

    void OnAnimationEnd()
    {
        isVisible = false;
        if (shouldBeDestroyed)
            owner.Destroy();
        else
            SetActiveOnAllNodes(false);
    }

    void OnPlayerTurnStart(Unit? unit)
    {
        if (!IsHidden)
            PlayFxAppear();
    }

    void OnPlayerTurnEnd(Unit unit)
    {
        if (isVisible)
            PlayFxDisappear();
    }

    void OnSkillFailureEffect(SkillEffect? effect, bool causeByResistance)
    {
        if (effect?.ShowsWhenItResists == true)
            PlayFxAppear();
    }

    /// The effect was applied again and brings a new visual effect.
    void OnSkillEffectOverride(Unit unit, SkillEffect effect)
    {
        // The unit reports this for its other effects too, so the source is compared. The old
        // visual goes without an ending.
        if (effect == SkillEffectResult?.source)
            owner.Destroy();
    }

    void OnSkillEffectEnd(Unit unit, SkillEffect effect)
    {
        if (effect != SkillEffectResult?.source)
            return;
        unit.OnSkillEffectEndEvent -= OnSkillEffectEnd;
        shouldBeDestroyed = true;
        // A visible effect plays its ending first and is destroyed in `OnAnimationEnd`; a hidden
        // one has nothing left to play.
        if (isVisible)
            PlayFxDisappear();
        else
            owner.Destroy();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Null after `OneShot`, which subscribes to no events of the unit.
        if (syncTarget is not { } bearer)
            return;
        // Removing a handler that was not added does nothing, so the mode need not be checked.
        bearer.OnSkillEffectEndEvent -= OnSkillEffectEnd;
        bearer.OnSkillEffectOverrideEvent -= OnSkillEffectOverride;
        bearer.OnSkillFailureEffectReceivedEvent -= OnSkillFailureEffect;
        bearer.OnUnitTurnStartEvent -= OnPlayerTurnStart;
        bearer.OnUnitTurnEndEvent -= OnPlayerTurnEnd;
        bearer.OnUnitTurnSkipEvent -= OnPlayerTurnEnd;
    }
}

/// Shows when the unit's shield has absorbed a whole hit.
public sealed class SkillEffectFxAbsorb : Component
{
    public BattleAudio? absorbSound;
    Unit? unitTargeted;

    protected override void OnStart()
    {
        // `Init` must have set the target by now, otherwise no hits are followed.
        unitTargeted = owner.Need<SkillEffectFx>().TargetUnit;
        if (unitTargeted != null)
            unitTargeted.OnDamageReceivedEvent += OnDamagedAbsorbed;
    }

    void OnDamagedAbsorbed(Unit unit, UnitDamageInfo info, bool absorbed)
    {
        if (!absorbed)
            return;
        BattleSounds.Play(absorbSound);
        BattleEffects.Play("shield-absorb", unit);
    }

    protected override void OnDestroy()
    {
        if (unitTargeted != null)
            unitTargeted.OnDamageReceivedEvent -= OnDamagedAbsorbed;
    }
}
