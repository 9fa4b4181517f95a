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
        panel.Open(pressPosition, rect.owner.ToWorld(Beside(rect, pressPosition)), handler);
        return true;
    }

    /// The corner of the tooltip, which must not cover what it explains: the whole icon, or the line of a long text.
    static Vector2 Beside(RectTransform rect, Vector2 pressPosition)
    {
        const float highestIcon = 220;
        const float line = 36;
        const float gap = 8;
        var (point, area) = (rect.ScreenToLocal(pressPosition), rect.Area);
        var isBelow = pressPosition.Y > Screen.Size.Y / 2;
        var isIcon = area.Size.Y <= highestIcon;
        return point with
        {
            Y =
                isBelow ? (isIcon ? area.Min.Y - gap : point.Y - line)
                : isIcon ? area.Max.Y + gap
                : point.Y + line,
        };
    }
}

public class ClickToolTipOpener : ToolTipOpener, IPointerClick
{
    public virtual void OnPointerClick(PointerEvent e) => Open(e.pressPosition);
}
