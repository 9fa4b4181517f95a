/*
 * Turns a Figure and its baked clips into one JSON file. The constructor first fixes the order of
 * bones and slots and takes the pose without moves. Parents, slots, springs and clips then refer
 * to bones and slots by their index in those lists, while skins name slots by key. Clip tracks are
 * compared with the same unmoved pose that is written under "bones", so the two must stay in step.
 */
using System.Text.Json;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// Writes a figure as the game reads it: y up, angles counter-clockwise, lengths in points.
sealed class SkeletonWriter
{
    readonly Figure figure;
    readonly float scale;
    readonly List<BoneSpec> bones;
    readonly Dictionary<string, int> numbers;
    readonly Dictionary<string, Joint> still;

    /// One part for each slot, which has the slot's place, bone and kind of light.
    readonly List<FigurePart> slots;

    SkeletonWriter(Figure figure)
    {
        (this.figure, scale) = (figure, figure.Units);
        still = figure.Puppet.Place([]).Locals;
        // The first part of each slot stands for the others, whatever their skin or mood, so its
        // bone and Glow are written for them too.
        slots = [.. figure.Parts.DistinctBy(p => p.Slot.Key)];
        bones = Order(figure.Puppet);
        numbers = bones.Index().ToDictionary(b => b.Item.name, b => b.Index);
    }

    /// Parents come first; the root carries the feet.
    static List<BoneSpec> Order(Puppet puppet)
    {
        List<BoneSpec> ordered = [.. puppet.Body.bones.Where(b => b.parent == null)];
        // Each pass adds bones whose parent is already listed. Puppet.Parent is asked, not
        // b.parent, because Place gives the feet relative to the root. The loop ends only when all
        // bones are in, so each must lead up to one without a parent.
        while (ordered.Count < puppet.Body.bones.Length)
            ordered.AddRange(puppet.Body.bones.Where(b => !ordered.Contains(b) && ordered.Any(p => p.name == puppet.Parent(b))));
        return ordered;
    }

    /// <paramref name="size"/> scales the figure and moves its face near the middle.
    public static void Write(string file, Figure figure, IEnumerable<BakedClip> clips, float size = 1)
    {
        using var stream = File.Create(file);
        using var json = new Utf8JsonWriter(stream);
        new SkeletonWriter(figure).Write(json, clips, size);
    }

    void Write(Utf8JsonWriter json, IEnumerable<BakedClip> clips, float size)
    {
        var face = figure.Recipe.face;
        var worlds = figure.Puppet.Place([]).Worlds;
        var box = figure.Parts.Where(p => p.Mood == "").Select(p => worlds[p.Bone].MapRect(p.Box)).Aggregate(SKRect.Union);
        json.WriteStartObject();
        if (size != 1)
        {
            json.Row("size", [size], 2);
            // With the default face [14, 222, 1] this is (-14, -208) times scale; added to the
            // face's centre it leaves (0, 14 * scale), just above the origin.
            json.Row("origin", [-face[0] * scale, (14 - face[1]) * scale]);
        }
        // The drawing's y points down, so Bottom is the lowest edge and its negative gives the
        // lower left corner: Top -250 and Bottom 10 become y -10 and height 260, before scaling.
        json.Row("bounds", [box.Left * scale, -box.Bottom * scale, box.Width * scale, box.Height * scale]);
        json.Row("face", [face[0] * scale, face[1] * scale, face[2]], 2);
        json.Row("shadow", [size == 1 ? figure.Puppet.Body.shadow * 2 * scale : 0]);
        if (figure.Recipe.strike.Length > 0)
            json.WriteString("strike", figure.Recipe.strike);
        if (figure.Recipe.reach.Count > 0)
        {
            json.WriteStartObject("reach");
            // These distances are written as the recipe has them, without scale.
            foreach (var (actions, points) in figure.Recipe.reach)
                json.WriteNumber(actions, points);
            json.WriteEndObject();
        }
        if (!figure.Recipe.closeUp)
            json.WriteBoolean("closeUp", false);
        json.List("bones", bones, b =>
        {
            var j = still[b.name];
            json.WriteStringValue(b.name);
            json.WriteNumberValue(figure.Puppet.Parent(b) is { } parent ? numbers[parent] : -1);
            // Flipping the y axis also reverses rotation, so both are negated while Sx and Sy
            // stay: Y -40 and R 15 become 40 * scale and -15.
            json.Numbers([j.X * scale, -j.Y * scale, -j.R]);
            json.Numbers([j.Sx, j.Sy], 3);
        });
        json.List("slots", slots, s =>
        {
            json.WriteStringValue(s.Slot.Key);
            json.WriteNumberValue(numbers[s.Bone]);
            if (s.Glow)
                json.WriteNumberValue(1);
        });
        WriteSkins(json);
        json.List("springs", figure.Swings.Where(s => numbers.ContainsKey(s.Bone)), s =>
        {
            json.WriteNumberValue(numbers[s.Bone]);
            json.Numbers([s.Tip.X * scale, -s.Tip.Y * scale, s.Stiffness, s.Drag, s.Limit]);
        });
        json.WriteStartObject("clips");
        foreach (var clip in clips)
            WriteClip(json, clip);
        json.WriteEndObject();
        json.WriteEndObject();
    }

