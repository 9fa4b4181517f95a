using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Shows a remaining time that is updated from outside.
public class UiTimer : Component
{
    public required Label timerText;

    /// Shown and hidden together with the timer.
    public SceneObject? container;

    public void UpdateTimer(string? timerString) => timerText.text = timerString ?? "";
}
