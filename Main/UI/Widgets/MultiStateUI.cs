using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A widget with several states. Each state has a function that changes the look.
public class MultiStateUI : Component
{
    public class State
    {
        public Action? changes;
    }

    public void ChangeState(State? state) => state?.changes?.Invoke();
}
