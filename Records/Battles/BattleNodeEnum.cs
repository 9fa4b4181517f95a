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
}
