/*
 * Reports a press to the controller and, once validated, can switch off the touch shape below it
 * so that further presses miss.
 */
using Tarnwick.Engine;
using Shape = Tarnwick.Engine.Shape;

namespace Tarnwick.Main.Menus.Minigames;

public sealed class MinigameTapTarget : AbstractMinigameItem, IPointerClick
{
    public void OnPointerClick(PointerEvent e) => Controller?.TapIsTriggered(this);

    public override void Validation()
    {
        base.Validation();
        if (hitboxDisapearOnValidation && owner.GetBelow<Shape>() is { } touchArea)
            touchArea.Enabled = false;
    }
}
