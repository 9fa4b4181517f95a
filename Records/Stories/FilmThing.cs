using Tarnwick.Engine;

namespace Tarnwick.Records;

/// An object in a film: a picture ("castle"), a figure ("figures/tilda"), a text, or otherwise an area of one colour that covers
/// everything. Positions are in a picture of 1600 by 900 points, from its upper left corner.
[Short(nameof(art), nameof(x), nameof(y), nameof(size))]
public sealed class FilmThing
{
    public string art = "";
    public string words = "";

    /// The middle of the lower edge, or the centre if the object spins.
    public float x,
        y;

    /// For several equal objects: "Lamp" becomes Lamp1, Lamp2 and so on.
    public List<float[]> places = [];

    /// The height of a picture or of letters, or the scale of a figure. A negative size mirrors the object.
    public float size;

    /// The rotation in degrees, clockwise.
    public float turn;

    /// A constant rotation, in degrees per second.
    public float spin;
    public Color color = Color.White;

    /// Drawn like paper: with a white edge and a shadow.
    public bool paper;

    /// Adds its colours to those behind it.
    public bool glows;

    /// Fills the width of the picture, also in a wide window.
    public bool fills;

    /// Upside down, like a reflection in water.
    public bool upside;

    /// The values before the first move, written as in <see cref="FilmMove"/>: "a0" is invisible, "h0" has no height.
    public string starts = "";

    /// The first animation of a figure.
    public string clip = "Idle";

    /// The first face of a figure.
    public string face = "";

    /// How much the camera's movement shifts the object: 1 like the ground, 0 not at all.
    public float move = 1;

    public bool IsFigure => art.StartsWith("figures/");
}
