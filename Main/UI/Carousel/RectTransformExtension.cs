using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Places rectangles only by their anchors.
public static class RectTransformExtension
{
    public static void Place(this RectTransform rect, Vector2 anchorMin, Vector2 anchorMax)
    {
        rect.anchorMin = anchorMin;
        rect.anchorMax = anchorMax;
        rect.sizeDelta = default;
        rect.anchoredPosition = default;
    }

    /// Leaves the height unchanged.
    public static void Place(this RectTransform rect, float left, float right)
    {
        rect.Move(left, right);
        rect.offsetMin = rect.offsetMin with { X = 0 };
        rect.offsetMax = rect.offsetMax with { X = 0 };
    }

    public static void Move(this RectTransform rect, float left, float right) =>
        (rect.anchorMin, rect.anchorMax) = (rect.anchorMin with { X = left }, rect.anchorMax with { X = right });
}
