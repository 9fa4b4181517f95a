namespace Tarnwick.Records;

/// States of the places on a map.
public static class BattleNodeEnum
{
    public enum Type
    {
        SPOT,
        SPOT_STAR,
        CASTLE,
        CASTLE_MAP,
    }

    public enum Spot
    {
        UNLOCKED,
        LOCKED,
    }

    public enum SpotStar
    {
        LOCKED,
        UNLOCKED,
        COMPLETED,
    }

    public enum Castle
    {
        INFECTED,
        INFECTED_WITH_BOSS,
        LIBERATED,
    }
}
