using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Raises events when an animator enters, plays and leaves its state.
public sealed class AnimationStateBehaviour : StateBehaviour
{
    /// The arguments are the state and the tag of this behaviour.
    public event Action<StateInfo, int>? OnStateEnterCallback;
    public event Action<StateInfo, int>? OnStateExitCallback;
    public event Action<StateInfo, int>? OnStateUpdateCallback;

    public override void OnEnter(Animator animator, StateInfo state) => OnStateEnterCallback?.Invoke(state, tag);

    public override void OnUpdate(Animator animator, StateInfo state) => OnStateUpdateCallback?.Invoke(state, tag);

    public override void OnExit(Animator animator, StateInfo state) => OnStateExitCallback?.Invoke(state, tag);
}
