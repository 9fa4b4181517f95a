using System.Text.Json;

namespace Tarnwick.Content.Builder.Art;

/// One coat of paint along a curve or around a shape. Colours: "#RRGGBB", "@name" of the region, "a>b>c" from top to bottom, "a|b" in
/// vertical stripes.
public sealed class CoatSpec
{
    public string colour = "";

    /// How much wider it is than the shape.
    public float wide;

    /// The width of a line along the shape, in place of a filled area.
    public float line;

    /// How far it is moved down.
    public float down;

    /// The depth to which it is drawn downwards, as a cliff.
    public float fall;

    public float opacity = 1;
    public float[]? dash;

    /// The number of short lines that are drawn inside instead.
    public int ripples;
}

/// A curve (road, river) or an area (lake, cliff, field) through its points, painted in a style.
public sealed class GroundSpec
{
    public string style = "";
    public float width;
    public float[] points = [];
    public bool area;
}

/// Many pieces in an ellipse, away from roads, water, battles and each other.
public sealed class ScatterSpec
{
    public string of = "";
    public string tint = "#FFFFFF";
    public int count;
    public int seed;
    public bool flat;
    public bool anywhere;
    public float[] area = [];
    public float[] high = [100, 110];
    public float apart = 36;
    public float opacity = 1;
}

/// A region of the world map.
public sealed class RegionSource
{
    /// When the game needs it: see atlases.json.
    public string tag = "all";
    public string light = "#FFFFFF";

    public float width = 2160;

    /// Of the map's lamp while the camera is here.
    public float intensity = 1;

    public float[] titleAt = [1080, 84];
    public Dictionary<string, string> colours = [];

    /// The border with the region before, from top to bottom.
    public float[] edge = [0, -60, 0, 960];
    public ScatterSpec[] patches = [];
    public ScatterSpec[] scatter = [];

    /// Neighbouring shapes of one style are merged, as rivers with lakes.
    public GroundSpec[] shapes = [];
    public GroundSpec road = new();
    public float[][] battles = [];

    // Things are written as "piece x y height", with the middle of the lower edge at x, y; a negative height mirrors them.
    public string[] flat = [];

    /// Flat things that lie over the road.
    public string[] over = [];
    public string[] things = [];

    /// Things that move a little faster than the ground.
    public string[] air = [];
    public string[] lights = [];

    /// Smoke, snow or fireflies, as in the recipes of effects.
    public JsonElement? emitters;
}
