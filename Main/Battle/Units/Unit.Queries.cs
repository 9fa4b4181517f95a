using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// What others ask of a unit, and what it passes on to its look.
public sealed partial class Unit
{
    public BattleLib.Unit GetBattleLibUnit() => battleLibUnit;

    public Controller? GetController() => controller;

    public AbstractUnitConfig GetUnitConfig() => unitConfig;

    public BattleUnitSlot? GetUnitSlot() => unitSlot;

    public SlotSelecter GetSlotSelecter() => slotSelecter;

    public BattleSceneManager.TeamSide GetTeamSide() => teamSide;

    public SkillType getSkillType() => skillType;

    public UnitAIAction? GetLastUnitAIAction() => aIAction;

    public UnitCustomAnimation GetUnitCustomActionAnimation() => unitCustomActionAnimation;

    public UnitVisualConfig? GetVisual() => currentUnitVisual;

    public bool IsOwned() => unitConfig.IsOwned();

    public bool IsActionRunning() => actionRunning;

    public bool IsActionStart() => actionIsStart;

    public bool IsAssising() => assistMode;

    public bool IsStillAssisted() => assistList.Count > 0;

    public bool IsWaitingForResurrect() => isWaitingToResurrect;

    public bool UnitIsPlaying() => unitIsPlaying;

    public bool UnitIsFreeze() => unitIsFreeze;

    public bool CanBeSkeleton() => canBeSkeleton;

    public void SetBeSkeleton(bool value) => canBeSkeleton = value;

    public bool HasDelayedEffectsInQueue() => delayedEffectsInQueue > 0;

    public bool HasPlayed() => battleLibUnit.hasPlayed;

    public bool IsDead() => battleLibUnit.IsDead();

    public State CurrentState => (State)(stateMachine?.GetCurrentStateId() ?? 0);

    public bool IsIdle() => CurrentState == State.Idle;

    public bool IsIdleOrDeath() => CurrentState is State.Idle or State.Dead;

    public bool CanBeTargetForSkillsFromSide(UnitActionTargetSide side) => battleLibUnit.CanBeTargetForSkillsFromSide(side);

    public SkillData? GetSkillDataFromType(SkillType type) => unitConfig.GetSkillData(type);

    /// Of the side that the player leads.
    public bool ShouldDisplayUltimatePortait() => controller is { } side && side.IsPlayer() && side.IsHuman();

    public SceneObject transform => owner;

    public void SetColor(Color color) => currentUnitVisual?.SetColor(color);

    public void SetCurrentMaterial(Material? material) => currentUnitVisual?.SetCurrentMaterial(material);

    public void RefreshHasPlayedGrayState(bool forceActive) => currentUnitVisual?.RefreshHasPlayedGrayState(forceActive);

    public SceneObject GetFxAttachNodes(FxLayerEnum layer) => fxAttachNodes[(int)layer] ?? owner;

    public SceneObject GetTargetPoint() => currentUnitVisual?.GetTargetPoint() ?? owner;

    public SceneObject? GetLifeBarPosition() => currentUnitVisual?.GetLifeBarPosition();

    public SceneObject GetTextPosition() => currentUnitVisual?.GetTextPosition() ?? owner;

    public SceneObject? GetBottomIndicatorPosition() => currentUnitVisual?.GetBottomIndicatorPosition();

    public SceneObject? GetTopIndicatorPosition() => currentUnitVisual?.GetTopIndicatorPosition();

    public SkeletonRenderer? GetSkeleton() => currentUnitVisual?.GetSkeleton();

    public SceneObject? GetUnitGraph() => currentUnitVisual?.GetUnitGraphObject();

    public SkeletonData? GetUltimateGraph() => currentUnitVisual?.GetUltimateGraph();

    public bool HasUltimateCameraAnimation() => currentUnitVisual?.HasUltimateCameraAnimation() == true;

    public float GetUltimateCameraZoom() => currentUnitVisual?.GetUltimateCameraZoom() ?? 1;

    public SceneObject GetUltimateCameraFollowNode() => currentUnitVisual?.GetUltimateCameraFollowNode() ?? owner;

    public UnitAnimationEventListener? GetUnitAnimationEventListener() => currentUnitVisual?.GetUnitAnimationEventListener();

    public AnimationClip? GetAnimationClip(string name) => currentUnitVisual?.GetAnimationClip(name);

    public float getCurrentAnimationSpeed() => currentUnitVisual?.getCurrentAnimationSpeed() ?? 1;

    public bool IsCurrentAnimationFinished() => currentUnitVisual?.IsCurrentAnimationFinished() != false;

    public Vector2 GetScaleUnitVisual() => currentUnitVisual?.owner.localScale ?? Vector2.One;

    public void SendTriggerToAnimator(string name) => currentUnitVisual?.SendTriggerToAnimator(name);

    public void SendTriggerResetToAnimator(string name) => currentUnitVisual?.SendTriggerResetToAnimator(name);

    public void SendFloatParameterToAnimator(string name, float value) => currentUnitVisual?.SendFloatParameterToAnimator(name, value);

    public void SendIntParameterToAnimator(string name, int value) => currentUnitVisual?.SendIntParameterToAnimator(name, value);

    public void SendBoolParameterToAnimator(string name, bool value) => currentUnitVisual?.SendBoolParameterToAnimator(name, value);

    public void SendSpeedParameterToAnimator(float speed) => currentUnitVisual?.SendSpeedToAnimator(speed);

    public void ChangeSpeedAtThisState(string stateName, float speed) => currentUnitVisual?.ChangeSpeedAtThisState(stateName, speed);

    public void FlashUnit() => currentUnitVisual?.FlashUnit();

    public void PushUnit(bool bigHit) => currentUnitVisual?.PushUnit(bigHit);

    public void ResetPushUnit() => currentUnitVisual?.ResetPushUnit();

    public void StartShake() => currentUnitVisual?.StartShake();

    public void EndShake() => currentUnitVisual?.EndShake();

    public void HideUnit() => currentUnitVisual?.HideUnit();

    public void ShowUnit() => currentUnitVisual?.ShowUnit();

    public void PlayHurtSound() => BattleSounds.Play(currentUnitVisual?.GetHurtSound());

    public void PlayPrepareSound() => BattleSounds.Play(currentUnitVisual?.GetPrepareSound(skillType));

    public void PlayActionSound() =>
        BattleSounds.Play(
            skillType == SkillType.Ultimate
                ? currentUnitVisual?.GetUltimateSound()
                : currentUnitVisual?.GetActionSound(Math.Max(0, SkillSlots.Action(skillType)))
        );

    void PlaySoundWithEvent(UnitAnimationEventTriggerType kind, float value)
    {
        if (kind == UnitAnimationEventTriggerType.PREPARE_SFX)
            PlayPrepareSound();
        else if (kind == UnitAnimationEventTriggerType.ACTION_SFX)
            PlayActionSound();
    }
}
