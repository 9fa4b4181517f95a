namespace Tarnwick.Engine;

/// The states of an <see cref="Animator"/> and the transitions between them. It is immutable, so many animators may share one.
public sealed class AnimatorController
{
    /// An animator begins in the first one.
    public required AnimatorState[] states;

    /// Transitions that are possible in every state; they are tried before those of the state.
    public Transition[] fromAny = [];

    /// By short name, by path or by full path.
    public AnimatorState? Find(string name) => Array.Find(states, s => s.Path == name) ?? Find(Animator.Hash(name));

    public AnimatorState? Find(int hash) => Array.Find(states, s => s.PathHash == hash) ?? Array.Find(states, s => s.NameHash == hash);

    /// Whether any transition needs a trigger.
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
