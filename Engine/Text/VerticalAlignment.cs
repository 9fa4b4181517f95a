namespace Tarnwick.Engine;

/// Middle and Capline centre the capitals, not the line with its room for accents: so a word sits in the middle of a button.
public enum VerticalAlignment
{
    Top,
    Middle,
    Bottom,
    Baseline,
    Geometry,
    Capline,
}
