using System.Text.Json;

namespace Tarnwick.Content.Builder.Art;

/// What a figure is made of. One file for each; everything that is left out comes from its body.
public sealed class Recipe
{
    public string id = "";
    public string body = "chibi";

    /// How it stands: a name from stances.json.
    public string stance = "";

    /// fighter, guardian or caster: which moves it makes for its actions.
    public string style = "fighter";
    public float scale = 1;

    /// Speaks in dialogs, and has more faces for it.
    public bool talks;

    /// Waits on the first screen, and so comes with the program.
    public bool greets;

    /// Bends single joints for good.
    public Dictionary<string, JointSpec> bones = [];
    public Dictionary<string, string> colours = [];

    /// By slot: the name of a part, or a part with place, size and colours of its own.
    public Dictionary<string, JsonElement> parts = [];

    /// Other things to wear, by the name of the skin: parts that take the place of the usual ones.
    public Dictionary<string, Dictionary<string, JsonElement>> skins = [];

    /// Other moves than those of the style: "Action A": "throw".
    public Dictionary<string, string> moves = [];

    /// Moves that only this figure makes.
    public Dictionary<string, MoveSpec> own = [];

    /// Where the middle of the face is, sideways and up from the feet, and how much larger it is shown than others.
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

/// A kind of body: bones, drawing order, and how far it steps.
public sealed class BodySpec
{
    public string like = "";
    public float shadow = 92;

    /// Shares of the way that feet and hips go in a move.
    public float step = 1,
        dip = 1;

    /// Hangs in the air: its feet stand nowhere.
    public bool floats;
    public BoneSpec[] bones = [];
    public SlotSpec[] slots = [];
}

/// x, y and r place a bone in its parent. On a hinge hang parts that are drawn from the bone above it.
public sealed record BoneSpec(string name, string? parent = null, float x = 0, float y = 0, float r = 0, bool hinge = false);

/// From names the file of parts when it differs from the slot, layer the part behind the body, under the slots that cast a shadow on this
/// one.
public sealed record SlotSpec(string name, string bone, string? from = null, string? layer = null, string[]? under = null)
{
    public string Key => layer == null ? name : $"{name}.{layer}";
}

/// A move as it is written: poses by time, and what happens when.
public sealed class MoveSpec
{
    public float length = 1;
    public bool loop;

    /// Not held to the ground.
    public bool free;

    /// Runs softly through the poses instead of stopping at each.
    public bool flow;

    /// "0.3 hit_low 1"
    public string[] events = [];

    /// "0.3 hurt", "0.5" for the usual face: see moods.json.
    public string[] faces = [];

    /// Time, and on request how the pose is reached (in, out, back, line, jump); then the pose.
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

    /// Reads a source file; a misspelt field is an error.
    public static T Read<T>(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllText(file), options) ?? throw new InvalidDataException("The file is empty");
        }
        catch (JsonException error)
        {
            throw new InvalidDataException($"{file}: {error.Message}", error);
        }
    }

    public static T To<T>(this JsonElement element) => element.Deserialize<T>(options)!;
}
