/*
 * Defines the value sets that classify items, from their type to their gear slot. Values count up
 * from 0 as written, so inserting one shifts the numbers after it.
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

public enum CurrencyEnum
{
    MILK,
    GOLD,
    HARD,
    UNIT_LEVELING,
    ENERGY,
    PLAYER_XP,
    HARD_PAID,
    MAGIC_DUST,
}

public enum Rarity
{
    COMMON,
    RARE,
    EPIC,
    LEGENDARY,
    MYTHIC,
}

public enum FeatureEnum
{
    DUNGEON,
    FARMING,
    OTHER,
}

public enum SlotType
{
    HEAD,
    CHEST,
    LEGS,
    FEET,
    HANDS,
    RELIC,
    COMPONENT,
}
