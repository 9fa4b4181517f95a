/*
 * Names the feature that a FeatureUnlockItemData refers to, initially DUNGEON.
 */
namespace Tarnwick.Records;

public enum FeatureEnum
{
    DUNGEON,
    FARMING,
    OTHER,
}
