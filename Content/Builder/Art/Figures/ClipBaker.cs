/*
 * Bakes written poses into evenly spaced frames of joints, each relative to its parent bone. Bake
 * parses the poses of a move and sorts them by time, then Fit adapts them to the body and Aim
 * turns absolute directions into rotations. That order matters: Fit may create the directions that
 * Aim resolves, and At samples only what Aim has left in the joints. Each sampled frame goes
 * through the puppet, with corrections from OnGround unless the move is free, and Unwind finally
 * makes the rotations continuous.
 */
using System.Globalization;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// An event, or a change of a slot, at a moment of a clip.
sealed record Moment(string Name, float Time, float Weight = 1);

/// A clip as the game reads it: the transform of each bone within its parent, thirty times a second.
sealed class BakedClip
{
    public required string Name;
    public required float Length;
    /// <summary>
    /// Steps divided by length, so that the last frame falls exactly on the end. A move of 0.33
    /// seconds gets 10 steps and a rate of about 30.3.
    /// </summary>
    public required float Rate;
    public required bool Loop;
    /// <summary>
    /// Holds both ends, so there is one frame more than there are steps. In a loop the last frame
    /// samples the same moment as the first.
    /// </summary>
    public required Dictionary<string, Joint>[] Frames;
    public required List<Moment> Moods;
    public required List<Moment> Events;
}

/// Turns written poses into animation: eases between them, lets hands and head follow a little later, keeps the figure on the ground.
sealed class ClipBaker(Puppet puppet, IReadOnlyDictionary<string, SKPoint[]> hulls)
{
    const int Rate = 30;

    /// Seconds by which outer parts of a figure follow its body.
    static readonly Dictionary<string, float> lag = new()
    {
        ["head"] = 0.035f,
        ["handNear"] = 0.02f,
        ["handFar"] = 0.02f,
        ["itemNear"] = 0.03f,
        ["itemFar"] = 0.03f,
        ["hat"] = 0.05f,
        ["cloak"] = 0.05f,
        ["hem"] = 0.04f,
        ["tail"] = 0.06f,
        ["back"] = 0.05f,
    };

    /// <summary>
    /// The y axis points down, so the ground is the greatest y that the hulls reach in the rest
    /// pose.
    /// </summary>
    readonly float ground = puppet.Body.floats ? 4 : Lowest(hulls, puppet.Place([]).Worlds);

    public BakedClip Bake(string name, MoveSpec move)
    {
        var poses = move.poses.Select(p => PoseText.Parse(p.Key, p.Value, puppet.Alias)).OrderBy(p => p.Time).ToList();
        // Between needs a pose at or before time zero, or its search finds no index.
        if (poses.Count == 0 || poses[0].Time > 0)
            poses.Insert(0, new());
        foreach (var pose in poses)
            Fit(pose);
        Aim(poses);
        // Collected after Aim, which can add joints to a pose. Each frame gets the same bones, and
        // a pose that lacks one counts as still.
        var bones = poses.SelectMany(p => p.Joints.Keys).Distinct().ToArray();
        var steps = Math.Max(1, (int)MathF.Round(move.length * Rate));
        var frames = new Dictionary<string, Joint>[steps + 1];
        for (var i = 0; i <= steps; i++)
        {
            var time = move.length * i / steps;
            // A lagging bone samples an earlier time. Before the start this wraps in a loop and
            // otherwise stays at the first pose. A clip of one second that does not loop therefore
            // ends with the head at 0.965 seconds.
            var joints = bones.ToDictionary(
                b => b,
                b => At(move, poses, b, time - (puppet.IsBeast && b.StartsWith("hand") ? 0 : lag.GetValueOrDefault(b)))
            );
            float hold = Number(move, poses, time, p => p.Hold),
                loose = Number(move, poses, time, p => p.Loose),
                rest = Number(move, poses, time, p => p.Rest);
            frames[i] = move.free ? puppet.Place(joints, hold, loose).Locals : OnGround(joints, hold, loose, rest);
        }
        Unwind(frames);
        return new()
        {
            Name = name,
            Length = move.length,
            Rate = steps / move.length,
            Loop = move.loop,
            Frames = frames,
            Moods = [.. move.faces.Select(Event)],
            Events = [.. move.events.Select(Event).OrderBy(e => e.Time)],
        };
    }

