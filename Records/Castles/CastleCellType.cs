namespace Tarnwick.Records;

public enum CastleCellType
{
    START_NODE,
    STANDARD_BATTLE,
    ELITE_BATTLE,
    BOSS_BATTLE,
    CHEST,
    CAMP_FIRE,
    ALCHEMIC_CIRCLE,
    MERCENARY_CAMP,
    FLOOR_END_CHEST,
    EMPTY,
}
