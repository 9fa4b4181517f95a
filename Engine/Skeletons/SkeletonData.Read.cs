/*
 * Turns the JSON of a figure into a SkeletonData in a single pass, then assembles the object. Read
 * walks the tokens, converting each clip at once through Clip and keeping the other parts as
 * elements until the whole file is read, so their order in the file doesn't matter. Skin then
 * resolves picture names to sprites in the atlas. Bones, slots and springs refer to each other by
 * index, so arrays keep the file's order. Missing optional parts get defaults; a missing required
 * one throws.
 */
using System.Globalization;
using System.Numerics;
using System.Text.Json;

namespace Tarnwick.Engine;

public sealed partial class SkeletonData
{
    /// Reads a skeleton file. Its sprites come from the atlas that was drawn with it; the back of a part has the name of the part and
    /// ".line".
    public static SkeletonData Read(string name, ReadOnlyMemory<byte> json, AtlasData atlas, Sprite? shadow = null)
    {
        // Each part and each clip is parsed by itself. The buffers for a whole file would stay in memory for each thread that has read one.
        Dictionary<string, JsonElement> root = [];
        Dictionary<string, SkeletonClip> clips = [];
        var reader = new Utf8JsonReader(json.Span);
        // ParseValue moves the reader from a name to the end of its value, so names inside a
        // parsed value never reach this loop. "clips" is passed over as a name only, which lets
        // the loop step into its object and meet each clip at depth 2. A repeated name replaces
        // the earlier value.
        while (reader.Read())
            if (reader.TokenType == JsonTokenType.PropertyName && reader.GetString()! is var part && part != "clips")
                // Deeper ones are the names within "clips".
                if (reader.CurrentDepth == 1)
                    root[part] = JsonElement.ParseValue(ref reader);
                else
                    using (var clip = JsonDocument.ParseValue(ref reader))
                        clips[part] = Clip(part, clip.RootElement);
        // Built before the skins, which look up their pictures by slot name and store them by slot
        // index. A third element makes the slot glow, whatever its value.
        SkeletonSlot[] slots =
        [
            .. root["slots"]
                .EnumerateArray()
                .Select(s => new SkeletonSlot(s[0].GetString()!, s[1].GetInt32(), "", Color.White, s.GetArrayLength() > 2)),
        ];
        var box = Row(root["bounds"]);
        var face = Row(root["face"]);
        // A point p of the file becomes (p + origin) * size, both in place and in the bounds and
        // face below. With origin (0, 10) and size 2, the point (-5, -10) lands on (-10, 0).
        // Widths and heights are only scaled.
        var size = root.TryGetValue("size", out var factor) ? factor.GetSingle() : 1;
        var origin = root.TryGetValue("origin", out var at) ? new Vector2(at[0].GetSingle(), at[1].GetSingle()) : default;
        // Bones must be listed with parents first, as Skeleton places them in one forward loop.
        // For closeUp the mere presence of the key turns it off, even if its value is true.
        return new()
        {
            name = name,
            bones =
            [
                .. root["bones"]
                    .EnumerateArray()
                    .Select(b => new SkeletonBone(
                        b[0].GetString()!,
                        b[1].GetInt32(),
                        new(b[2].GetSingle(), b[3].GetSingle(), b[4].GetSingle(), b[5].GetSingle(), b[6].GetSingle())
                    )),
            ],
            slots = slots,
            skins = root["skins"].EnumerateObject().ToDictionary(s => s.Name, s => Skin(s.Value, slots, atlas)),
            springs =
            [
                .. root["springs"]
                    .EnumerateArray()
                    .Select(s => new SkeletonSpring(
                        s[0].GetInt32(),
                        new(s[1].GetSingle(), s[2].GetSingle()),
                        s[3].GetSingle(),
                        s[4].GetSingle(),
                        s[5].GetSingle()
                    )),
            ],
            clips = clips,
            place = Matrix3x2.CreateTranslation(origin) * Matrix3x2.CreateScale(size),
            bounds = new((new Vector2(box[0], box[1]) + origin) * size, new Vector2(box[2], box[3]) * size),
            face = (new Vector2(face[0], face[1]) + origin) * size,
            faceZoom = face[2],
            strike = root.TryGetValue("strike", out var strike) ? strike.GetString()! : "",
            reach = root.TryGetValue("reach", out var reach)
                ? reach.EnumerateObject().ToDictionary(r => r.Name, r => r.Value.GetSingle())
                : new(),
            closeUp = !root.ContainsKey("closeUp"),
            shadow = shadow,
            shadowWidth = root["shadow"].GetSingle(),
        };
    }