    void WriteSkins(Utf8JsonWriter json)
    {
        json.WriteStartObject("skins");
        foreach (var skin in figure.Parts.GroupBy(p => p.Skin))
        {
            json.WriteStartObject(skin.Key);
            foreach (var slot in skin.GroupBy(p => p.Slot.Key))
            {
                json.WriteStartObject(slot.Key);
                foreach (var part in slot)
                    json.WriteString(part.Mood, part.Picture);
                json.WriteEndObject();
            }
            json.WriteEndObject();
        }
        json.WriteEndObject();
    }

    void WriteClip(Utf8JsonWriter json, BakedClip clip)
    {
        json.WriteStartObject(clip.Name);
        json.Row("length", [clip.Length], 3);
        json.Row("rate", [clip.Rate], 4);
        json.WriteBoolean("loop", clip.Loop);
        json.List("events", clip.Events, e =>
        {
            json.WriteStringValue(e.Name);
            json.Numbers([e.Time, e.Weight], 3);
        });
        WriteLooks(json, clip);
        json.WriteStartObject("alphas");
        // Alpha belongs to the bone but is written for each slot on it, one value per frame, and
        // only if some frame is below 1.
        foreach (var (i, slot) in slots.Index())
            if (clip.Frames.Any(f => f[slot.Bone].Alpha < 1))
                json.Row(i.ToString(), [.. clip.Frames.Select(f => f[slot.Bone].Alpha)], 2, list: true);
        json.WriteEndObject();
        json.WriteStartObject("bones");
        foreach (var (i, bone) in bones.Index())
        {
            json.WriteStartObject(i.ToString());
            Track("x", j => j.X * scale, 1);
            Track("y", j => -j.Y * scale, 1);
            Track("r", j => -j.R, 1);
            Track("sx", j => j.Sx, 3);
            Track("sy", j => j.Sy, 3);
            json.WriteEndObject();

            // Constant values are omitted, or written as one number.
            void Track(string name, Func<Joint, float> of, int digits)
            {
                // Rounding before comparing keeps tiny differences from filling a track: at one
                // digit, 2.96 and 3.04 both give 3. The clip needs at least one frame, since the
                // first value is read below.
                float[] row = [.. clip.Frames.Select(f => MathF.Round(of(f[bone.name]), digits))];
                if (row.All(v => v == row[0]))
                    row = row[..1];
                // A constant is left out only if it equals the unmoved pose, rounded alike; a bone
                // held elsewhere still needs its one number.
                if (row.Length > 1 || row[0] != MathF.Round(of(still[bone.name]), digits))
                    json.Row(name, row, digits, list: true);
            }
        }
        json.WriteEndObject();
        json.WriteEndObject();
    }

    /// Every slot with moods changes in each clip, if only back to its usual look.
    void WriteLooks(Utf8JsonWriter json, BakedClip clip)
    {
        json.WriteStartArray("looks");
        foreach (var mood in clip.Moods)
        foreach (var (i, slot) in slots.Index())
        {
            // Moods of all skins count, so one that a single skin draws is still written by name.
            // A slot with only happy and sad gets null for hurt.
            var looks = figure.Parts.Where(p => p.Slot.Key == slot.Slot.Key && p.Mood != "").Select(p => p.Mood).ToList();
            if (looks.Count == 0)
                continue;
            json.WriteStartArray();
            json.WriteNumberValue(i);
            json.Numbers([mood.Time], 3);
            if (looks.Contains(mood.Name))
                json.WriteStringValue(mood.Name);
            else
                json.WriteNullValue();
            json.WriteEndArray();
        }
        json.WriteEndArray();
    }
}
