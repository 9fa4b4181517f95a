using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A remaining time that counts down by the second as long as it is seen.
public abstract class HeaderTimer : Component
{
    public required UiTimer timer;

    public abstract bool IsValid { get; }

    /// Refreshes the text and tells whether there is one.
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

    /// Nothing is seen without a text.
    protected bool Show(string? text)
    {
        timer.Container?.SetActive(text != null);
        if (text != null)
            timer.UpdateTimer(text);
        return text != null;
    }
}
