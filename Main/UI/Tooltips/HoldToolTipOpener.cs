using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.UI;

/// Opens a tooltip on a long press. Short presses go to the button below or around.
public sealed class HoldToolTipOpener : ToolTipOpener, IPointerEnter, IPointerExit
{
    /// A longer movement, as a share of the screen's height, is a drag.
    const float steady = 0.012f;

    public float holdTime = 1.5f;

    bool inside;
    bool hold;
    Vector2 holdPos;
    float holdTimer;

    public void OnPointerEnter(PointerEvent e) => inside = true;

    public void OnPointerExit(PointerEvent e) => inside = hold = false;

    protected override void OnDisable() => inside = hold = false;

    protected override void OnFrame()
    {
        var input = InputManager.InputEvent;
        var finger = new Vector2(input.position.X, input.position.Y);
        if (input.inputType == InputType.Press && inside)
        {
            hold = true;
            holdPos = finger;
            holdTimer = 0;
        }
        else if (hold)
            hold = input.inputType == InputType.Move && Vector2.Distance(finger, holdPos) < steady * Screen.Size.Y;
        if (!hold)
            return;
        holdTimer += Clock.UnscaledStep;
        if (holdTimer <= holdTime)
            return;
        hold = false;
        if (Open(holdPos))
            Pointer.ForgetClick();
    }
}