    /// <summary>
    /// Reads a time, then an optional name and weight, separated by single spaces: "0.4 hit 0.5"
    /// gives "hit" at 0.4 with weight 0.5, while "0.4" gives an empty name and weight 1.
    /// </summary>
    static Moment Event(string text)
    {
        var words = text.Split(' ');
        return new(
            words.Length > 1 ? words[1] : "",
            float.Parse(words[0], CultureInfo.InvariantCulture),
            words.Length > 2 ? float.Parse(words[2], CultureInfo.InvariantCulture) : 1
        );
    }

    /// Scales a pose to the body: figures with short legs take smaller steps, and low bodies dip less.
    void Fit(PoseText pose)
    {
        // The first matching case wins, so the boots of a floating body are reset before the
        // scaling of steps can apply. The loop runs over a copy because it replaces entries.
        foreach (var (bone, joint) in pose.Joints.ToArray())
        {
            if (joint.Up is { } up)
            {
                // Mirrors the two sides: an Up of 30 aims a near arm at 150 and a far one at -150.
                // Up stays set beside the new Aim, because the method Aim treats such joints
                // differently.
                var side = bone.EndsWith("Near") ? 1 : -1;
                pose.Joints[bone] = puppet.HoldsShield(bone)
                    ? joint with
                    {
                        R = bone == "armFar" ? -16 : 0,
                        Up = null,
                    }
                    : joint with
                    {
                        Aim = side * (bone.StartsWith("item") ? -up : 180 - up),
                    };
            }
            else if (joint.OnGround)
                pose.Joints[bone] = puppet.FromGround(bone, joint);
            else if (puppet.Body.floats && bone.StartsWith("boot"))
                pose.Joints[bone] = joint with { X = 0, Y = 0 };
            else if (puppet.Feet.Contains(bone))
                pose.Joints[bone] = joint with { X = joint.X * puppet.Body.step, Y = joint.Y * puppet.Body.step };
            else if (bone == "body" && joint.Y > 0)
                pose.Joints[bone] = joint with { Y = joint.Y * puppet.Body.dip };
        }
    }

    /// Sets the rotation of bones with a given direction, whatever their parents do in this pose. Between two such poses the angles are
    /// used as they are written, so a bone may go over the top or from below; in all other cases it takes the shorter way.
    void Aim(List<PoseText> poses)
    {
        // For each bone of the pose before: its absolute angle, the full turns added to it, and
        // whether it was aimed or came from Up.
        Dictionary<string, (float Angle, float Rounds, bool Aimed, bool Up)> before = [];
        foreach (var pose in poses)
        {
            var now = new Dictionary<string, (float Angle, float Rounds, bool Aimed, bool Up)>();
            // Parents must come before their children in this list, since the angle of the parent
            // is looked up in the same pass.
            foreach (var spec in puppet.Body.bones)
            {
                var above = (spec.parent == null ? 0 : now[spec.parent].Angle) + puppet.OwnTurn(spec.name, pose.Hold);
                var joint = pose.Joints.GetValueOrDefault(spec.name, Joint.Still);
                var known = before.TryGetValue(spec.name, out var last);
                var wanted = joint.Aim ?? above + joint.R;
                float rounds = 0;
                // From an Aim of 170 to one of -170 the bone sweeps 340 degrees back, as written.
                // If either comes from Up, a full turn is added, and it goes on 20 degrees to 190.
                if (known && joint.Aim != null && last.Aimed && !last.Up && joint.Up == null)
                    rounds = last.Rounds;
                else if (known && (joint.Aim != null || last.Aimed))
                    rounds = MathF.Round((last.Angle - wanted) / 360) * 360;
                wanted += rounds;
                now[spec.name] = (wanted, rounds, joint.Aim != null, joint.Up != null);
                // Stored relative to the parent. Joints that have neither a direction nor an added
                // turn stay as they are.
                if (joint.Aim != null || rounds != 0)
                    pose.Joints[spec.name] = joint with { R = wanted - above };
            }
            before = now;
        }
    }

