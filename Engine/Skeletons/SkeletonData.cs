using System.Numerics;

namespace Tarnwick.Engine;

/// A cut-out figure as it was built: bones, slots that carry pictures, skins and clips. Many <see cref="Skeleton"/>s share one.
/// Lengths are points (900 of them are the height of the screen), y points up, angles turn counter-clockwise.
public sealed partial class SkeletonData
{
    public required string name;

    /// Parents stand before their children.
    public required SkeletonBone[] bones;

    /// In drawing order, back to front.
    public required SkeletonSlot[] slots;

    public Dictionary<string, SkeletonSkin> skins = [];
    public Dictionary<string, SkeletonClip> clips = [];
    public SkeletonSpring[] springs = [];

    /// Where the roots lie in the figure's space, and how much larger everything is drawn.
    public Matrix3x2 place = Matrix3x2.Identity;

    /// What the set-up pose covers, feet on y 0.
    public Area bounds;

    /// Where the middle of the face is, and how much larger than others it is shown in portraits.
    public Vector2 face;
    public float faceZoom = 1;

    /// Lies on the ground below the bone "shadow", untouched by tints and flashes.
    public Sprite? shadow;
    public float shadowWidth;

    public int Bone(string bone) => Array.FindIndex(bones, b => b.name == bone);

    public int Slot(string slot) => Array.FindIndex(slots, s => s.name == slot);
}

/// Where a bone lies in its parent, in the set-up pose.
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

/// A place in the drawing order. Its picture comes from the skin and may change with the clip. A glowing one adds its light.
public sealed record SkeletonSlot(string name, int bone, string attachment, Color color, bool glows = false);

/// A picture in the space of its bone. The back is the thick outline that runs round the whole figure.
public sealed record SkeletonAttachment(Sprite? back, Sprite? front);

/// Which picture a slot shows under which name. What a skin leaves out comes from the skin "default".
public sealed class SkeletonSkin(int slots)
{
    public readonly Dictionary<string, SkeletonAttachment>?[] slots = new Dictionary<string, SkeletonAttachment>?[slots];
}

/// A movement, stored as one value for each bone and picture: sampling is reading two neighbours.
public sealed class SkeletonClip
{
    public required string name;
    public float length;
    public bool loop;

    /// Stored values a second.
    public float rate = 30;

    public BoneTrack[] bones = [];
    public AttachmentKey[] attachments = [];
    public ColorTrack[] colors = [];

    /// In the order of their times.
    public ClipEvent[] events = [];
}

/// What a clip changes on a bone. A missing row keeps the set-up value; a row of one value stands still.
public sealed class BoneTrack
{
    public int bone;
    public float[]? x;
    public float[]? y;
    public float[]? turn;
    public float[]? scaleX;
    public float[]? scaleY;
}

/// From its time on the slot shows another picture; null is what the slot shows by itself.
public readonly record struct AttachmentKey(int slot, float time, string? attachment);

public sealed record ColorTrack(int slot, Color[] colors);

/// Something happens at a moment of a clip: a hit lands, an effect starts.
public readonly record struct ClipEvent(string name, float time, float weight = 1);

/// The tip of a bone that lags behind and swings: hair, tails, scarves, weapons.
public sealed record SkeletonSpring(int bone, Vector2 tip, float stiffness, float drag, float limit);
