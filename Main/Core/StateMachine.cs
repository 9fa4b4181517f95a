/*
 * Keeps a stack of states and drives only the top one: Update first removes finished states, then
 * updates whichever is left on top. States are built on demand by factories registered under an
 * id, so factories and transition lists must be registered before SetCurrentState needs them. An
 * unknown or forbidden state is reported in the log alone; the caller gets no result.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// The parameters of a state; each kind of state has its own class.
public abstract class StateMachineStateParameters;

/// A stack of states: a new state suspends the one below, which continues when the new one has finished. Rules define which states can
/// follow each other.
public sealed class StateMachine
{
    readonly Stack<(StateMachineState State, int Type)> states = new();
    readonly Dictionary<int, Func<StateMachineState>> statesList = [];
    readonly Dictionary<int, HashSet<int>> allowedTransitions = [];

    public void RegisterState(int id, Func<StateMachineState> create) => statesList.Add(id, create);

    /// <summary>
    /// Lists add up: a second call for the same state extends its rules, and repeated ids do no
    /// harm.
    /// </summary>
    public void RegisterTransitionList(int fromState, params ReadOnlySpan<int> toStates)
    {
        if (!allowedTransitions.TryGetValue(fromState, out var allowed))
            allowedTransitions[fromState] = allowed = [];
        foreach (var state in toStates)
            allowed.Add(state);
    }

    public int GetCurrentStateId() => states.TryPeek(out var top) ? top.Type : -1;

    /// Skips states that have finished and are removed at the next step. −1 if there is none.
    public int RunningStateId
    {
        get
        {
            foreach (var (state, type) in states)
                if (state.IsStateRunning())
                    return type;
            return -1;
        }
    }

    public StateMachineState? GetCurrentState() => states.TryPeek(out var top) ? top.State : null;

    /// <summary>
    /// Judges from the top state even if it has finished. An empty stack admits any id, a top state
    /// without a list admits none.
    /// </summary>
    public bool CanMoveToState(int state)
    {
        if (states.Count == 0)
            return true;
        if (allowedTransitions.TryGetValue(GetCurrentStateId(), out var allowed))
            return allowed.Contains(state);
        Log.Warning($"StateMachine.CanMoveToState: no rules found for current state{GetCurrentStateId()}");
        return false;
    }

    public void SetCurrentState(
        int state,
        Action<StateMachineState>? stateFinishedCallback = null,
        StateMachineStateParameters? parameters = null
    )
    {
        if (!statesList.TryGetValue(state, out var create))
        {
            Log.Error($"StateMachine.SetCurrentState: no state found for {state}");
            return;
        }
        if (!CanMoveToState(state))
        {
            // The top may be a finished state whose rules refuse. With 1 below a finished 2, and
            // only 1 to 3 allowed, 2 is removed and 3 is then judged from 1.
            PopFinishedStates();
            if (!CanMoveToState(state))
            {
                Log.Warning($"StateMachine.SetCurrentState: moving to state {state} is not allowed from current {GetCurrentStateId()}");
                return;
            }
        }
        var next = create();
        next.Init(parameters);
        // Subscribed before the push, so a state that finishes within OnEnter still reaches the
        // callback.
        if (stateFinishedCallback != null)
            next.OnStateFinished += stateFinishedCallback;
        PushState(next, state);
    }

    void PushState(StateMachineState state, int type)
    {
        PopFinishedStates();
        GetCurrentState()?.OnLeaveState();
        states.Push((state, type));
        // The base OnEnter marks the state as running; an override that leaves it out gets the
        // state removed at the next Update.
        state.OnEnter();
    }

    void PopFinishedStates()
    {
        while (states.TryPeek(out var top) && !top.State.IsStateRunning())
            PopState();
    }

    void PopState()
    {
        // The state is off the stack before OnExit runs, so code called from there sees the one
        // below as current.
        states.Pop().State.OnExit();
        GetCurrentState()?.OnBackToState();
    }

    public void Update()
    {
        PopFinishedStates();
        GetCurrentState()?.Update();
    }
}
