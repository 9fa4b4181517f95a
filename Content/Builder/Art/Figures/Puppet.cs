using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// The bones of one figure, and their transforms in a pose. Feet stay on the ground; the legs adapt to them.
sealed class Puppet
{
    readonly Dictionary<string, Joint> stance;
    readonly Recipe recipe;
    readonly Dictionary<string, SKMatrix> standing;

    public Puppet(Recipe recipe, BodySpec body, Dictionary<string, Joint> stance)
    {
        this.recipe = recipe;
        Body = body;
        this.stance = stance;
        IsBeast = body.bones.Any(b => b is { name: "armNear", parent: "body" });
        Feet =
            body.floats ? []
            : IsBeast ? ["bootNear", "bootFar", "handNear", "handFar"]
            : ["bootNear", "bootFar"];
        WeaponSide = recipe.stance.StartsWith("fence") ? "Far" : "Near";
        standing = Worlds(Hang([], 1));
    }

    public BodySpec Body { get; }
    public bool IsBeast { get; }
    public string[] Feet { get; }

    /// The point of each foot, in its own space, around which it rotates on the ground.
    public Dictionary<string, SKPoint> Balls { get; } = [];

    /// Near or Far.
    public string WeaponSide { get; }

    /// Whether the bone is the hand that holds a shield or another second thing, which is never lifted in front of a face.
    public bool HoldsShield(string bone) =>
        WeaponSide == "Near"
        && (recipe.parts.ContainsKey("shield") || recipe.parts.ContainsKey("itemFar"))
        && bone is ("armFar" or "handFar" or "itemFar");

    public BoneSpec Bone(string name) =>
        Array.Find(Body.bones, b => b.name == name) ?? throw new KeyNotFoundException($"no bone is called \"{name}\"");

    /// The root carries the feet, so that the body can move above them.
    public string? Parent(BoneSpec bone) => Feet.Contains(bone.name) ? "root" : bone.parent;

    /// armW is the arm with the weapon, armO the other one; feet and paws are named by their side.
    public string Alias(string name)
    {
        var side =
            name[^1] == 'W' ? WeaponSide
            : name[^1] == 'O'
                ? WeaponSide == "Near" ? "Far"
                    : "Near"
            : "";
        if (side != "")
            name = name[..^1] + side;
        return name.StartsWith("foot") ? "boot" + name[4..]
            : name.StartsWith("paw") ? "hand" + name[3..]
            : name;
    }

    /// The rotation of a bone by body, stance and recipe.
    public float OwnTurn(string bone, float hold) => Bone(bone).r + Stance(bone).R * hold + (recipe.bones.GetValueOrDefault(bone)?.r ?? 0);

    Joint Stance(string bone) => stance.GetValueOrDefault(bone, Joint.Still);

    /// The transform of each bone within its parent, with feet attached to their legs.
    Dictionary<string, Joint> Hang(Dictionary<string, Joint> moves, float hold)
    {
        var all = new Dictionary<string, Joint>();
        foreach (var b in Body.bones)
        {
            var (s, o) = (Stance(b.name), recipe.bones.GetValueOrDefault(b.name) ?? new());
            var p = Feet.Contains(b.name) ? Joint.Still : moves.GetValueOrDefault(b.name, Joint.Still);
            all[b.name] = new(
                b.x + s.X * hold + o.x + p.X,
                b.y + s.Y * hold + o.y + p.Y,
                b.r + s.R * hold + o.r + p.R,
                b.sx * o.sx * p.Sx,
                b.sy * o.sy * p.Sy
            )
            {
                Alpha = p.Alpha,
            };
        }
        return all;
    }

    Dictionary<string, SKMatrix> Worlds(Dictionary<string, Joint> joints, bool feetOnRoot = false)
    {
        var all = new Dictionary<string, SKMatrix>();
        foreach (var b in Body.bones)
        {
            var own = Matrix(joints[b.name]);
            var parent = feetOnRoot ? Parent(b) : b.parent;
            all[b.name] = parent == null ? own : all[parent].PreConcat(own);
        }
        return all;
    }

    static SKMatrix Matrix(in Joint j) =>
        SKMatrix.CreateTranslation(j.X, j.Y).PreConcat(SKMatrix.CreateRotationDegrees(j.R)).PreConcat(SKMatrix.CreateScale(j.Sx, j.Sy));

    /// Loose feet hang from their legs, others stand where the stance places them and move by their own joints.
    public (Dictionary<string, Joint> Locals, Dictionary<string, SKMatrix> Worlds) Place(
        Dictionary<string, Joint> moves,
        float hold = 1,
        float loose = 0
    )
    {
        var locals = Hang(moves, hold);
        if (Feet.Length == 0)
            return (locals, Worlds(locals));
        var hanging = Worlds(locals);
        var (toRoot, body) = (hanging["root"].Invert(), Matrix(locals["body"]));
        foreach (var foot in Feet)
        {
            var spec = Bone(foot);
            var (hangs, stands, p) = (toRoot.PreConcat(hanging[foot]), standing[foot], moves.GetValueOrDefault(foot, Joint.Still));
            float x = stands.TransX + p.X,
                y = stands.TransY + p.Y,
                r = Angle(stands) + p.R;
            if (p.R != 0 && !p.OnGround && Balls.TryGetValue(foot, out var ball))
            {
                SKPoint before = SKMatrix.CreateRotationDegrees(Angle(stands)).MapPoint(ball),
                    after = SKMatrix.CreateRotationDegrees(r).MapPoint(ball);
                (x, y) = (x + before.X - after.X, y + before.Y - after.Y);
            }
            x += (hangs.TransX - x) * loose;
            y += (hangs.TransY - y) * loose;
            r += MathF.IEEERemainder(Angle(hangs) + p.R - r, 360) * loose;
            locals[foot] = new(x, y, r, 1, 1);
            locals[spec.parent!] = Reach(locals[spec.parent!], new(spec.x, spec.y), body.Invert().MapPoint(x, y));
        }
        return (locals, Worlds(locals, feetOnRoot: true));
    }

    /// The offset of a foot from its usual place to a place on flat ground.
    public Joint FromGround(string foot, Joint place)
    {
        if (!Feet.Contains(foot))
            return Joint.Still;
        var level = 0f;
        for (var b = foot; b != null; b = Bone(b).parent)
            level += Bone(b).y;
        var stands = standing[foot];
        return place with { X = place.X - stands.TransX, Y = place.Y + level - stands.TransY, R = place.R - Angle(stands) };
    }

    /// Rotates and stretches a leg so that its end meets the foot.
    static Joint Reach(Joint leg, SKPoint end, SKPoint foot)
    {
        if (end.Length < 4)
            return leg;
        float dx = foot.X - leg.X,
            dy = foot.Y - leg.Y;
        var turn = (MathF.Atan2(dy, dx) - MathF.Atan2(end.Y, end.X)) * 180 / MathF.PI;
        return leg with { R = turn, Sy = Math.Clamp(MathF.Sqrt(dx * dx + dy * dy) / end.Length, 0.45f, 2) };
    }

    static float Angle(SKMatrix m) => MathF.Atan2(m.SkewY, m.ScaleX) * 180 / MathF.PI;
}
