/*
 * Names the animation a rule can ask for, None by default.
 */
namespace Tarnwick.Records;

public enum UnitCustomAnimation
{
    None,
    CustomAnimation1,
    CustomAnimation2,
    CustomAnimation3,
    CustomAnimation4,
    CustomAnimation5,
}
