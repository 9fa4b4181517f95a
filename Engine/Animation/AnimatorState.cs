namespace Tarnwick.Engine;

/// One state. Its path names the state machines that contain it: "Full Action.PrepareAction.Ultimate Prepare".
public sealed class AnimatorState
{
    public AnimatorState(string path, AnimationClip? clip = null)
    {
        (Path, Clip) = (path, clip);
        Name = path[(path.LastIndexOf('.') + 1)..];
        NameHash = Animator.Hash(Name);
        PathHash = Animator.Hash("Base Layer." + path);
    }

    public string Path { get; }
    public string Name { get; }
    public int NameHash { get; }
    public int PathHash { get; }
    public AnimationClip? Clip { get; }

    public float speed = 1;

    /// The first open one is taken.
    public Transition[] ways = [];

    /// Creates the behaviours for each animator.
    public Func<StateBehaviour>[] behaviours = [];

    internal bool IsCalled(string name) => Path == name || Name == name;
}

/// What an animator is doing. The normalised time counts passes of the clip: it keeps growing while the clip loops, and stays at 1 at the
/// end of others.
public readonly record struct StateInfo(int shortNameHash, int fullPathHash, float normalizedTime, float length, bool loop)
{
    public bool IsName(string name) => Animator.Hash(name) is var hash && (hash == shortNameHash || hash == fullPathHash);
}
