using System.Globalization;

namespace Tarnwick.Content.Builder.Art;

/// How a pose moves a bone, added to the stance. Angles turn clockwise.
record struct Joint(float X, float Y, float R, float Sx, float Sy)
{
    public static readonly Joint Still = new(0, 0, 0, 1, 1);

    /// The bone's direction on the screen, in place of a rotation.
    public float? Aim;

    /// The alpha of the bone's pictures.
    public float Alpha = 1;

    /// Points up, rotated outwards by this angle, to its own side of the head.
    public float? Up;

    /// Places a foot on the ground instead of relative to its usual place.
    public bool OnGround;

    public static Joint Lerp(in Joint a, in Joint b, float u) =>
        new(a.X + (b.X - a.X) * u, a.Y + (b.Y - a.Y) * u, a.R + (b.R - a.R) * u, a.Sx + (b.Sx - a.Sx) * u, a.Sy + (b.Sy - a.Sy) * u)
        {
            OnGround = a.OnGround || b.OnGround,
            Alpha = a.Alpha + (b.Alpha - a.Alpha) * u,
        };
}

/// One pose: "body x-10 y5, torso r-14, armW a170".
/// x, y move a bone, r rotates it, a aims it (0 is its drawn direction), u points it up and that far outwards, sx and sy scale it, o is its
/// alpha; X, Y and R place a foot regardless of the stance. Besides bones there are "hold" (the share of the stance that remains), "loose"
/// (1: the feet hang from the body) and "rest" (1: the body lies on the ground).
sealed class PoseText
{
    public float Time;
    public string Ease = "";
    public float Hold = 1;
    public float Loose;
    public float Rest;
    public readonly Dictionary<string, Joint> Joints = [];

    /// <paramref name="alias"/> returns the real names of the arms "W" (with the weapon) and "O" (the other one).
    public static PoseText Parse(string time, string text, Func<string, string> alias)
    {
        var head = time.Split(' ');
        var pose = new PoseText { Time = Number(head[0]), Ease = head.Length > 1 ? head[1] : "" };
        foreach (var part in text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries))
        {
            var words = part.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            switch (words[0])
            {
                case "hold":
                    pose.Hold = Number(words[1]);
                    continue;
                case "loose":
                    pose.Loose = Number(words[1]);
                    continue;
                case "rest":
                    pose.Rest = Number(words[1]);
                    continue;
            }
            var joint = Joint.Still;
            foreach (var word in words[1..])
            {
                if (word.StartsWith("sx"))
                    joint.Sx = Number(word[2..]);
                else if (word.StartsWith("sy"))
                    joint.Sy = Number(word[2..]);
                else if (word[0] == 'x')
                    joint.X = Number(word[1..]);
                else if (word[0] == 'y')
                    joint.Y = Number(word[1..]);
                else if (word[0] == 'r')
                    joint.R = Number(word[1..]);
                else if (word[0] == 'a')
                    joint.Aim = Number(word[1..]);
                else if (word[0] == 'u')
                    joint.Up = Number(word[1..]);
                else if (word[0] == 'o')
                    joint.Alpha = Number(word[1..]);
                else if (word[0] == 'X')
                    (joint.X, joint.OnGround) = (Number(word[1..]), true);
                else if (word[0] == 'Y')
                    (joint.Y, joint.OnGround) = (Number(word[1..]), true);
                else if (word[0] == 'R')
                    (joint.R, joint.OnGround) = (Number(word[1..]), true);
                else
                    throw new FormatException($"\"{word}\" means nothing in the pose \"{text}\"");
            }
            pose.Joints[alias(words[0])] = joint;
        }
        return pose;
    }

    static float Number(string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var n) ? n : throw new FormatException($"\"{text}\" is no number");
}
