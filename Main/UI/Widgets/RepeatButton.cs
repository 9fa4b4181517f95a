using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Repeats its action while it is held, faster and faster.
public sealed class RepeatButton : Component, IPointerDown, IPointerUp
{
    public float initialTriggerDelay = 0.3f;

    /// Whether each action costs something. Whoever slides off such a button wants to stop, and may come back.
    public bool spends;

    const float finalTriggerDelay = 0.1f;
    const int hitsBeforeFinalTriggerDelay = 10;

    /// How the delay changes from the longest to the shortest.
    readonly Curve triggerDelayCurve = new(new CurveKey(0, 0, 1, 1), new CurveKey(1, 1, 1, 1));

    /// Called with false for the press, and with true for each repetition.
    public Action<bool>? onButtonActionCallback;
    public Action? onButtonReleasedCallback;

    Button? button;
    bool held;
    bool byKey;
    float delay;
    float waited;
    int hitCount;

    public Button? ButtonComp => button ??= Get<Button>();

    /// Ends the repetition as if the button had been released.
    public void Interrupt()
    {
        if (!held)
            return;
        (held, byKey, hitCount) = (false, false, 0);
        if (Enabled)
            onButtonReleasedCallback?.Invoke();
    }

    protected override void OnStart() => ButtonComp?.onSubmit.Add(() => Begin(true));

    public void OnPointerDown(PointerEvent e) => Begin(false);

    void Begin(bool isKey)
    {
        if (!Enabled || ButtonComp is { IsInteractable: false } or { IsTooEarly: true })
            return;
        (held, byKey) = (true, isKey);
        waited = 0;
        delay = initialTriggerDelay;
        Act(false);
    }

    public void OnPointerUp(PointerEvent e) => Interrupt();

    // A hidden button must not continue when it is shown again.
    protected override void OnDisable() => Interrupt();

    protected override void OnFocus(bool focused)
    {
        if (focused)
            Interrupt();
    }

    protected override void OnFrame()
    {
        if (byKey && !Focus.Holds(ButtonComp))
            Interrupt();
        if (!held || spends && !byKey && ButtonComp?.owner.rect!.ContainsScreenPoint(Input.Pointer) == false)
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
