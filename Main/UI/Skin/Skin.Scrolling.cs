/*
 * Builds a list as a masked window of fixed place around a content object that grows along one
 * axis; one overload returns the view, the other the object that carries it.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

public static partial class Skin
{
    /// <summary>
    /// The owner is the outer window, not the content, since the view is attached there.
    /// </summary>
    public static SceneObject Scroll(RectTransform rect, bool sideways, LayoutGroup order, out ScrollView view) =>
        (view = Scroll(rect, sideways, order)).owner;

    /// A list that scrolls, vertically or <paramref name="sideways"/>. The content grows with its children.
    public static ScrollView Scroll(RectTransform rect, bool sideways, LayoutGroup order)
    {
        // The anchors span the window crosswise, so a sizeDelta of zero gives exactly its width,
        // or its height if sideways. The pivot on the starting edge makes growth go down or right.
        var content = sideways
            ? new RectTransform
            {
                anchorMin = new(0, 0),
                anchorMax = new(0, 1),
                pivot = new(0, 0.5f),
                sizeDelta = default,
            }
            : new RectTransform
            {
                anchorMin = new(0, 1),
                anchorMax = new(1, 1),
                pivot = new(0.5f, 1),
                sizeDelta = default,
            };
        var view = new ScrollView
        {
            content = content,
            horizontal = sideways,
            vertical = !sideways,
        };
        // Fits the scrolling axis only; the other keeps the size from the anchors.
        var size = new SizeFitter
        {
            horizontalFit = sideways ? FitMode.PreferredSize : FitMode.Unconstrained,
            verticalFit = sideways ? FitMode.Unconstrained : FitMode.PreferredSize,
        };
        var list = new SceneObject("Scroll", rect, new Image { color = Color.Clear }, new RectMask(), view)
        {
            new SceneObject("Content", content, order, size),
        };
        ScrollIndicator.AddTo(list, view);
        return view;
    }
}
