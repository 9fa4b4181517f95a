/*
 * Holds an on/off state that clicks and submits flip, and fades a mark to match it. Set stores the
 * state, lets the group turn the others off and then notifies; the group does so through TurnOff,
 * which bypasses Set. The picture follows on its own: OnFrame calls Fade until shown agrees with
 * the state.
 */
namespace Tarnwick.Engine;

/// A switch. Its mark lies over the picture and fades in when it is switched on.
public class Toggle : Control, IPointerClick
{
    const float FadeSeconds = 0.15f;

    bool on;
    /// <summary>
    /// How far the fade has come, from 0 to 1; a negative number makes the next Fade jump straight
    /// to the end state.
    /// </summary>
    float shown = -1;

    public Graphic? mark;
    public readonly Listeners<bool> onValueChanged = new();

    public bool isOn
    {
        get => on;
        set => Set(value, true);
    }

    /// At most one toggle of a group is on.
    public ToggleGroup? group
    {
        get;
        set
        {
            field?.members.Remove(this);
            field = value;
            field?.members.Add(this);
            if (on)
                field?.TurnOthersOff(this);
        }
    }

    /// Shows a stored value without notifying listeners.
    public void SetWithoutNotify(bool value) => Set(value, false);

    void Set(bool value, bool tell)
    {
        // While no other member is on, a toggle in a group refuses to go off, so clicking the
        // chosen one changes nothing.
        if (on == value || !value && group?.IsLast(this) == true)
            return;
        on = value;
        if (on)
            group?.TurnOthersOff(this);
        if (tell)
            onValueChanged.Invoke(on);
    }

    internal void TurnOff()
    {
        on = false;
        onValueChanged.Invoke(false);
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (IsInteractable)
            isOn = !isOn;
        else
            Refuse();
    }

    public override void OnSubmit()
    {
        Nudge();
        isOn = !isOn;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        shown = -1;
        Fade();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (shown != (on ? 1 : 0))
            Fade();
    }

    void Fade()
    {
        var step = Clock.UnscaledStep / FadeSeconds;
        shown =
            shown < 0
                ? on
                    ? 1
                    : 0
                : Math.Clamp(shown + (on ? step : -step), 0, 1);
        // The curve starts fast and ends gently: a shown of 0.5 already gives an opacity of 0.75.
        if (mark.IsAlive())
            mark.tint = Color.White.WithAlpha(shown * (2 - shown));
    }

    protected override void OnDestroy() => group?.members.Remove(this);
}
