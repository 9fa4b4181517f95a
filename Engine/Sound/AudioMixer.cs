namespace Tarnwick.Engine;

/// The volume of each group by name, in decibels. Groups without a value are at 0.
public sealed record AudioSnapshot(string Name, IReadOnlyDictionary<string, float> Decibels);

/// A tree of groups, with snapshots between which it blends.
public sealed class AudioMixer
{
    static readonly List<AudioMixer> moving = [];

    readonly List<AudioGroup> groups = [];
    readonly Dictionary<AudioGroup, (float From, float To)> way = [];
    double started;
    float duration;

    public AudioMixer(AudioGroup root, params IEnumerable<AudioSnapshot> snapshots)
    {
        Root = root;
        Snapshots = snapshots.ToList();
        Gather(root);
    }

    public AudioGroup Root { get; }
    public IReadOnlyList<AudioSnapshot> Snapshots { get; }

    void Gather(AudioGroup group)
    {
        groups.Add(group);
        foreach (var child in group.Children)
            Gather(child);
    }

    /// All groups whose path contains a text, parents before their children.
    public List<AudioGroup> FindGroups(string text) => groups.FindAll(g => g.Path.Contains(text, StringComparison.Ordinal));

    public AudioSnapshot? FindSnapshot(string name) => Snapshots.FirstOrDefault(s => s.Name == name);

    /// Sets a volume in decibels or a pitch as a factor. False if no group has the parameter.
    public bool SetFloat(string parameter, float value)
    {
        var known = false;
        foreach (var group in groups)
        {
            if (group.volumeParameter == parameter)
                (group.parameterDecibels, known) = (value, true);
            if (group.pitchParameter == parameter)
                (group.pitch, known) = (value, true);
        }
        return known;
    }

    /// Blends to a snapshot over some seconds of real time, from the current volumes.
    public void TransitionTo(AudioSnapshot snapshot, float seconds)
    {
        (started, duration) = (Clock.Real, seconds);
        foreach (var group in groups)
            way[group] = (group.decibels, snapshot.Decibels.GetValueOrDefault(group.Name));
        if (!moving.Contains(this))
            moving.Add(this);
        if (seconds <= 0)
            Step();
    }

    /// True when the blend is complete.
    bool Step()
    {
        var share = duration <= 0 ? 1 : Math.Clamp((float)((Clock.Real - started) / duration), 0, 1);
        foreach (var (group, (from, to)) in way)
            group.decibels = from + (to - from) * share;
        return share >= 1;
    }

    internal static void StepAll() => moving.RemoveAll(static m => m.Step());
}
