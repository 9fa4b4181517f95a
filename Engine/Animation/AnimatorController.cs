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
