namespace Tarnwick.Main.Core;

/// One state of a state machine. It ends with <see cref="FinishState"/> and is removed at the next step.
public abstract class StateMachineState
{
    bool stateRunning;

    public event Action<StateMachineState>? OnStateFinished;

    public virtual void Init(StateMachineStateParameters? parameters) { }

    public virtual void Update() { }

    public virtual void OnEnter() => stateRunning = true;

    public virtual void OnExit()
    {
        if (stateRunning)
            FinishState();
    }

    /// Called when another state is put on top of this one.
    public virtual void OnLeaveState() { }

    /// Called when the state on top of this one was removed.
    public virtual void OnBackToState() { }

    public virtual void FinishState()
    {
        stateRunning = false;
        OnStateFinished?.Invoke(this);
    }

    public bool IsStateRunning() => stateRunning;
}
