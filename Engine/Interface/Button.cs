namespace Tarnwick.Engine;

/// Calls its listeners when it is pressed and released.
public class Button : Control, IPointerClick
{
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

    /// It leaves the screen, as Escape does. The keyboard focus begins elsewhere.
    public bool isWayOut;

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable)
            onClick.Invoke();
        else
            Refuse();
    }

    public override void OnSubmit()
    {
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
