/*
 * Grades items; ItemData starts at RARE, a shard without hero gives COMMON.
 */
namespace Tarnwick.Records;

public enum Rarity
{
    COMMON,
    RARE,
    EPIC,
    LEGENDARY,
    MYTHIC,
}
