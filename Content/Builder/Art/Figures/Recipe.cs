using System.Text.Json;

namespace Tarnwick.Content.Builder.Art;

/// The recipe of a figure, one file for each. Missing parts come from its body.
public sealed class Recipe
{
    public string id = "";
    public string body = "chibi";

    /// The posture: a name from stances.json.
    public string stance = "";

    /// fighter, guardian or caster: selects the moves for its actions.
    public string style = "fighter";
    public float scale = 1;

    /// How its blows sound: "blunt" or "claw". Others cut the air, and the effect of the skill is heard.
    public string strike = "";

    /// How far before its target it stops for certain actions, if not at the usual distance: { "Ultimate": 200 }.
    public Dictionary<string, float> reach = [];

    /// The camera comes closer during its ultimate.
    public bool closeUp = true;

    /// The figure speaks in dialogs and needs more faces for them.
    public bool talks;

    /// The figure stands on the start screen, so it is part of the program.
    public bool greets;

    /// Permanent changes to single joints.
    public Dictionary<string, JointSpec> bones = [];
    public Dictionary<string, string> colours = [];

    /// By slot: the name of a part, or a part with its own place, size and colours.
    public Dictionary<string, JsonElement> parts = [];

    /// By the name of the skin: parts that replace the usual ones.
    public Dictionary<string, Dictionary<string, JsonElement>> skins = [];

    /// Moves that replace those of the style: "Action A": "throw".
    public Dictionary<string, string> moves = [];

    /// Moves that only this figure has.
    public Dictionary<string, MoveSpec> own = [];

    /// The centre of the face, sideways and up from the feet, and the relative scale of portraits.
    public float[] face = [14, 222, 1];
}

public sealed class JointSpec
{
    public float x;
    public float y;
    public float r;
    public float sx = 1;
    public float sy = 1;
}

public sealed class PartUse
{
    public string part = "";
    public float x;
    public float y;
    public float r;
    public float s = 1;
    public float sx = 1;
    public Dictionary<string, string> colours = [];
}

/// A kind of body: bones, drawing order, and the size of its steps.
public sealed class BodySpec
{
    public string like = "";
    public float shadow = 92;

    /// Scales the movement of the feet.
    public float step = 1;

    /// Scales the vertical movement of the hips.
    public float dip = 1;

    /// The body floats, and its feet do not touch the ground.
    public bool floats;
    public BoneSpec[] bones = [];
    public SlotSpec[] slots = [];
}

/// x, y and r place a bone within its parent, sx and sy scale it. Parts on a hinge are drawn relative to the bone above it.
public sealed record BoneSpec(
    string name,
    string? parent = null,
    float x = 0,
    float y = 0,
    float r = 0,
    bool hinge = false,
    float sx = 1,
    float sy = 1
);

/// From names the file of parts if it differs from the slot, layer is a part behind the body, under lists the slots that cast a shadow on
/// this one.
public sealed record SlotSpec(string name, string bone, string? from = null, string? layer = null, string[]? under = null)
{
    public string Key => layer == null ? name : $"{name}.{layer}";
}

/// A move as it is written: poses and events by time.
public sealed class MoveSpec
{
    public float length = 1;
    public bool loop;

    /// The figure may leave the ground.
    public bool free;

    /// Moves smoothly through the poses instead of stopping at each.
    public bool flow;

    /// "0.3 hit_low 1"
    public string[] events = [];

    /// "0.3 hurt", "0.5" for the usual face: see moods.json.
    public string[] faces = [];

    /// By time, with an optional easing (in, out, back, line, jump): the pose.
    public Dictionary<string, string> poses = [];
}

static class Sources
{
    static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
    };

    /// Reads a source file. Unknown fields are errors.
    public static T Read<T>(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllText(file), options) ?? throw new InvalidDataException("The file is empty");
        }
        catch (JsonException error)
        {
            throw ArtFault.Unreadable(file, error);
        }
    }

    public static T To<T>(this JsonElement element) => element.Deserialize<T>(options)!;
}
