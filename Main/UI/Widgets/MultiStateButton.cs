/*
 * Puts a single listener on the button and lets it look up the present state at each click, so a
 * change of state swaps the action and sound without touching the listeners. ChangeState notes the
 * state for later clicks, then has the base class run the leaving and entering actions.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// A button with an action and a look for each state.
public class MultiStateButton : MultiStateUI
{
    public sealed class ButtonState : State
    {
        public Action? onClick;
        public GenericButtonSfxEnum sound = GenericButtonSfxEnum.None;
    }

    public enum CommonState
    {
        BASIC,
        LOCKED,
        HIDDEN,
        OWNED,
    }

    public Button button = new();
    ButtonState? buttonCurrent;

    public bool Interactable
    {
        set => button.interactable = value;
    }

    protected override void OnCreate() =>
        button.onClick.Add(() =>
        {
            if (buttonCurrent is not { } state)
                return;
            if (state.sound != GenericButtonSfxEnum.None)
                SoundManager.instance.PlayGenericButtonSound(state.sound);
            state.onClick?.Invoke();
        });

    public void ChangeState(ButtonState? state)
    {
        // Noted first, so the entering action already runs with the new click action in place.
        // After null, clicks do nothing.
        buttonCurrent = state;
        base.ChangeState(state);
    }
}
