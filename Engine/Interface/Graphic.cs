using System.Numerics;

namespace Tarnwick.Engine;

/// Something visible on a canvas: a picture, a text, a skeleton. The canvas draws its graphics in tree order.
public abstract class Graphic : Component, INeedsRect
{
    public Color color = Color.White;
    public Material? material;

    /// Whether presses stop here. What lies behind does not get them.
    public bool raycastTarget = true;

    /// Adds the quads of this moment. <see cref="DrawList.view"/> leads from world units to pixels; <paramref name="alpha"/> is what the canvas groups above leave.
    public abstract void Draw(DrawList list, float alpha);

    /// Whether a point inside the rectangle, in the object's own space, belongs to the graphic.
    public virtual bool Hits(Vector2 point) => true;
}

/// Tells layout groups how large something wants to be. Where several on one object speak, the highest priority wins, then the largest value; below 0 means "no opinion".
public interface ILayoutElement
{
    Vector2 MinSize { get; }
    Vector2 PreferredSize { get; }
    Vector2 FlexibleSize { get; }
    int LayoutPriority { get; }
}
