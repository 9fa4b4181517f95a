/*
 * Answers questions about a unit without changing it, and plays the sounds of its current action.
 * Some answers come from the library's unit, which can be ahead of the screen, and others from the
 * state machine, which follows what is shown.
 */
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// Queries for other classes.
public sealed partial class Unit
{
    /// <summary>
    /// None while there is no current action.
    /// </summary>
    public SkillType getSkillType() => action?.skillType ?? SkillType.None;

    public UnitCustomAnimation UnitCustomActionAnimation => action?.customAnimation ?? UnitCustomAnimation.None;

    public bool IsActionRunning() => Activity == UnitActivity.Acting;

    /// The unit can act now.
    public bool IsFree => !HasPlayed() && IsIdle() && Activity == UnitActivity.Waiting;

    public bool IsAssising() => action?.isAssist == true;

    /// <summary>
    /// Looks at all open actions, not only the current one, because a newer action may have
    /// replaced the one that has helpers.
    /// </summary>
    public bool IsStillAssisted() => actions.Exists(static a => a.helpers.Count > 0);

    public bool UnitIsFreeze() => unitIsFreeze;

    /// <summary>
    /// Leaves out results that are only announced; HasEffectsToShow counts both.
    /// </summary>
    public bool HasDelayedEffectsInQueue() => delayedEffectsInQueue > 0;

    public bool HasPlayed() => BattleLibUnit.hasPlayed;

    /// <summary>
    /// The library's view. IsVisuallyDead tells whether the shown health is gone, which may happen
    /// later.
    /// </summary>
    public bool IsDead() => BattleLibUnit.IsDead();

    /// A unit whose run home has just ended is idle: it can die or be hit in the same frame.
    public State CurrentState => (State)Math.Max(0, stateMachine?.RunningStateId ?? 0);

    public bool IsIdle() => CurrentState == State.Idle;

    /// <summary>
    /// In these two states no animation of an action, hit or death is under way.
    /// </summary>
    public bool IsIdleOrDeath() => CurrentState is State.Idle or State.Dead;

    public bool IsBoss => UnitConfig is MobUnitConfig { ennemyType: EnnemyTypeEnum.BOSS };

    /// True for units of the player's side.
    public bool ShouldDisplayUltimatePortait() => Controller.IsHuman();

    public SceneObject GetFxAttachNodes(FxLayerEnum layer) => fxAttachNodes[(int)layer];

    public void PlayPrepareSound() => BattleSounds.Play(currentUnitVisual?.GetPrepareSound(getSkillType()));

    /// <summary>
    /// The ultimate has a sound of its own. For other skills a negative slot is raised to 0, so the
    /// first action sound is used.
    /// </summary>
    public void PlayActionSound() =>
        BattleSounds.Play(
            getSkillType() == SkillType.Ultimate
                ? currentUnitVisual?.ultimateSound
                : currentUnitVisual?.GetActionSound(Math.Max(0, SkillSlots.Action(getSkillType())))
        );

    void PlaySoundWithEvent(UnitAnimationEventTriggerType kind, float value)
    {
        if (kind == UnitAnimationEventTriggerType.PREPARE_SFX)
            PlayPrepareSound();
        else if (kind == UnitAnimationEventTriggerType.ACTION_SFX)
            PlayActionSound();
    }
}
