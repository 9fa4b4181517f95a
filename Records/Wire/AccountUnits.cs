/*
 * Describes a unit the player owns, and extends it with health and a unit type for castle runs.
 * The castle variant inherits level, stars and equipment, but its short constructor sets none of
 * them.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records.Wire;

public class AccountPlayerUnit
{
    public int id;
    public int starLevel;
    public int level;
    public int tier;

    [OnWire("battlePlayed")]
    public int battleCount;
    public List<SlotType> equippedSlots = [];

    public AccountPlayerUnit() { }

    public AccountPlayerUnit(int id, int starLevel, int level, int tier, IEnumerable<SlotType> slots)
    {
        this.id = id;
        this.starLevel = starLevel;
        this.level = level;
        this.tier = tier;
        // Copies the slots into a new list, so later changes to the caller's collection don't
        // reach this unit.
        equippedSlots = [.. slots];
    }
}

/// A unit in a castle run. Its health is in percent.
public sealed class AccountCastlePlayerUnit : AccountPlayerUnit
{
    public float currentHp = 100;
    public CastleUnitType unitType;

    public AccountCastlePlayerUnit() { }

    public AccountCastlePlayerUnit(float currentHp, CastleUnitType unitType) => (this.currentHp, this.unitType) = (currentHp, unitType);
}
