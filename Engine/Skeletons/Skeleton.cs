using System.Numerics;

namespace Tarnwick.Engine;

/// A figure in a pose: sampled from a clip, blended with the pose before, with swinging parts on top. Its own <see cref="Tracks"/> play
/// clips, or an animator calls <see cref="Pose"/> in each frame.
public sealed partial class Skeleton
{
    BonePose[] pose = [];
    BonePose[] before = [];
    Matrix3x2[] bones = [];
    SkeletonAttachment?[] shown = [];
    string?[] chosen = [];
    Color[] colors = [];
    Color[] tints = [];
    SkeletonSkin? skin;
    SkeletonClip? clip;
    float easing;
    int ground;
    bool stale = true;

    public Skeleton(SkeletonData data)
    {
        Tracks = new(this);
        Data = data;
    }

    /// For components whose figure may be set, replaced and removed.
    internal static void Show(ref Skeleton? shown, SkeletonData? data)
    {
        if (data == null)
            shown = null;
        else if (shown == null)
            shown = new(data);
        else
            shown.Data = data;
    }

    /// Replaces the figure; its clips start anew.
    public SkeletonData Data
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            pose = new BonePose[field.bones.Length];
            before = new BonePose[field.bones.Length];
            bones = new Matrix3x2[field.bones.Length];
            swings = new Swing[field.springs.Length];
            shown = new SkeletonAttachment?[field.slots.Length];
            chosen = new string?[field.slots.Length];
            colors = new Color[field.slots.Length];
            tints = new Color[field.slots.Length];
            Array.Fill(tints, Color.White);
            ground = field.Bone("shadow");
            skin = null;
            clip = null;
            easing = 0;
            Tracks.Clear();
            SetUp();
        }
    } = null!;

    public SkeletonTracks Tracks { get; }

    /// The duration of the blend from one clip to the next, in seconds.
    public float ease = 0.1f;

    /// Shows another set of pictures; null or an unknown name is the default one.
    public void SetSkin(string? name)
    {
        skin = name != null ? Data.skins.GetValueOrDefault(name) : null;
        ShowAttachments();
    }

    /// Resets everything to the set-up pose.
    public void SetUp()
    {
        for (var i = 0; i < pose.Length; i++)
            pose[i] = Data.bones[i].pose;
        for (var i = 0; i < colors.Length; i++)
            colors[i] = Data.slots[i].color;
        Array.Clear(chosen);
        ShowAttachments();
        stale = true;
    }

    /// Takes the pose of a clip at a time; a looping clip repeats, another one stays at its end. An unknown clip changes nothing.
    public void Pose(string clipName, float time)
    {
        if (Data.clips.TryGetValue(clipName, out var found))
            Pose(found, time);
    }

    internal void Pose(SkeletonClip wanted, float time, bool onTop = false)
    {
        if (!onTop)
        {
            if (clip != wanted)
            {
                if (clip != null && ease > 0)
                {
                    pose.CopyTo(before, 0);
                    easing = 1;
                }
                clip = wanted;
            }
            SetUp();
        }
        time =
            wanted.loop && wanted.length > 0
                ? time - wanted.length * MathF.Floor(time / wanted.length)
                : Math.Clamp(time, 0, wanted.length);
        var at = time * wanted.rate;
        foreach (var track in wanted.bones)
        {
            ref var bone = ref pose[track.bone];
            bone = new(
                Sample(track.x, at, bone.X),
                Sample(track.y, at, bone.Y),
                Sample(track.turn, at, bone.Turn),
                Sample(track.scaleX, at, bone.ScaleX),
                Sample(track.scaleY, at, bone.ScaleY)
            );
        }
        foreach (var track in wanted.colors)
        {
            var i = Math.Min((int)at, track.colors.Length - 1);
            colors[track.slot] = Color.Lerp(track.colors[i], track.colors[Math.Min(i + 1, track.colors.Length - 1)], at - (int)at);
        }
        if (wanted.attachments.Length > 0)
        {
            foreach (var key in wanted.attachments)
                if (key.time <= time)
                    chosen[key.slot] = key.attachment;
            ShowAttachments();
        }
        if (!onTop && easing > 0)
        {
            var share = easing * easing * (3 - 2 * easing);
            for (var i = 0; i < pose.Length; i++)
                pose[i] = BonePose.Lerp(pose[i], before[i], share);
        }
        stale = true;
    }

    static float Sample(float[]? row, float at, float otherwise)
    {
        if (row == null)
            return otherwise;
        var i = (int)at;
        return i >= row.Length - 1 ? row[^1] : row[i] + (row[i + 1] - row[i]) * (at - i);
    }

    void ShowAttachments()
    {
        for (var i = 0; i < shown.Length; i++)
        {
            if (mood != null && Find(Data.skins.GetValueOrDefault("default"), i, mood) is { } wished)
            {
                shown[i] = wished;
                continue;
            }
            var wanted = chosen[i] ?? Data.slots[i].attachment;
            shown[i] = Find(skin, i, wanted) ?? Find(Data.skins.GetValueOrDefault("default"), i, wanted);
        }

        static SkeletonAttachment? Find(SkeletonSkin? skin, int slot, string name) =>
            skin?.slots[slot] is { } names && names.TryGetValue(name, out var found) ? found : null;
    }

    /// A facial expression that overrides those of the clips. If the figure has none of that name, the clips' remain.
    public string? mood
    {
        get;
        set
        {
            field = value;
            ShowAttachments();
        }
    }

    /// Multiplied with the colours of clips and figure, until it is set again.
    public void SetSlotColor(string slot, Color color)
    {
        if (Data.Slot(slot) is >= 0 and var at)
            tints[at] = color;
    }

    /// Transforms from a bone's space to the figure's own.
    public Matrix3x2 Bone(int bone)
    {
        Place();
        return (uint)bone < (uint)bones.Length ? bones[bone] : Matrix3x2.Identity;
    }

    public Matrix3x2 Bone(string bone) => Bone(Data.Bone(bone));

    /// Advances clips, blending and swinging parts. The position of the figure in the world determines how the parts swing.
    public void Advance(float seconds, Matrix3x2 place)
    {
        if (easing > 0)
            easing = Math.Max(0, easing - seconds / Math.Max(ease, 0.001f));
        Tracks.Advance(seconds);
        swinging += seconds;
        motion += Motion(place);
        stale = true;
    }

    void Place()
    {
        if (!stale)
            return;
        stale = false;
        for (var i = 0; i < bones.Length; i++)
        {
            var parent = Data.bones[i].parent;
            bones[i] = parent < 0 ? pose[i].Matrix * Data.place : pose[i].Matrix * bones[parent];
        }
        if (swings.Length > 0)
            SwingAll();
    }
}
