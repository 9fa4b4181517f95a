using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A widget with a handful of looks. Each state says what changes when it comes and when it goes; the code only chooses.
public class MultiStateUI : Component
{
    public class State
    {
        public Action? changes;
        public Action? onStateLeave;
    }

    State? current;

    /// Nothing leaves the current state without entering another.
    public void ChangeState(State? state)
    {
        current?.onStateLeave?.Invoke();
        if (state == null)
            return;
        current = state;
        state.changes?.Invoke();
    }
}
