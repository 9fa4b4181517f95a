using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A remaining time that is updated each second while it is visible.
public abstract class HeaderTimer : Component
{
    public required UiTimer timer;

    public abstract bool IsValid { get; }

    /// Updates the text. False if there is none.
    public abstract bool RefreshTimer();

    protected override void OnEnable()
    {
        if (!IsValid)
            return;
        Tick();
        Repeat(Tick, 1, 1);
    }

    protected override void OnDisable() => Cancel(Tick);

    void Tick() => RefreshTimer();

    /// Hides the timer without a text.
    protected bool Show(string? text)
    {
        timer.container?.Active = text != null;
        if (text != null)
            timer.UpdateTimer(text);
        return text != null;
    }
}
