using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// An effect from the launcher to another unit or to an empty position.
public abstract class SkillFxToTarget(EffectPlayer player) : SkillFx(player)
{
    public FxLayerEnum sourceLayer;
    public FxLayerEnum targetLayer;

    /// The launcher's bone at which it starts, such as the one with the weapon.
    public string sourceSkeletonBoneName = "";

    /// Falls back to the unit's position, because not every figure has the bone.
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
