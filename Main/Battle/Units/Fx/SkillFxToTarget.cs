using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// An effect that leads from the launcher to somebody else, or to a place where nobody stands.
public abstract class SkillFxToTarget(EffectPlayer player) : SkillFx(player)
{
    public FxLayerEnum sourceLayer;
    public FxLayerEnum targetLayer;

    /// The launcher's bone from which it starts, such as the one that holds the weapon.
    public string sourceSkeletonBoneName = "";

    /// Not every figure has that bone.
    protected Vector3 LauncherPoint
    {
        get
        {
            var point = skillSourceUnit!.GetFxAttachNodes(sourceLayer).position;
            return skillSourceUnit.currentUnitVisual?.skeleton is { } figure && figure.Skeleton?.Data.Bone(sourceSkeletonBoneName) >= 0
                ? new(figure.BonePosition(sourceSkeletonBoneName), point.Z)
                : point;
        }
    }

    public override void Init(Unit skillSourceUnit, SlotSelecter? fxTarget, SkillResult? skillResult)
    {
        base.Init(skillSourceUnit, fxTarget, skillResult);
        if (fxTarget != null)
            Lead(CarriesFx(fxTarget) ? fxTarget.unitOnSpot!.GetFxAttachNodes(targetLayer) : fxTarget.owner);
    }

    public override void Init(Unit skillSourceUnit, SceneObject frontPosition, SceneObject backPosition, SkillResult? skillResult)
    {
        base.Init(skillSourceUnit, frontPosition, backPosition, skillResult);
        Lead(targetLayer is FxLayerEnum.MiddleBack or FxLayerEnum.BottomBack or FxLayerEnum.TopBack ? backPosition : frontPosition);
    }

    protected abstract void Lead(SceneObject end);
}
