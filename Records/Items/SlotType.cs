/*
 * Names the slot that a piece of gear belongs to, initially HEAD.
 */
namespace Tarnwick.Records;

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
