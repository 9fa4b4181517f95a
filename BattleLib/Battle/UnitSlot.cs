namespace BattleLib;

/// A place on the field. It stays for the whole battle; who stands there may change.
public sealed class UnitSlot
{
    public readonly Player player;
    public Unit? unit;
    public object? clientRef;

    /// This slot as a list, for the many effects that aim at nobody else.
    internal readonly UnitSlot[] alone;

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

    /// Who stands here, for logs.
    public override string ToString()
    {
        var place = player.unitSlots.IndexOf(this) + 1;
        if (unit == null)
            return $"the empty place {place}";
        return unit.GetNameReference() is { Length: > 0 } name ? name : $"{(player.battle.players[0] == player ? "L" : "R")}{place}";
    }
}
