using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Opens the tooltip of something on the same object, or of the handler that it is given.
public class ToolTipOpener : Component
{
    public IToolTipHandler? handlerObj;

    public void Open(Vector2 pressPosition)
    {
        if ((handlerObj ?? Get<IToolTipHandler>()) is not { ToolTipCondition: true, ToolTip: { } panel } handler)
            return;
        var rect = handler.IconTransform;
        panel.Open(pressPosition, rect.owner.ToWorld(rect.ScreenToLocal(pressPosition)), handler);
    }
}

public class ClickToolTipOpener : ToolTipOpener, IPointerClick
{
    public virtual void OnPointerClick(PointerEvent e) => Open(e.pressPosition);
}
