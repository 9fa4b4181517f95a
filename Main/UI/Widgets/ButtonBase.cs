using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A button with the four states that most have: usual, locked, hidden, owned.
public class ButtonBase : Component
{
    public required MultiStateButton multiState;

    /// By <see cref="MultiStateButton.CommonState"/>.
    public MultiStateButton.ButtonState?[] states = new MultiStateButton.ButtonState?[4];

    public void ChangeState(MultiStateButton.CommonState state) => multiState.ChangeState(states[(int)state]);
}
