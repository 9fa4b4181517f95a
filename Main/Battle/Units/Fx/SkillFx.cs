using System.Collections;
using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// The visual effect of a skill. It also decides when the result of the skill is shown: at the moment marked in the recipe, and at the
/// latest when the effect is destroyed. This happens once.
public abstract class SkillFx(EffectPlayer player) : Component
{
    /// In seconds. With 0 the effect does not end by itself.
    public float lifeTime;
    public BattleAudio? appearSound;
    public BattleAudio? disappearSound;
    public float delayOfAppearSound;
    public float delayOfDisappearSound;

    float timer;
    bool effectsTriggered;
    bool isEnding;
    SkillResult? skillResult;

    protected Unit? skillSourceUnit;

    protected EffectPlayer Player => player;

    public Unit? TargetUnit { get; protected set; }

    /// Whether the position has a unit on whose body an effect can be shown.
    public static bool CarriesFx(SlotSelecter slot) =>
        slot.unitOnSpot.IsAlive() && (slot.unitOnSpot.canBeSkeleton || !slot.unitOnSpot.IsVisuallyDead());

    protected override void OnCreate() => player.EffectFx += effect_fx;

    public virtual void Init(Unit skillSourceUnit, SlotSelecter? fxTarget, SkillResult? skillResult) =>
        Begin(skillSourceUnit, fxTarget?.unitOnSpot, skillResult);

    /// For effects on a whole side or on the battlefield, which have a point in front of the units and one behind them.
    public virtual void Init(Unit skillSourceUnit, SceneObject frontPosition, SceneObject backPosition, SkillResult? skillResult) =>
        Begin(skillSourceUnit, null, skillResult);

    protected void Begin(Unit source, Unit? target, SkillResult? result)
    {
        skillSourceUnit = source;
        TargetUnit = target;
        skillResult = result;
        effectsTriggered = false;
        FlipXCoordinateBasedOnSide();
        if (target.IsAlive())
            target.currentUnitVisual?.AddLook(player);
        BattleSounds.Play(appearSound, delayOfAppearSound);
    }

    /// Recipes are made for units of the left side.
    protected virtual void FlipXCoordinateBasedOnSide()
    {
        if ((TargetUnit ?? skillSourceUnit)?.TeamSide == BattleSceneManager.TeamSide.Right)
            owner.localScale *= new Vector2(-1, 1);
    }

    public void effect_fx() => effectTrigger();

    public void effectTrigger()
    {
        if (effectsTriggered || skillResult == null)
            return;
        effectsTriggered = true;
        if (skillSourceUnit.IsAlive())
            skillSourceUnit.LaunchCurrentActionSkillEffectSequence(skillResult, false);
    }

    protected override void OnFrame()
    {
        if (lifeTime <= 0)
            return;
        timer += Clock.Step;
        if (timer < lifeTime)
            return;
        lifeTime = 0;
        effectTrigger();
        DestroyFx();
    }

    /// Waits until visible particles have disappeared.
    public virtual void DestroyFx()
    {
        if (isEnding)
            return;
        isEnding = true;
        if (!owner.ActiveInHierarchy)
        {
            owner.Destroy();
            return;
        }
        player.Leave();
        StartRoutine(WaitForEnd());
    }

    IEnumerator WaitForEnd()
    {
        while (!player.IsOver)
            yield return null;
        owner.Destroy();
    }

    public virtual void SetScaleTime(float speed) => player.speed = speed;

    protected override void OnDestroy() => effectTrigger();

    protected static void LinkToSkeletonBone(SceneObject what, SkeletonRenderer skeleton, string bone)
    {
        if (bone.Length > 0)
            what.Add(new BoneFollower { view = skeleton, bone = bone });
    }
}
