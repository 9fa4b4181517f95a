using Tarnwick.Engine;

namespace Tarnwick.Records.Wire;

public class AccountPlayerUnit
{
    public int id;
    public int starLevel;
    public int level;
    public int tier;
    public int battleCount;
    public List<SlotType> equippedSlots = [];

    /// The battle count travels under this name too.
    [OnWire]
    int battlePlayed
    {
        get => battleCount;
        set => battleCount = value;
    }

    public AccountPlayerUnit() { }

    public AccountPlayerUnit(int id, int starLevel, int level, int tier, IEnumerable<SlotType> slots) =>
        (this.id, this.starLevel, this.level, this.tier, equippedSlots) = (id, starLevel, level, tier, [.. slots]);
}

/// A unit as it stands in a castle run: with the health that it has left.
public sealed class AccountCastlePlayerUnit : AccountPlayerUnit
{
    public float currentHp = 100;
    public CastleUnitType unitType;

    public AccountCastlePlayerUnit() { }

    public AccountCastlePlayerUnit(float currentHp, CastleUnitType unitType) => (this.currentHp, this.unitType) = (currentHp, unitType);
}