    /// <summary>
    /// Goes through the figure's slots, so names in the skin that match no slot are ignored. A slot
    /// the skin lacks stays null, and Skeleton then looks in the skin "default".
    /// </summary>
    static SkeletonSkin Skin(JsonElement json, SkeletonSlot[] slots, AtlasData atlas)
    {
        var skin = new SkeletonSkin(slots.Length);
        for (var i = 0; i < slots.Length; i++)
            if (json.TryGetProperty(slots[i].name, out var looks))
                skin.slots[i] = looks
                    .EnumerateObject()
                    .ToDictionary(
                        l => l.Name,
                        l => new SkeletonAttachment(atlas.Find(l.Value.GetString() + ".line"), atlas.Find(l.Value.GetString()!))
                    );
        return skin;
    }

    /// <summary>
    /// Copies everything into arrays and strings, because the caller disposes the document right
    /// after. Bones and alphas are keyed by index written as text. Bones without any rows are
    /// dropped. Looks must be in order of time: Skeleton.Pose applies each one that is due, and the
    /// last wins.
    /// </summary>
    static SkeletonClip Clip(string name, JsonElement json) =>
        new()
        {
            name = name,
            length = json.GetProperty("length").GetSingle(),
            rate = json.GetProperty("rate").GetSingle(),
            loop = json.GetProperty("loop").GetBoolean(),
            bones =
            [
                .. json.GetProperty("bones")
                    .EnumerateObject()
                    .Where(b => b.Value.EnumerateObject().Any())
                    .Select(b => new BoneTrack
                    {
                        bone = int.Parse(b.Name, CultureInfo.InvariantCulture),
                        x = Track(b.Value, "x"),
                        y = Track(b.Value, "y"),
                        turn = Track(b.Value, "r"),
                        scaleX = Track(b.Value, "sx"),
                        scaleY = Track(b.Value, "sy"),
                    }),
            ],
            events = json.TryGetProperty("events", out var events)
                ? [.. events.EnumerateArray().Select(e => new ClipEvent(e[0].GetString()!, e[1].GetSingle(), e[2].GetSingle()))]
                : [],
            colors = json.TryGetProperty("alphas", out var alphas)
                ?
                [
                    .. alphas
                        .EnumerateObject()
                        .Select(a => new ColorTrack(
                            int.Parse(a.Name, CultureInfo.InvariantCulture),
                            [.. Row(a.Value).Select(Color.White.WithAlpha)]
                        )),
                ]
                : [],
            attachments = json.TryGetProperty("looks", out var looks)
                ? [.. looks.EnumerateArray().Select(l => new AttachmentKey(l[0].GetInt32(), l[1].GetSingle(), l[2].GetString()))]
                : [],
        };

    /// <summary>
    /// Null, unlike a row of zeros, leaves the value the bone already has when the clip is applied.
    /// </summary>
    static float[]? Track(JsonElement bone, string name) => bone.TryGetProperty(name, out var row) ? Row(row) : null;

    /// <summary>
    /// Converts an array of numbers, used for samples as well as bounds and face. A track needs at
    /// least one sample, since Skeleton.Sample reads the last one at the end.
    /// </summary>
    static float[] Row(JsonElement row)
    {
        var values = new float[row.GetArrayLength()];
        var i = 0;
        foreach (var value in row.EnumerateArray())
            values[i++] = value.GetSingle();
        return values;
    }
}
