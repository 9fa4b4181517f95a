namespace Tarnwick.Engine;

/// The states of an <see cref="Animator"/> and the ways between them. It holds nothing that changes, so many animators may share one.
public sealed class AnimatorController
{
    /// The first one is where an animator begins.
    public required AnimatorState[] states;

    /// Ways that are open in every state; they come before the state's own.
    public Transition[] fromAny = [];

    /// By short name, by path or by full path.
    public AnimatorState? Find(string name) => Array.Find(states, s => s.Path == name) ?? Find(Animator.Hash(name));

    public AnimatorState? Find(int hash) => Array.Find(states, s => s.PathHash == hash) ?? Array.Find(states, s => s.NameHash == hash);

    /// Whether any way waits for a trigger.
    public bool Uses(string trigger)
    {
        foreach (var state in states)
            if (Uses(state.ways, trigger))
                return true;
        return Uses(fromAny, trigger);
    }

    static bool Uses(Transition[] ways, string trigger)
    {
        foreach (var way in ways)
        foreach (var condition in way.Conditions)
            if (condition.Test == Test.Trigger && condition.Parameter == trigger)
                return true;
        return false;
    }
}

/// One state. Its path tells the machines that it lies in: "Full Action.PrepareAction.Ultimate Prepare".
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

    /// Other clips that a parameter chooses, at any moment: the first whose condition holds plays instead.
    public (Condition When, AnimationClip Clip)[] variants = [];

    public float speed = 1;

    /// The first open one is taken.
    public Transition[] ways = [];

    /// Each animator makes its own.
    public Func<StateBehaviour>[] behaviours = [];

    internal bool IsCalled(string name) => Path == name || Name == name;
}

/// A way to another state. It is taken when all conditions hold.
public sealed class Transition(string to, params Condition[] conditions)
{
    public string To { get; } = to;
    public Condition[] Conditions { get; } = conditions;

    /// Open only when this share of the clip has passed, in every pass anew. 1 is the end.
    public float? exit;

    /// A way that is taken when the clip ends.
    public static Transition AtEnd(string to, params Condition[] conditions) => new(to, conditions) { exit = 1 };
}

public enum Test
{
    Trigger,
    On,
    Off,
    Is,
    IsNot,
    Above,
    Below,
}

public readonly record struct Condition(string Parameter, Test Test, float Value = 0)
{
    /// The trigger is used up when the way is taken.
    public static Condition Trigger(string name) => new(name, Test.Trigger);

    public static Condition On(string name) => new(name, Test.On);

    public static Condition Off(string name) => new(name, Test.Off);

    public static Condition Is(string name, int value) => new(name, Test.Is, value);

    public static Condition IsNot(string name, int value) => new(name, Test.IsNot, value);

    public static Condition Above(string name, float value) => new(name, Test.Above, value);

    public static Condition Below(string name, float value) => new(name, Test.Below, value);

    public bool Holds(float value) =>
        Test switch
        {
            Test.Trigger or Test.On => value != 0,
            Test.Off => value == 0,
            Test.Is => value == Value,
            Test.IsNot => value != Value,
            Test.Above => value > Value,
            _ => value < Value,
        };
}

/// Hears what happens to the state it sits on.
public abstract class StateBehaviour
{
    public int tag;

    public virtual void OnEnter(Animator animator, StateInfo state) { }

    /// In every frame, and once more at the very moment at which the state ends.
    public virtual void OnUpdate(Animator animator, StateInfo state) { }

    public virtual void OnExit(Animator animator, StateInfo state) { }
}

/// What an animator is doing. The normalised time counts passes of the clip: it goes on growing while the clip loops, and stays at 1 at the end of others.
public readonly record struct StateInfo(int shortNameHash, int fullPathHash, float normalizedTime, float length, bool loop)
{
    public bool IsName(string name) => Animator.Hash(name) is var hash && (hash == shortNameHash || hash == fullPathHash);
}
