/*
 * Classifies items; Receivable stores the value as a number, so order matters.
 */
namespace Tarnwick.Records;

public enum ItemType
{
    EMPTY,
    CURRENCY,
    SHOP,
    FEATURE_UNLOCK,
    SHARD,
    UNIT,
    MAX_CURRENCY,
    MINIGAME,
    MISSIONCHEST,
    EVENT,
    UNLOCK,
    IDLE_HOURS,
    GEAR,
    MODE,
}
