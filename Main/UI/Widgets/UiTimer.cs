using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Shows remaining time exactly as it is given. Whoever counts also decides whether the timer is seen.
public class UiTimer : Component
{
    public required Label timerText;

    /// What is shown or hidden with the timer.
    public SceneObject? container;

    public SceneObject? Container => container;

    public void UpdateTimer(string? timerString) => timerText.text = timerString ?? "";
}
