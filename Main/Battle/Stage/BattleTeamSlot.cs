using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// A position of a side. Lower positions are nearer to the viewer.
public sealed class BattleUnitSlot : Component
{
    protected override void OnCreate() => owner.localPosition = owner.localPosition with { Z = owner.localPosition.Y };
}

/// The positions of a side, with a point in front of them and one behind for effects on the whole side.
public sealed class BattleTeamSlot : Component
{
    const float margin = 0.1f;

    public BattleSceneManager.TeamSide side;
    public readonly List<BattleUnitSlot> unitSlotList = [];

    public SceneObject? FrontFxTransform { get; private set; }
    public SceneObject? BackFxTransform { get; private set; }

    protected override void OnStart()
    {
        var min = unitSlotList[0].owner.localPosition;
        var max = min;
        foreach (var slot in unitSlotList)
            if (slot.IsAlive())
                (min, max) = (Vector3.Min(min, slot.owner.localPosition), Vector3.Max(max, slot.owner.localPosition));
        var middle = (min + max) / 2;
        owner.Add(FrontFxTransform = new("frontFxPosition") { localPosition = middle with { Z = min.Z - margin } });
        owner.Add(BackFxTransform = new("backFxPosition") { localPosition = middle with { Z = max.Z + margin } });
    }

    public void ShiftFXNodes(float value)
    {
        Shift(FrontFxTransform, value);
        Shift(BackFxTransform, value);
    }

    internal static void Shift(SceneObject? node, float depth)
    {
        if (node.IsAlive())
            node.localPosition += new Vector3(0, 0, depth);
    }
}
