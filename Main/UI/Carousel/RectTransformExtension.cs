/*
 * Sets the edges of rectangles as shares of their parent, for both axes at once or for one axis
 * with the other left as it is.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Places rectangles only by their anchors. Axis 0 is x, axis 1 is y.
public static class RectTransformExtension
{
    public static void Place(this RectTransform rect, Vector2 anchorMin, Vector2 anchorMax)
    {
        rect.anchorMin = anchorMin;
        rect.anchorMax = anchorMax;
        rect.sizeDelta = default;
        rect.anchoredPosition = default;
    }

    /// Leaves the other axis unchanged.
    public static void Place(this RectTransform rect, int axis, float from, float to)
    {
        // Zero offsets put both edges exactly on the new anchors; Move alone keeps the old
        // offsets.
        rect.Move(axis, from, to);
        rect.offsetMin = rect.offsetMin.SetAxis(axis, 0);
        rect.offsetMax = rect.offsetMax.SetAxis(axis, 0);
    }

    public static void Move(this RectTransform rect, int axis, float from, float to) =>
        (rect.anchorMin, rect.anchorMax) = (rect.anchorMin.SetAxis(axis, from), rect.anchorMax.SetAxis(axis, to));

    /// <summary>
    /// The vector arrives as a copy, so the caller must assign the result back.
    /// </summary>
    public static Vector2 SetAxis(this Vector2 vector, int axis, float value)
    {
        vector[axis] = value;
        return vector;
    }
}
