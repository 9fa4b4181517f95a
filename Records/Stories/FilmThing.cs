using Tarnwick.Engine;

namespace Tarnwick.Records;

/// Something that can be seen in a film: a picture ("castle"), a figure ("figures/tilda"), words, or else a veil of its colour over everything. Places are points of a picture of 1600 by 900, counted from its upper left corner.
[Short(nameof(art), nameof(x), nameof(y), nameof(size))]
public sealed class FilmThing
{
    public string art = "";
    public string words = "";

    /// The middle of its lower edge; of what spins, the middle.
    public float x,
        y;

    /// For several that look alike: "Lamp" becomes Lamp1, Lamp2 and so on.
    public List<float[]> places = [];

    /// The height of a picture or of letters; how large a figure is beside others. Below 0 it looks to the other side.
    public float size;

    /// Clockwise, in degrees; the second one goes on for ever, in degrees a second.
    public float turn,
        spin;
    public Color color = Color.White;

    /// Cut out of paper: with a white edge and a shadow on the page behind it.
    public bool paper;

    /// Adds light instead of covering.
    public bool glows;

    /// Reaches from one side of the picture to the other, and grows with a wide window.
    public bool fills;

    /// Stands on its head, as in a mirror of water.
    public bool upside;

    /// How it waits for its entrance, in the words of <see cref="FilmMove"/>: "a0" is out of sight, "h0" lies flat.
    public string starts = "";

    /// What a figure does, and the face it makes.
    public string clip = "Idle",
        face = "";

    /// How far it goes along with the camera: 1 with the ground, 0 not at all.
    public float move = 1;

    public bool IsFigure => art.StartsWith("figures/");
}
