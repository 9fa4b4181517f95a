using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// One position of a side: it ties a place of the scene, the simulation's slot and the unit that stands there now.
public sealed class SlotSelecter(PlayerController controller, BattleUnitSlot place) : Component
{
    /// Only positions lie on it, so that a finger finds them and nothing else.
    public const int TouchLayer = 8;

    public required Engine.Shape areaSelector;

    /// Where an icon hangs while nobody stands here.
    public Vector3 offsetPosition;
    public AbstractUnitConfig? initialUnit;
    public Unit? unitOnSpot;
    public BattleLib.UnitSlot? unitSlot;
    public readonly BattleUnitSlot battleUnitSlot = place;
    public readonly PlayerController controller = controller;
    Func<Unit?>? initalGeneration;

    public static SceneObject Create(PlayerController controller, BattleUnitSlot place)
    {
        var area = new BoxShape { size = new(2, 2.7f), offset = new(0, 1.15f) };
        return new("Slot", area, new SlotSelecter(controller, place) { areaSelector = area, offsetPosition = new(0, 1.6f, 0) })
        {
            layer = TouchLayer,
        };
    }

    public void Init(Func<Unit?>? generator)
    {
        initalGeneration = generator;
        unitOnSpot = generator?.Invoke();
        initialUnit = unitOnSpot?.UnitConfig;
    }

    /// For a battle that begins anew.
    public void Restart()
    {
        if (unitOnSpot.IsAlive())
            unitOnSpot.owner.DestroyNow();
        unitOnSpot = initalGeneration?.Invoke();
    }

    /// Towards the viewer when below 0.
    public void ShiftZValue(float value)
    {
        if (unitOnSpot.IsAlive())
            BattleTeamSlot.Shift(unitOnSpot.owner, value);
        BattleTeamSlot.Shift(battleUnitSlot.owner, value);
    }
}
