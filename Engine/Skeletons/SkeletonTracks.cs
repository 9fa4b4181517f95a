namespace Tarnwick.Engine;

/// A clip that plays, or waits, on a track.
public sealed class TrackEntry(SkeletonClip clip, bool loop)
{
    public SkeletonClip Clip { get; } = clip;
    public bool Loop { get; } = loop;

    /// Seconds since the start of the clip; keeps growing while it loops.
    public float time;

    internal TrackEntry? next;
}

/// Plays clips on a skeleton without a state machine. Track 0 moves the whole figure; higher tracks override only what their clips contain.
public sealed class SkeletonTracks(Skeleton skeleton)
{
    readonly List<TrackEntry?> tracks = [];

    public float timeScale = 1;

    /// Raised for each event that is passed, also if several are passed in one frame.
    public event Action<TrackEntry, ClipEvent>? Event;

    /// Raised at the end of every pass of a clip.
    public event Action<TrackEntry>? Completed;

    public TrackEntry? Current(int track = 0) => track < tracks.Count ? tracks[track] : null;

    /// Plays a clip immediately, in place of everything on the track.
    public TrackEntry? Set(string clip, bool loop, int track = 0)
    {
        if (!skeleton.Data.clips.TryGetValue(clip, out var found))
            return null;
        while (tracks.Count <= track)
            tracks.Add(null);
        var entry = new TrackEntry(found, loop);
        tracks[track] = entry;
        Apply();
        return entry;
    }

    /// Plays a clip after the last one on the track. A looping clip ends with the pass that is running then.
    public TrackEntry? Add(string clip, bool loop, int track = 0)
    {
        if (Current(track) is not { } last)
            return Set(clip, loop, track);
        if (!skeleton.Data.clips.TryGetValue(clip, out var found))
            return null;
        while (last.next != null)
            last = last.next;
        return last.next = new(found, loop);
    }

    /// Stops a track, or all of them. The figure keeps its pose.
    public void Clear(int track = -1)
    {
        if (track < 0)
            tracks.Clear();
        else if (track < tracks.Count)
            tracks[track] = null;
    }

    internal void Advance(float seconds)
    {
        var any = false;
        for (var i = 0; i < tracks.Count; i++)
        {
            if (tracks[i] is not { } entry)
                continue;
            any = true;
            Advance(i, entry, seconds * timeScale);
        }
        if (any)
            Apply();
    }

    void Advance(int track, TrackEntry entry, float seconds)
    {
        var length = entry.Clip.length;
        var from = entry.time;
        var to = entry.time += seconds;
        if (to <= from)
            return;
        for (var pass = entry.Loop && length > 0 ? (int)(from / length) : 0; pass * length <= to; pass++)
        {
            var start = pass * length;
            foreach (var e in entry.Clip.events)
                if (Passes(start + e.time))
                    Event?.Invoke(entry, e);
            if (Passes(start + length))
            {
                Completed?.Invoke(entry);
                if (Current(track) != entry)
                    return;
                if (entry.next is { } next)
                {
                    tracks[track] = next;
                    Advance(track, next, to - start - length);
                    return;
                }
            }
            if (!entry.Loop || length <= 0)
                return;
        }

        bool Passes(float moment) => moment > from && moment <= to || moment == 0 && from == 0;
    }

    void Apply()
    {
        var first = true;
        foreach (var entry in tracks)
        {
            if (entry == null)
                continue;
            skeleton.Pose(entry.Clip, entry.Loop && entry.Clip.length > 0 ? entry.time % entry.Clip.length : entry.time, !first);
            first = false;
        }
    }
}
