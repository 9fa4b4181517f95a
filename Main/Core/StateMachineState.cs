namespace Tarnwick.Main.Core;

/// One state of a machine. It ends itself with <see cref="FinishState"/> and is taken away at the next step.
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

    /// Another state was put on top of this one.
    public virtual void OnLeaveState() { }

    /// The one on top has gone.
    public virtual void OnBackToState() { }

    public virtual void FinishState()
    {
        stateRunning = false;
        OnStateFinished?.Invoke(this);
    }

    public bool IsStateRunning() => stateRunning;
}
