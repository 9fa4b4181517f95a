/*
 * Spreads the layers of an effect over the nodes of a unit, a side or the battlefield. Both `Init`
 * versions let the base class set units and flip first, then `Move` picks a node for each layer by
 * its name and `Hold` creates a holder there with the transform of the owner. After that the
 * layers are no longer children of the owner, so `movedLayersList` is the way to show, move and
 * destroy them. A position without a usable unit keeps the layers on the owner.
 */
using System.Numerics;
using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// An effect around a unit. Each of its layers is attached to the unit's node of the same name.
public class SkillFxBasic(EffectPlayer player) : SkillFx(player)
{
    const string boneLayer = "Bone";

    /// Objects of this effect that are attached to the unit. They are destroyed with it.
    readonly List<SceneObject> movedLayersList = [];

    public override void Init(Unit skillSourceUnit, SlotSelecter? fxTarget, SkillResult? skillResult)
    {
        base.Init(skillSourceUnit, fxTarget, skillResult);
        if (fxTarget != null && CarriesFx(fxTarget))
            InitLayers(fxTarget.unitOnSpot!);
        else
            StandAlone();
    }

    public override void Init(Unit skillSourceUnit, SceneObject frontPosition, SceneObject backPosition, SkillResult? skillResult)
    {
        base.Init(skillSourceUnit, frontPosition, backPosition, skillResult);
        // With only two nodes, the ending of the name decides: `TopBack` goes behind, `TopFront`
        // in front.
        Move(layer => layer.EndsWith("Back") ? backPosition : frontPosition);
    }

    public void InitLayers(Unit unit) => InitLayers(unit.GetFxAttachNodes, unit.currentUnitVisual?.skeleton);

    void InitLayers(Func<FxLayerEnum, SceneObject> nodes, SkeletonRenderer? skeleton) =>
        Move(layer =>
        {
            if (layer != boneLayer)
                return nodes(Enum.Parse<FxLayerEnum>(layer));
            // The holder stays beside the effect and follows the bone. Without a skeleton or a
            // bone name it just keeps its place.
            var holder = Hold(owner.Parent!);
            if (skeleton != null)
                LinkToSkeletonBone(holder, skeleton, Player.effect.Data.bone);
            return holder;
        });

    void Move(Func<string, SceneObject> nodeOf)
    {
        // Copied first, because attaching a layer elsewhere changes the children of the owner
        // during the loop.
        foreach (var layer in owner.Children.ToArray())
        {
            var node = nodeOf(layer.name);
            // For a unit, the bone layer already comes with its own holder. A second one would
            // apply the owner's transform twice.
            var holder = layer.name == boneLayer ? node : Hold(node);
            holder.Add(layer);
        }
    }

    SceneObject Hold(SceneObject node)
    {
        var holder = new SceneObject(owner.name)
        {
            localPosition = owner.localPosition,
            localRotation = owner.localRotation,
            localScale = owner.localScale,
        };
        node.Add(holder);
        holder.layer = node.layer;
        movedLayersList.Add(holder);
        return holder;
    }

    /// On an empty position the layers have the same heights as on a unit.
    void StandAlone()
    {
        // The layers stay on the owner here. `MiddleBack`, for example, goes to height 1.04 and
        // depth 0.02.
        foreach (var layer in owner.Children)
            layer.localPosition = new(
                0,
                layer.name.StartsWith("Middle") ? 1.04f
                    : layer.name.StartsWith("Top") ? 2.3f
                    : 0,
                layer.name.EndsWith("Back") ? 0.02f : -0.02f
            );
    }

    /// Moves the content of one layer to a position in the world.
    public void MoveTo(FxLayerEnum layer, Vector3 place)
    {
        // Does nothing if the layer was not moved to a holder, as on an empty position.
        foreach (var holder in movedLayersList)
            if (holder.Children is [{ } content] && content.name == layer.ToString())
                holder.position = place;
    }

    public void SetActiveOnAllNodes(bool active)
    {
        foreach (var holder in movedLayersList)
            holder.Active = active;
        // The owner alone would not be enough, because the moved layers hang on other nodes.
        owner.Active = active;
    }

    protected override void OnDestroy()
    {
        // The base class shows a result that is still pending before the holders go.
        base.OnDestroy();
        foreach (var holder in movedLayersList)
            holder.Destroy();
        movedLayersList.Clear();
    }
}
