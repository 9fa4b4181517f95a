namespace Tarnwick.Engine;

/// Something that a clip can pose by name: a skeleton.
public interface IClipTarget
{
    void Pose(string clip, float time);
}

/// An animation: tracks that set a value for each moment, a pose for a figure, and events at given times.
/// <c>new AnimationClip("Appear", 0.3f) { tracks = [Track.Alpha(group, new((0, 0), (0.3f, 1)))] }</c>
public sealed class AnimationClip(string name, float length = 0)
{
    public string Name { get; } = name;

    /// In seconds.
    public float Length { get; } = length;

    public bool loop;

    /// The clip of the figure that gives the pose.
    public string? pose;

    /// Called with the time in the clip. <see cref="Track"/> makes the usual ones.
    public Action<float>[] tracks = [];

    public ClipEvent[] events
    {
        get;
        init => field = [.. value.OrderBy(e => e.time)];
    } = [];

    /// Sets everything to its state at a moment of the clip.
    public void Show(float time, IClipTarget? figure = null)
    {
        if (pose != null)
            figure?.Pose(pose, time);
        foreach (var track in tracks)
            track(time);
    }

    /// All clips of a figure by name, as <see cref="Animator.overrides"/> for a controller whose clips are empty.
    public static Dictionary<string, AnimationClip> Of(SkeletonData figure) =>
        figure.clips.ToDictionary(
            c => c.Key,
            c => new AnimationClip(c.Key, c.Value.length)
            {
                loop = c.Value.loop,
                pose = c.Key,
                events = c.Value.events,
            }
        );
}

/// A position in a clip, in passes of its length: 2.5 is the middle of the third pass. It reports every event that it passes, however far
/// it moves at once.
struct Playhead
{
    public double at;

    /// Events at exactly this moment are still to be raised.
    bool fresh;

    public void Jump(double to) => (at, fresh) = (to, true);

    public readonly float Time(AnimationClip clip) => (float)((clip.loop ? at - Math.Floor(at) : Math.Min(at, 1)) * clip.Length);

    /// Collects the events between here and there, in order.
    public void Move(AnimationClip clip, double to, List<ClipEvent> passed)
    {
        if (clip.events.Length > 0)
            for (var pass = clip.loop ? Math.Floor(at) : 0; pass <= (clip.loop ? to : 0); pass++)
                foreach (var e in clip.events)
                {
                    var moment = pass + (clip.Length > 0 ? Math.Min(1, e.time / (double)clip.Length) : 0);
                    if (moment <= to && (moment > at || fresh && moment == at))
                        passed.Add(e);
                }
        (at, fresh) = (to, false);
    }
}
