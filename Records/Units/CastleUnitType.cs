/*
 * Tells apart the owned and mercenary units of a castle.
 */
namespace Tarnwick.Records;

public enum CastleUnitType
{
    OWNED,
    MERCENARY,
}
