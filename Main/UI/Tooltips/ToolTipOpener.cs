using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Opens the tooltip of something on the same object, or of the handler that it is given.
public class ToolTipOpener : Component
{
    public IToolTipHandler? handlerObj;

    public void Open(Vector2 pressPosition)
    {
        if ((handlerObj ?? Get<IToolTipHandler>()) is not { ToolTipCondition: true, ToolTip: { } panel } handler) return;
        var rect = handler.IconTransform;
        panel.Open(pressPosition, rect.owner.ToWorld(rect.ScreenToLocal(pressPosition)), handler);
    }
}

public class ClickToolTipOpener : ToolTipOpener, IPointerClick
{
    public virtual void OnPointerClick(PointerEvent e) => Open(e.pressPosition);
}

/// Opens after the finger has rested on it, and stays open until the finger goes.
public sealed class HoldToolTipOpener : ToolTipOpener, IPointerDown, IPointerUp, IPointerExit
{
    public float holdTime = 1.5f;

    bool hold;
    float holdTimer;
    Vector2 holdPos;

    public void OnPointerDown(PointerEvent e) => (hold, holdTimer, holdPos) = (true, 0, e.pressPosition);
    public void OnPointerUp(PointerEvent e) => hold = false;
    public void OnPointerExit(PointerEvent e) => hold = false;
    protected override void OnDisable() => hold = false;

    protected override void OnFrame()
    {
        if (!hold) return;
        var before = holdTimer;
        holdTimer += Clock.Step;
        if (before <= holdTime && holdTimer > holdTime) Open(holdPos);
    }
}
