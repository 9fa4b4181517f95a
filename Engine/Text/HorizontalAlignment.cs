/*
 * Chooses how a label's lines share the width of its object.
 */
namespace Tarnwick.Engine;

public enum HorizontalAlignment
{
    Left,
    Center,
    Right,
    Justified,
    Flush,
    Geometry,
}
