using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Acts when it is pressed, and again and again, faster and faster, while the finger stays.
public sealed class RepeatButton : Component, IPointerDown, IPointerUp
{
    public float initialTriggerDelay = 0.3f;
    public float finalTriggerDelay = 0.1f;
    public int hitsBeforeFinalTriggerDelay = 10;

    /// How the delay goes from the first to the last.
    public Curve triggerDelayCurve = new(new CurveKey(0, 0, 1, 1), new CurveKey(1, 1, 1, 1));

    /// Hears false for the press and true for each repetition.
    public Action<bool>? onButtonActionCallback;
    public Action? onButtonReleasedCallback;

    Button? button;
    bool held;
    float delay;
    float waited;
    int hitCount;

    public Button? ButtonComp => button ??= Get<Button>();

    /// Ends a hold as if the finger had gone.
    public void Interrupt()
    {
        if (!held)
            return;
        (held, hitCount) = (false, 0);
        if (Enabled)
            onButtonReleasedCallback?.Invoke();
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (!Enabled || ButtonComp is { IsInteractable: false })
            return;
        held = true;
        waited = 0;
        delay = initialTriggerDelay;
        Act(false);
    }

    public void OnPointerUp(PointerEvent e) => Interrupt();

    // What is hidden is not held: it must not go on by itself when it comes back.
    protected override void OnDisable() => Interrupt();

    protected override void OnFocus(bool focused)
    {
        if (focused)
            Interrupt();
    }

    protected override void OnFrame()
    {
        if (!held)
            return;
        waited += Clock.UnscaledStep;
        if (waited < delay)
            return;
        waited = 0;
        delay =
            initialTriggerDelay
            + (finalTriggerDelay - initialTriggerDelay) * triggerDelayCurve.At((float)hitCount / hitsBeforeFinalTriggerDelay);
        Act(true);
    }

    void Act(bool repeated)
    {
        hitCount++;
        onButtonActionCallback?.Invoke(repeated);
    }
}
