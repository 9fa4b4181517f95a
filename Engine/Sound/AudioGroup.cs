namespace Tarnwick.Engine;

/// A channel of a mixer. Its sound also passes all groups above it.
public sealed class AudioGroup
{
    public AudioGroup(string name, params ReadOnlySpan<AudioGroup> children)
    {
        Name = name;
        Children = children.ToArray();
        foreach (var child in children)
            child.Parent = this;
    }

    public string Name { get; }
    public AudioGroup? Parent { get; private set; }
    public IReadOnlyList<AudioGroup> Children { get; }
    public string Path => Parent == null ? Name : $"{Parent.Path}/{Name}";

    /// The name by which the game sets this group's volume, in decibels that are added to those of the snapshot.
    public string? volumeParameter;

    /// The name by which the game sets this group's pitch.
    public string? pitchParameter;

    /// Decibels that are added in every snapshot.
    public float level;

    internal float decibels;
    internal float parameterDecibels;
    internal float pitch = 1;

    internal float Gain => MathF.Pow(10, (level + decibels + parameterDecibels) / 20) * (Parent?.Gain ?? 1);

    internal float Pitch => pitch * (Parent?.Pitch ?? 1);
}
