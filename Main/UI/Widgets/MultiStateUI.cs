using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A widget with several states. Each state has a function to enter and one to leave it.
public class MultiStateUI : Component
{
    public class State
    {
        public Action? changes;
        public Action? onStateLeave;
    }

    State? current;

    /// Null only leaves the current state.
    public void ChangeState(State? state)
    {
        current?.onStateLeave?.Invoke();
        if (state == null)
            return;
        current = state;
        state.changes?.Invoke();
    }
}
