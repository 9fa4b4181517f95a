/*
 * Tells two kinds of castle apart; a CastleData that sets none counts as NORMAL.
 */
namespace Tarnwick.Records;

public enum CastleType
{
    NORMAL,
    EVENT,
}
