namespace Tarnwick.Engine;

/// Middle and Capline centre the capitals, not the line with its space for accents, so that a word is in the middle of a button.
public enum VerticalAlignment
{
    Top,
    Middle,
    Bottom,
    Baseline,
    Geometry,
    Capline,
}