    static Joint At(MoveSpec move, List<PoseText> poses, string bone, float time)
    {
        var (i, j, u) = Between(move, poses, time);
        Joint a = poses[i].Joints.GetValueOrDefault(bone, Joint.Still),
            b = poses[j].Joints.GetValueOrDefault(bone, Joint.Still);
        if (!move.flow)
            return Joint.Lerp(a, b, u);
        // Flowing moves also look at the poses on either side of the pair, so that the speed
        // carries through a pose.
        Joint before = poses[Wrap(i - 1)].Joints.GetValueOrDefault(bone, Joint.Still),
            after = poses[Wrap(j + 1)].Joints.GetValueOrDefault(bone, Joint.Still);
        return new(
            Soft(before.X, a.X, b.X, after.X, u),
            Soft(before.Y, a.Y, b.Y, after.Y, u),
            Soft(before.R, a.R, b.R, after.R, u),
            Soft(before.Sx, a.Sx, b.Sx, after.Sx, u),
            Soft(before.Sy, a.Sy, b.Sy, after.Sy, u)
        )
        {
            OnGround = a.OnGround || b.OnGround,
            Alpha = Math.Clamp(a.Alpha + (b.Alpha - a.Alpha) * u, 0, 1),
        };

        // A loop of four poses turns -1 into 3 and 4 into 0; otherwise the end pose serves as its
        // own neighbour.
        int Wrap(int k) => move.loop ? (k + poses.Count) % poses.Count : Math.Clamp(k, 0, poses.Count - 1);
    }

    /// <summary>
    /// A cubic curve that meets a at 0 and b at 1, with slopes taken from the neighbours regardless
    /// of pose times. It can overshoot: 0, 10, 10, 0 gives 11.25 halfway.
    /// </summary>
    static float Soft(float before, float a, float b, float after, float u)
    {
        float m = (b - before) / 2,
            n = (after - a) / 2,
            u2 = u * u,
            u3 = u2 * u;
        return (2 * u3 - 3 * u2 + 1) * a + (u3 - 2 * u2 + u) * m + (3 * u2 - 2 * u3) * b + (u3 - u2) * n;
    }

    /// The poses before and after a time, and the progress between them.
    static (int From, int To, float Share) Between(MoveSpec move, List<PoseText> poses, float time)
    {
        // The remainder keeps its sign in C#, so the length is added once: -0.05 becomes 0.95 in a
        // loop of one second.
        if (move.loop)
            time = (time % move.length + move.length) % move.length;
        time = Math.Max(0, time);
        var i = poses.FindLastIndex(p => p.Time <= time);
        var last = i == poses.Count - 1;
        if (last && !move.loop)
            return (i, i, 0);
        // After its last pose a loop heads for the first one, which it reaches at the full length.
        var j = last ? 0 : i + 1;
        var end = last ? move.length : poses[j].Time;
        var u = end > poses[i].Time ? Math.Clamp((time - poses[i].Time) / (end - poses[i].Time), 0, 1) : 1;
        // The ease belongs to the pose being approached; flowing moves ignore it.
        return (i, j, move.flow ? u : Curves.Ease(poses[j].Ease, u));
    }

