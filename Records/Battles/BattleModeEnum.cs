/*
 * Tags battles and mode settings; BattleData treats FARMING and SPECIAL as events.
 */
namespace Tarnwick.Records;

public enum BattleModeEnum
{
    NORMAL,
    MIRROR,
    MAGIC_BEAN,
    CASTLE,
    FARMING,
    SPECIAL,
}
