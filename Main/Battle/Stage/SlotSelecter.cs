using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

/// A position of a side, which the player can tap. It connects the place in the scene, the slot in the simulation and the current unit.
public sealed class SlotSelecter(PlayerController controller, BattleUnitSlot place) : Component
{
    static readonly Area empty = new(-1, -0.2f, 2, 2.7f);

    /// What takes presses: the whole figure with its hat, and the icon above it.
    public readonly BoxShape areaSelector = new();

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
        var selecter = new SlotSelecter(controller, place) { offsetPosition = new(0, 1.6f, 0) };
        return new("Slot", selecter.areaSelector, selecter);
    }

    protected override void OnAfterAnimation()
    {
        const float icon = 0.4f;
        const float thumb = 0.15f;
        var (min, max) = (empty.Min, empty.Max);
        if (unitOnSpot.IsAlive() && unitOnSpot.currentUnitVisual is { } figure)
        {
            var (from, to) = (figure.skeleton.owner.ToWorld(figure.body.Min), figure.skeleton.owner.ToWorld(figure.body.Max));
            to.Y = Math.Max(to.Y, figure.topIndicatorPosition.position.Y + icon);
            (from, to) = (owner.ToLocal(from), owner.ToLocal(to));
            (min, max) = (Vector2.Min(from, to) - new Vector2(thumb), Vector2.Max(from, to) + new Vector2(thumb));
        }
        (areaSelector.size, areaSelector.offset) = (max - min, (min + max) / 2);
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
