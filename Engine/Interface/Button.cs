namespace Tarnwick.Engine;

/// Calls its listeners when it is pressed and released.
public class Button : Control, IPointerClick
{
    /// In fewer seconds nobody sees what has appeared. The second press of a double click comes sooner.
    public const float NoticeSeconds = 0.5f;

    public Button(params ReadOnlySpan<Action> clicked)
    {
        foreach (var listener in clicked)
            onClick.Add(listener);
    }

    public readonly Listeners onClick = new();

    /// Called for a press with a key, before <see cref="onClick"/>.
    public readonly Listeners onSubmit = new();

    /// The default button of a screen: Enter presses it unless the keyboard focus is elsewhere.
    public bool isMain;

    /// The keyboard focus begins here. But it begins or takes something, so Enter only presses it once the player has seen the ring.
    public bool isFirst;

    /// It leaves the screen, as Escape does. The keyboard focus begins elsewhere.
    public bool isWayOut;

    /// It spends, loses or decides something. So it must not get a press that was meant for what was there before: for half a second, longer
    /// than a double click, it takes none. Neither does Enter press it unless the player has moved the keyboard focus there.
    public bool isDear;

    /// How long the button could have been pressed, since the last press that came too early.
    float ready;

    /// Nobody can mean it yet.
    public bool IsTooEarly => isDear && IsInteractable && ready < NoticeSeconds;

    /// To be called when a curtain begins to open: nobody has seen the buttons behind it.
    public static void BeginAnew()
    {
        foreach (var button in All.OfType<Button>())
            button.ready = 0;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ready = 0;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The first frames build the window. They are long, and nobody has seen the button in them.
        var step = ready > 0.05f ? Clock.UnscaledStep : Math.Min(Clock.UnscaledStep, 0.05f);
        ready = IsInteractable ? ready + step : 0;
    }

    /// Who hammers on reads nothing, so the time begins anew with each press that comes too early.
    bool Ignores()
    {
        if (!IsTooEarly)
            return false;
        ready = 0;
        return true;
    }

    public override void OnPointerDown(PointerEvent e)
    {
        if (Ignores())
            Pointer.ForgetClick();
        else
            base.OnPointerDown(e);
    }

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable)
            onClick.Invoke();
        else
            Refuse();
    }

    public override void OnSubmit()
    {
        if (Ignores())
            return;
        Nudge();
        onSubmit.Invoke();
        onClick.Invoke();
    }

    /// Presses the button from code, if it is interactable.
    public void Click()
    {
        if (IsInteractable)
            onClick.Invoke();
    }
}
