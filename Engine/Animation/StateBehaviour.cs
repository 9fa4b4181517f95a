namespace Tarnwick.Engine;

/// Hears what happens to the state it sits on.
public abstract class StateBehaviour
{
    public int tag;

    public virtual void OnEnter(Animator animator, StateInfo state) { }

    /// In every frame, and once more at the very moment at which the state ends.
    public virtual void OnUpdate(Animator animator, StateInfo state) { }

    public virtual void OnExit(Animator animator, StateInfo state) { }
}
