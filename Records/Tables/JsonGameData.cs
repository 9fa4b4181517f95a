namespace Tarnwick.Records;

public enum JsonGameDataType
{
    UNIT_LEVELING_COST,
    UNIT_UPGRADING_COST,
    CONSTANTS,
    IDLE_MODE,
    PLAYER_LEVEL,
    EMPTY,
    CASTLE_POWER,
}

/// One of the content's tables of numbers.
public abstract class JsonGameData(JsonGameDataType dataType, int version)
{
    public JsonGameDataType dataType = dataType;
    public int version = version;
}
