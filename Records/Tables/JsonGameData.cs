/*
 * Gives the tables of numbers a common base, whose kind and version each derived class passes
 * through its constructor.
 */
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

/// A table of numbers in the content.
public abstract class JsonGameData(JsonGameDataType dataType, int version)
{
    public JsonGameDataType dataType = dataType;
    public int version = version;
}
