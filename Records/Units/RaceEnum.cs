/*
 * Each race is one bit, so a mask can combine several: Royal with God is 10.
 */
namespace Tarnwick.Records;

[Flags]
public enum RaceEnum
{
    None = 0,
    Outlander = 1,
    Royal = 2,
    Monster = 4,
    God = 8,
}
