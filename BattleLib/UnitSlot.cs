namespace Tarnwick.BattleLib;

/// A position in a side's row. It keeps its place for the whole battle; its unit may die, be replaced or be summoned.
public sealed class UnitSlot
{
    public readonly Player player;
    public Unit? unit;
    public object? clientRef;
    /// This slot as a list, for effects that aim at it alone.
    internal readonly UnitSlot[] alone;

    public UnitSlot(Player player, Unit? unit)
    {
        this.player = player;
        alone = [this];
        SetUnit(unit);
    }

    public Player GetPlayer() => player;
    public Unit? GetUnit() => unit;

    public void SetUnit(Unit? value)
    {
        unit = value;
        value?.SetUnitSlot(this);
    }

    public object? GetClientReference() => clientRef;
    public void SetClientReference(object? value) => clientRef = value;
}