    static float Number(MoveSpec move, List<PoseText> poses, float time, Func<PoseText, float> of)
    {
        var (i, j, u) = Between(move, poses, time);
        // The clamp keeps an ease that overshoots, such as "back", from pushing these numbers
        // beyond the two poses.
        return of(poses[i]) + (of(poses[j]) - of(poses[i])) * Math.Clamp(u, 0, 1);
    }

    /// Keeps the figure above the ground, and a lying figure on it. A foot that would sink is lifted; the body only if it would sink
    /// itself.
    Dictionary<string, Joint> OnGround(Dictionary<string, Joint> joints, float hold, float loose, float rest)
    {
        var (locals, worlds) = puppet.Place(joints, hold, loose);
        // Moving the body can move the feet too, so the check is repeated, at most three times,
        // until no correction reaches half a unit.
        for (var again = 0; again < 3; again++)
        {
            var changed = false;
            foreach (var foot in puppet.Feet)
                if (loose < 1 && hulls.TryGetValue(foot, out var sole) && Lowest([new(foot, sole)], worlds) - ground is > 0.5f and var sunk)
                {
                    // A looser foot needs a larger shift for the same effect: sunk by 3 at a loose
                    // of 0.5, it is raised by 6. The floor of 0.2 limits this to five times.
                    var joint = joints.GetValueOrDefault(foot, Joint.Still);
                    (joints[foot], changed) = (joint with { Y = joint.Y - sunk / Math.Max(0.2f, 1 - loose) }, true);
                }
            var lift = Lowest(hulls.Where(h => loose > 0.5f || !puppet.Feet.Contains(h.Key)), worlds) - ground;
            // A positive lift means sunk, a negative one hovering. A rest of 0 leaves a hovering
            // body in the air, and 1 asks for the whole way down. Values between apply again in
            // each pass.
            if (lift < 0.5f)
                lift *= rest;
            if (MathF.Abs(lift) >= 0.5f)
            {
                var body = joints.GetValueOrDefault("body", Joint.Still);
                (joints["body"], changed) = (body with { Y = body.Y - lift }, true);
            }
            if (!changed)
                break;
            (locals, worlds) = puppet.Place(joints, hold, loose);
        }
        return locals;
    }

    /// <summary>
    /// Returns 0 without points. Each bone with points must have an entry in worlds.
    /// </summary>
    static float Lowest(IEnumerable<KeyValuePair<string, SKPoint[]>> hulls, Dictionary<string, SKMatrix> worlds)
    {
        var low = float.MinValue;
        foreach (var (bone, points) in hulls)
        foreach (var point in points)
            low = MathF.Max(low, worlds[bone].MapPoint(point).Y);
        return low == float.MinValue ? 0 : low;
    }

    /// Keeps neighbouring frames within half a turn, because the game interpolates between them.
    static void Unwind(Dictionary<string, Joint>[] frames)
    {
        // Runs forwards, because each frame is measured against the one already corrected: 170
        // followed by -170 becomes 190.
        for (var i = 1; i < frames.Length; i++)
            foreach (var bone in frames[i].Keys.ToArray())
            {
                var (now, before) = (frames[i][bone], frames[i - 1][bone]);
                frames[i][bone] = now with { R = before.R + MathF.IEEERemainder(now.R - before.R, 360) };
            }
    }
}

/// <summary>
/// Between supplies the progress. "jump" keeps the former pose until the next one's time has come,
/// and "back" rises to about 1.1 before it settles at 1.
/// </summary>
static class Curves
{
    /// The easing towards a pose: smooth at both ends by default.
    public static float Ease(string kind, float u) =>
        kind switch
        {
            "line" => u,
            "jump" => 0,
            "in" => u * u,
            "out" => 1 - (1 - u) * (1 - u),
            "back" => 1 + 2.7f * MathF.Pow(u - 1, 3) + 1.7f * MathF.Pow(u - 1, 2),
            "" => u * u * (3 - 2 * u),
            _ => throw new FormatException($"No ease is called \"{kind}\""),
        };
}
