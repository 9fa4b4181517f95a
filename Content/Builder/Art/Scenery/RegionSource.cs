using System.Text.Json;

namespace Tarnwick.Content.Builder.Art;

/// One coat of paint along a curve or round a shape. Colours: "#RRGGBB", "@name" of the region, "a>b>c" from top to bottom, "a|b" in
/// upright stripes.
public sealed class CoatSpec
{
    public string colour = "";

    /// Wider than the shape by this; or a line of this width; lower by this; drawn down to this depth, as a cliff.
    public float wide,
        line,
        down,
        fall,
        opacity = 1;
    public float[]? dash;

    /// This many short lines inside instead.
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
    public string title = "";
    public string light = "#FFFFFF";

    /// Of the map's lamp while the camera is here.
    public float width = 2160,
        intensity = 1;
    public float[] titleAt = [1080, 84];
    public Dictionary<string, string> colours = [];

    /// The border towards the region before, from top to bottom.
    public float[] edge = [0, -60, 0, 960];
    public ScatterSpec[] patches = [];
    public ScatterSpec[] scatter = [];

    /// Neighbours of one style run together, as rivers into lakes.
    public GroundSpec[] shapes = [];
    public GroundSpec road = new();
    public float[][] battles = [];

    /// "piece x y height", feet on x, y, mirrored below 0: flat on the ground; over the road; standing.
    /// Air moves a little faster than the ground.
    public string[] flat = [],
        over = [],
        things = [],
        air = [],
        lights = [];

    /// Smoke, snow, fireflies, as in the recipes of effects.
    public JsonElement? emitters;
}
