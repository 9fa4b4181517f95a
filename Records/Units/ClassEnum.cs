/*
 * Gives each class its own bit, so masks can combine them.
 */
namespace Tarnwick.Records;

[Flags]
public enum ClassEnum
{
    None = 0,
    Defender = 1,
    Attacker = 2,
    Support = 4,
}
