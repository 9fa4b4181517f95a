namespace BattleLib;

/// A position on the field. It exists for the whole battle; its unit may change.
public sealed class UnitSlot
{
    public readonly Player player;
    public Unit? unit;
    public object? clientRef;

    /// A list with only this slot, for effects with a single target.
    internal readonly List<UnitSlot> alone;

    public UnitSlot(Player player, Unit? unit)
    {
        this.player = player;
        alone = [this];
        SetUnit(unit);
    }

    public void SetUnit(Unit? value)
    {
        unit = value;
        value?.unitSlot = this;
    }

    /// The name of the unit or position, for logs.
    public override string ToString()
    {
        var place = player.unitSlots.IndexOf(this) + 1;
        if (unit == null)
            return $"the empty place {place}";
        return unit.GetNameReference() is { Length: > 0 } name ? name : $"{(player.battle.players[0] == player ? "L" : "R")}{place}";
    }
}
