using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Opens the tooltip of a handler, by default the one on the same object.
public class ToolTipOpener : Component
{
    public IToolTipHandler? handlerObj;

    /// False when there is nothing to explain now.
    public bool Open(Vector2 pressPosition)
    {
        if ((handlerObj ?? Get<IToolTipHandler>()) is not { ToolTipCondition: true, ToolTip: { } panel } handler)
            return false;
        var rect = handler.IconTransform;
        panel.Open(pressPosition, rect.owner.ToWorld(rect.ScreenToLocal(pressPosition)), handler);
        return true;
    }
}

public class ClickToolTipOpener : ToolTipOpener, IPointerClick
{
    public virtual void OnPointerClick(PointerEvent e) => Open(e.pressPosition);
}
