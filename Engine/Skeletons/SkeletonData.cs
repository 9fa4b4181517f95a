using System.Numerics;

namespace Tarnwick.Engine;

/// A cut-out figure: bones, slots with pictures, skins and clips. Many <see cref="Skeleton"/>s share one. Lengths are points (900 of them
/// are the height of the screen) with y up; angles turn counter-clockwise.
public sealed partial class SkeletonData
{
    public required string name;

    /// Parents come before their children.
    public required SkeletonBone[] bones;

    /// In drawing order, back to front.
    public required SkeletonSlot[] slots;

    public Dictionary<string, SkeletonSkin> skins = [];
    public Dictionary<string, SkeletonClip> clips = [];
    public SkeletonSpring[] springs = [];

    /// Transforms the root bones to the figure's space; includes its scale.
    public Matrix3x2 place = Matrix3x2.Identity;

    /// The area of the set-up pose, with the feet at y 0.
    public Area bounds;

    /// The centre of the face, and the relative scale of the figure in portraits.
    public Vector2 face;
    public float faceZoom = 1;

    /// How the blows of a fighter sound. Empty for no special sound.
    public string strike = "";

    /// By actions of a fighter: how far before its target it stops, if not at the usual distance.
    public IReadOnlyDictionary<string, float> reach = new Dictionary<string, float>();

    /// The camera comes closer during the fighter's ultimate.
    public bool closeUp = true;

    /// Drawn on the ground below the bone "shadow", without tints and flashes.
    public Sprite? shadow;
    public float shadowWidth;

    public int Bone(string bone) => Array.FindIndex(bones, b => b.name == bone);

    public int Slot(string slot) => Array.FindIndex(slots, s => s.name == slot);
}

/// The transform of a bone within its parent, in the set-up pose.
public readonly record struct BonePose(float X, float Y, float Turn, float ScaleX = 1, float ScaleY = 1)
{
    public Matrix3x2 Matrix
    {
        get
        {
            var (sin, cos) = MathF.SinCos(Turn * (MathF.PI / 180));
            return new(cos * ScaleX, sin * ScaleX, -sin * ScaleY, cos * ScaleY, X, Y);
        }
    }

    public static BonePose Lerp(in BonePose from, in BonePose to, float share) =>
        new(
            from.X + (to.X - from.X) * share,
            from.Y + (to.Y - from.Y) * share,
            from.Turn + MathF.IEEERemainder(to.Turn - from.Turn, 360) * share,
            from.ScaleX + (to.ScaleX - from.ScaleX) * share,
            from.ScaleY + (to.ScaleY - from.ScaleY) * share
        );
}

/// Parent is -1 for a root.
public readonly record struct SkeletonBone(string name, int parent, BonePose pose);

/// A position in the drawing order. Its picture comes from the skin and may change with the clip. A glowing slot adds its light.
public sealed record SkeletonSlot(string name, int bone, string attachment, Color color, bool glows = false);

/// A picture in the space of its bone. The back contains the thick outline of the figure.
public sealed record SkeletonAttachment(Sprite? back, Sprite? front);

/// The pictures of each slot, by name. Missing ones come from the skin "default".
public sealed class SkeletonSkin(int slots)
{
    public readonly Dictionary<string, SkeletonAttachment>?[] slots = new Dictionary<string, SkeletonAttachment>?[slots];
}

/// An animation, stored as samples for each bone and slot: reading it interpolates between two neighbours.
public sealed class SkeletonClip
{
    public required string name;
    public float length;
    public bool loop;

    /// Samples a second.
    public float rate = 30;

    public BoneTrack[] bones = [];
    public AttachmentKey[] attachments = [];
    public ColorTrack[] colors = [];

    /// In the order of their times.
    public ClipEvent[] events = [];
}

/// How a clip changes a bone. A missing row keeps the set-up value; a row with one sample is constant.
public sealed class BoneTrack
{
    public int bone;
    public float[]? x;
    public float[]? y;
    public float[]? turn;
    public float[]? scaleX;
    public float[]? scaleY;
}

/// From this time on the slot shows another picture; null is its default.
public readonly record struct AttachmentKey(int slot, float time, string? attachment);

public sealed record ColorTrack(int slot, Color[] colors);

/// A moment within a clip at which something happens: a hit lands, an effect starts.
public readonly record struct ClipEvent(string name, float time, float weight = 1);

/// A bone whose tip lags behind and swings: hair, tails, scarves, weapons.
public sealed record SkeletonSpring(int bone, Vector2 tip, float stiffness, float drag, float limit);
