using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Tells others when an animator enters, plays and leaves the state on which it sits.
public sealed class AnimationStateBehaviour : StateBehaviour
{
    /// With the state and the behaviour's tag.
    public event Action<StateInfo, int>? OnStateEnterCallback,
        OnStateExitCallback,
        OnStateUpdateCallback;

    public override void OnEnter(Animator animator, StateInfo state) => OnStateEnterCallback?.Invoke(state, tag);

    public override void OnUpdate(Animator animator, StateInfo state) => OnStateUpdateCallback?.Invoke(state, tag);

    public override void OnExit(Animator animator, StateInfo state) => OnStateExitCallback?.Invoke(state, tag);
}
