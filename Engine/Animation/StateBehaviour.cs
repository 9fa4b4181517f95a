namespace Tarnwick.Engine;

/// Gets the events of the state that it belongs to.
public abstract class StateBehaviour
{
    public int tag;

    public virtual void OnEnter(Animator animator, StateInfo state) { }

    /// In every frame, and once more at the moment at which the state ends.
    public virtual void OnUpdate(Animator animator, StateInfo state) { }

    public virtual void OnExit(Animator animator, StateInfo state) { }
}
