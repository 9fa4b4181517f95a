using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// One position of a side, which the player can tap. It connects the position in the scene, the slot in the simulation and the current unit.
public sealed class SlotSelecter(PlayerController controller, BattleUnitSlot place) : Component
{
    /// The layer of positions, so that taps find nothing else.
    public const int TouchLayer = 8;

    public required Engine.Shape areaSelector;

    /// The place of icons while the position is empty.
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

    /// Called when the battle is restarted.
    public void Restart()
    {
        if (unitOnSpot.IsAlive())
            unitOnSpot.owner.DestroyNow();
        unitOnSpot = initalGeneration?.Invoke();
    }

    /// Negative values are nearer to the viewer.
    public void ShiftZValue(float value)
    {
        if (unitOnSpot.IsAlive())
            BattleTeamSlot.Shift(unitOnSpot.owner, value);
        BattleTeamSlot.Shift(battleUnitSlot.owner, value);
    }
}
