namespace Tarnwick.Engine;

/// Does something when it is pressed and released.
public class Button : Control, IPointerClick
{
    public Button(params ReadOnlySpan<Action> clicked)
    {
        foreach (var listener in clicked)
            onClick.Add(listener);
    }

    public readonly Listeners onClick = new();

    /// The way on: Enter presses it as long as the keyboard has not chosen anything else.
    public bool isMain;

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
        onClick.Invoke();
    }

    /// Presses the button from the code, if it is on.
    public void Click()
    {
        if (IsInteractable)
            onClick.Invoke();
    }
}
